#include "accounts/ImageEditorView.h"
#include "support/game/Shown.h"
#include "viewLayout/LayoutGroup.h"

// Saves the part of the picture that the frame shows.
TEST(PictureEditor, GivesBackWhatTheFrameShows)
{
    const struct {
        Size picture;
        bool isMoved;
        Color left, right; // expected in the result
    } cases[] = {
        {{400, 100}, false, 0xFF0000, 0x0000FF}, // scaled to fill the height, and centred
        {{100, 400}, false, 0xFF0000, 0x0000FF},
        {{100, 100}, true, 0x000000, 0xFF0000}, // dragged to the right, so the left side is empty
    };
    Shown game;
    for (const auto& [size, isMoved, left, right] : cases) {
        display::Bitmap picture(int(size.width), int(size.height));
        picture.fill(0xFF0000);
        picture.fill({size.width / 2, 0, size.width / 2, size.height}, 0x0000FF);
        display::Bitmap result;
        auto editor = make<view::ImageEditorView>("baseImageEditorViewLayout.json", std::move(picture),
            game.scope.bind([&](const display::Bitmap& edited) { result = edited.clone(); }));
        game.stage().addChild(editor);
        game.seconds(0.5);
        ASSERT_TRUE(editor->isLoaded());
        auto* frame = editor->getLayoutGroup("imageContainer");
        const Size shown{frame->width(), frame->height()};
        if (isMoved) {
            const Rect box = frame->bounds(&game.stage());
            const double scale = game.options.screen.width / game.stage().size().width;
            const Point middle = Point{box.x + box.width / 2, box.y + box.height / 2} * scale;
            game.hand.drag(middle, middle + Point{box.width * scale * 0.6, 0});
        }
        game.keepPicture(isMoved ? "editor-moved" : "editor");
        game.tap(editor->getControl("saveButton"));
        EXPECT_TRUE(editor->isDisposed());
        ASSERT_EQ(result.width(), int(shown.width));
        ASSERT_EQ(result.height(), int(shown.height));
        EXPECT_TRUE(result.isOpaque());
        EXPECT_EQ(result.pixel(result.width() / 8, result.height() / 2).color(), left);
        EXPECT_EQ(result.pixel(result.width() * 7 / 8, result.height() / 2).color(), right);
    }
}

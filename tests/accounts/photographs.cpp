#include "accounts/ImageEditorView.h"
#include "device/Script.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"

// With a camera, the player chooses between it and the picture library, and can choose anew.
TEST(Photographs, ComeFromTheCameraOrTheLibrary)
{
    Application game;
    auto& script = game.get<device::Script>();
    script.always("pictures.camera", Value::map({{"answer", "CANCELED"}}));
    script.always("pictures.pick", Value::map({{"answer", "CANCELED"}}));
    game.open();
    game.seconds(3);
    auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
    auto* login = dynamic_cast<view::BaseView*>(layer.childAt(layer.numChildren() - 1));
    ASSERT_TRUE(login && login->getButton("choosePictureButton"));
    std::string asked;
    size_t seen = script.journal().size();
    for (const char* way : {"cancelButton", "okButton", "cancelButton"}) {
        login->getButton("choosePictureButton")->dispatch(display::EventType::Triggered);
        game.seconds(1);
        auto& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
        ASSERT_GT(popups.numChildren(), 0);
        auto* question = dynamic_cast<view::BaseView*>(popups.childAt(popups.numChildren() - 1));
        ASSERT_TRUE(question && question->getButton(way));
        game.keepPicture("camera or library");
        question->getButton(way)->dispatch(display::EventType::Triggered);
        game.seconds(1);
        for (; seen < script.journal().size(); ++seen) {
            if (script.journal()[seen].act.starts_with("pictures."))
                asked += script.journal()[seen].act + " ";
        }
    }
    EXPECT_EQ(asked, "pictures.camera pictures.pick pictures.camera ");

    script.always("pictures.camera", Value::map({{"answer", "OK"}, {"choice", 0}}));
    std::vector<Weak<view::ImageEditorView>> editors;
    for (int i = 0; i < 2; ++i) { // the first picture wasn't the right one
        login->getButton("choosePictureButton")->dispatch(display::EventType::Triggered);
        game.seconds(1);
        auto* question = game.find<view::BaseView>(view::Layer::POPUP);
        ASSERT_TRUE(question && question->getButton("cancelButton"));
        question->getButton("cancelButton")->dispatch(display::EventType::Triggered);
        game.seconds(1);
        editors.push_back(dynamic_cast<view::ImageEditorView*>(login->childAt(login->numChildren() - 1)));
        ASSERT_TRUE(editors.back());
    }
    EXPECT_FALSE(editors[0]) << "it would ask for the first picture again, below the second one";
}

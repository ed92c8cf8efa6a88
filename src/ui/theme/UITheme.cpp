#include "ui/theme/UITheme.h"
#include "kit/Button.h"
#include "kit/SlicedImage.h"
#include "ui/controls/text/AnimatedBitmapFontTextRenderer.h"

namespace ui::theme {

using controls::text::AnimatedBitmapFontTextRenderer;

UITheme::UITheme(display::Container& root, Ref<display::TextureAtlas> atlas, std::string_view fontDescription)
    : Theme(root, 0x869CA7)
{
    static constexpr Color letters = 0x000000;
    const auto font = make<display::BitmapFont>(atlas->texture("tahoma30_0"), fontDescription);
    setUp<AnimatedBitmapFontTextRenderer>(
        [font](AnimatedBitmapFontTextRenderer& text) { text.setLooks({.font = font, .color = letters}); });
    auto skin = [&atlas](const char* name) { return make<kit::Scale9Textures>(atlas->texture(name), Rect{6, 6, 294, 82}); };
    const auto up = skin("button-up-skin"), down = skin("button-down-skin");
    setUp<kit::Button>([up, down, size = font->size()](kit::Button& button) {
        button.setSkin(kit::ButtonSkin::Default, make<kit::Scale9Image>(up));
        button.setSkin(kit::ButtonSkin::Down, make<kit::Scale9Image>(down));
        button.setLabelFormat(make<display::TextFormat>(display::TextSettings{.size = size, .color = letters}));
        button.setPadding({2, 10, 2, 10});
        button.setGap(2);
        button.setMinWidth(12);
        button.setMinHeight(12);
    });
}

}

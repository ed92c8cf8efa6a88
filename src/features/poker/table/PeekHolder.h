#pragma once
#include "display/Forward.h"
#include "view/BaseView.h"

namespace ui::controls {
class AnimatedDisplayObjectContainer;
}

namespace view {

std::string emojiTexture(const std::string& icon); // "Smile" is the picture "Emojis/Smile"

// Shows for a moment who has looked at somebody's chips, or sent him an emoji.
class PeekHolder : public Scoped {
public:
    static constexpr const char* PEEK_ICON = "IconAction_Peek";
    PeekHolder(BaseView&, display::DisplayObject* holder); // none: it shows nothing

    void show(Ref<display::Texture> who, const std::string& icon, bool isEmoji = false); // emoji of others are large
    void showIcon(const std::string& icon); // of the player himself
    bool isShowing() const { return _isShowing; }
    void shiftUp(); // room for another one
    double height() const; // the higher one has been there longer

private:
    void setIcon(const std::string& icon);
    void flash();
    void gone();
    void play(const char* animation);
    void touched(const display::TouchEvent&);

    BaseView& _view;
    const Weak<ui::controls::AnimatedDisplayObjectContainer> _holder;
    bool _isShowing = false;
};

}

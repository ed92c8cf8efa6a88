#pragma once
#include "display/Forward.h"
#include "view/BaseView.h"

namespace ui::controls {
class AnimatedDisplayObjectContainer;
}

namespace view {

std::string emojiTexture(const std::string& icon); // "Smile" becomes "Emojis/Smile"

// Shows for a moment who has sent a player an emoji or peeked at their chips.
class PeekHolder : public Scoped {
public:
    static constexpr const char* PEEK_ICON = "IconAction_Peek";
    PeekHolder(BaseView&, display::DisplayObject* holder); // without a holder nothing is shown

    void show(Ref<display::Texture> who, const std::string& icon, bool isEmoji = false); // with larger icons for emoji
    void showIcon(const std::string& icon); // the player's own emoji, without a picture of the sender
    bool isShowing() const { return _isShowing; }
    void shiftUp(); // makes room for another notice
    double height() const; // the higher of two notices is the older one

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

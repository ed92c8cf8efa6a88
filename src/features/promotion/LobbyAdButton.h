#pragma once
#include "view/BaseView.h"

namespace display {
class TouchEvent;
}
namespace ui::controls::lobbyAdButtons {
class LobbyAdButton;
}

namespace signals {

struct LobbyAdButtonRemove : Signal<ui::controls::lobbyAdButtons::LobbyAdButton&> { }; // hides the button until its next turn

}

namespace ui::controls::lobbyAdButtons {

// Base of the lobby's ad buttons. The button decides whether it can be shown and what a tap opens. The LobbyAdContainerView
// decides when it is shown.
class LobbyAdButton : public view::BaseView {
public:
    // ORDER_TYPE_STATIC: the button stays visible as long as it can be displayed.
    static constexpr const char *ORDER_TYPE_NORMAL = "normal", *ORDER_TYPE_STATIC = "static";

    std::string orderType;
    int32_t priority = 0; // the lowest first
    double expireTime = -1;
    bool isStatic() const { return orderType == ORDER_TYPE_STATIC; }

    virtual bool canBeDisplayed() { return true; } // called often
    virtual void displayButton() { show(true); }
    virtual void hideButton() { show(false); }
    static void describe(Describe<LobbyAdButton>&);

protected:
    explicit LobbyAdButton(std::string layout = {});
    virtual void addCustomLayoutComplete() { }
    virtual void onClickMainButton() { }
    void leaveStrip() { _remove->dispatch(*this); }

private:
    void layoutComplete() override;
    void touchedByPlayer(const display::TouchEvent&);
    void show(bool isShown);

    Call _fading;
    Inject<signals::LobbyAdButtonRemove> _remove{"LobbyAdButtonRemove"};
    Inject<sounds::ISoundManager> _allSounds;
};

}

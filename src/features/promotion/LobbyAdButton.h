#pragma once
#include "view/BaseView.h"

namespace display {
class TouchEvent;
}
namespace ui::controls::lobbyAdButtons {
class LobbyAdButton;
}

namespace signals {

struct LobbyAdButtonRemove : Signal<ui::controls::lobbyAdButtons::LobbyAdButton&> { }; // it goes until its turn comes again

}

namespace ui::controls::lobbyAdButtons {

// A sign in the lobby that advertises one thing. It knows alone whether it may show now and where it leads; when, the strip knows
// that it hangs in.
class LobbyAdButton : public view::BaseView {
public:
    static constexpr const char *ORDER_TYPE_NORMAL = "normal",
                                *ORDER_TYPE_STATIC = "static"; // a static one stays as long as it may

    std::string orderType;
    int32_t priority = 0; // the lower ones first
    double expireTime = -1;
    bool isStatic() const { return orderType == ORDER_TYPE_STATIC; }

    virtual bool canBeDisplayed() { return true; } // asked often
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
    InjectOptional<sounds::ISoundManager> _allSounds;
};

}

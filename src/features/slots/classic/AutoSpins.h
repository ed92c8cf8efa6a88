#pragma once
#include "slots/classic/ClassicPart.h"
#include "wiring/Connection.h"

namespace model {
class SlotsBankModel;
}
namespace signals {
struct StartAutoSpinSignal;
}
namespace view {
class AutoSpinSelectorView;
}

namespace mediator {

// Spins that follow by themselves: a number that the player has picked, or those that neighbours have given him. He plays either
// the ones or the others. Free spins come between them, and both counts survive those.
class AutoSpins : public ClassicPart {
public:
    explicit AutoSpins(SlotsWindowMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override;
    void spinEnds(const Answer&) override;
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // AutoSpin, SocialSpin

    void start(int count); // of the player's own
    void stop(); // these
    void onSocialSpinButton();
    void stopSocialSpins();
    int left() const { return _autoplayCount; }
    bool isSocial() const { return _usesSocialSpins; } // neighbours' spins are played

private:
    void showButtons();
    void togglePicker(display::DisplayObject& button, bool isPhone);
    void closePicker();

    int32_t socialSpinCount() const;
    void showSocialSpinCount();
    void showSocialSpinControls();
    void share();
    void sendCoins();
    void sendCoin(int32_t seat, const display::DisplayObject& from);

    int _autoplayCount = 0;
    bool _usesSocialSpins = false;
    Ref<view::AutoSpinSelectorView> _picker;
    Connection _otherTaps;
    Call _firstSpin;

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    InjectOptional<sounds::ISoundManager> _commonSounds;
    Inject<signals::StartAutoSpinSignal> _picked{"StartAutoSpinSignal"};
    Inject<BaseSignal> _refresh{"RefreshSocialSpins"};
};

}

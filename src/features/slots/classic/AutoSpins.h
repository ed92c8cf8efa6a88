#pragma once
#include "slots/AutoSpinPicker.h"
#include "slots/classic/ClassicPart.h"

namespace model {
class SlotsBankModel;
}
namespace signals {
struct StartAutoSpinSignal;
}

namespace mediator {

// Spins that start by themselves: either a number that the player has chosen, or social spins, the gifts of other players.
// Free spins can interrupt them; both counts are kept meanwhile.
class AutoSpins : public ClassicPart {
public:
    explicit AutoSpins(SlotsWindowMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override;
    void spinEnds(const Answer&) override;
    void turnsTo(SpinKind) override;
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // the steps AutoSpin and SocialSpin

    void start(int count); // the number that the player has chosen
    void stop(); // only those that the player has chosen
    void onSocialSpinButton();
    void stopSocialSpins();
    int left() const { return _autoplayCount; }
    bool isSocial() const { return _usesSocialSpins; } // social spins are being played
    bool hasSocialSpin() const { return _usesSocialSpins && socialSpinCount() > 0; } // another one follows
    void countWin(double amount); // adds it to what social spins have won, if the last spin was one

private:
    void showButtons();

    int32_t socialSpinCount() const;
    void showSocialSpinCount();
    void showSocialSpinControls();
    void share();
    void sendCoins();
    void sendCoin(int32_t seat, const display::DisplayObject& from);

    bool _isAutoplayOn = false; // until the last of them has ended
    int _autoplayCount = 0; // left
    bool _usesSocialSpins = false;
    bool _areBets = true; // false during free and social spins: they have a count of their own
    const Ref<AutoSpinPicker> _picker = make<AutoSpinPicker>();
    Call _firstSpin;

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<signals::StartAutoSpinSignal> _picked{"StartAutoSpinSignal"};
    Inject<BaseSignal> _refresh{"RefreshSocialSpins"};
};

}

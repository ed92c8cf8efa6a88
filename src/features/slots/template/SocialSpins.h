#pragma once
#include "slots/template/TemplatePart.h"

namespace mediator {

// Social spins: free spins that other players have given. They start one after the other without a bet, and bring the same as
// paid spins. A player who wins free spins gives a social spin to each player at the bank, shown by flying coins.
class SocialSpins : public TemplatePart {
public:
    explicit SocialSpins(SlotsTemplateMediator&);
    void setUp() override;

private:
    int32_t count() const;
    void showCount();
    void arrived();

    void begin();
    void next();
    void mayPlay();
    void play();
    void send();
    void decide(double celebrationDelay);
    void showPaylines();
    void highlight();
    void endRun();

    void share();
    void sendCoins();
    void sendCoin(const std::string& id, display::DisplayObject* coin);

    std::map<display::DisplayObject*, Point> _homes; // original positions of the coins

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<BaseSignal> _refresh{"RefreshSocialSpins"}, _stopActions{"StopProcessingActions"};
};

}

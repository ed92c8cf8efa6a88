#pragma once
#include "slots/template/TemplatePart.h"

namespace mediator {

// Spins that neighbours have given. They are played one after the other without a bet, and they bring what paid ones do. Whoever
// wins free spins gives each neighbour one; this shows how they fly there.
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
    void endRun();

    void share();
    void sendCoins();
    void sendCoin(const std::string& id, display::DisplayObject* coin);

    std::map<display::DisplayObject*, Point> _homes; // of the coins

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<BaseSignal> _refresh{"RefreshSocialSpins"}, _stopActions{"StopProcessingActions"};
};

}

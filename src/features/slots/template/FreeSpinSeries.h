#pragma once
#include "slots/template/TemplatePart.h"

namespace mediator {

// Spins that the server has given: a change of scene, then one after the other without a bet, and at the end what they brought.
class FreeSpinSeries : public TemplatePart {
public:
    explicit FreeSpinSeries(SlotsTemplateMediator&);
    void cancelNext() { _next.cancel(); }
    void end(); // the last one is over

private:
    dataModel::slots::FreeSpins& record() const;
    void enterWaiting();
    void enterIntro();
    void awaitPlayer();
    void pick(const display::TouchEvent&, display::DisplayObject& item);
    void begin();

    void spinNext();
    void spin();
    void enableSkipping(bool isEnabled);
    void reelsStopped();
    void enterShowPaylines();
    void exitFreeSpinMode();
    void enterSummary();

    Call _next;
    bool _isPicked = false;

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<BaseSignal> _freeSpin{"SlotsFreeSpinsSpinSignal"};
};

}

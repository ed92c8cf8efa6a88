#pragma once
#include "slots/template/TemplatePart.h"

namespace mediator {

// A series of free spins: a transition, spins without a bet that start by themselves, and finally the total win.
class FreeSpinSeries : public TemplatePart {
public:
    explicit FreeSpinSeries(SlotsTemplateMediator&);
    bool announce(const Answer&); // after a win; false: there are none, or they follow the bonus game
    void cancelNext() { _next.cancel(); }
    void end(); // call it after the last spin

private:
    dataModel::slots::FreeSpins& record() const;
    void enterWaiting();
    void enterIntro();
    void awaitPlayer();
    void pick(const display::TouchEvent&, display::DisplayObject& item);
    void begin();

    void spinNext();
    void spin();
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

#pragma once
#include "poker/controls/TablePanel.h"

namespace mediator {

// Shows in a tournament how long the current blinds last, and the next ones.
class BlindClock : public Scoped {
public:
    explicit BlindClock(view::TablePanel& view)
        : _view(view)
    {
    }
    void setUp();
    // `now` is the current small blind. 0: there is no higher level.
    static int32_t nextSmallBlind(const dataModel::poker::BlindSchedule*, double now);

private:
    void start(bool isNewLevel);
    void stop();
    void tick();
    void toggleDetails();
    void playDetails(const char* movement);
    bool isShowingDetails() const;

    view::TablePanel& _view;
    double _levelStart = unset; // epoch milliseconds
    double _timed = 0; // the small blind of that level
    Call _ticking;
    Inject<model::PokerTableModel> _model;
    Inject<BaseSignal> _started{"BlindTimerStartSignal"}, _stopped{"BlindTimerStopSignal"};
};

}

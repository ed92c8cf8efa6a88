#pragma once
#include "poker/controls/TablePanel.h"

namespace mediator {

// Tells at a tournament how long the blinds stay as they are, and what comes next.
class BlindClock : public Scoped {
public:
    explicit BlindClock(view::TablePanel& view)
        : _view(view)
    {
    }
    void setUp();
    // After this small blind; 0: it stays.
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
    Call _ticking;
    Inject<model::PokerTableModel> _model;
    Inject<BaseSignal> _started{"BlindTimerStartSignal"}, _stopped{"BlindTimerStopSignal"};
};

}

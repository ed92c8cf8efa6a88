#pragma once
#include "blackjack/table/TablePart.h"
#include "doors/Celebrations.h"

namespace view {
class SlotsTemplatePayoutFrameView;
class ViewLayerManager;
}

namespace mediator {

const char* bigWinTitle(double share); // share: the bet divided by the player's chips before the win; none: an ordinary win

// Shows the outcome of hands: moves the chips, celebrates the player's wins, and clears the table after a round.
class HandOutcomes : public TablePart {
public:
    explicit HandOutcomes(TableViewMediator&);

private:
    void setUp() override;
    void tableBuilt() override;
    void disposing() override;

    void win(int32_t seat, int32_t hand, double amount, const std::string& signedData);
    void push(int32_t seat, int32_t hand);
    void lose(int32_t seat, int32_t hand);
    void showWin(int32_t seat, double amount, const std::string& signedData);
    void showBigWin(const char* title, bool isGlowing);
    void showPayoutFrame(double amount, const std::string& signedData);
    void celebrate(bool isWinShown);

    void clear(const Shown&);
    void discarded();
    void timedOut();
    void cleared();

    int _streak = 0; // wins in a row; below 0: losses
    int _seatsToClear = 0;
    Callback<> _cleared;
    Call _clearTimeout;
    Ref<view::SlotsTemplatePayoutFrameView> _payoutFrame;
    view::Stage _stage;
    Inject<model::ConsoleModel> _console;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _frameFinished{"SlotsPayoutFrameFinishedSignal"};
};

}

#pragma once
#include "player/KeyGuard.h"
#include "poker/controls/TablePanel.h"

class Animation;

namespace view {

class InfoControlsView : public TablePanel {
public:
    static constexpr const char* NAME = "InfoControlsView";
    explicit InfoControlsView(PokerTableView& table)
        : TablePanel("poker/table/InfoControlsLayout.json", table)
    {
        setName(NAME);
    }
};

}

namespace mediator {

// The player's own panel: picture, chips, last action, time left for the turn, strength of the cards, and the chat.
class InfoControlsMediator : public ViewMediatorOf<view::InfoControlsView> {
private:
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onKeyUp(const display::KeyEvent&) override;

    // A progress bar that appears and disappears together with its container.
    enum Presence { Hidden, Shown, Leaving };
    struct Bar {
        const char *container, *bar;
        Presence presence = Hidden;
        Ref<Animation> movement;
    };
    void comeIn(Bar&);
    void goAway(Bar&, const char* movement);
    void move(Bar&, double from, double to, double most, double seconds);
    void play(const char* control, const char* animation, Callback<> done = {});

    void startTimer(double seconds);
    void showStrength(int percent, const std::string& words);
    void showStrengthMeter(bool isShown);
    void showAction(int action, double chips);
    void showStatus(uint32_t status);

    void setChatOpen(bool isOpen);
    void takeChair();

    Bar _time{"localPlayerTimer", "localPlayerTimerBar"}, _strength{"handStrengthContainer", "handStrengthProgressBar"};
    Call _warning;
    model::KeyGuard::Hold _keys; // while the chat is open
    int _depth = 0; // child index of this panel before the open chat brought it to the front
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
};

}

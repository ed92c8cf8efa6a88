#pragma once
#include "player/KeyGuard.h"
#include "view/BaseViewMediator.h"

namespace device {
class Clipboard;
}
namespace kit {
class ScrollText;
}
namespace model {
class ConsoleModel;
class PlayerModel;

// The lines that were typed into the console. They are kept when its window is closed.
struct ConsoleRecall : Object {
    std::vector<std::string> lines;
};

}

namespace view {

// Shows the game's log above the game, with an input line for commands.
class ConsoleView : public BaseView {
public:
    static constexpr const char *NAME = "ConsoleView", *LAYER = "console";
    ConsoleView()
        : BaseView("consoleViewLayout.json")
    {
        setName(NAME);
        _showActivity = false;
    }
    std::string viewName() const override { return NAME; }
};

}

namespace mediator {

class ConsoleViewMediator : public ViewMediatorOf<view::ConsoleView> {
    void onMediatorRegister() override;
    void registerListeners() override;
    void onRemoveFromStage() override;
    void onKeyUp(const display::KeyEvent&) override;

    void submit();
    void recall(int step);
    void complete(bool backwards);
    void showLog();
    void copy();
    void clear();
    void close();

    size_t _recallIndex = 0;
    struct {
        std::string prefix;
        // Range and current index of the matching commands; start -1: no completion is running.
        int start = -1, end = -1, offset = 0;
    } _completion;
    Call _showing;
    model::KeyGuard::Hold _keys; // while the window is open

    Inject<device::Clipboard> _clipboard;
    Inject<model::ConsoleModel> _console;
    Inject<model::ConsoleRecall> _recall;
    Inject<model::PlayerModel> _player;
    Inject<BaseSignal> _hide{"HideConsoleSignal"};
};

}

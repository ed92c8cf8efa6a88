#pragma once
#include "view/BaseViewMediator.h"

namespace device {
class Clipboard;
}
namespace kit {
class ScrollText;
}
namespace model {
class ConsoleModel;

// What has been typed into the console, for the next window too.
struct ConsoleRecall : Object {
    std::vector<std::string> lines;
};

}

namespace view {

// The game's log over the game, and a line for commands.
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
        int start = -1, end = -1, offset = 0; // of the names that match; a start of -1: none is being completed
    } _completion;
    Call _showing;

    Inject<device::Clipboard> _clipboard;
    Inject<model::ConsoleModel> _console;
    Inject<model::ConsoleRecall> _recall;
    Inject<BaseSignal> _hide{"HideConsoleSignal"};
};

}

#include "developer/Console.h"
#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "core/StringUtil.h"
#include "device/Clipboard.h"
#include "kit/ScrollText.h"
#include "kit/TextInput.h"
#include "player/PlayerModel.h"
#include "view/ViewLayerManager.h"

namespace mediator {

using device::Key;

namespace {

constexpr const char* ownCommands[] = {"copy", "clear", "close"};

}

void ConsoleViewMediator::onMediatorRegister()
{
    _keys = _player->enteringChatText.hold();
    _recallIndex = _recall->lines.size();
    _console->registerCommand("copy", bind(&ConsoleViewMediator::copy), "Copy the console to the clipboard.");
    _console->registerCommand("clear", bind(&ConsoleViewMediator::clear), "Clears the console history.");
    _console->registerCommand("close", bind(&ConsoleViewMediator::close), "Close the console window.");
    listen(*_hide, &ConsoleViewMediator::close);
}

void ConsoleViewMediator::registerListeners()
{
    if (auto* input = getTextInput("input")) {
        listen(*input, display::EventType::Enter, &ConsoleViewMediator::submit);
        input->setFocus();
    }
    listen(_console->onLogChange, [this] {
        constexpr double pause = 0.1; // seconds; often several lines are logged at once
        if (!_showing.isPending())
            _showing = later(pause, &ConsoleViewMediator::showLog);
    });
    showLog();
}

void ConsoleViewMediator::onRemoveFromStage()
{
    _console->consoleVisible = false;
    for (const char* command : ownCommands)
        _console->unregisterCommand(command);
}

void ConsoleViewMediator::showLog()
{
    auto* output = getControl<kit::ScrollText>("output");
    if (!output)
        return;
    output->setText(_console->currentLog());
    output->validate();
    output->setVerticalScrollPosition(output->maxVerticalScrollPosition());
}

void ConsoleViewMediator::submit()
{
    auto* input = getTextInput("input");
    const std::string line = input->text();
    _console->logMessage(">" + line);
    if (line.empty())
        return;
    _console->processLine(line);
    _recall->lines.push_back(line);
    _recallIndex = _recall->lines.size();
    if (isDisposed()) // the command may have closed the window
        return;
    input->setText("");
    input->setFocus();
}

void ConsoleViewMediator::onKeyUp(const display::KeyEvent& key)
{
    if (key.code != Key::Tab && key.code != Key::Shift)
        _completion = {.prefix = getTextInput("input") ? getTextInput("input")->text() : ""};
    switch (key.code) {
    case Key::Up:
        return recall(-1);
    case Key::Down:
        return recall(1);
    case Key::Tab:
        return complete(key.shift);
    case Key::Backquote:
        return close();
    }
}

void ConsoleViewMediator::recall(int step)
{
    const auto& lines = _recall->lines;
    auto* input = getTextInput("input");
    if (lines.empty() || !input)
        return;
    _recallIndex = std::min(_recallIndex, lines.size());
    if (step < 0 && _recallIndex > 0)
        --_recallIndex;
    else if (step > 0 && _recallIndex < lines.size())
        ++_recallIndex;
    input->setText(_recallIndex < lines.size() ? lines[_recallIndex] : "");
}

// The first tab completes the first matching command, each further one the next, in a circle.
void ConsoleViewMediator::complete(bool backwards)
{
    auto* input = getTextInput("input");
    if (!input)
        return;
    const auto& commands = _console->getCommandList();
    if (_completion.start < 0) {
        const std::string prefix = util::StringUtil::lowerCase(input->text());
        _completion = {.prefix = prefix};
        for (int i = 0; i < int(commands.size()); ++i) {
            if (!util::StringUtil::lowerCase(commands[size_t(i)].name).starts_with(prefix))
                continue;
            if (_completion.start < 0)
                _completion.start = _completion.offset = i;
            _completion.end = i;
        }
    } else {
        const int count = _completion.end - _completion.start + 1, step = backwards ? count - 1 : 1;
        _completion.offset = _completion.start + (_completion.offset - _completion.start + step) % count;
    }
    if (_completion.start < 0)
        return;
    input->setText(commands[size_t(_completion.offset)].name);
    input->setFocus();
}

void ConsoleViewMediator::copy()
{
    std::string text;
    for (const auto& line : _console->consoleHistory())
        text += line.text + "\n";
    _clipboard->set(text);
}

void ConsoleViewMediator::clear()
{
    _console->clearLog();
    _recall->lines.clear();
}

void ConsoleViewMediator::close()
{
    view().removeFromParent(true);
}

}

namespace {

class ShowConsoleCommand : public Command {
public:
    void execute()
    {
        using view::ConsoleView;
        if (!_layers->hasLayer(ConsoleView::LAYER))
            _layers->addLayer(ConsoleView::LAYER);
        if (std::exchange(_console->consoleVisible, true))
            return;
        _layers->layerAddChild(ConsoleView::LAYER, make<ConsoleView>());
    }

private:
    Inject<model::ConsoleModel> _console;
    Inject<view::ViewLayerManager> _layers;
};

}

namespace features {

void installConsole(Kernel& k)
{
    k.injector.singleton<model::ConsoleRecall>();
    k.injector.singleton<BaseSignal>("HideConsoleSignal");
    k.mediators.map<view::ConsoleView, mediator::ConsoleViewMediator>();
    k.commands.map<BaseSignal, ShowConsoleCommand>("ShowConsoleSignal");
}

}

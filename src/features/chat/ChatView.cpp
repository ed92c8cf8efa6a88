#include "chat/ChatView.h"
#include "chat/ChatModel.h"
#include "core/ProcessManager.h"
#include "display/Touch.h"
#include "kit/List.h"
#include "kit/TextInput.h"
#include "player/PlayerModel.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZButton.h"
#include <ctime>

namespace view {

ChatView::ChatView(const std::string& layout)
    : BaseView(layout.empty() ? "chatViewLayout.json" : layout)
{
    _showActivity = false;
}

Value ChatView::rowOf(const dataModel::ChatData& line)
{
    const std::time_t when = std::time_t(processes::ProcessManager::instance().serverToClientTime(line.timestamp.milliseconds) / 1000);
    std::tm local{};
    localtime_r(&when, &local);
    char time[16] = {};
    std::strftime(time, sizeof time, "%H:%M", &local);
    return Value::map({{"icon", line.playerIconUrl}, {"name", line.playerName}, {"time", time}, {"message", line.message},
        {"isPlayer", line.isPlayer}});
}

}

namespace mediator {

using display::EventType;

void ChatViewMediator::registerListeners()
{
    _lines = getControl<kit::List>("chatList");
    if (_lines)
        _lines->setDataProvider(_chat->chat);
    listen(_chat->onNewChatMessage, [this] { lineAdded(); });
    addButtonListeners("sendChatButton", [this] { send(); });
    addButtonListeners("closeButton", [this] { _chat->setChatView(false); });
    if (auto* outside = getControl("offTarget", true)) {
        listen(*outside, EventType::Touch, [this, outside](const display::TouchEvent& event) {
            if (event.touch(outside, display::TouchPhase::Ended))
                _chat->setChatView(false);
        });
    }
    for (int i = 0; i < getControlGroupLength("quickChatButton"); ++i) {
        auto* button = getButtonFromGroup("quickChatButton", i);
        listen(*button, EventType::Triggered, [this, button] { say(button->label()); });
    }
    if (auto* input = getTextInput("chatInput")) {
        input->setPrompt(util::i18n::Translation::get("UI", "chat_enter_text_here"));
        listen(*input, "enter", &ChatViewMediator::send);
        listen(*input, "focusIn", [this] { _player->enteringChatText = true; });
        listen(*input, "focusOut", [this] { _player->enteringChatText = false; });
    }
}

void ChatViewMediator::layoutComplete()
{
    if (_lines)
        later(0, [this] { _lines->scrollToIndex(_chat->chat->length() - 1); });
    if (auto* input = getTextInput("chatInput"))
        input->setFocus();
}

void ChatViewMediator::onRemoveFromStage()
{
    _player->enteringChatText = false;
}

void ChatViewMediator::onKeyUp(const display::KeyEvent& key)
{
    constexpr int escape = 27;
    if (key.code == escape)
        _chat->setChatView(false);
}

void ChatViewMediator::send()
{
    auto* input = getTextInput("chatInput");
    say(input->text());
    input->setText("");
    input->setFocus();
}

void ChatViewMediator::say(const std::string& text)
{
    _service->sendChat(text);
}

// Whoever reads what was said before is not disturbed.
void ChatViewMediator::lineAdded()
{
    constexpr double drawTime = 0.1; // seconds
    if (_lines && _lines->verticalScrollPosition() >= _lines->maxVerticalScrollPosition() - 1)
        later(drawTime, [this] { _lines->scrollToIndex(_chat->chat->length() - 1, drawTime); });
}

}

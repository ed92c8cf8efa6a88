#include "poker/lobby/ChatPanels.h"
#include "chat/ExtendedChatModel.h"
#include "kit/ListSource.h"
#include "kit/TextInput.h"
#include "poker/lobby/ScreenPart.h"
#include "reflect/Describe.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"

namespace view {

using display::EventType;

PokerChatPanel::PokerChatPanel(std::string layout, const char* list)
    : BaseView(std::move(layout))
    , _list(list)
{
    _showActivity = false;
}

void PokerChatPanel::layoutComplete()
{
    if (auto* list = chatList()) {
        listen(*list, EventType::BeginInteraction, [this] { follow(false); });
        listen(*list, EventType::EndInteraction, [this] { follow(visible()); });
    }
}

void PokerChatPanel::follow(bool isFollowing)
{
    constexpr double pause = 1; // seconds
    _following.cancel();
    if (isFollowing)
        _following = every(pause, &PokerChatPanel::scrollToEnd);
}

void PokerChatPanel::scrollToEnd()
{
    if (auto* list = chatList())
        list->setVerticalScrollPosition(list->maxVerticalScrollPosition());
}

void PokerMiniChatView::layoutComplete()
{
    PokerChatPanel::layoutComplete();
    follow(true);
}

void PokerMiniChatView::describe(Describe<PokerMiniChatView>& c)
{
    c.base<BaseView>();
}

void PokerFullChatView::layoutComplete()
{
    PokerChatPanel::layoutComplete();
    whenTouched(getControl("dimQuad"), bind([this] { dimQuadSignal.dispatch(); }));
    listen(getButton("closeFullChatButton"), EventType::Triggered, [this] { dimQuadSignal.dispatch(); });
}

void PokerFullChatView::setVisibility(bool isShown)
{
    setVisible(isShown);
    follow(isShown);
    if (auto* input = getTextInput("chatInput")) {
        input->setVisible(isShown);
        if (isShown)
            input->setFocus();
        else
            input->clearFocus();
    }
    if (isShown)
        scrollToEnd();
    showHud(!isShown);
}

void PokerFullChatView::removeFromStage()
{
    if (visible())
        showHud(true);
}

// Hides the HUD's controls that the chat covers or that would leave the table.
void PokerFullChatView::showHud(bool isShown)
{
    BaseSignal* hud = isShown ? _showHud.get() : _hideHud.get();
    for (const char* control : {"backBtnContainer", "burgerMenu", "concurrents"}) {
        if (hud)
            hud->dispatch(control);
    }
}

void PokerFullChatView::describe(Describe<PokerFullChatView>& c)
{
    c.base<BaseView>();
}

}

namespace mediator {

using display::EventType;
using util::i18n::Translation;

void PokerChatPanelMediator::registerListeners()
{
    listen(_chat->onNewChatMessage, [this](const Line& line) { add(line, TABSTATE_CHAT); });
    listen(_chat->onNewGameMessage, [this](const Line& line) { add(line, TABSTATE_GAME); });
    listen(_chat->onToggleChatViewAll, [this] { setState(TABSTATE_ALL); });
    listen(_chat->onToggleChatViewMessagesOnly, [this] { setState(TABSTATE_CHAT); });
    listen(_chat->onToggleChatViewGameOnly, [this] { setState(TABSTATE_GAME); });
    listen(_muted->changed, &PokerChatPanelMediator::forgetMuted);
    _shown = make<kit::ListCollection>();
    if (auto* list = view().chatList())
        list->setDataProvider(_shown);
    setState(_chat->chatView());
}

void PokerChatPanelMediator::add(const Line& line, int state)
{
    constexpr size_t mostLines = 500; // about twenty hands
    const auto isShown = [this](int kind) { return _state == TABSTATE_ALL || _state == kind; };
    _lines.emplace_back(&line, state);
    if (isShown(state))
        _shown->add(Value(_lines.back().first));
    if (_lines.size() <= mostLines)
        return;
    if (isShown(_lines.front().second))
        _shown->removeAt(0);
    _lines.pop_front();
}

void PokerChatPanelMediator::setState(int state)
{
    if (std::exchange(_state, state) != state)
        showLines();
}

void PokerChatPanelMediator::showLines()
{
    std::vector<Value> lines;
    for (const auto& [line, kind] : _lines) {
        if (_state == TABSTATE_ALL || _state == kind)
            lines.emplace_back(line);
    }
    _shown->assign(std::move(lines));
}

void PokerChatPanelMediator::forgetMuted()
{
    if (std::erase_if(_lines, [this](const auto& each) { return _muted->isMuted(each.first->senderId); }))
        showLines();
}

void PokerFullChatViewMediator::registerListeners()
{
    PokerChatPanelMediator::registerListeners();
    _prompt = Translation::get("UI", "chat_enter_text_here");
    auto* input = getTextInput("chatInput");
    if (input) {
        input->setPrompt(_prompt);
        for (const auto focused : {EventType::FocusIn, EventType::FocusOut}) {
            listen(*input, focused, [this, input] {
                if (input->text() == _prompt)
                    input->setText("");
            });
        }
        listen(*input, EventType::Enter, &PokerFullChatViewMediator::send);
    }
    const auto goOnWriting = [input] {
        if (input)
            input->setFocus(); // what is typed next belongs to the chat, not to the game
    };
    addButtonListeners("sendChatButton", [this, goOnWriting] {
        send();
        goOnWriting();
    });
    addButtonListeners("chatFilterButton", [this] { _chat->toggleChatView(); });
    for (int i = 1; i <= 6; ++i) {
        if (auto* button = getButton("quickChat" + std::to_string(i)))
            listen(*button, EventType::Triggered, [this, button, goOnWriting] {
                _chat->sendChatMessage(button->label());
                goOnWriting();
            });
    }
    panel().setVisibility(false);
}

void PokerFullChatViewMediator::send()
{
    auto* input = getTextInput("chatInput");
    const std::string text = input ? input->text() : "";
    if (!input || text == _prompt || !_chat->canSend())
        return;
    input->setText("");
    _chat->sendChatMessage(text);
}

void PokerFullChatViewMediator::setState(int state)
{
    constexpr const char* names[] = {"chatFilter_All", "chatFilter_Messages", "chatFilter_Game"};
    write("chatFilterButton", Translation::get("Poker", names[state]));
    PokerChatPanelMediator::setState(state);
}

}

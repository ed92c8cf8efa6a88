#include "poker/controls/ChatPanels.h"
#include "chat/ExtendedChatModel.h"
#include "display/Touch.h"
#include "kit/List.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/controls/HudCurtain.h"
#include "reflect/Describe.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZButton.h"

namespace view {

void PokerMiniChatView::describe(Describe<PokerMiniChatView>& c)
{
    c.base<BaseView>();
}

void PokerFullChatView::describe(Describe<PokerFullChatView>& c)
{
    c.base<BaseView>();
}

}

namespace mediator {

using dataModel::ExtendedChatData;
using display::EventType;
using model::ExtendedChatModel;

// Lines

void PokerChatLines::listenToLines(const char* list)
{
    _list = getControl<kit::List>(list);
    _shown = make<kit::ListCollection>();
    if (_list) {
        _list->setDataProvider(_shown);
        listen(*_list, EventType::BeginInteraction, [this] { follow(false); });
        listen(*_list, EventType::EndInteraction, [this] { follow(true); });
    }
    listen(_chat->onNewChatMessage, [this](const ExtendedChatData& line) { add(line, false); });
    listen(_chat->onNewGameMessage, [this](const ExtendedChatData& line) { add(line, true); });
    listen(_chat->onToggleChatViewAll, [this] { filter(ExtendedChatModel::CHAT_VIEW_ALL); });
    listen(_chat->onToggleChatViewMessagesOnly, [this] { filter(ExtendedChatModel::CHAT_VIEW_MESSAGES_ONLY); });
    listen(_chat->onToggleChatViewGameOnly, [this] { filter(ExtendedChatModel::CHAT_VIEW_GAME_ONLY); });
}

bool PokerChatLines::passes(const Line& line) const
{
    return _view != (line.isGame ? ExtendedChatModel::CHAT_VIEW_MESSAGES_ONLY : ExtendedChatModel::CHAT_VIEW_GAME_ONLY);
}

void PokerChatLines::add(const ExtendedChatData& line, bool isGame)
{
    constexpr size_t most = 200; // an evening is longer
    if (_lines.size() >= most) {
        if (passes(_lines.front()))
            _shown->removeAt(0);
        _lines.erase(_lines.begin());
    }
    _lines.push_back({&line, isGame});
    if (passes(_lines.back()))
        _shown->add(Ref(&line));
}

void PokerChatLines::filter(int view)
{
    filterChanged(view);
    if (std::exchange(_view, view) == view)
        return;
    std::vector<Value> shown;
    for (const Line& each : _lines) {
        if (passes(each))
            shown.push_back(each.line);
    }
    _shown->assign(std::move(shown));
}

void PokerChatLines::follow(bool isFollowing)
{
    _following.cancel();
    if (isFollowing)
        _following = every(1, &PokerChatLines::showNewest);
}

void PokerChatLines::showNewest()
{
    if (_list && _list->verticalScrollPosition() != _list->maxVerticalScrollPosition())
        _list->setVerticalScrollPosition(_list->maxVerticalScrollPosition());
}

// The small one

void PokerMiniChatViewMediator::registerListeners()
{
    listenToLines("allChatList");
    addButtonListeners("openFullChatButton", [this] { static_cast<view::PokerMiniChatView&>(view()).openSignal.dispatch(); });
    follow(true);
}

// The large one

void PokerFullChatViewMediator::registerListeners()
{
    auto& panel = static_cast<view::PokerFullChatView&>(view());
    listenToLines("chatList");
    listen(panel.visibilitySignal, &PokerFullChatViewMediator::setVisibility);
    addButtonListeners("chatFilterButton", [this] { _chat->toggleChatView(); });
    addButtonListeners("closeFullChatButton", [&panel] { panel.dimQuadSignal.dispatch(); });
    if (auto* outside = getControl("dimQuad")) {
        listen(*outside, EventType::Touch, [&panel, outside](const display::TouchEvent& event) {
            if (event.touch(outside, display::TouchPhase::Ended))
                panel.dimQuadSignal.dispatch();
        });
    }
    for (int i = 1; i <= 6; ++i) {
        const std::string name = "quickChat" + std::to_string(i);
        addButtonListeners(name, [this, name] { _chat->sendChatMessage(getButton(name)->label()); });
    }
    if (auto* input = getTextInput("chatInput")) {
        input->setPrompt(util::i18n::Translation::get("UI", "chat_enter_text_here"));
        listen(*input, EventType::Enter, &PokerFullChatViewMediator::send);
        listen(*input, EventType::FocusIn, [this] { _player->enteringChatText = true; });
        listen(*input, EventType::FocusOut, [this] { _player->enteringChatText = view().visible(); });
    }
    addButtonListeners("sendChatButton", &PokerFullChatViewMediator::send);
    filterChanged(ExtendedChatModel::CHAT_VIEW_ALL);
}

void PokerFullChatViewMediator::layoutComplete()
{
    setVisibility(false);
}

void PokerFullChatViewMediator::onRemoveFromStage()
{
    _hud->show(*this);
}

void PokerFullChatViewMediator::filterChanged(int shown)
{
    constexpr const char* texts[] = {"{Poker.chatFilter_All}", "{Poker.chatFilter_Messages}", "{Poker.chatFilter_Game}"};
    if (auto* button = getButton("chatFilterButton"))
        button->setLabel(texts[shown]);
}

void PokerFullChatViewMediator::setVisibility(bool isShown)
{
    view().setVisible(isShown);
    follow(isShown);
    if (auto* input = getTextInput("chatInput")) {
        input->setVisible(isShown);
        isShown ? input->setFocus() : input->clearFocus();
    }
    if (isShown)
        _hud->hide(*this, {"backBtnContainer", "burgerMenu", "concurrents"});
    else
        _hud->show(*this);
}

void PokerFullChatViewMediator::send()
{
    auto* input = getTextInput("chatInput");
    const std::string text = input->text();
    if (text.empty() || !_chat->canSend())
        return;
    input->setText("");
    _chat->sendChatMessage(text);
}

}

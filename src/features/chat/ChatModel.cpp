#include "chat/ChatModel.h"
#include "chat/ChatService.h"
#include "chat/ChatView.h"
#include "chat/ExtendedChatModel.h"
#include "core/ProcessManager.h"
#include "languages/ProfanityFilter.h"
#include "player/PlayerModel.h"
#include "records/ChatSpecs.h"
#include "records/IGameSpecs.h"
#include "records/SocialEvents.h"
#include "texts/Translation.h"
#include "view/ViewLayerManager.h"

namespace model {

using dataModel::ChatData;

void ChatModel::postConstruct()
{
    listen(_muted->changed, &ChatModel::showHeard);
    listen(_service->refused, &ChatModel::refused);
}

// Lines

void ChatModel::addChatMessage(const dataModel::event::socialEvents::Chat& said, bool isPlayer, const std::string& senderId)
{
    const dataModel::PlayerIdentity* sender = said.sender.get();
    auto line = make<ChatData>();
    line->playerIconUrl = sender && sender->hasImageUrl() ? sender->imageUrl : dealerIcon;
    line->playerName = sender ? sender->abbreviatedName() : "";
    line->timestamp = said.time;
    line->message = _filter->readable(said.message);
    line->emoji = emojiOf(said.message);
    line->senderId = senderId;
    line->isPlayer = isPlayer;
    add(line);
    if (isHeard(line))
        onNewChatMessage.dispatch(*line);
}

void ChatModel::add(Line line)
{
    if (_history.size() == MAX_CHAT_ENTRIES) {
        _shown->remove(_history.front());
        _history.pop_front();
    }
    _history.push_back(line);
    if (isHeard(line))
        _shown->add(std::move(line));
}

// A message that only consists of ":Anchor:" is shown as the emoji of that name.
std::string ChatModel::emojiOf(const std::string& message) const
{
    if (message.size() < 3 || message.front() != ':' || message.back() != ':')
        return {};
    const std::string name = message.substr(1, message.size() - 2);
    const auto all = _specs->getSpecs<dataModel::spec::EmojisSpec>();
    return std::ranges::any_of(all, [&](const auto& each) { return each->iconURL == name; }) ? name : "";
}

bool ChatModel::isHeard(const Line& line) const
{
    return line->isPlayer || !_muted->isMuted(line->senderId);
}

void ChatModel::showHeard()
{
    std::vector<Value> lines;
    for (const Line& line : _history) {
        if (isHeard(line))
            lines.push_back(line);
    }
    _shown->assign(std::move(lines));
}

void ChatModel::clearChatHistory()
{
    _history.clear();
    _shown->removeAll();
}

void ChatModel::sendChatMessage(const std::string& text)
{
    _send->dispatch(text);
}

// Adds a notice to the chat. It replaces the last line if that is a notice, too.
void ChatModel::refused(const std::string& message)
{
    if (!_history.empty() && _history.back()->isNotice()) {
        _shown->remove(_history.back());
        _history.pop_back();
    }
    auto notice = make<ChatData>();
    notice->message = util::i18n::Translation::get("UI", "chat_not_sent", {message});
    notice->timestamp = _time->serverNow();
    notice->isPlayer = true;
    add(notice);
}

// The view

void ChatModel::setChatView(bool isShown, const std::string& layout)
{
    if (view::BaseView* shown = _view.get()) {
        _view = nullptr;
        return (void)_layers->layerRemoveChild(view::Layer::OVERLAY, *shown, true);
    }
    if (!isShown)
        return;
    auto view = make<view::ChatView>(layout);
    _view = view.get();
    _layers->layerAddChild(view::Layer::OVERLAY, view);
    onOpened.dispatch();
}

}

namespace command::event {

void ChatSocialEventCommand::execute(const dataModel::event::socialEvents::Chat& said)
{
    const dataModel::PlayerIdentity* sender = said.sender.get();
    const std::string id = sender ? sender->userId : "";
    _chat->addChatMessage(said, !id.empty() && id == _player->playerId, id);
    _pokerChat->addChatMessage(said.message, id, sender ? sender->firstName() : "", sender ? sender->imageUrl : "");
}

}

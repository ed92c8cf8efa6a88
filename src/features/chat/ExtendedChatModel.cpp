#include "chat/ExtendedChatModel.h"
#include "chat/Lines.h"
#include "core/TimeUtil.h"
#include "languages/ProfanityFilter.h"
#include "reflect/Describe.h"
#include "server/LoginModel.h"
#include "texts/Translation.h"
#include <charconv>
#include <cstdio>

namespace dataModel {

using Made = ExtendedChatData::Made;

std::string ExtendedChatData::plain(std::string_view text)
{
    std::string safe;
    for (const char letter : text)
        safe += letter == '&' ? "&amp;" : letter == '<' ? "&lt;" : letter == '>' ? "&gt;" : std::string(1, letter);
    return safe;
}

std::string ExtendedChatData::onDark(std::string markup)
{
    constexpr std::string_view tag = "color=\"#";
    constexpr double darkest = 70, share = 0.45; // brightness up to 255; how much white is mixed in
    for (size_t at = markup.find(tag); at != markup.npos; at = markup.find(tag, at)) {
        at += tag.size();
        uint32_t color = 0;
        const char* digits = markup.data() + at;
        if (at + 6 > markup.size() || std::from_chars(digits, digits + 6, color, 16).ptr != digits + 6)
            continue;
        const double red = color >> 16, green = color >> 8 & 0xFF, blue = color & 0xFF;
        if (0.3 * red + 0.59 * green + 0.11 * blue >= darkest)
            continue;
        char lighter[7];
        const auto lift = [](double part) { return uint8_t(part + (255 - part) * share); };
        std::snprintf(lighter, sizeof lighter, "%02X%02X%02X", lift(red), lift(green), lift(blue));
        markup.replace(at, 6, lighter);
    }
    return markup;
}

Made ExtendedChatData::row(const char* gameType, Kind kind, std::string message, Cards cards)
{
    auto made = make<ExtendedChatData>();
    made->gameType = gameType;
    made->chatType = kind;
    made->message = std::move(message);
    made->cards = std::move(cards);
    made->timestamp = util::TimeUtil::now();
    return made;
}

Made ExtendedChatData::told(const char* gameType, const char* key, Arguments arguments)
{
    return row(gameType, GAME_MSG, util::i18n::Translation::get("Poker", key, arguments));
}

Made ExtendedChatData::dealt(const char* key, Arguments arguments, Cards cards)
{
    return row(POKER, GAME_MSG_AND_HAND_DISPLAY, util::i18n::Translation::get("Poker", key, arguments), std::move(cards));
}

// The name is isolated, so that a name in Hebrew doesn't turn the whole line around.
Made ExtendedChatData::generalChatMessage(
    const std::string& message, const std::string& senderId, const std::string& name, const std::string& senderImageUrl)
{
    constexpr const char *isolate = "\u2068", *isolated = "\u2069";
    auto made = row(GENERAL, CHAT_MSG, isolate + ("<b>" + plain(name)) + ":</b>" + isolated + "  " + plain(message));
    made->senderId = senderId;
    made->playerIconUrl = senderImageUrl;
    return made;
}

Made ExtendedChatData::pokerChatBubble(
    const std::string& message, const std::string& senderId, const std::string&, const std::string& senderImageUrl)
{
    auto made = row(POKER, CHAT_MSG, message);
    made->senderId = senderId;
    made->playerIconUrl = senderImageUrl;
    return made;
}

Made ExtendedChatData::pokerReveal(User user, Cards hand, std::string_view revealType)
{
    auto made = dealt("coreEvent_Reveal", {user}, std::move(hand));
    made->chatType = revealType == "left" ? GAME_MSG_AND_HAND_DISPLAY_LEFT
        : revealType == "right"           ? GAME_MSG_AND_HAND_DISPLAY_RIGHT
        : revealType == "both"            ? GAME_MSG_AND_HAND_DISPLAY
                                          : ADMIN_MSG;
    return made;
}

void ExtendedChatData::describe(Describe<ExtendedChatData>& c)
{
    using T = ExtendedChatData;
    c.base<ChatData>();
    c.fields<&T::gameType, &T::chatType, &T::cards>();
}

}

namespace model {

void ExtendedChatModel::postConstruct()
{
    listen(_muted->changed, &ExtendedChatModel::forgetMuted);
    listen(_login->onPlayerReplaced, [this] { _view = CHAT_VIEW_ALL; });
}

void ExtendedChatModel::sendChatMessage(const std::string& text, bool admin)
{
    if (!admin && !canSend())
        return addGameMessage(ExtendedChatData::generalRateLimited());
    _send->dispatch(text);
    _sent.push_back(now());
}

bool ExtendedChatModel::canSend()
{
    while (!_sent.empty() && now() - _sent.front() >= RATE_LIMIT_SECONDS)
        _sent.pop_front();
    return _sent.size() < RATE_LIMIT_MAX_MESSAGES && enabled;
}

void ExtendedChatModel::addChatMessage(
    const std::string& message, const std::string& senderId, const std::string& name, const std::string& senderImageUrl)
{
    if (_muted->isMuted(senderId))
        return;
    const std::string text = ui::oneLine(_filter->readable(message));
    const auto line = ExtendedChatData::generalChatMessage(text, senderId, name, senderImageUrl);
    pushMessage(_all, line);
    pushMessage(_messages, line);
    onNewChatMessage.dispatch(*ExtendedChatData::pokerChatBubble(text, senderId, name, senderImageUrl));
}

void ExtendedChatModel::forgetMuted()
{
    for (History* each : {&_all, &_messages})
        std::erase_if(*each, [this](const auto& row) { return _muted->isMuted(row->senderId); });
}

void ExtendedChatModel::addGameMessage(Ref<const ExtendedChatData> row)
{
    pushMessage(_all, row);
    pushMessage(_game, row);
    onNewGameMessage.dispatch(*row);
}

void ExtendedChatModel::pushMessage(History& history, Ref<const ExtendedChatData> row)
{
    history.push_back(std::move(row));
    if (history.size() > MAX_CHAT_ENTRIES)
        history.pop_front();
}

void ExtendedChatModel::clearChatHistory()
{
    for (History* each : {&_all, &_messages, &_game})
        each->clear();
}

void ExtendedChatModel::toggleChatView()
{
    _view = (_view + 1) % 3;
    Signal<>* const changes[] = {&onToggleChatViewAll, &onToggleChatViewMessagesOnly, &onToggleChatViewGameOnly};
    changes[_view]->dispatch();
}

}

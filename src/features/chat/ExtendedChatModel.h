#pragma once
#include "doors/Chat.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <vector>

namespace util {
class ProfanityFilter;
}

namespace dataModel {

// A row in the chat of a poker table: a player's line, an event, or cards.
struct ExtendedChatData : ChatData {
    static constexpr const char *GENERAL = "general", *POKER = "poker";
    enum Kind : int32_t {
        ADMIN_MSG = -1, // not shown
        CHAT_MSG,
        GAME_MSG,
        HAND_DISPLAY,
        GAME_MSG_AND_HAND_DISPLAY,
        GAME_MSG_AND_HAND_DISPLAY_LEFT, // the right card is face down
        GAME_MSG_AND_HAND_DISPLAY_RIGHT
    };
    using Cards = std::vector<std::string>; // "ah", "td"
    using Made = Ref<ExtendedChatData>;

    std::string gameType;
    int32_t chatType = ADMIN_MSG;
    Cards cards;

    // `message` is markup, except in chat bubbles. Names of players must go through plain() before they are added to markup.
    bool isMarkup() const { return gameType == GENERAL || chatType != CHAT_MSG; }
    static std::string plain(std::string_view text);
    static std::string onDark(std::string markup); // makes dark colours lighter, for dark backgrounds

    static Made generalChatMessage(
        const std::string& message, const std::string& senderId, const std::string& name, const std::string& senderImageUrl);
    static Made generalRateLimited() { return told(GENERAL, "chat_rateLimit", {}); }
    static Made pokerChatBubble(
        const std::string& message, const std::string& senderId, const std::string& name, const std::string& senderImageUrl);
    static Made pokerHandDisplay(Cards hand) { return row(POKER, HAND_DISPLAY, {}, std::move(hand)); }

    // `user` may contain markup, for example a colour.
    using User = const std::string&;
    static Made pokerActionAllIn(User user, double amount) { return told("coreEventVerbose_AllIn", {user, amount}); }
    static Made pokerActionBet(User user, double amount) { return told("coreEvent_Bet", {user, amount}); }
    static Made pokerActionCall(User user, double amount) { return told("coreEvent_Call", {user, amount}); }
    static Made pokerActionCheck(User user) { return told("coreEvent_Check", {user}); }
    static Made pokerActionDealer(User user) { return told("coreEvent_Dealer", {user}); }
    static Made pokerActionFold(User user) { return told("coreEvent_Fold", {user}); }
    static Made pokerActionIsBigBlind(User user) { return told("coreEvent_BigBlind", {user}); }
    static Made pokerActionIsSmallBlind(User user) { return told("coreEvent_SmallBlind", {user}); }
    static Made pokerActionJoinTable(User user) { return told("coreEvent_JoinTable", {user}); }
    static Made pokerActionLeaveTable(User user) { return told("coreEvent_LeaveTable", {user}); }
    static Made pokerActionNewChips(User user, double total) { return told("coreEvent_NewChips", {user, total}); }
    static Made pokerActionOther(const std::string& message) { return row(POKER, GAME_MSG, message); }
    static Made pokerActionRaise(User user, double delta, double total) { return told("coreEvent_Raise", {user, delta, total}); }
    static Made pokerActionRoundStarts(int number) { return told("coreEvent_RoundStarts", {number}); }
    static Made pokerActionBlindsNow(double small, double big) { return told("sng_Blinds_Update", {small, big}); }
    static Made pokerActionFlop(Cards hand) { return dealt("coreEvent_Flop", {}, std::move(hand)); }
    static Made pokerActionTurn(Cards hand) { return dealt("coreEvent_Turn", {}, std::move(hand)); }
    static Made pokerActionRiver(Cards hand) { return dealt("coreEvent_River", {}, std::move(hand)); }
    static Made pokerReveal(User user, Cards hand, std::string_view revealType); // "left", "right" or "both"
    static Made pokerMuck(User user) { return dealt("coreEvent_Muck", {user}, {}); }
    static void describe(Describe<ExtendedChatData>&);

private:
    using Arguments = std::initializer_list<Value>;
    static Made row(const char* gameType, Kind, std::string message, Cards = {});
    static Made told(const char* gameType, const char* key, Arguments);
    static Made told(const char* key, Arguments arguments) { return told(POKER, key, arguments); }
    static Made dealt(const char* key, Arguments, Cards);
};

}

namespace model {

class LoginModel;

// Chat lines and events of a poker table.
class ExtendedChatModel : public Scoped {
public:
    using ExtendedChatData = dataModel::ExtendedChatData;
    using History = std::deque<Ref<const ExtendedChatData>>; // oldest first
    static constexpr size_t MAX_CHAT_ENTRIES = 50; // of each history
    static constexpr size_t RATE_LIMIT_MAX_MESSAGES = 2;
    static constexpr double RATE_LIMIT_SECONDS = 3;
    enum View { CHAT_VIEW_ALL, CHAT_VIEW_MESSAGES_ONLY, CHAT_VIEW_GAME_ONLY };

    bool enabled = true; // the player may write
    bool canSend(); // false while the player may not write, and for a moment after too many lines
    // Shows a notice if the player may not write; an admin always may.
    void sendChatMessage(const std::string& text, bool admin = false);

    void addChatMessage(
        const std::string& message, const std::string& senderId, const std::string& name, const std::string& senderImageUrl);
    void addGameMessage(Ref<const ExtendedChatData>);
    static void pushMessage(History&, Ref<const ExtendedChatData>);
    void clearChatHistory();
    const History& allChat() const { return _all; }
    const History& messagesOnly() const { return _messages; }
    const History& gameOnly() const { return _game; }

    void toggleChatView(); // all, only lines, only events
    int chatView() const { return _view; } // stays from table to table
    Signal<const ExtendedChatData&> onNewChatMessage{"ExtendedChatModel_onNewChatMessage"};
    Signal<const ExtendedChatData&> onNewGameMessage{"ExtendedChatModel_onNewGameMessage"};
    Signal<> onToggleChatViewAll{"ExtendedChatModel_onToggleChatViewAll"};
    Signal<> onToggleChatViewMessagesOnly{"ExtendedChatModel_onToggleChatViewMessagesOnly"};
    Signal<> onToggleChatViewGameOnly{"ExtendedChatModel_onToggleChatViewGameOnly"};

private:
    void postConstruct() override;
    void forgetMuted();

    History _all, _messages, _game;
    int _view = CHAT_VIEW_ALL;
    std::deque<double> _sent; // times in seconds
    Inject<IMutedPlayers> _muted;
    Inject<LoginModel> _login;
    Inject<util::ProfanityFilter> _filter;
    Inject<signals::SendChatCommandSignal> _send;
};

}

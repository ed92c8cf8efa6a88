#include "poker/table/PokerNarrator.h"
#include "chat/ExtendedChatModel.h"
#include "poker/table/PokerTableMediator.h"
#include "poker/table/TablePanels.h"
#include "texts/Translation.h"
#include "view/PopupManager.h"

namespace mediator {

namespace poker = dataModel::action::poker;
using dataModel::ExtendedChatData;
using util::i18n::Translation;

std::string PokerNarrator::addFontTag(int32_t seat, const std::string& name)
{
    static constexpr const char* colors[]
        = {"#FF0000", "#FF7F00", "#FFFF00", "#00FF00", "#00FFFF", "#007FFF", "#7F00FF", "#FF00FF", "#0000FF"};
    const std::string plain = ExtendedChatData::plain(name);
    if (seat < 1 || size_t(seat) > std::size(colors))
        return plain;
    return std::string("<font color=\"") + colors[seat - 1] + "\">" + plain + "</font>";
}

void PokerNarrator::tableDrawn(double toMatch)
{
    _toMatch = toMatch;
    if (isTournament())
        _blindTimer->dispatch(false); // with the blinds of now
}

void PokerNarrator::humanReadableLog(const Action& action)
{
    const auto* ofSeat = dynamic_cast<const poker::SeatAction*>(&action);
    const Player* actor = ofSeat ? _model->getPlayerAtSeat(ofSeat->seatNumber) : nullptr;
    const std::string name = actor ? addFontTag(ofSeat->seatNumber, actor->firstName()) : "";
    if (const Line line = lineOf(action, name))
        _table.chat().addGameMessage(line);
    if (const auto* arrival = dynamic_cast<const poker::PokerSit*>(&action))
        arrives(arrival->seatNumber);
    else if (ofSeat && (dynamic_cast<const poker::Fund*>(&action) || dynamic_cast<const poker::StandUp*>(&action)))
        _arriving.erase(ofSeat->seatNumber);
    if (const auto* bet = dynamic_cast<const poker::Bet*>(&action); bet && isSet(bet->total))
        _toMatch = std::max(_toMatch, bet->total);
    else if (dynamic_cast<const poker::RoundStarts*>(&action) || dynamic_cast<const poker::DealToBoard*>(&action))
        _toMatch = 0;
    if (dynamic_cast<const poker::AllIn*>(&action))
        view().addGameMessage(Translation::get("Poker", "coreEvent_AllIn", {name}));
    else if (const auto* blinds = dynamic_cast<const poker::BlindsNow*>(&action))
        tellBlinds(*blinds);
    else if (const auto* pot = dynamic_cast<const poker::PotResult*>(&action))
        tellPot(*pot);
}

PokerNarrator::Line PokerNarrator::lineOf(const Action& action, const std::string& name) const
{
    const Class& kind = action.exactClass();
    const auto is = [&]<class A>(std::type_identity<A>) { return &kind == &classOf<A>(); };
    const auto as = [&]<class A>(std::type_identity<A>) -> const A& { return static_cast<const A&>(action); };
    constexpr std::type_identity<poker::AllIn> allIn;
    constexpr std::type_identity<poker::Bet> bet;
    constexpr std::type_identity<poker::Call> call;
    constexpr std::type_identity<poker::Raise> raise;
    constexpr std::type_identity<poker::DealToBoard> board;
    constexpr std::type_identity<poker::Reveal> reveal;
    if (is(allIn))
        return ExtendedChatData::pokerActionAllIn(name, as(allIn).amount);
    if (is(bet))
        return ExtendedChatData::pokerActionBet(name, as(bet).amount);
    if (is(call) && as(call).added != 0)
        return ExtendedChatData::pokerActionCall(name, as(call).added);
    if (is(call) || is(std::type_identity<poker::Check>()))
        return ExtendedChatData::pokerActionCheck(name);
    if (is(raise))
        return ExtendedChatData::pokerActionRaise(name, as(raise).total - _toMatch, as(raise).total);
    if (is(std::type_identity<poker::SmallBlind>()))
        return ExtendedChatData::pokerActionIsSmallBlind(name);
    if (is(std::type_identity<poker::BigBlind>()))
        return ExtendedChatData::pokerActionIsBigBlind(name);
    if (is(std::type_identity<poker::DealerButtonAt>()))
        return ExtendedChatData::pokerActionDealer(name);
    if (is(std::type_identity<poker::Fold>()))
        return ExtendedChatData::pokerActionFold(name);
    constexpr std::type_identity<poker::Fund> fund;
    if (is(fund))
        return _arriving.contains(as(fund).seatNumber) ? ExtendedChatData::pokerActionJoinTable(name)
                                                       : ExtendedChatData::pokerActionNewChips(name, as(fund).amount);
    if (is(std::type_identity<poker::StandUp>()))
        return ExtendedChatData::pokerActionLeaveTable(name);
    if (is(std::type_identity<poker::RoundStarts>()))
        return ExtendedChatData::pokerActionRoundStarts(action.round);
    if (is(board)) {
        const auto& dealt = as(board);
        return dealt.bettingRound == poker::DealToBoard::EVENT_FLOP ? ExtendedChatData::pokerActionFlop(dealt.cards)
            : dealt.bettingRound == poker::DealToBoard::EVENT_TURN  ? ExtendedChatData::pokerActionTurn(dealt.cards)
            : dealt.bettingRound == poker::DealToBoard::EVENT_RIVER ? ExtendedChatData::pokerActionRiver(dealt.cards)
                                                                    : nullptr;
    }
    if (is(reveal)) {
        const auto& shown = as(reveal);
        const bool isLeft = shown.cardToReveal == constants::poker::PokerEnums::REVEAL_LEFT,
                   isRight = shown.cardToReveal == constants::poker::PokerEnums::REVEAL_RIGHT;
        poker::Cards cards = shown.holeCards;
        if (cards.size() == 2 && (isLeft || isRight))
            cards = {cards[isLeft ? 0 : 1]};
        return ExtendedChatData::pokerReveal(name, cards, isLeft ? "left" : isRight ? "right" : "both");
    }
    if (is(std::type_identity<poker::Muck>()))
        return ExtendedChatData::pokerMuck(name);
    return nullptr;
}

void PokerNarrator::tellBlinds(const poker::BlindsNow& action)
{
    _model->smallBlind = action.small;
    _model->bigBlind = action.big;
    if (!isTournament())
        return;
    _table.chat().addGameMessage(ExtendedChatData::pokerActionBlindsNow(action.small, action.big));
    _popups->withdraw("BlindsNotificationView"); // old blinds may still wait behind a dialog
    if (_injector->find<view::MakeBlindsNotice>("BlindsNotificationView"))
        _popups->open<view::MakeBlindsNotice>("BlindsNotificationView", {.modal = false}, action.big, action.small);
    _blindTimer->dispatch(true);
}

void PokerNarrator::tellPot(const poker::PotResult& action)
{
    const auto say = [](const char* key, std::initializer_list<Value> data = {}) { return Translation::get("Poker", key, data); };
    const std::string split = action.split ? "Split" : "";
    const std::string kind = view().numPots() > 1 ? (action.potNumber == 0 ? "Main" : "Side") + split
        : action.split                            ? "Split"
                                                  : "Normal";
    const std::string pot = say(("potResult_PotType_" + kind).c_str()), worth = view::tableAmount(action.potValue);
    _console->logDebug("[POKER] humanReadableLog(PotResult), bMultiplePots: " + std::to_string(view().numPots() > 1)
        + ", bSplitPot: " + std::to_string(action.split) + ", bShowKicker: " + std::to_string(!action.kickersUsed.empty()));
    std::string kickers;
    for (const std::string& each : action.kickersUsed)
        kickers += (kickers.empty() ? "" : ", ") + dataModel::poker::PokerHandDescription::describeKicker(each);

    bool isShaded = false;
    for (const auto& [seat, chips] : action.payouts) {
        const Player* player = _model->getPlayerAtSeat(seat);
        if (!player)
            continue;
        const std::string who = addFontTag(seat, player->firstName());
        const auto* known = action.winningHands.find(seat);
        const dataModel::poker::PokerHandData* hand = known ? known->get() : nullptr;
        wonAtShowdown = hand != nullptr;
        std::string line, message;
        if (hand) {
            if (!std::exchange(isShaded, true)) // once, or a split pot would leave only its last winner bright
                view().shadeAllPocketCards();
            view().highlightWinningHand(hand, seat);
            const std::string words = hand->description ? hand->description->describeHand() : "";
            line = kickers.empty() ? say("potResult_WinAtShowdown", {who, pot, worth, words})
                                   : say("potResult_WinAtShowdownWithKicker", {who, pot, worth, words, kickers});
            message = say("potResult_WinTerse", {who, pot, words});
        } else {
            line = say("potResult_WinEarly", {who, pot, chips});
            message = say("potResult_WinEarlyTerse", {who, pot});
        }
        _console->logDebug("[POKER] resultLine: " + line);
        _table.chat().addGameMessage(ExtendedChatData::pokerActionOther(line));
        if (hand && !hand->cards.empty())
            _table.chat().addGameMessage(ExtendedChatData::pokerHandDisplay(hand->cards));
        view().addGameMessage(message);
    }
}

}

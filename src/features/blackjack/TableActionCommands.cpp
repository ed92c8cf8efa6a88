#include "Kernel.h"
#include "blackjack/TableActionCommand.h"
#include "blackjack/TableService.h"
#include "blackjack/Tutorial.h"
#include "core/ConsoleModel.h"
#include "core/TimeUtil.h"
#include "doors/Drinks.h"
#include "games/ActionModel.h"
#include "games/MasterControlProgram.h"
#include "records/Drink.h"
#include "records/IDelayedEvent.h"
#include "server/DelayedEventsModel.h"
#include "server/VersionModel.h"
#include "sounds/SoundManager.h"

namespace command::action {

using dataModel::HandData;
using dataModel::SeatData;
using dataModel::TableData;
using model::TableModel;
using Message = signals::DisplayActionMessageSignal;
using namespace dataModel::action;

// Common steps

void TableActionSteps::take(const ActionData& data, unsigned kept)
{
    if (!(kept & Timer))
        _cues->hideTimeRemaining->dispatch();
    const auto* action = dynamic_cast<const TableAction*>(&data);
    if (!action)
        return;
    const auto* ofHand = dynamic_cast<const HandAction*>(action);
    if (ofHand && ofHand->isInTurn()) {
        _table->activeSeatNumber = ofHand->seat;
        _table->activeHandNumber = ofHand->hand;
    }
    const auto* ofChips = dynamic_cast<const ChipsAction*>(action);
    if (ofChips && isSet(ofChips->chips)) {
        _table->setChips(ofChips->seat, ofChips->chips);
        if (ofChips->seat == _player->seatNumber())
            _player->setTableBalance(ofChips->chips);
    }
    const auto* buttons = action->getEnabledButtons();
    if (buttons && !(kept & Buttons))
        enable(*action, *buttons);
    const Date deadline = action->getDeadline();
    if (deadline.isSet() && !(kept & Deadline))
        _table->startTimeRemainingToAct(deadline);
}

void TableActionSteps::enable(const TableAction& action, const std::vector<std::string>& buttons)
{
    _table->clearEnabledButtons();
    if (const auto* ofHand = dynamic_cast<const HandAction*>(&action))
        return _table->setEnabledButtons(ofHand->seat, ofHand->hand, buttons);
    const SeatData* own = _table->ownSeat();
    for (size_t hand = 0; own && hand < own->hands.size(); ++hand)
        _table->setEnabledButtons(own->seatNumber, int32_t(hand), buttons);
}

namespace {

constexpr double outcomePause = 0.25, betPause = 0.15; // seconds
constexpr const char* chipSounds = "singleChipSounds";

class DefaultTableActionCommand : public BaseTableActionCommand<ActionData> {
    void play(const ActionData& action) override
    {
        take(action);
        currentActionDone();
    }
};

// Seats

class SitActionCommand : public BaseTableActionCommand<SitAction> {
    void play(const SitAction& action) override
    {
        const bool isMe = action.player && action.player->userId == _player->playerId;
        take(action, isMe ? unsigned(Steps::Timer) : Steps::Timer | Steps::Deadline);
        auto seat = make<SeatData>();
        seat->seatNumber = action.toSeat;
        seat->player = action.player ? action.player : make<dataModel::TablePlayer>();
        seat->chips = action.chips;
        seat->xp = toUint32(action.xp);
        seat->clear();
        dress(*seat->player, action);
        if (isMe) {
            _player->setSeatNumber(seat->seatNumber);
            _player->atTable(uint32_t(_table->id));
            _table->clearPendingBet(); // the player has to choose again
        }
        _table->addSeat(seat);
        _table->setEnabledButtons(action.toSeat, 0, action.enabledButtons);
        currentActionDone();
    }

    static void dress(dataModel::TablePlayer& player, const SitAction& action)
    {
        if (!action.houseSuit.empty())
            player.houseSuit = action.houseSuit;
        if (action.vipSpecId != 0)
            player.vipSpecId = action.vipSpecId;
        player.activeDrinks = dataModel::copiesOf(action.activeDrinks);
    }
};

class LeaveActionCommand : public BaseTableActionCommand<LeaveAction> {
    void play(const LeaveAction& action) override
    {
        take(action, Steps::Timer);
        _table->removeSeat(action.seatNumber);
        const bool isSentAway = action.playerId == _player->playerId && _player->pendingSeatNumber <= 0
            && (_mcp->currentState() == model::MasterControlProgram::STATE_BLACKJACK_GAME
                || _mcp->currentState() == model::MasterControlProgram::STATE_BLACKJACK_TOURNAMENT);
        currentActionDone();
        if (isSentAway)
            _service->sendToLobby();
    }

    Inject<model::IMasterControlProgram> _mcp;
    Inject<service::TableService> _service;
};

class ChipsAddedActionCommand : public BaseTableActionCommand<ChipsAddedAction> {
    void play(const ChipsAddedAction& action) override
    {
        take(action, Steps::Timer);
        if (isSet(action.total)) {
            if (const SeatData* seat = _table->getSeatForPlayerId(action.userId))
                _table->setChips(seat->seatNumber, action.total);
            if (action.userId == _player->playerId)
                _player->setTableBalance(action.total);
        }
        currentActionDone();
    }
};

class TipDealerActionCommand : public BaseTableActionCommand<TipDealerAction> {
    void play(const TipDealerAction& action) override
    {
        take(action, Steps::Timer);
        if (const SeatData* seat = _table->getSeatForPlayerId(action.userId))
            _table->dealerTipped(seat->seatNumber, action.tipAmount);
        currentActionDone();
    }
};

// Bets

class WaitingForBetsActionCommand : public BaseTableActionCommand<WaitingForBets> {
    void play(const WaitingForBets& action) override
    {
        if (_service->hasBet(action.round)) // the server has repeated its question before it had the answer
            return currentActionDone();
        const auto* spec = _table->tableSpec();
        const double balance = _player->tableBalance(), chosen = std::exchange(_table->pendingBet, 0);
        const bool isOut = _table->isInTournament() && spec && balance < spec->minBet;
        // A bet chosen ahead is dropped if it isn't possible any more. Then the player is asked.
        const bool isChosen = !isOut && chosen > 0 && spec && chosen >= spec->minBet && chosen <= spec->maxBet
            && chosen <= balance && isAllowed(chosen);
        const bool wasOut = _table->state() == TableData::OUT_STATE;
        _table->setState(TableData::BET_STATE);
        take(action, isOut || isChosen ? Steps::Buttons | Steps::Deadline : wasOut ? Steps::Deadline : Steps::Nothing);
        if (isChosen) {
            _table->clearEnabledButtons();
            _table->setEnabledButtons(_player->seatNumber(), 0, {});
            _bet->dispatch(chosen);
        } else if (!isOut && _table->state() == TableData::BET_STATE) { // no automatic bet has been placed
            _sounds->playSoundFromList("Your_Turn_4", "game");
        }
        currentActionDone();
    }

    bool isAllowed(double bet) const // by the limit that the player has set
    {
        return !_player->isOverBetLimit(bet) || _table->isInTournament();
    }

    Inject<service::TableService> _service;
    Inject<signals::command::BetCommandSignal> _bet;
    Inject<sounds::ISoundManager> _sounds;
};

class BetActionCommand : public BaseTableActionCommand<BetAction> {
    void play(const BetAction& action) override
    {
        take(action, Steps::Timer);
        _sounds->playSoundFromCollection(chipSounds, "game");
        _table->setBet(action.seat, action.hand, action.betAmount);
        if (isOwn(action.seat) && _player->firstRoundBet == 0)
            _player->firstRoundBet = toUint32(action.round);
        doneAfter(betPause); // each bet is heard by itself
    }

    Inject<sounds::SoundManager> _sounds;
};

class FinishedBettingActionCommand : public BaseTableActionCommand<FinishedBettingAction> {
    void play(const FinishedBettingAction& action) override
    {
        take(action);
        _table->clearPendingAction();
        currentActionDone();
    }
};

class SitOutActionCommand : public BaseTableActionCommand<SitOutAction> {
    void play(const SitOutAction& action) override
    {
        if (isOwn(action.seat)) // before take(), because the buttons depend on the state
            _table->setState(TableData::OUT_STATE);
        take(action);
        currentActionDone();
    }
};

// Cards

class ShuffleActionCommand : public BaseTableActionCommand<ShuffleAction> {
    void play(const ShuffleAction& action) override
    {
        take(action);
        _sounds->playSoundFromList("cardShuffle1");
        if (const auto* spec = _table->tableSpec())
            _table->setShoeCardsRemaining(spec->fullShoe() - 1);
        _cues->message->dispatch(0, 0, Message::SHUFFLING, false);
        currentActionDone();
    }

    Inject<sounds::ISoundManager> _sounds;
};

class DealActionCommand : public BaseTableActionCommand<DealAction> {
    void play(const DealAction& action) override
    {
        take(action);
        _table->setShoeCardsRemaining(_table->shoeCardsRemaining() - 1);
        if (_table->state() != TableData::OUT_STATE)
            _table->setState(TableData::DEAL_STATE);
        _table->addCard(action.seat, action.hand, action.card, whenShown(action, [this](const DealAction& dealt) {
            _table->setHandValues(dealt.seat, dealt.hand, dealt.handValues);
            if (isOwn(dealt.seat))
                _tutorial->recommend(dealt.strategyRecommends);
        }));
    }

    Inject<model::TutorialModel> _tutorial;
};

class HitActionCommand : public BaseTableActionCommand<HitAction> {
    void play(const HitAction& action) override
    {
        take(action);
        if (action.handValues.size() > 1 || (action.handValues.size() == 1 && action.handValues[0] <= 21))
            _cues->message->dispatch(action.seat, action.hand, Message::HIT, false);
        currentActionDone();
    }
};

class DealerCheckCardActionCommand : public BaseTableActionCommand<DealerCheckCardAction> {
    void play(const DealerCheckCardAction& action) override
    {
        take(action);
        _cues->dealerChecksCard->dispatch(whenShown(action, [](const DealerCheckCardAction&) {}));
    }
};

class RevealCardActionCommand : public BaseTableActionCommand<RevealCardAction> {
    void play(const RevealCardAction& action) override
    {
        take(action);
        _table->replaceCard(action.seat, action.hand, action.cardNumber, action.card,
            whenShown(action,
                [this](const RevealCardAction& shown) { _table->setHandValues(shown.seat, shown.hand, shown.handValues); }));
    }
};

// Insurance

class OfferInsuranceActionCommand : public BaseTableActionCommand<OfferInsuranceAction> {
    void play(const OfferInsuranceAction& action) override
    {
        // Before take(), because the buttons depend on the state.
        if (std::ranges::any_of(action.seats, [this](int32_t seat) { return isOwn(seat); }))
            _table->setState(TableData::INSURANCE_STATE);
        take(action);
        currentActionDone();
    }
};

class InsuranceActionCommand : public BaseTableActionCommand<InsuranceAction> {
    void play(const InsuranceAction& action) override
    {
        take(action, Steps::Timer);
        if (action.evenMoney) {
            _cues->message->dispatch(action.seat, 0, Message::BLACKJACK, true);
            _cues->winChips->dispatch(action.seat, 0, action.insuranceAmount, action.ogRewardSignedData);
        } else {
            _table->insurance(action.seat, action.insuranceAmount);
        }
        currentActionDone();
    }
};

class ResolveInsuranceActionCommand : public BaseTableActionCommand<ResolveInsuranceAction> {
    void play(const ResolveInsuranceAction& action) override
    {
        take(action);
        _cues->message->dispatch(action.seat, action.hand, Message::INSURANCE_PAY_OUT, false);
        _cues->resolveInsurance->dispatch(action.seat, action.amount);
        currentActionDone();
    }
};

// Turns

class ReadyToPlayActionCommand : public BaseTableActionCommand<ReadyToPlayAction> {
    void play(const ReadyToPlayAction& action) override
    {
        take(action);
        _console->logMessage("Ready to play.  " + util::TimeUtil::now().text() + " Table " + numberText(_table->id) + ", spec "
            + std::to_string(_table->spec ? _table->spec->id : 0) + ", player " + _player->playerId);
        if (isOwn(action.seat) && _player->showingBlackjackTutorial) {
            _tutorial->recommend(action.strategyRecommends);
            _table->setState(TableData::PLAY_STATE);
        }
        currentActionDone();
    }

    Inject<model::ConsoleModel> _console;
    Inject<model::TutorialModel> _tutorial;
};

class YourTurnActionCommand : public BaseTableActionCommand<ItsYourTurnAction> {
    void play(const ItsYourTurnAction& action) override
    {
        // A choice made ahead only counts if it is still allowed.
        const std::string chosen = isOwn(action.seat) ? std::exchange(_table->pendingButton, {}) : "";
        const bool isChosen = !chosen.empty() && std::ranges::find(action.enabledButtons, chosen) != action.enabledButtons.end();
        take(action, isChosen ? Steps::Buttons | Steps::Deadline : Steps::Nothing);
        if (isChosen) {
            _table->clearEnabledButtons();
            _table->setEnabledButtons(action.seat, action.hand, {});
        } else if (isOwn(action.seat)) {
            _table->setState(TableData::PLAY_STATE);
            if (action.hand == 0)
                _sounds->playSoundFromList("Your_Turn_4", "game");
            _tutorial->recommend(action.strategyRecommends);
        }
        if (action.seat != TableModel::DEALER_SEAT_NUMBER)
            _cues->showHandIndicator->dispatch();
        if (isChosen)
            _service->play(chosen);
        currentActionDone();
    }

    Inject<model::TutorialModel> _tutorial;
    Inject<service::TableService> _service;
    Inject<sounds::ISoundManager> _sounds;
};

class StandActionCommand : public BaseTableActionCommand<StandAction> {
    void play(const StandAction& action) override
    {
        const HandData& hand = _table->hand(action.seat, action.hand);
        take(action);
        _cues->hideHandIndicator->dispatch(false);
        if (!hand.isDoubledDown()) {
            const bool isKnown = isOwn(action.seat) || (_table->tableSpec() && !_table->tableSpec()->isDealtFromHand());
            _cues->message->dispatch(
                action.seat, action.hand, hand.has21() && isKnown ? Message::TWENTY_ONE : Message::STAND, false);
        }
        currentActionDone();
    }
};

class DoubleDownActionCommand : public BaseTableActionCommand<DoubleDownAction> {
    void play(const DoubleDownAction& action) override
    {
        take(action);
        _sounds->playSoundFromCollection(chipSounds);
        _table->setShoeCardsRemaining(_table->shoeCardsRemaining() - 1);
        _table->doubleDown(action.seat, action.hand, action.newBet);
        _cues->message->dispatch(action.seat, action.hand, Message::DOUBLE_DOWN, false);
        currentActionDone();
    }

    Inject<sounds::SoundManager> _sounds;
};

class SplitActionCommand : public BaseTableActionCommand<SplitAction> {
    void play(const SplitAction& action) override
    {
        take(action);
        _table->splitHand(action.seat, action.hand, action.newHandNumber, action.handValues, action.newHandValues);
        _cues->showHandIndicator->dispatch();
        _cues->message->dispatch(action.seat, action.hand, Message::SPLIT, false);
        if (isOwn(action.seat))
            _tutorial->recommend(action.strategyRecommends);
        currentActionDone();
    }

    Inject<model::TutorialModel> _tutorial;
};

class SurrenderActionCommand : public BaseTableActionCommand<SurrenderAction> {
    void play(const SurrenderAction& action) override
    {
        take(action);
        _sounds->playSoundFromCollection(chipSounds);
        _cues->message->dispatch(action.seat, action.hand, Message::SURRENDER, true);
        _table->surrender(action.seat);
        _cues->hideHandIndicator->dispatch(true);
        currentActionDone();
    }

    Inject<sounds::SoundManager> _sounds;
};

class BustActionCommand : public BaseTableActionCommand<BustAction> {
    void play(const BustAction& action) override
    {
        take(action);
        _cues->message->dispatch(action.seat, action.hand, Message::BUST, true);
        _cues->loseChips->dispatch(action.seat, action.hand);
        _cues->hideHandIndicator->dispatch(true);
        currentActionDone();
    }
};

class EndOfHandActionCommand : public BaseTableActionCommand<EndOfHandAction> {
    void play(const EndOfHandAction& action) override
    {
        take(action);
        if (isOwn(action.seat))
            _table->setState(TableData::IDLE_STATE);
        _table->activeSeatNumber = _table->activeHandNumber = -1;
        currentActionDone();
    }
};

// Outcomes

class WinActionCommand : public BaseTableActionCommand<WinAction> {
    void play(const WinAction& action) override
    {
        take(action);
        _cues->message->dispatch(action.seat, action.hand, Message::WIN, true);
        _cues->winChips->dispatch(action.seat, action.hand, action.winAmount, action.ogRewardSignedData);
        doneAfter(outcomePause);
    }
};

class BlackjackActionCommand : public BaseTableActionCommand<BlackjackAction> {
    void play(const BlackjackAction& action) override
    {
        take(action);
        _cues->message->dispatch(action.seat, action.hand, Message::BLACKJACK, true);
        _cues->winChips->dispatch(action.seat, action.hand, action.winAmount, action.ogRewardSignedData);
        if (isOwn(action.seat))
            _tutorial->blackjackDealt();
        currentActionDone();
    }

    Inject<model::TutorialModel> _tutorial;
};

class PushActionCommand : public BaseTableActionCommand<PushAction> {
    void play(const PushAction& action) override
    {
        take(action);
        _cues->message->dispatch(action.seat, action.hand, Message::PUSH, true);
        _cues->push->dispatch(action.seat, action.hand);
        doneAfter(outcomePause);
    }
};

class LoseActionCommand : public BaseTableActionCommand<LoseAction> {
    void play(const LoseAction& action) override
    {
        take(action);
        _cues->message->dispatch(action.seat, action.hand, Message::LOSE, true);
        _cues->loseChips->dispatch(action.seat, action.hand);
        _cues->handLost->dispatch(action.seat, action.hand);
        doneAfter(outcomePause);
    }
};

// The table is cleared before the server is asked for the next round.
class EndOfRoundActionCommand : public BaseTableActionCommand<EndOfRoundAction> {
    void play(const EndOfRoundAction& action) override
    {
        take(action);
        _table->clearPendingAction();
        for (const auto& summary : action.seatSummaries) {
            if (summary && summary->player)
                settle(*summary);
        }
        listenOnce(*_stopActions, [this] { finish(); }); // the player leaves, so there is no next round
        _table->clearTable(whenShown(action, [this](const EndOfRoundAction& round) { goOn(round); }));
    }

    void settle(const dataModel::SeatSummary& summary)
    {
        if (summary.player->userId == _player->playerId) {
            _player->setXp(toUint32(summary.xp));
            _delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONNONTOURNAMENTSETTLE);
            _player->setTableBalance(summary.chips);
            if (summary.earnedXp > 0)
                _bam->dispatch(numberText(summary.earnedXp) + " XP");
        }
        if (const SeatData* seat = _table->getSeatForPlayerId(summary.player->userId)) {
            const int32_t number = seat->seatNumber;
            _table->setXp(number, toUint32(summary.xp));
            _table->setChips(number, summary.chips);
            _table->setPlace(number, summary.place);
            if (number == _player->seatNumber())
                countSips(*seat->player, summary.player->activeDrinks);
        }
    }

    // Updates how often the player's drinks can still be used, and what they have paid.
    void countSips(const dataModel::TablePlayer& seated, const std::vector<Ref<dataModel::Drink>>& now)
    {
        for (const auto* glasses : {&seated.activeDrinks, &std::as_const(_player->activeDrinks)}) {
            for (const auto& glass : *glasses) {
                const auto found = std::ranges::find_if(now, [&](const auto& drink) { return drink && drink->id == glass->id; });
                if (found == now.end())
                    continue;
                glass->remainingActionCount = (*found)->remainingActionCount;
                glass->totalWinnings = (*found)->totalWinnings;
            }
        }
        if (_drinks && !now.empty())
            _drinks->onDrinkUpdate.dispatch(_player->seatNumber());
    }

    void goOn(const EndOfRoundAction& action)
    {
        if (_table->round > action.round + 1) {
            _console->logWarning("Skipping to round " + std::to_string(_table->round) + " from " + std::to_string(action.round));
            _resetTable->dispatchAsync();
        }
        _version->pendingReset();
        if (_table->isInTournament())
            _roundsRemaining->dispatch(_table->tournamentRoundsRemaining);
        if (_table->ownSeat())
            _service->readyForNextRound();
    }

    Inject<model::ConsoleModel> _console;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::VersionModel> _version;
    Inject<service::TableService> _service;
    InjectOptional<model::IDrinksModel> _drinks;
    Inject<BaseSignal> _bam{"BAMSignal"}, _roundsRemaining{"TournamentRoundsRemainingSignal"},
        _resetTable{"ResetTableCommandSignal"}, _stopActions{"StopProcessingActions"};
};

}

}

namespace features {

template <class C> static void map(Kernel& k, const char* action)
{
    k.commands.map<signals::ActionCommandSignal, C>(action);
}

void installTableActions(Kernel& k)
{
    using namespace command::action;
    k.injector.singleton<TableActionSteps>();
    map<DefaultTableActionCommand>(k, model::ActionModel::DEFAULT_TABLE_ACTION_ID);
    map<SitActionCommand>(k, "SitAction");
    map<LeaveActionCommand>(k, "LeaveAction");
    map<ChipsAddedActionCommand>(k, "ChipsAddedAction");
    map<TipDealerActionCommand>(k, "TipDealerAction");
    map<WaitingForBetsActionCommand>(k, "WaitingForBets");
    map<BetActionCommand>(k, "BetAction");
    map<FinishedBettingActionCommand>(k, "FinishedBettingAction");
    map<SitOutActionCommand>(k, "SitOutAction");
    map<ShuffleActionCommand>(k, "ShuffleAction");
    map<DealActionCommand>(k, "DealAction");
    map<HitActionCommand>(k, "HitAction");
    map<DealerCheckCardActionCommand>(k, "DealerCheckCardAction");
    map<RevealCardActionCommand>(k, "RevealCardAction");
    map<OfferInsuranceActionCommand>(k, "OfferInsuranceAction");
    map<InsuranceActionCommand>(k, "InsuranceAction");
    map<ResolveInsuranceActionCommand>(k, "ResolveInsuranceAction");
    map<ReadyToPlayActionCommand>(k, "ReadyToPlayAction");
    map<YourTurnActionCommand>(k, "ItsYourTurnAction");
    map<StandActionCommand>(k, "StandAction");
    map<DoubleDownActionCommand>(k, "DoubleDownAction");
    map<SplitActionCommand>(k, "SplitAction");
    map<SurrenderActionCommand>(k, "SurrenderAction");
    map<BustActionCommand>(k, "BustAction");
    map<EndOfHandActionCommand>(k, "EndOfHandAction");
    map<WinActionCommand>(k, "WinAction");
    map<BlackjackActionCommand>(k, "BlackjackAction");
    map<PushActionCommand>(k, "PushAction");
    map<LoseActionCommand>(k, "LoseAction");
    map<EndOfRoundActionCommand>(k, "EndOfRoundAction");
}

}

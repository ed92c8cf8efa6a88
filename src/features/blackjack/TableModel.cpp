#include "blackjack/TableModel.h"
#include "core/ConsoleModel.h"
#include "core/ProcessManager.h"
#include "games/ActionModel.h"
#include "player/ZAZSlotsPlayerModel.h"

namespace model {

using dataModel::TableData;

const dataModel::spec::TableSpec* TableModel::tableSpec() const
{
    return dynamic_cast<const dataModel::spec::TableSpec*>(spec.get());
}

void TableModel::initGame()
{
    _actionModel->baseActionCommandId = ActionModel::DEFAULT_TABLE_ACTION_ID;
    listen(_actionModel->onSetCurrentActionSignal, &TableModel::actionStarted);
    listen(_actionModel->onDoneCurrentActionSignal, &TableModel::clearActionAnimationTimer);
}

void TableModel::resetGame()
{
    BaseGameModel::resetGame();
    _console->logDebug("Reset table.");
    clearActionAnimationTimer();
    stopTableUpdate();
    _countdown.cancel();
    setState(TableData::IDLE_STATE);
    _actionModel->clearActionQueue();
    round = -1;
    _seats = {};
    _shoeCardsRemaining = -1;
    activeSeatNumber = -3;
    activeHandNumber = -1;
    timeRemainingToAct = 0;
    clearPendingBet();
    clearPendingAction();
    onReset.dispatch();
}

// Seats

TableModel::SeatData* TableModel::getSeat(int32_t number) const
{
    return number >= 0 && number < MAX_SEATS ? _seats[size_t(number)].get() : nullptr;
}

TableModel::SeatData& TableModel::seat(int32_t number) const
{
    if (SeatData* found = getSeat(number))
        return *found;
    throw std::out_of_range("nobody sits at place " + std::to_string(number));
}

TableModel::SeatData* TableModel::getSeatForPlayerId(std::string_view playerId) const
{
    for (const auto& each : _seats) {
        if (each && each->player && each->player->userId == playerId)
            return each.get();
    }
    return nullptr;
}

TableModel::SeatData* TableModel::ownSeat() const
{
    return getSeatForPlayerId(_player->playerId);
}

uint32_t TableModel::seatCount() const
{
    return uint32_t(std::ranges::count_if(_seats, [](const auto& each) { return bool(each); }));
}

TableModel::Company TableModel::company() const
{
    Company players;
    for (const auto& each : _seats) {
        if (each && each->player && each->seatNumber != DEALER_SEAT_NUMBER)
            players.push_back(each->player);
    }
    return players;
}

const std::vector<Ref<dataModel::Drink>>* TableModel::drinksAtSeat(int32_t number) const
{
    const SeatData* found = getSeat(number);
    return found && found->player ? &found->player->activeDrinks : nullptr;
}

void TableModel::addDealer(const std::vector<std::string>& cards, const std::vector<int32_t>& handValues)
{
    auto dealer = make<SeatData>();
    dealer->player = make<dataModel::TablePlayer>();
    dealer->player->setFirstName("Dealer");
    dealer->clear();
    dealer->hands[0]->cards = cards;
    dealer->hands[0]->handValues = handValues;
    addSeat(dealer);
}

void TableModel::addSeat(Ref<SeatData> added)
{
    const int32_t number = added->seatNumber;
    if (number < 0 || number >= MAX_SEATS)
        throw std::out_of_range("no table has a place " + std::to_string(number));
    _seats[size_t(number)] = std::move(added);
    tell(onAddSeat, number);
}

void TableModel::removeSeat(int32_t number)
{
    if (!getSeat(number))
        return;
    _console->logDebug("Removed seat " + std::to_string(number));
    _seats[size_t(number)] = nullptr;
    tell(onRemoveSeat, number);
}

void TableModel::removeAllSeats()
{
    for (int32_t number = 0; number < MAX_SEATS; ++number)
        removeSeat(number);
}

void TableModel::removeSeatByPlayerId(std::string_view playerId)
{
    while (const SeatData* found = getSeatForPlayerId(playerId))
        removeSeat(found->seatNumber);
}

void TableModel::setChips(int32_t number, double chips)
{
    _console->logDebug("SeatNumber " + std::to_string(number) + " $" + numberText(chips));
    seat(number).chips = chips;
    tell(onChipsChange, number, chips);
}

void TableModel::setXp(int32_t number, uint32_t xp)
{
    seat(number).xp = xp;
    tell(onXpChange, number, xp);
}

void TableModel::setPlace(int32_t number, int32_t place)
{
    if (!isInTournament())
        return;
    seat(number).place = place;
    tell(onPlaceChange, number, place);
}

std::optional<TableModel::Entry> TableModel::ownEntry() const
{
    const SeatData* seat = ownSeat();
    return seat && seat->player ? std::optional(Entry{seat->player->tournamentClass, seat->player->tournamentEntryId})
                                : std::nullopt;
}

void TableModel::dealTournamentChips(double chips)
{
    for (int32_t number = 0; number < MAX_SEATS; ++number) {
        if (getSeat(number))
            setChips(number, chips);
    }
}

void TableModel::dealerTipped(int32_t number, double amount)
{
    tell(onTippedDealer, number, amount);
}

// Hands

TableModel::HandData* TableModel::getHand(int32_t number, int32_t hand) const
{
    SeatData* found = getSeat(number);
    return found ? found->getHand(hand) : nullptr;
}

TableModel::HandData& TableModel::hand(int32_t number, int32_t hand) const
{
    if (HandData* found = seat(number).getHand(hand))
        return *found;
    throw std::out_of_range("nobody plays hand " + std::to_string(number) + "." + std::to_string(hand));
}

void TableModel::addCard(int32_t number, int32_t handNumber, const std::string& card, const Shown& shown)
{
    HandData& dealt = hand(number, handNumber);
    const int hidden = number == DEALER_SEAT_NUMBER ? -1 : dealt.getFaceDownCardIndex();
    if (hidden >= 0)
        return replaceCard(number, handNumber, hidden, card, shown);
    dealt.addCard(card);
    tell(onAddCard, number, handNumber, card, shown);
}

void TableModel::replaceCard(int32_t number, int32_t handNumber, int32_t place, const std::string& card, const Shown& shown)
{
    hand(number, handNumber).replaceCard(place, card);
    tell(onReplaceCard, number, handNumber, place, card, shown);
}

void TableModel::setHandValues(int32_t number, int32_t handNumber, const std::vector<int32_t>& values)
{
    hand(number, handNumber).handValues = values;
    tell(onHandValueChange, number, handNumber);
}

void TableModel::setBet(int32_t number, int32_t handNumber, double amount)
{
    HandData& betting = hand(number, handNumber);
    betting.doubleBet = amount - (isSet(betting.bet) ? betting.bet : 0);
    betting.bet = amount;
    tell(onBetChange, number, handNumber);
}

double TableModel::playerBet() const
{
    SeatData* own = ownSeat();
    const HandData* first = own ? own->getHand(0) : nullptr;
    return first && first->hasBet() ? first->bet : -1;
}

void TableModel::insurance(int32_t number, double amount)
{
    if (amount > 0)
        tell(onTakeInsurance, number, amount);
}

void TableModel::doubleDown(int32_t number, int32_t handNumber, double newBet)
{
    HandData& doubled = hand(number, handNumber);
    doubled.doubledDown = 1;
    doubled.doubleBet = newBet - (isSet(doubled.bet) ? doubled.bet : 0);
    doubled.bet = newBet;
    tell(onDoubleDown, number, handNumber);
}

void TableModel::splitHand(int32_t number, int32_t handNumber, int32_t newHand, const std::vector<int32_t>& values,
    const std::vector<int32_t>& newValues)
{
    const HandData& split = hand(number, handNumber);
    seat(number).splitHand(handNumber, newHand, split.getCard(1));
    hand(number, newHand).bet = split.bet;
    tell(onSplitCards, number, handNumber, newHand);
    setHandValues(number, handNumber, values);
    setHandValues(number, newHand, newValues);
}

void TableModel::surrender(int32_t number)
{
    seat(number).surrender();
    tell(onSurrender, number);
}

// Buttons

void TableModel::clearEnabledButtons()
{
    for (const auto& each : _seats) {
        if (!each)
            continue;
        for (const auto& hand : each->hands) {
            if (hand)
                hand->enabledButtons.clear();
        }
    }
}

void TableModel::setEnabledButtons(int32_t number, int32_t handNumber, const Buttons& buttons)
{
    HandData* found = getHand(number, handNumber);
    if (!found)
        return;
    found->enabledButtons = buttons;
    tell(onEnabledButtonsChanged, number, handNumber);
}

// The round

void TableModel::setShoeCardsRemaining(int32_t count)
{
    _shoeCardsRemaining = count;
    tell(onShoeChange, count);
}

void TableModel::clearTable(const Shown& shown)
{
    for (const auto& each : _seats) {
        if (each)
            each->clear();
    }
    activeSeatNumber = -4;
    activeHandNumber = -1;
    tell(onClearTable, shown);
    ITableModel::onClearTable.dispatch();
}

void TableModel::startTimeRemainingToAct(Date deadline)
{
    const double end = _time->serverToClientTime(deadline.milliseconds);
    timeRemainingToAct = (end - epochNow() - SERVER_TIME_OFFSET_BUFFER) / 1000;
    _console->logDebug("Time remaining to act: " + numberText(timeRemainingToAct));
    _countdown = later(0, [this] { tell(onTimeRemainingChange, timeRemainingToAct); });
}

// Polling and timeouts

void TableModel::startTableUpdate()
{
    _console->logDebug("Start polling table.");
    _polling = every(TABLE_UPDATE_DELAY, &TableModel::updateTable);
}

void TableModel::updateTable()
{
    tell(*_getTable);
}

void TableModel::stopTableUpdate()
{
    _console->logDebug("Stop polling table.");
    _polling.cancel();
}

void TableModel::actionStarted()
{
    clearActionAnimationTimer();
    if (_actionModel->currentAction())
        _watchdog = later(MAX_ACTION_ANIMATION, &TableModel::actionStalled); // the computer may sleep during an animation
}

// The action's animation hangs. Draws the table again from the server's last answer.
void TableModel::actionStalled()
{
    const auto& action = _actionModel->currentAction();
    if (!action)
        return;
    _console->logError("Action time out: " + action->text());
    tell(*_resetTable);
}

}

#include "blackjack/table/BetControls.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/Tutorial.h"
#include "blackjack/table/TableControls.h"
#include "core/ConsoleModel.h"
#include "doors/Ads.h"
#include "doors/ResponsibleGaming.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/PlayerSettingsData.h"
#include "sounds/Presses.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include <ranges>

namespace mediator {

using dataModel::TableData;

namespace {

constexpr int autoBets = 21;
constexpr double timeToRead = 1; // seconds

constexpr struct {
    const char *control, *click;
} bets[] = {{"minBetButton", "minBet : "}, {"maxBetButton", "maxBet : "}, {"allInBetButton", "allInBet : "},
    {"rebetButton", "rebet : "}, {"halfBetButton", "halfBet : "}, {"2xBetButton", "doubleBet : "}};

}

BetOffer offerBets(const dataModel::spec::TableSpec& spec, double balance, double lastBet, bool isFirst)
{
    const double least = spec.minBet, most = spec.maxBet;
    const auto when = [](bool isOffered, double amount) { return isOffered ? amount : unset; };
    BetOffer offer;
    offer.max = when(balance >= most, most);
    offer.allIn = when(balance < most && balance >= least, balance);
    if (isFirst) {
        const double half = std::floor(most / 2), twice = std::trunc(2 * least);
        offer.half = when(balance >= half, half);
        offer.twice = when(balance >= twice, twice);
        return offer;
    }
    const auto canPay = [&](double amount) { return !spec.tournament || balance >= amount; }; // its chips aren't for sale
    offer.rebet = when(canPay(lastBet), lastBet);
    offer.half = when(lastBet / 2 >= least && canPay(lastBet / 2), lastBet / 2);
    offer.twice = when(2 * lastBet <= most && canPay(2 * lastBet), 2 * lastBet);
    return offer;
}

BetControls::BetControls(TableViewMediator& table)
    : TablePart(table)
{
}

void BetControls::setUp()
{
    for (const auto& each : bets) {
        if (auto* button = getButton(each.control)) {
            listen(*button, display::EventType::Triggered, [this, control = each.control] { press(control); });
            _row[button->x()].push_back(button);
        }
    }
    if (auto* more = getButton("moreBetButton")) {
        listen(*more, display::EventType::Triggered, &BetControls::askForAmount);
        _row[more->x()].push_back(more);
    }
    // At a new seat, two buttons offer other amounts. Whoever presses them in this moment has read the old ones.
    listen(_player->onSeatChanged, [this] {
        if (!isFirstBet())
            _countsFrom = now() + timeToRead;
    });
    listen(*_customBet, &BetControls::customBet);
    if (_ads)
        listen(_ads->adEventSignal, [this](bool isShown) {
            if (isShown) // the table is covered: no bets now
                forgetChoice();
        });
}

// Offers

bool BetControls::isFirstBet() const
{
    const auto& tournaments = _specs->settings().tournaments;
    const int32_t rounds = tournaments && tournaments->blackjack ? tournaments->blackjack->rounds : 10;
    return _player->firstRoundBet == 0 || _player->firstRoundBet == uint32_t(_model->round)
        || (_model->isInTournament() && _model->tournamentRoundsRemaining == rounds);
}

double BetControls::lastBet() const
{
    const double last = isFirstBet() || !isSet(_player->lastBetAmount) ? spec().minBet : _player->lastBetAmount;
    return std::clamp(last, spec().minBet, std::max(spec().minBet, spec().maxBet));
}

void BetControls::offer()
{
    _player->lastBetAmount = lastBet();
    const BetOffer offer = offerBets(spec(), _player->tableBalance(), _player->lastBetAmount, isFirstBet());
    const std::pair<const char*, double> buttons[]
        = {{"minBetButton", spec().minBet}, {"maxBetButton", offer.max}, {"allInBetButton", offer.allIn},
            {"rebetButton", offer.rebet}, {"halfBetButton", offer.half}, {"2xBetButton", offer.twice}};
    _amounts.clear();
    for (const auto& [control, amount] : buttons) {
        if (!isSet(amount))
            continue;
        _amounts[control] = std::floor(amount);
        _table.controls().offer(control);
        if (auto* button = getButton(control))
            button->setPlainText(util::LocUtil::numberToCurrency(_amounts[control], false, false, 5));
    }
    _table.controls().offer("moreBetButton");
}

// Closes gaps in the row of buttons by moving the smaller bets up. The largest ones keep their places, so that repeated taps on
// one spot never place a higher bet.
void BetControls::closeRow()
{
    auto free = _row.rbegin();
    bool hasBegun = false;
    for (const auto& [x, buttons] : std::views::reverse(_row)) {
        const auto shown = std::ranges::find_if(buttons, &ui::controls::ZAZButton::visible);
        if (shown != buttons.end())
            (*shown)->setX((free++)->first);
        else if (!hasBegun)
            ++free;
        hasBegun |= shown != buttons.end();
    }
}

// Bets

double BetControls::amountOf(std::string_view control) const
{
    const auto offered = _amounts.find(control);
    return offered == _amounts.end() ? unset : offered->second;
}

bool BetControls::press(const char* control)
{
    const auto found = std::ranges::find_if(bets, [&](const auto& each) { return std::string_view(each.control) == control; });
    if (found == std::end(bets))
        return false;
    if (const std::string_view pressed = control; now() < _countsFrom && (pressed == "halfBetButton" || pressed == "2xBetButton"))
        return true;
    _console->logMessage(std::string("[Click] ") + found->click + numberText(_model->timeRemainingToAct));
    if (std::string_view(control) == "maxBetButton")
        playSound("Bet_Big");
    submit(control, amountOf(control));
    return true;
}

void BetControls::betTwiceTheLeast()
{
    _console->logMessage("[Click] 2x minBet : " + numberText(_model->timeRemainingToAct));
    submit("minBetButton", 2 * spec().minBet);
}

void BetControls::submit(const char* control, double amount)
{
    if (_tutorial->isNewBlackjackPlayer() && std::string_view(control) != "minBetButton")
        return;
    _tutorial->clearCurrentTutorialArrow();
    const bool isOpen = _model->state() == TableData::BET_STATE;
    if (!isOpen && _model->pendingBet == amount && _table.controls().isSelected(control)) // pressing it again cancels the choice
        return forgetChoice();
    if (!(amount >= spec().minBet))
        return _console->logError("Bet " + numberText(amount) + " is below min bet value " + numberText(spec().minBet));
    if (amount > spec().maxBet)
        return _console->logError("Bet " + numberText(amount) + " is above max bet value " + numberText(spec().maxBet));
    const bool isTooDear = amount > _player->tableBalance();
    const bool isForbidden = _player->isOverBetLimit(amount) && !_model->isInTournament();
    if (isTooDear || isForbidden)
        _autoBets = 0; // otherwise the same dialog would come in each round
    if (isTooDear)
        return openShop(control);
    if (isForbidden)
        return _showLimit->dispatch({util::i18n::Translation(dataModel::ResponsibleGamingDisplayContent::RGBetLimit)});
    if (!isOpen)
        return chooseAhead(control, amount);
    _table.controls().hideAll();
    sounds::Presses::answered(); // by the chips, once the server has taken the bet
    _bet->dispatch(amount);
}

void BetControls::chooseAhead(const char* control, double amount)
{
    _model->pendingBet = amount;
    if (auto* label = getLocLabelFromGroup("pendingBetLabel", _player->seatNumber())) {
        label->setData({amount});
        label->setVisible(true);
    }
    _console->logMessage("Bet pending: $" + numberText(amount));
    _table.controls().select(control);
}

void BetControls::forgetChoice()
{
    _model->clearPendingBet();
    show("pendingBetLabel", _player->seatNumber(), false);
    _table.controls().clearSelection();
}

void BetControls::openShop(const char* control)
{
    if (_model->isInTournament())
        return;
    if (auto* button = getButton(control); button && !(_model->pendingBet > 0)) // otherwise another bet stays chosen
        button->setSelected(true);
    _openShop->dispatch();
}

// Custom amounts

void BetControls::askForAmount()
{
    if (!_tutorial->isNewBlackjackPlayer())
        _popups->open("CustomBetDialogView");
}

void BetControls::customBet(double amount)
{
    const double least = spec().minBet, balance = _player->tableBalance();
    const bool isWithin = amount >= least && amount <= spec().maxBet && amount <= balance;
    if (isWithin)
        return submit("moreBetButton", amount);
    if (auto* button = getButton("moreBetButton"))
        button->setSelected(false);
    if (least > balance || (amount < least && amount >= balance))
        _openShop->dispatch();
}

// Automatic bets

void BetControls::toggleAutoBet()
{
    _autoBets = _autoBets > 0 ? 0 : autoBets;
    betByItself();
}

void BetControls::betByItself()
{
    if (_autoBets <= 0)
        return;
    --_autoBets;
    for (const char* control : {"rebetButton", "minBetButton"}) {
        if (_table.controls().isOffered(control) && press(control))
            return;
    }
}

}

#include "poker/controls/ActionControls.h"
#include "core/ConsoleModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/CardUtil.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/controls/PreActionButtons.h"
#include "poker/controls/RaisePanel.h"
#include "poker/table/TablePanels.h"
#include "ui/controls/ZAZButton.h"
#include "wiring/Injector.h"

namespace mediator {

using view::tableAmount;
using view::TableTalk;
namespace bets = util::PokerBets;
using namespace constants::poker::PokerEnums;

namespace {

constexpr double secondsToChoose = 5; // for the choice of cards to show

constexpr struct {
    const char* button;
    bool TableTalk::*choice;
} cardButtons[]
    = {{"showBothCardsButton", &TableTalk::_showBothTriggered}, {"showLeftCardButton", &TableTalk::_showLeftTriggered},
        {"showRightCardButton", &TableTalk::_showRightTriggered}, {"muckCardsButton", &TableTalk::_muckBothTriggered}};

}

ActionControlsMediator::ActionControlsMediator() = default;
ActionControlsMediator::~ActionControlsMediator() = default;

void ActionControlsMediator::registerListeners()
{
    view::PokerTableView& table = view().table;
    _preActions = _injector->make<PreActionButtons>(view());
    _preActions->setUp();
    _raisePanel = _injector->make<RaisePanel>(view());
    _raisePanel->setUp();
    listen(_raisePanel->proposed, [this](double amount) {
        setCaption(getButton("raiseButton"), _model->currentBet == 0 ? "actionControl_Bet" : "actionControl_Raise", amount);
    });
    listen(_raisePanel->confirmed, &ActionControlsMediator::confirmRaise);

    addButtonListeners("foldButton", &ActionControlsMediator::fold);
    addButtonListeners("callButton", &ActionControlsMediator::call);
    addButtonListeners("raiseButton", &ActionControlsMediator::raise);
    addButtonListeners("buyInBtn", &ActionControlsMediator::buyIn);
    for (const auto& each : cardButtons)
        addButtonListeners(each.button, [this, &each] { chooseCards(each.choice); });

    listen(table.talk.actionControlsUpdateSignal, &ActionControlsMediator::setState);
    listen(table.talk.foldControlsUpdateSignal, [this] { enableBuyInButton(true); });
    listen(table.talk.standUpSignal, [this] { setState(ACTSTATE_IDLE); });
    listen(table.talk.seatsUpdatedSignal, [this] {
        enableBuyInButton();
        keepStage();
    });
    listen(_player->chipStack.changed, [this] { enableBuyInButton(); });
    listen(table.talk.gameStatusUpdateSignal, [this] { enableBuyInButton(); });
    listen(_service->onPokerRefusedSignal, &ActionControlsMediator::refused);
    setState(ACTSTATE_IDLE);
}

void ActionControlsMediator::layoutComplete()
{
    view().table.talk.pokerTableViewChildLoadedSignal.dispatch();
}

void ActionControlsMediator::onRemoveFromStage()
{
    if (!_raisePanel) // the table was left while it was loading
        return;
    _raisePanel->close();
    for (Ref<Scoped> part : {Ref<Scoped>(_raisePanel), Ref<Scoped>(_preActions)})
        part->dispose();
}

// States

bool ActionControlsMediator::isGroupShown(const char* group) const
{
    const auto* control = getControl(group);
    return control && control->visible();
}

void ActionControlsMediator::setState(int state)
{
    const bool isChoice = state == ACTSTATE_SHOWDOWN || state == ACTSTATE_SHOWDOWN_LOCAL;
    const bool isAsked
        = state == ACTSTATE_ACTION ? !_service->hasDecided() : isChoice && _state != ACTSTATE_SHOWDOWN && !hasChosenCards();
    if (state != _state && isAsked)
        setContextValue("actionControlStatus", "update", true); // rings the bell
    switch (state) {
    case ACTSTATE_IDLE:
        setShown("actionPanel", false);
        _raisePanel->close();
        enableShowMuckButtons(false);
        enableBuyInButton();
        break;
    case ACTSTATE_RETURNED:
        if (isGroupShown("actionPanel") && isGroupShown("actionButtons"))
            view().table.startPlayerTimer(view().table.tableSpec->turnTimeout / 1000);
        return; // the buttons stay as they are
    case ACTSTATE_PREACTION:
    case ACTSTATE_ACTION:
    case ACTSTATE_SHOWDOWN:
    case ACTSTATE_SHOWDOWN_LOCAL:
        setShown("actionPanel", true);
        _preActions->show(state == ACTSTATE_PREACTION);
        enableActionButtons(state == ACTSTATE_ACTION, false);
        if (!isChoice)
            _raisePanel->close();
        enableShowMuckButtons(isChoice && !hasChosenCards());
        if (state == ACTSTATE_PREACTION) {
            enableBuyInButton();
            if (_state == ACTSTATE_ACTION && _wasAsked)
                view().ignoreTaps(getControl("preActButtons")); // "Call any" comes to the place of "Raise"
        }
        if (state == ACTSTATE_ACTION) {
            _wasAsked = isAsked;
            startTurn();
        }
        if (state == ACTSTATE_SHOWDOWN_LOCAL)
            startShowdown();
        break;
    default:
        return;
    }
    _state = state;
    keepStage();
    view().table.setContextValue("isActing", isGroupShown("actionPanel"));
}

// The next hand doesn't wait for anybody, so news wait until the player has stood up.
void ActionControlsMediator::keepStage()
{
    _celebrations->keep(_stage, own() && own()->seatNumber > 0);
}

void ActionControlsMediator::setCaption(ui::controls::ZAZButton* button, const char* text, double amount)
{
    if (!button)
        return;
    button->setLabel(std::string("{Poker.") + text + "}");
    button->setData({isSet(amount) ? tableAmount(amount) : ""});
}

// Betting

const model::PokerTableModel::Player* ActionControlsMediator::own() const
{
    return _model->getPlayer(_player->playerId);
}

bets::Round ActionControlsMediator::round() const
{
    const auto& spec = *view().table.tableSpec;
    const auto* player = own();
    bets::Round round{.toMatch = _model->currentBet,
        .step = _model->currentMinRaise,
        .bigBlind = _model->bigBlind,
        .pots = _model->getTotalPot(),
        .boardCards = int(view().table.boardCards().size()),
        .playersInHand = _model->playersInHand,
        .playersWithChips = _model->numCanRaise(),
        .raises = _model->raisesThisRound,
        .isLimit = spec.limitPoker};
    if (player) {
        round.balance = player->balance();
        round.bet = player->bet;
    }
    if (spec.blindSchedule && !spec.blindSchedule->smallBlinds.empty())
        round.firstSmallBlind = spec.blindSchedule->smallBlinds.front();
    return round;
}

// If the action was chosen before the turn, it is being sent already and the buttons stay disabled.
void ActionControlsMediator::startTurn()
{
    const bets::Round now = round();
    if (now.owed() > 0)
        setCaption(getButton("callButton"), "actionControl_CallAmt", bets::priceOfCall(now));
    else
        setCaption(getButton("callButton"), "actionControl_Check");
    enableActionButtons(true, !_service->hasDecided());
}

void ActionControlsMediator::enableActionButtons(bool isShown, bool isEnabled)
{
    const bets::Round now = round();
    setShown("actionButtons", isShown);
    if (auto* button = getButton("callButton"))
        button->setEnabled(isEnabled);
    if (auto* button = getButton("foldButton"))
        button->setEnabled(isEnabled && now.owed() > 0); // a player who can check has no reason to fold
    auto* button = getButton("raiseButton");
    if (!button)
        return;
    const bool isOpen = now.step != 0; // not after an all-in that was less than a raise
    button->setEnabled(isEnabled && own() && isOpen && bets::mayRaise(now));
    setCaption(button, now.toMatch == 0 ? "actionControl_Bet" : "actionControl_Raise",
        now.isLimit && bets::hasRoomForRaises(now) ? bets::fixedRaise(now) : unset);
}

void ActionControlsMediator::disableActionButtons()
{
    setCaption(getButton("callButton"), "actionControl_Check");
    enableActionButtons(true, false);
}

void ActionControlsMediator::bet(double total)
{
    _raisePanel->close();
    disableActionButtons();
    view().table.talk.onBetSignal.dispatch(std::trunc(total));
}

void ActionControlsMediator::call()
{
    const auto* player = own();
    if (!player || !_model->getSeatForPlayerId(player->userId))
        return;
    const bets::Round now = round();
    view().playAnimation(now.owed() > 0 ? "Call" : "Check");
    bet(bets::callOf(now));
}

void ActionControlsMediator::fold()
{
    view().playAnimation("Fold");
    _raisePanel->close();
    disableActionButtons();
    enableBuyInButton(true);
    view().table.talk.onFoldSignal.dispatch();
}

void ActionControlsMediator::raise()
{
    if (_raisePanel->hasJustOpened())
        return; // a double click: the player hasn't seen the amount yet
    if (_raisePanel->isOpen() || isLimit())
        return confirmRaise();
    const bets::Round now = round();
    if (!own() || !_model->raiseAllowed || now.allIn() <= now.toMatch)
        return;
    if (own()->idleCount > 0)
        view().table.talk.imBackButtonSignal.dispatch(); // the panel takes the place of that button
    _raisePanel->open(now, now.toMatch + _model->getActivePot(true));
}

void ActionControlsMediator::confirmRaise()
{
    if (!own())
        return;
    const bets::Round now = round();
    const double amount = isLimit() ? bets::fixedRaise(now) : _raisePanel->amount();
    view().playAnimation(!isLimit() ? _raisePanel->movement() : amount == now.allIn() ? "max_bet" : "pot_bet");
    _console->logDebug("Confirmed Raise = " + numberText(amount));
    bet(amount);
}

// The server has refused a bet or a fold. The player may try again until the turn ends.
void ActionControlsMediator::refused(const std::string& path)
{
    const bool isDecision = path == "poker/bet" || path == "poker/fold";
    if (isDecision && _state == ACTSTATE_ACTION && own() && view().table.talk.currentTurnSeat == own()->seatNumber)
        later(0, &ActionControlsMediator::startTurn); // the service is still handling the answer
}

// Chips

void ActionControlsMediator::enableBuyInButton(bool didFold)
{
    auto* button = getButton("buyInBtn");
    const auto* player = own();
    const auto& spec = *view().table.tableSpec;
    const bool isSeated = player && player->seatNumber > 0 && !spec.tournament;
    const bool isOver = _model->state() == STATE_END_ROUND || _model->state() == STATE_WAITING;
    const bool isFree = didFold || isOver || (player && !_model->getSeatForPlayerId(player->userId));
    if (!button)
        return;
    button->setVisible(isSeated);
    // Chips that were just brought are in the stack already, but not shown at the seat yet.
    button->setEnabled(isSeated && isFree && std::max(player->balance(), double(_player->chipStack)) < spec.maxFund);
}

void ActionControlsMediator::buyIn()
{
    if (!view().table.tableSpec->tournament)
        view().table.showBuyInDialog();
}

// Showing cards

bool ActionControlsMediator::hasChosenCards() const
{
    return std::ranges::any_of(cardButtons, [this](const auto& each) { return view().table.talk.*each.choice; });
}

void ActionControlsMediator::enableShowMuckButtons(bool isShown)
{
    auto* group = getControl("showMuckButtons");
    if (!group)
        return;
    _choiceEnds.cancel();
    if (group->visible())
        view().table.endTimer(true);
    group->setVisible(isShown);
    const auto& known = _service->getLastPrivateData();
    if (!isShown || !known || !known->holeCards || known->holeCards->cards.size() < 2)
        return;
    for (const auto& [label, card] : {std::pair("showLeftLabel", 0), {"showRightLabel", 1}})
        write(label, util::CardUtil::coolButtonCard(known->holeCards->cards[size_t(card)]));
}

void ActionControlsMediator::startShowdown()
{
    view().table.startPlayerTimer(secondsToChoose);
    _choiceEnds = later(secondsToChoose, [this] { enableShowMuckButtons(false); });
    view().table.talk.preShowMuckSignal.dispatch();
}

void ActionControlsMediator::chooseCards(bool TableTalk::*choice)
{
    view().table.talk.*choice = true;
    view().table.talk.preShowMuckSignal.dispatch();
    enableShowMuckButtons(false);
}

}

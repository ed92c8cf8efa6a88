#include "bingo/BingoTemplateMediator.h"
#include "bingo/BingoPollService.h"
#include "bingo/BingoRoundResultsView.h"
#include "collections/Collected.h"
#include "collections/CollectibleButton.h"
#include "core/IStatsController.h"
#include "display/Touch.h"
#include "doors/Ads.h"
#include "doors/Chat.h"
#include "doors/Collections.h"
#include "doors/Tracking.h"
#include "games/ActionModel.h"
#include "games/LeaveQuestion.h"
#include "games/MasterControlProgram.h"
#include "kit/Label.h"
#include "kit/List.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace mediator {

using model::BingoRoomModel;
using model::MasterControlProgram;
using util::i18n::Translation;

namespace {

// The player can choose cards: for this round, or for the next one.
bool isForSale(const std::string& clientState)
{
    return clientState == BingoRoomModel::CLIENT_STATE_CAN_PURCHASE
        || clientState == BingoRoomModel::CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND;
}

}

// Life cycle

void BingoTemplateMediator::onMediatorRegister()
{
    if (auto* entered = _mcp->getStateEnteredSignalByName(MasterControlProgram::STATE_BINGO_SERVER_LEAVE))
        listen(*entered, &BingoTemplateMediator::left);
    if (auto* entered = _mcp->getStateEnteredSignalByName(MasterControlProgram::STATE_BINGO_PLAYER_LEAVE))
        listen(*entered, [this] { _leaveQuestion->ask(); });
    listen(*_stopActions, [this] { _actions->clearActionQueue(); });
}

void BingoTemplateMediator::viewLoaded()
{
    if (auto* lines = getControl<kit::List>("chatList"))
        lines->setDataProvider(_chat->chat());
}

void BingoTemplateMediator::registerListeners()
{
    _board = _injector->make<HallBoard>(view());
    _cards = _injector->make<HallCards>(view());
    _extras = _injector->make<HallExtras>(view(), *_cards);
    _extras->registerListeners();
    listen(*_matchComplete, &BingoTemplateMediator::enter);
    listen(*_buyComplete, [this] { fillCards(); });
    listen(*_cardComplete, [this] { _cards->showOverlays(); });
    listen(*_refreshCards, &BingoTemplateMediator::refreshCards);
    listen(*_daubbed, [this] {
        _extras->refreshMeter();
        _cards->daubAccepted();
    });
    listen(*_buyUpsell, [this] { _cards->upsellBought(); });
    listen(*_timerUpdate, &BingoTemplateMediator::showTimer);
    listen(_room->ballCalledSignal, [this] {
        _board->showBalls(true);
        _cards->ballCalled();
        if (!_room->cards.empty())
            _extras->showUpsellPrice();
    });
    listen(_room->ballsCalledUpdatedSignal, [this] { _board->reset(); });
    listen(_room->bingoCalledSignal, &BingoTemplateMediator::bingoCalled);
    listen(_room->bingosCalledUpdatedSignal, [this] { _board->showBingosLeft(); });
    listen(_room->bingoCardsBoughtSignal, [this] { _board->showPurchase(); });
    listen(_room->waitingForPlayersSignal, &BingoTemplateMediator::buyPending);
    listen(_room->resultsDueSignal, [this] { awaitResults(); });
    listen(_room->resetGameSignal, &BingoTemplateMediator::reset);
    listen(_service->cardsRefused, &BingoTemplateMediator::cardsRefused);
    for (BaseSignal* signal : {_obtainedCollection.get(), _delayedCollectible.get(), _obtainedCollectible.get()})
        listen(*signal, [this] { fillTray(); });

    for (int i = 0; i < getControlGroupLength("buyButton"); ++i)
        listen(*getControlFromGroup("buyButton", i), display::EventType::Triggered, [this, i] { buy(i + 1); });
    if (auto* button = getButton("sideButton", true)) // only layouts for phones have this button
        listen(*button, display::EventType::Triggered, [this] { showSide(!view().getContextValue("isSideOpen").truth()); });
    listen(getButton("ftueButton", true), display::EventType::Triggered, [this] { setShownIfThere("gameFTUE", false); });
    if (auto* area = getControl("collectibleButtonHitbox", true)) {
        listen(*area, display::EventType::Touch, [this, area](const display::TouchEvent& event) {
            if (spec() && event.touch(area, display::TouchPhase::Ended))
                _popups->open<view::MakeCollectionsView>("CollectionDialogView", {.queueable = false}, spec()->collectionSpecId);
        });
    }
    registerChat();
}

void BingoTemplateMediator::layoutComplete()
{
    _hideLoading->dispatch();
    if (!_isLeaving)
        _service->match(view().specId());
}

void BingoTemplateMediator::onRemoveFromStage()
{
    for (Scoped* part : std::initializer_list<Scoped*>{_board.get(), _cards.get(), _extras.get()}) {
        if (part)
            part->dispose();
    }
}

void BingoTemplateMediator::onMediatorRemove()
{
    _poll->stopPolling();
    _actions->clearActionQueue();
    _room->forgetVisit(); // also if an error sends the player home: their prizes would stay hidden
    if (_kontagent && !_trackedTheme.empty())
        _kontagent->exitTheme(_player->playerId, _trackedTheme);
    if (_interstitials)
        _interstitials->displayInterstitial();
}

// The round

void BingoTemplateMediator::enter()
{
    if (!spec())
        return;
    _stats->event({"Load", "funnel", "theme_interactive", view().themeName()}, toUint32(view().secondsSinceLoadStart() * 1000));
    fillTray();
    setShownIfThere("tutorialOverlay", spec()->tutorial);
    for (int i = 0; i < getControlGroupLength("cardPrice"); ++i)
        write(getLabelFromGroup("cardPrice", i), util::LocUtil::numberWithGrouping(spec()->cardCost * (i + 1)));
    _board->showPurchase();
    _board->showBalls(false);
    setContextText("specXP", "+" + std::to_string(spec()->xpPerDaub) + "XP");
    setContextText(
        "minigamePrice", Translation::get("Bingo", "spin") + "\n" + util::LocUtil::numberWithGrouping(spec()->miniGameCost()));
    setContextText("purchaseOption", spec()->miniGameCurrency());
    _extras->showInventory();
    _extras->showPowerup();
    listen(_room->clientStateChangedSignal, &BingoTemplateMediator::clientStateChanged);
    listen(_room->serverStateChangedSignal, [this](const std::string&, const std::string& now) { serverStateChanged(now); });
    clientStateChanged({}, _room->clientState());
    serverStateChanged(_room->state());
    if (_viewLoaded)
        _viewLoaded->dispatch(view());
    _room->bingoViewLoadedSignal.dispatch();
    _trackedTheme = view().themeName();
    if (_kontagent)
        _kontagent->enterTheme(_player->playerId, _trackedTheme);
    if (_interstitials)
        _interstitials->loadInterstitial();
}

void BingoTemplateMediator::clientStateChanged(const std::string& old, const std::string& now)
{
    constexpr int mostIdleRounds = 2;
    const bool isInPlay = now == BingoRoomModel::CLIENT_STATE_IN_PLAY, isTutorial = spec() && spec()->tutorial;
    _celebrations->keep(_stage, isInPlay);
    if (_popups->isModalShown())
        _room->idleRounds = 0; // the player may be buying beans
    if (_room->idleRounds > mostIdleRounds && !std::exchange(_isLeaving, true))
        _leaveTable->dispatch(); // frees the place for other players
    if (isInPlay || old.empty() || old == BingoRoomModel::CLIENT_STATE_IN_PLAY)
        showSide(!isInPlay && hasRoomForSide());
    _awaitsCards = _awaitsCards && isForSale(now);
    explainOrders();
    if (isForSale(now)) {
        setShownIfThere("topBarUI", false);
        setShownIfThere("topBarTimer", true);
        setShownIfThere("cardHolder", false);
        setShownIfThere("waitingArea", false);
        if (!isForSale(old)) // otherwise the player may have chosen already
            setShownIfThere("buyCards", true);
    } else if (now == BingoRoomModel::CLIENT_STATE_WAITING_FOR_ROUND_START)
        setShownIfThere("waitingArea", !isTutorial);
    else if (isInPlay) {
        if (!isTutorial)
            _cards->build();
        setShownIfThere("topBarUI", true);
        setShownIfThere("topBarTimer", false);
        setShownIfThere("cardHolder", true);
        setShownIfThere("waitingArea", false);
        setShownIfThere("buyCards", false);
        _buyComplete->dispatch(true);
        constexpr double untilSeen = 1; // seconds; a second tap on the price of late cards would claim a bingo on one of them
        later(untilSeen, [this] { _cards->enableClaims(); });
    }
}

// Called balls, winners, chat and mini game. On phones they are hidden during a round to make room for the cards.
void BingoTemplateMediator::showSide(bool isOpen)
{
    setContextValue("isSideOpen", isOpen);
}

// Otherwise it would cover the cards for sale, so it opens only when the player taps its button.
bool BingoTemplateMediator::hasRoomForSide() const
{
    const auto *side = getControl("side", true), *sale = getControl("buyCards", true);
    return side && sale && sale->bounds(side->parent()).right() <= side->x();
}

// While balls are called, the sign says in which round new cards play.
void BingoTemplateMediator::explainOrders()
{
    const bool canOrder = !_awaitsCards && isForSale(_room->clientState());
    const bool isOpen = _room->canPurchaseCards(); // not after an early bingo: the round is over for this player
    setContextValue("playsNow", canOrder && isOpen);
    setContextValue("playsNext", canOrder && !isOpen);
}

void BingoTemplateMediator::serverStateChanged(const std::string& now)
{
    const bool isCalling = now == BingoRoomModel::STATE_BALL_CALLING;
    if (isCalling)
        _board->clearBingos();
    setShownIfThere("timerLabel", !isCalling);
    setContextValue("isCalling", isCalling);
    explainOrders();
}

void BingoTemplateMediator::fillCards()
{
    if (spec() && spec()->tutorial && !_cards->isBuilt()) {
        _cards->build();
        setShownIfThere("gameFTUE", true);
        if (auto* guide = getControl<ui::controls::AnimatedDisplayObjectContainer>("gameFTUE", true);
            guide && guide->hasAnimation("intro"))
            guide->play("intro");
        setShownIfThere("cardHolder", true);
        showSide(false);
    }
    _cards->fill();
    _extras->refreshMeter();
    _extras->showUpsellPrice();
    _extras->showInventory();
}

void BingoTemplateMediator::refreshCards()
{
    _extras->showInventory();
    _extras->refreshMeter();
    _cards->refresh();
    _cardComplete->dispatch();
    showResultsWhenDecided();
}

void BingoTemplateMediator::showResultsWhenDecided()
{
    const bool isLive = std::ranges::any_of(_room->cards, [](const auto& card) { return card->isLive(); });
    if (!isLive && !_room->cards.empty() && std::exchange(_room->showEndOfRound, false))
        awaitResults();
}

void BingoTemplateMediator::awaitResults(double patience)
{
    constexpr double betweenLooks = 0.1; // seconds
    if (_service->isAwaited() && patience > 0)
        later(betweenLooks, [this, patience] { awaitResults(patience - betweenLooks); });
    else
        showResults();
}

// Called once per round. The prizes are added to the balances when the dialog closes.
void BingoTemplateMediator::showResults()
{
    if (spec() && _room->playerState)
        _popups->addPopup(make<view::BingoRoundResultsView>(Ref(spec()), _room->playerState));
}

void BingoTemplateMediator::reset()
{
    _board->reset();
    _extras->emptyMeter();
    if (_room->playerState)
        _room->playerState->powerupNotches = 0;
    _room->powerupReady = false;
    _room->stopCountdown();
    _cards->clear();
}

void BingoTemplateMediator::showTimer()
{
    const int32_t seconds = _room->secondsLeft();
    writeIfThere(
        "timerLabel", seconds > 0 ? Translation::get("Bingo", "next_round", {seconds}) : Translation::get("Bingo", "round_soon"));
    if (seconds <= 0)
        _room->stopCountdown();
}

// Cards

void BingoTemplateMediator::buy(int count)
{
    if (!spec())
        return;
    const double cost = spec()->cardCost * count;
    if (cost > _player->bingoBeans) {
        _insufficientFunds->dispatch(spec()->currency());
        return;
    }
    setShownIfThere("buyCards", false);
    setShownIfThere("tutorialOverlay", false);
    _room->idleRounds = 0; // also if the next ball comes before the answer
    _room->cardsToPurchase = count;
    if (_room->canPurchaseCards()) {
        _awaitsCards = true;
        explainOrders();
        _service->buyCards(count, {spec()->currency(), cost});
    } else {
        _room->pendingCardPurchaseCount = count;
        _isOrderSent = false;
        _room->setClientState(BingoRoomModel::CLIENT_STATE_WAITING_FOR_ROUND_START);
    }
}

// The price was not deducted yet: BingoService does that when the cards arrive.
void BingoTemplateMediator::buyPending()
{
    if (_room->clientState() != BingoRoomModel::CLIENT_STATE_WAITING_FOR_ROUND_START || _room->pendingCardPurchaseCount < 1
        || std::exchange(_isOrderSent, true))
        return;
    _room->cardsToPurchase = _room->pendingCardPurchaseCount;
    _service->buyCards(_room->pendingCardPurchaseCount, {});
}

void BingoTemplateMediator::cardsRefused()
{
    _isOrderSent = _awaitsCards = false;
    _room->enterClientState();
    setShownIfThere("buyCards", true);
}

// The server may have called bingo for the player. Claiming it here too returns the card's new state and its prize.
void BingoTemplateMediator::bingoCalled()
{
    _board->showBingo();
    const auto bingo = _room->bingosCalled().back();
    const auto* card = _room->card(bingo->cardNumber);
    if (bingo->playerId != _player->playerId || !card)
        return;
    if (card->isLive())
        _service->bingo(bingo->cardNumber);
    else { // the answer to a mark has brought its state already
        _cardComplete->dispatch();
        showResultsWhenDecided();
    }
}

// Leaving

void BingoTemplateMediator::left()
{
    _isLeaving = true;
    _actions->clearActionQueue();
    listenOnce(*_loadingShown, &BingoTemplateMediator::remove);
}

void BingoTemplateMediator::remove()
{
    _chat->setChatView(false);
    _chat->clearChatHistory();
    if (const auto& sounds = view().localSoundManager())
        sounds->stopMusic();
    _player->leaveTable();
    _player->inGame = nullptr;
    view().removeFromParent(true);
}

// Chat and collection

void BingoTemplateMediator::registerChat()
{
    auto* input = getTextInput("chatInput", true);
    if (!input)
        return;
    input->setPrompt(Translation::get("UI", "chat_enter_text_here"));
    listen(*input, "enter", &BingoTemplateMediator::sendChat);
    addButtonListeners("sendChatButton", [this, input] {
        sendChat();
        input->setFocus();
    });
    if (auto* lines = getList("chatList", true))
        lines->followEnd();
}

void BingoTemplateMediator::sendChat()
{
    auto* input = getTextInput("chatInput");
    if (!input->text().empty())
        _chatService->sendChat(input->text());
    input->setText("");
}

void BingoTemplateMediator::fillTray()
{
    if (spec())
        ui::controls::CollectibleButton::fill(view(), _collected->getCollectiblesForCollectionSet(spec()->collectionSpecId));
}

}

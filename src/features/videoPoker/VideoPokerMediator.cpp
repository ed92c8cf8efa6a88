#include "videoPoker/VideoPokerMediator.h"
#include "base/Log.h"
#include "celebrations/JackpotDialogView.h"
#include "doors/Ads.h"
#include "doors/Drinks.h"
#include "doors/ResponsibleGaming.h"
#include "games/GameMessages.h"
#include "games/Jackpots.h"
#include "games/MasterControlProgram.h"
#include "kit/Label.h"
#include "lobby/SoloGames.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "server/DelayedEventsModel.h"
#include "texts/LocUtil.h"
#include "time/Timeline.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "videoPoker/Card.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace view {

VideoPokerView::VideoPokerView(int32_t specId)
    : BaseView("videoPoker/classicVideoPokerLayout.json")
    , _specId(specId)
{
    trackProgress = trackLoaderProgress = true;
}

void VideoPokerView::postConstruct()
{
    _spec = _specs->getSpec<dataModel::spec::VideoPokerSpec>(_specId);
    if (_spec)
        _viewContext = _spec->plainFields();
    _viewContext.set("numPaylines", _spec ? _spec->paytable.size() : 0);
    _viewContext.set("progressiveJackpotLabel", "");
    _viewContext.set("isChoosing", false);
    BaseView::postConstruct();
}

void VideoPokerView::onCardFlip(int32_t card)
{
    if (card >= 0 && size_t(card) < numCards && !holdCards[size_t(card)])
        localSoundManager()->playSoundFromList("cardRedeal");
}

void VideoPokerView::describe(Describe<VideoPokerView>& c)
{
    c.base<BaseView>();
    c.operation<&VideoPokerView::onCardFlip>();
}

}

namespace mediator {

using model::MasterControlProgram;
using model::VideoPokerBets;
using ui::controls::Card;
using util::i18n::Translation;

namespace {

constexpr uint32_t white = 0xFFFFFF, gold = 0xD8BF1A, red = 0xD30E11, black = 0;
constexpr const char* payouts[] = {"bet1Payout", "bet2Payout", "bet3Payout", "bet4Payout", "bet5Payout"};
constexpr int lastColumn = VideoPokerBets::columns - 1;

}

// The screen

void VideoPokerMediator::viewLoaded()
{
    if (!view().spec())
        return;
    for (int row = 0; size_t(row) < spec().paytable.size(); ++row) {
        const auto& entry = spec().paytable[size_t(row)];
        write(getLabelFromGroup("rule", row), entry ? Translation(entry->desc).get() : "");
        for (size_t column = 0; entry && column < std::min(std::size(payouts), entry->pay.size()); ++column) {
            if (auto* pay = getLocLabelFromGroup(payouts[column], row))
                pay->setData({entry->pay[column]});
        }
    }
    writeIfThere("gameName", view::nameOfGame(spec().id, spec().getThemeName()));
    showAmount("winBitmap", "videoPokerWinAmount", 0);
    showAmount("creditsBitmap", "videoPokerBalanceAmount", _player->tableBalance());
    writeIfThere("promptText", Translation::get("UI", "videoPokerDealPrompt"));
    releaseAll();
}

void VideoPokerMediator::registerListeners()
{
    listen(*_mcp->getStateEnteredSignalByName(MasterControlProgram::STATE_VIDEOPOKER_PLAYER_LEAVE), &VideoPokerMediator::leave);
    if (_mcp->currentState() == MasterControlProgram::STATE_VIDEOPOKER_PLAYER_LEAVE) // the player has gone back at once
        leave();
    if (!view().spec())
        return;
    addButtonListeners("dealButton", [this] { pressed(); });
    addButtonListeners("bet1Button", [this] { selectColumn((_bets.column + 1) % VideoPokerBets::columns); });
    addButtonListeners("bet5Button", [this] { selectColumn(lastColumn); });
    addButtonListeners("wagerButton", [this] { changeBet(&VideoPokerBets::raise); });
    addButtonListeners("speedButton", [this] {
        constexpr int fastest = 3;
        _speed = _speed % fastest + 1;
        showSpeed();
    });
    const auto onTap = [this](const char* group, int index, auto tapped) {
        view().whenTouched(getControlFromGroup(group, index), bind([index, tapped] { tapped(index); }));
    };
    for (int card = 0; size_t(card) < view::VideoPokerView::numCards; ++card)
        onTap("cards", card, [this](int index) { toggleHold(size_t(index)); });
    for (int column = 0; column < VideoPokerBets::columns; ++column)
        onTap("activeBet", column, [this](int index) { selectColumn(index); });
    listen(*_dealt, &VideoPokerMediator::dealt);
    listen(*_drawn, &VideoPokerMediator::drawn);
    listen(*_failed, &VideoPokerMediator::failed);
    listen(_player->onLevelChanged, &VideoPokerMediator::chooseBets);
    for (BaseSignal* changed : {&_player->chips.changed, &_player->tournamentChips.changed})
        listen(*changed, [this](double balance) { showAmount("creditsBitmap", "videoPokerBalanceAmount", balance); });
}

void VideoPokerMediator::layoutComplete()
{
    if (!view().spec()) {
        log(Level::ERROR, "There is no such video poker machine");
        _hideLoading->dispatch();
        _leaveTable->dispatch();
        return;
    }
    for (int column = 0; column < VideoPokerBets::columns; ++column) {
        if (auto* quad = getControlFromGroup("activeBet", column))
            quad->setAlpha(column == lastColumn ? 1 : 0);
    }
    showSpeed();
    chooseBets();
    for (int place = 0; size_t(place) < view::VideoPokerView::numCards; ++place) {
        if (auto* card = getFromGroup<Card>("cards", place)) {
            card->setBackData(Value::map({{"textureId", "VPCommon/CardBack"}}));
            card->setFrontData(
                Value::map({{"cardFaceTextureId", "VPCommon/CardFace"}, {"cardJokerTextureId", "VPCommon/Joker"}}));
            card->setRotationY(std::numbers::pi);
        }
    }
    _drinks->onDrinkAdd.dispatch(_player->seatNumber());
    _knownDrinks = dataModel::copiesOf(_player->activeDrinks);
    _frame = make<Frame>(spec());
    _layers->layerAddChild(view::Layer::POPUP, _frame);
    startJackpot();
    view().playMusic("mainMusic");
    _hideLoading->dispatch();
}

void VideoPokerMediator::onRemoveFromStage()
{
    if (const auto frame = std::exchange(_frame, nullptr))
        frame->removeFromParent(true);
}

void VideoPokerMediator::playSound(const char* name)
{
    view().localSoundManager()->playSoundFromList(name);
}

void VideoPokerMediator::showSpeed()
{
    if (auto* speed = getButton("speedButton"))
        speed->setData({_speed});
}

void VideoPokerMediator::showAmount(const char* label, const char* text, double amount)
{
    writeIfThere(label, Translation::get("UI", text, {util::LocUtil::numberToCurrency(amount, false, false)}));
}

void VideoPokerMediator::onKeyUp(const display::KeyEvent& key)
{
    using device::Key;
    if (!view().spec() || !_player->usesShortcuts() || _popups->isModalShown() || key.alt || key.ctrl)
        return;
    const int digit = key.code > Key::Keypad0 ? key.code - Key::Keypad0 : key.code - '0';
    if (digit >= 1 && size_t(digit) <= view::VideoPokerView::numCards)
        toggleHold(size_t(digit - 1));
    else if (key.code == Key::Space || key.code == Key::Enter || key.code == Key::KeypadEnter)
        pressed();
    else if (key.code == Key::KeypadTimes) {
        if (_state == State::Deal)
            _bets.raiseToLast();
        selectColumn(lastColumn);
    } else if (key.code == Key::Comma)
        changeBet(&VideoPokerBets::lower);
    else if (key.code == Key::KeypadPlus || key.code == Key::Period)
        changeBet(&VideoPokerBets::raise);
}

// Bets

void VideoPokerMediator::chooseBets()
{
    _bets.choose(spec(), _player->level(), _player->defaultLineBet);
    showBet();
}

void VideoPokerMediator::selectColumn(int column)
{
    if (_state != State::Deal)
        return;
    _bets.column = column;
    playSound(column == lastColumn ? "betMax" : "betIncrease");
    for (int each = 0; each < VideoPokerBets::columns; ++each) {
        if (auto* quad = getControlFromGroup("activeBet", each))
            quad->setAlpha(each == column ? 1 : 0);
    }
    showBet();
}

void VideoPokerMediator::changeBet(void (VideoPokerBets::*change)())
{
    if (_state != State::Deal)
        return;
    (_bets.*change)();
    playSound("betIncrease");
    showBet();
}

void VideoPokerMediator::showBet()
{
    _player->defaultLineBet = _bets.perLine();
    if (auto* amount = getLocLabel("activeBetAmount", true))
        amount->setData({_bets.lines(), _bets.wager()});
    if (auto* wager = getButton("wagerButton"))
        wager->setData({_bets.perLine()});
}

// A hand

void VideoPokerMediator::enter(State state)
{
    _state = state;
    _celebrations->keep(_stage, state != State::Deal);
    setContextValue("isChoosing", state == State::Draw);
    for (const char* id : {"bet1Button", "bet5Button", "wagerButton"}) {
        if (auto* bet = getButton(id))
            bet->setEnabled(state == State::Deal);
    }
    auto* button = getButton("dealButton");
    if (!button)
        return;
    button->setEnabled(false);
    if (state == State::Wait)
        return;
    // A second tap on "Deal" throws no cards away, and one on "Draw" bets on no other hand. Quick players go on at once.
    const double pause = state == State::Draw ? 1 : 0.6; // seconds
    button->setLabel(state == State::Deal ? "{VideoPoker.deal}" : "{VideoPoker.draw}");
    _ready = later(std::max(0., _pressedAt + pause - now()), [button] { button->setEnabled(true); });
}

void VideoPokerMediator::pressed()
{
    if (_state == State::Wait || _ready.isPending())
        return;
    _pressedAt = now();
    _state == State::Deal ? deal() : draw();
}

void VideoPokerMediator::deal()
{
    if (_bets.wager() > _player->tableBalance())
        return _shop->dispatch();
    if (_player->isOverBetLimit(_bets.wager())) {
        using Content = dataModel::ResponsibleGamingDisplayContent;
        return _showLimit->dispatch(Content{Translation(Content::RGBetLimit)});
    }
    enter(State::Wait);
    releaseAll();
    highlightWin(false);
    _winningRow = -1;
    showAmount("winBitmap", "videoPokerWinAmount", 0);
    setShownIfThere("promptTextGroup", false);
    const auto ask = [this] { _service->deal(spec().id, _bets.perLine(), _bets.lines()); };
    if (std::exchange(_isFirstHand, false))
        return ask();
    turn("flipAllCardsFaceDown", bind(ask));
    playSound("allCardsDown");
}

void VideoPokerMediator::dealt(const dataModel::DealResponse& answer)
{
    if (_state != State::Wait) // the answer is for a machine that the player has left
        return;
    updateDrinks(answer.drinkData);
    followJackpot(answer.themeState.get());
    showCards(answer.hand);
    turn("flipAllCardsFaceUp", bind([this] { enter(State::Draw); }));
}

void VideoPokerMediator::toggleHold(size_t card)
{
    if (_state != State::Draw)
        return;
    bool& isHeld = view().holdCards[card];
    isHeld = !isHeld;
    setShown(getControlFromGroup("hold", int(card)), isHeld);
    playSound("cardHeld");
}

void VideoPokerMediator::releaseAll()
{
    view().holdCards.fill(false);
    for (int marker = 0; marker < getControlGroupLength("hold"); ++marker)
        getControlFromGroup("hold", marker)->setVisible(false);
}

void VideoPokerMediator::draw()
{
    enter(State::Wait);
    std::vector<int32_t> discard;
    for (size_t card = 0; card < view().holdCards.size(); ++card) {
        if (!view().holdCards[card])
            discard.push_back(int32_t(card));
    }
    _keepsAll = discard.empty();
    const auto ask = [this, discard] { _service->draw(spec().id, discard, _speed == 1); };
    if (_keepsAll)
        return ask();
    for (const int32_t place : discard) {
        auto* card = getControlFromGroup("cards", place);
        const auto turned = place == discard.back() ? Callback<>(bind(ask)) : Callback<>();
        const auto turning = card ? view().playAnimation("flipCardFaceDown", *card, turned) : nullptr;
        if (turning)
            quicken(*turning);
        else if (turned)
            later(0, ask);
    }
    playSound("allCardsDown");
}

void VideoPokerMediator::drawn(const dataModel::DrawResponse& answer)
{
    if (_state != State::Wait)
        return _player->tableChips().holdBack(0);
    followJackpot(answer.themeState.get());
    if (_keepsAll)
        return finish(answer);
    showCards(answer.hand);
    turn("flipAllCardsFaceUp", bind([this, answer = Ref(&answer)] { finish(*answer); }), answer.anticipateAt - 1);
}

void VideoPokerMediator::finish(const dataModel::DrawResponse& answer)
{
    _winningRow = answer.winningPayline - 1;
    if (_winningRow < -1 || _winningRow >= int(spec().paytable.size())) {
        log(Level::ERROR, "The paytable has no row " + std::to_string(answer.winningPayline));
        _winningRow = -1;
    }
    const double prize = answer.prizeAmount, jackpot = answer.progressiveJackpotAmount;
    if (prize > 0) {
        showAmount("winBitmap", "videoPokerWinAmount", prize);
        highlightWin(true);
        playSound(answer.bigWin ? "winHuge" : "win");
    }
    using view::JackpotDialogView;
    if (jackpot > 0 && !_popups->isPopupShown<JackpotDialogView>() && !_popups->isPopupQueued<JackpotDialogView>()) {
        auto dialog = make<JackpotDialogView>(jackpot, spec().theme, answer.ogRewardSignedData);
        listenOnce(dialog->layoutCompleteSignal, [this] { view().localSoundManager()->fadeOutMusic(); }); // it has its own
        listenOnce(dialog->removeFromStageSignal, [this] { view().localSoundManager()->fadeInMusic(); });
        _popups->addPopup(dialog);
    }
    if (answer.endingXp > 0)
        _player->setXp(answer.endingXp);
    if (answer.xp > 0)
        _xp->dispatch(std::to_string(answer.xp) + " XP");
    updateDrinks(answer.drinkData);
    _player->tableChips().holdBack(0);
    if (prize >= 1 && answer.bigWin)
        celebrate(answer);
    else
        endHand();
    _delayedEvents->processDelayedEvents(dataModel::event::FLAG_VIDEO_POKER);
    if (_ads)
        _ads->videoPokerHandSignal.dispatch(prize + jackpot);
}

void VideoPokerMediator::celebrate(const dataModel::DrawResponse& answer)
{
    const bool isReady = _frame && _frame->isLoaded();
    if (!isReady) {
        if (_frame)
            _frame->removeFromParent(true);
        log(Level::DEBUG, "The frame for " + std::to_string(answer.prizeAmount) + " chips has not come yet: another one is made");
        _frame = make<Frame>(spec());
    }
    listenOnce(*_frameFinished, &VideoPokerMediator::endHand);
    _frame->initPayoutFrameAndPlay({.amount = std::trunc(answer.prizeAmount),
        .isBig = true,
        .giftOffer = answer.giftOpportunity,
        .ogRewardSignedData = answer.ogRewardSignedData});
    if (!isReady)
        _layers->layerAddChild(view::Layer::POPUP, _frame);
}

void VideoPokerMediator::endHand()
{
    enter(State::Deal);
    releaseAll();
    const auto* won = _winningRow >= 0 ? spec().paytable[size_t(_winningRow)].get() : nullptr;
    writeIfThere(
        "promptText", won ? Translation(won->desc).get() : std::string(Translation::get("UI", "videoPokerPlayAgainPrompt")));
    setShownIfThere("promptTextGroup", true);
}

void VideoPokerMediator::failed(const std::string& message)
{
    log(Level::ERROR, message.empty() ? "Generic Failure reported by VideoPokerService" : message);
    if (_state != State::Wait)
        return; // it belongs to a machine that the player has left
    games::sendAway(*_showPopup, Translation::get("UI", "BaseService_11"),
        message.empty() ? Translation::get("UI", "BaseService_8") : message, *_leaveTable);
}

void VideoPokerMediator::highlightWin(bool isHighlighted)
{
    if (_winningRow < 0)
        return;
    const auto paint = [&](const char* group) {
        if (auto* label = getLocLabelFromGroup(group, _winningRow))
            label->setColor(Color(isHighlighted ? white : gold));
    };
    paint("rule");
    for (const char* column : payouts)
        paint(column);
    setShown(getControlFromGroup("winningLineHighlight", _winningRow), isHighlighted);
}

// Cards

void VideoPokerMediator::showCards(const Codes& hand)
{
    for (size_t place = 0; place < std::min(hand.size(), view::VideoPokerView::numCards); ++place) {
        const Value face = faceOf(hand[place]);
        auto* card = getFromGroup<Card>("cards", int(place));
        if (card && !face.isNone())
            card->setFrontData(face);
    }
}

Value VideoPokerMediator::faceOf(std::string_view code) const
{
    if (code.size() != 2) {
        log(Level::DEBUG, "ERROR: Invaild card value in layoutCard:" + std::string(code));
        return {};
    }
    const char rank = code[0], suit = code[1];
    if (rank == 'Z')
        return Value::map({{"isJoker", true}});
    const char* picture = suit == 'h' ? "Heart" : suit == 'd' ? "Diamond" : suit == 's' ? "Spade" : "Club";
    const char* character = rank == 'J'            ? "Jack"
        : rank == 'Q'                              ? "Queen"
        : rank == 'K'                              ? "King"
        : rank == 'A'                              ? "Ace"
        : rank == '2' && view().spec()->deucesWild ? "Wild"
                                                   : nullptr;
    Value face = Value::map({{"suitTextureId", std::string("VPCommon/") + picture},
        {"cardValueTextureId", std::string("VPCommon/") + rank}, {"cardValueColor", suit == 'h' || suit == 'd' ? red : black}});
    if (character)
        face.set("cardCharacterTextureId", std::string("VPCharacters/") + character);
    return face;
}

// Applies the chosen speed to this run of the animation only, not to the layout's animation.
void VideoPokerMediator::quicken(Animation& animation) const
{
    const auto* timeline = dynamic_cast<Timeline*>(&animation);
    if (!timeline || _speed == 1)
        return;
    const auto& moves = timeline->children();
    const size_t step = moves.size() == 1 || moves.size() == view::VideoPokerView::numCards ? 1 : 2;
    for (size_t card = 0; card < view::VideoPokerView::numCards && card * step < moves.size(); ++card)
        moves[card * step]->timeScale = _speed;
}

void VideoPokerMediator::turn(const char* name, Callback<> done, int slowFrom)
{
    constexpr double slowness = 5;
    const auto animation = view().playAnimation(name, done);
    if (!animation) {
        later(0, [done] { done(); });
        return;
    }
    auto* timeline = dynamic_cast<Timeline*>(animation.get());
    if (slowFrom < 0 || !timeline)
        return quicken(*animation);
    const auto& moves = timeline->children();
    for (size_t card = size_t(slowFrom); card < view::VideoPokerView::numCards && card * 2 < moves.size(); ++card)
        moves[card * 2]->timeScale = 1 / slowness;
}

// Drinks

void VideoPokerMediator::updateDrinks(const Drinks& drinks)
{
    if (drinks.isEmpty())
        return;
    size_t count = 0, known = 0;
    bool isAnyEmpty = false;
    for (const auto& [id, drink] : drinks) {
        if (!drink || !drink->specReference)
            continue;
        ++count;
        isAnyEmpty |= drink->remaining == 0;
        known += std::ranges::any_of(_knownDrinks, [&](const Ref<dataModel::Drink>& each) {
            return each->specReference && each->specReference->specId == drink->specReference->specId
                && each->id == int32_t(drink->instanceId);
        });
    }
    _drinks->playedRound(drinks, isAnyEmpty || known != count || count != _knownDrinks.size());
    _knownDrinks = dataModel::copiesOf(_player->activeDrinks);
}

// The jackpot

void VideoPokerMediator::startJackpot()
{
    setShownIfThere("progressiveJackpot", spec().hasJackpot());
    if (!spec().hasJackpot())
        return;
    followJackpot(_game->themeState.get());
    listen(view(), display::EventType::EnterFrame, &VideoPokerMediator::showJackpot);
}

void VideoPokerMediator::followJackpot(const model::VideoPokerThemeStateModel* state)
{
    if (state && state->specId == spec().id)
        _jackpots->hear(*state);
}

void VideoPokerMediator::showJackpot()
{
    const double known = _jackpots->amount(spec().id), amount = isSet(known) ? known : spec().progressiveInitialAmount;
    setContextValue("progressiveJackpotLabel", util::LocUtil::numberToCurrency(amount, false, false));
}

// Leaving

void VideoPokerMediator::leave()
{
    listenOnce(*_loadingShown, [this] {
        _player->leaveTable();
        _game->resetGame();
        _displayLobby->dispatch();
        view().removeFromParent(true);
    });
    _showLoading->dispatch();
    if (_ads)
        _ads->leaveSinglePlayerGameSignal.dispatch();
}

}

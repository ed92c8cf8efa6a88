#include "poker/table/PokerTableView.h"
#include "chat/ExtendedChatModel.h"
#include "core/ConsoleModel.h"
#include "core/StringUtil.h"
#include "doors/Drinks.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/table/GameMessages.h"
#include "poker/table/PocketCards.h"
#include "poker/table/PokerBoard.h"
#include "poker/table/PokerCamera.h"
#include "poker/table/PokerPots.h"
#include "poker/table/SeatView.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZSprite3D.h"
#include "view/PopupManager.h"

namespace view {

using display::DisplayObject;
using namespace constants::poker::PokerEnums;

PokerTableView::PokerTableView(const dataModel::spec::PokerTableSpec& spec, bool highVisDeck, bool isPreview)
    : BaseView(spec.layout.empty() ? "poker/themes/ottersRest.json" : spec.layout)
    , tableSpec(&spec)
    , _deckPrefix(highVisDeck ? "HighVisDeck/" : "Deck/")
    , _isPreview(isPreview)
{
    trackProgress = trackLoaderProgress = !isPreview;
    _viewContext.set("numSeats", spec.numSeats); // at nine seats, the layout keeps chips clear of the neighbours' cards
}

PokerTableView::~PokerTableView() = default;

// Setup

void PokerTableView::postConstruct()
{
    BaseView::postConstruct();
    _board = _injector->make<PokerBoard>(*this);
    _pots = _injector->make<PokerPots>(*this);
    _messages = _injector->make<GameMessages>(*this);
    _camera = _injector->make<PokerCamera>(*this, bind(&PokerTableView::placeSeats));
}

void PokerTableView::registerResources(resources::ResourceBundle& bundle)
{
    const resources::LoadOptions needed{.deferrable = false};
    bundle.addTextureAtlas("Generic", "images2/Poker/Common/PokerSheet_Generic.jxr", needed);
    bundle.addTextureAtlas(
        "Cards", _deckPrefix == "Deck/" ? "images2/Poker/Common/PokerSheet_Cards.jxr" : "images2/HighVisDeck.jxr", needed);
}

void PokerTableView::layoutComplete()
{
    _camera->setUp();
    _isProjectionReady = true;
    listen(_model->onNumPlayersChanged, &PokerTableView::showWaitingNote);
    showWaitingNote();
    const char* logo = tableSpec->tournament ? "SNGLogo" : tableSpec->limitPoker ? "LimitLogo" : "NoLimitLogo";
    setShownIfThere(logo, true);
    listen(getButton("reopenSNGInfo", true), display::EventType::Triggered, [this] { talk.showSNGWaitingInfoSignal.dispatch(); });
    if (_isPreview)
        preview();
}

void PokerTableView::removeFromStage()
{
    clearSeatHighlights();
    for (const auto& [number, seat] : std::exchange(_seats, {}))
        seat->dispose();
    for (Scoped* part : std::initializer_list<Scoped*>{_messages.get(), _camera.get(), _pots.get(), _board.get()})
        part->dispose();
}

void PokerTableView::preview()
{
    for (int seat = 2; seat <= tableSpec->numSeats; ++seat)
        addSeatView(seat);
    for (const auto& [pot, total] : {std::pair(0, 10), {1, 100}, {2, 1000}})
        updatePot(pot, total);
}

// Shows how many players a tournament still waits for.
void PokerTableView::showWaitingNote()
{
    auto* note = getControl("waitingInfo", true);
    auto* label = getLocLabel("waitingOnLabel", true);
    if (!note || !label)
        return;
    const auto* cup = dynamic_cast<const dataModel::spec::PokerTournamentTableSpec*>(tableSpec.get());
    if (!cup || !cup->tournament)
        return note->setVisible(false);
    const auto& table = _service->getLastTableData();
    if (!table || table->id != _model->id) {
        note->setVisible(false);
        listenOnce(_service->serviceResponseSignal, &PokerTableView::showWaitingNote);
        return;
    }
    if (table->tournamentState != constants::poker::TournamentState::TOURNAMENTSTATE_STARTING)
        return hideWaitingNote();
    const int missing = cup->minPlayersToStart - int(_model->players().size());
    if (missing <= 0)
        return hideWaitingNote();
    note->setVisible(true);
    label->setData({missing, cup->minPlayersToStart});
}

void PokerTableView::hideWaitingNote()
{
    ignore(_model->onNumPlayersChanged);
    setShownIfThere("waitingInfo", false);
}

std::string PokerTableView::cardTexture(std::string_view card) const
{
    return _deckPrefix + util::StringUtil::lowerCase(std::string(card));
}

// Seats

template <class F> void PokerTableView::forEachSeat(F function) const
{
    const auto seats = _seats;
    for (const auto& [number, seat] : seats)
        function(number, *seat);
}

SeatView* PokerTableView::seatView(int seat) const
{
    const auto found = _seats.find(seat);
    return found == _seats.end() ? nullptr : found->second.get();
}

bool PokerTableView::isOwn(int seat) const
{
    const auto* own = _model->getPlayer(_player->playerId);
    return own && own->seatNumber == seat;
}

int PokerTableView::viewIndexOf(int seat) const
{
    if (seat < 1 || seat > tableSpec->maxPlayers)
        return -1;
    return (seat - _centerSeat + tableSpec->maxPlayers) % tableSpec->maxPlayers;
}

DisplayObject* PokerTableView::getPlaceholder(const std::string& group, int seat) const
{
    const int index = viewIndexOf(seat);
    return index < 0 ? nullptr : getControlFromGroup(group, index, true);
}

void PokerTableView::placeSeats(bool onlyPictures)
{
    forEachSeat([&](int number, SeatView& seat) { seat.positionSeatElements(number, tableSpec->maxPlayers, onlyPictures); });
}

void PokerTableView::setCenterSeat(int seat)
{
    if (std::exchange(_centerSeat, seat) == seat)
        return;
    placeSeats(false);
    placeDealerButton(_dealerButton);
}

void PokerTableView::addSeatView(int seat)
{
    if (seat < 1 || seat > MAX_SEATS)
        return _console->logError("[POKER] There is no seat " + std::to_string(seat));
    if (const Ref<SeatView> before = seatView(seat)) {
        _console->logWarning("[POKER] Seat view " + std::to_string(seat) + " already exists.");
        before->dispose();
        _seats.erase(seat);
    }
    const Ref<SeatView> view = _injector->make<SeatView>(*this);
    const bool isLocal = isOwn(seat);
    view->setLocalPlayer(isLocal);
    if (isLocal)
        toPerspective();
    setSeatAction(seat, isLocal, SEATACT_JUSTJOINED);
    view->positionSeatElements(seat, tableSpec->maxPlayers);
    view->setDealer(seat == _dealerButton);
    _seats[seat] = view;
    updateDrinks(seat);
}

void PokerTableView::removeSeatView(int seat, bool isLocal)
{
    const Ref<SeatView> view = seatView(seat);
    if (view)
        view->setVisible(false);
    setSeatBalance(seat, 0, isLocal);
    _pots->forget(seat);
    if (view) {
        _seats.erase(seat);
        view->dispose();
    }
    if (isLocal)
        talk.playerActionUpdatedSignal.dispatch(-1, 0);
}

void PokerTableView::setSeatName(int seat, const std::string& name)
{
    if (SeatView* view = seatView(seat))
        view->setPlayerName(name);
}

void PokerTableView::setSeatProfilePic(int seat, Ref<display::Texture> texture)
{
    if (SeatView* view = seatView(seat))
        view->setSeatProfilePic(std::move(texture));
}

void PokerTableView::setSeatBalance(int seat, double balance, bool isLocal)
{
    if (isLocal)
        talk.balanceUpdatedSignal.dispatch(balance);
    SeatView* view = seatView(seat);
    if (!view)
        return;
    view->setBalance(balance);
    buildChipStack(isLocal ? 0 : balance, view->chipStack());
    view->putChips();
    if (view->chipStack())
        view->chipStack()->setVisible(!isLocal);
}

void PokerTableView::setSeatAction(int seat, bool isLocal, int action, double chips)
{
    if (isLocal)
        talk.playerActionUpdatedSignal.dispatch(action, chips);
    if (SeatView* view = seatView(seat))
        view->setAction(action);
}

void PokerTableView::setSeatFold(int seat, bool isLocal)
{
    setSeatAction(seat, isLocal, SEATACT_FOLD);
    if (!isLocal)
        return hideSeatCards(seat, true);
    talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
    const auto* own = _model->getPlayer(_player->playerId);
    endTimer(own && own->idleCount > 0);
}

void PokerTableView::clearSeatActions()
{
    forEachSeat([this](int number, SeatView&) { setSeatAction(number, isOwn(number), SEATACT_NONE); });
}

void PokerTableView::highlightSeat(int seat)
{
    clearSeatHighlights();
    _highlighted = seatView(seat);
    if (_highlighted)
        _highlighted->setHighlight(true);
}

void PokerTableView::clearSeatHighlights()
{
    if (_highlighted)
        _highlighted->setHighlight(false);
    _highlighted = nullptr;
}

void PokerTableView::placeDealerButton(int seat)
{
    _dealerButton = seat;
    forEachSeat([seat](int number, SeatView& view) { view.setDealer(number == seat); });
}

// Time

void PokerTableView::startTimer(int seat, double seconds)
{
    if (SeatView* view = seatView(seat))
        view->startTimer(seconds);
    else
        _console->logError("[POKER] Unable to start time for seat " + std::to_string(seat));
}

void PokerTableView::hideAllTimers()
{
    forEachSeat([](int, SeatView& view) { view.hideTimer(); });
}

void PokerTableView::startPlayerTimer(double seconds)
{
    if (seconds == 5)
        talk.playerTimerVisible = true;
    setContextValue("poker", true);
    talk.onTimerUpdatedSignal.dispatch(seconds);
}

void PokerTableView::endTimer(bool isIdle)
{
    talk.onTimerUpdatedSignal.dispatch(isIdle ? 0 : -1);
}

// Cards of the seats

void PokerTableView::dealToPlayers(const std::map<int, Cards>& cardsForSeats)
{
    for (const auto& [seat, cards] : cardsForSeats)
        dealToPlayer(seat, cards);
}

void PokerTableView::dealToPlayer(int seat, const Cards& cards)
{
    SeatView* view = seatView(seat);
    if (!view)
        return;
    view->cards().setState(POCKETCARDS_DEAL);
    for (size_t i = 0; i < cards.size(); ++i)
        view->cards().setCard(int(i), cardTexture(cards[i]), cardTexture("xx"));
}

void PokerTableView::revealCards(int seat, const Cards& cards, int showCardsType)
{
    if (SeatView* view = seatView(seat))
        view->cards().reveal(cards, showCardsType);
    talk.playerRevealed |= isOwn(seat);
}

void PokerTableView::peekedCards(int seat)
{
    if (SeatView* view = seatView(seat))
        view->cards().setState(POCKETCARDS_PEEK);
}

void PokerTableView::hideSeatCards(int seat, bool isFold)
{
    SeatView* view = seatView(seat);
    if (!view)
        return _console->logWarning("Attempting to hide a seat that doesn't exist.");
    if (isFold)
        view->cards().setState(POCKETCARDS_FOLD);
    else if (view->cards().state() != POCKETCARDS_NONE)
        view->cards().setState(POCKETCARDS_CLEANUP);
}

void PokerTableView::hideAllSeatCards()
{
    forEachSeat([](int, SeatView& view) { view.cards().setState(POCKETCARDS_CLEANUP); });
}

void PokerTableView::shadeAllPocketCards()
{
    forEachSeat([](int, SeatView& view) { view.cards().highlight({}); });
}

void PokerTableView::highlightWinningHand(const dataModel::poker::PokerHandData* hand, int seat)
{
    constexpr size_t counting = 5; // the winning cards come first
    SeatView* view = seatView(seat);
    if (!hand || hand->cards.empty() || !view)
        return;
    const Cards winning(hand->cards.begin(), hand->cards.begin() + ptrdiff_t(std::min(hand->cards.size(), counting)));
    _board->highlight(winning);
    view->cards().highlight(winning);
}

// Drinks, chat and profile

void PokerTableView::updateDrinks(int seat)
{
    std::vector<int> seats{seat};
    if (seat == -1) {
        seats.clear();
        for (const auto& player : _model->players())
            seats.push_back(player->seatNumber);
    } else if (isOwn(seat))
        return; // PokerDrinks shows the player's own
    for (const int each : seats) {
        SeatView* view = seatView(each);
        const auto* player = _model->getPlayerAtSeat(each);
        if (!view || !player || !_drinks)
            continue;
        std::vector<std::string> icons;
        for (const auto& drink : player->activeDrinks) {
            const auto spec = drink && drink->specReference ? _drinks->getSpec(drink->specReference->specId) : nullptr;
            icons.push_back(spec ? spec->iconName : "");
        }
        view->updateDrinks(icons);
    }
}

void PokerTableView::addChatBubble(const dataModel::ExtendedChatData& line)
{
    const auto* make = _injector->find<MakeChatBubble>("PokerChatBubbleView");
    const auto* sender = _model->getPlayer(line.senderId);
    SeatView* view = sender ? seatView(sender->seatNumber) : nullptr;
    if (make && view && !view->isLocalPlayer())
        view->addChatBubble((*make)(line.message));
}

void PokerTableView::onProfileClick()
{
    const auto* own = _model->getPlayer(_player->playerId);
    SeatView* view = own ? seatView(own->seatNumber) : nullptr;
    if (view && view->panel())
        view->panel()->toggleVertBar();
}

// The table

void PokerTableView::updateCurrency()
{
    const std::string& currency = _player->tableCurrency;
    const bool isChips = currency == "CHIPS";
    if (!isChips && currency != "ZOLTS" && currency != "ZOL_TS")
        return;
    setShownIfThere("chipsItem", isChips);
    setShownIfThere("zoltsItem", !isChips);
    setContextValue("isForZolts", !isChips); // for the player's panels
}

void PokerTableView::showBuyInDialog(int seat)
{
    _popups->open<MakeBuyInDialog>(
        "BuyInDialogView", {.once = true}, int(_model->players().size()), *tableSpec, _model->id, seat);
}

void PokerTableView::updateGameStatus(uint32_t status)
{
    talk.gameStatusUpdateSignal.dispatch(status);
}

void PokerTableView::addGameMessage(const std::string& message)
{
    _messages->add(message);
}

void PokerTableView::cleanUpMessages()
{
    _messages->cleanUp();
}

void PokerTableView::EndOfRoundReset()
{
    clearPots();
    clearSeatActions();
    _board->clear();
    clearSeatHighlights();
    hideAllSeatCards();
    updateDrinks();
}

// Chips, pots and board

void PokerTableView::buildChipStack(double amount, display::Container* parent, const DisplayObject* marker)
{
    _pots->buildChipStack(amount, parent, marker);
}

void PokerTableView::setSeatBet(int seat, double bet)
{
    _pots->setBet(seat, bet);
}

void PokerTableView::clearSeatBets()
{
    _pots->clearBets();
}

// When the chips have reached the pot, shows the bets made since then.
void PokerTableView::collectBets(int pot, double total)
{
    _pots->collect(pot, total, bind([this] {
        clearSeatBets();
        for (const auto& [number, seat] : _model->seats()) {
            if (seat->bet > 0)
                setSeatBet(number, seat->bet);
        }
        clearSeatHighlights();
    }));
}

void PokerTableView::updatePot(int pot, double total)
{
    _pots->update(pot, total);
}

void PokerTableView::payPot(int pot, const Dictionary<int32_t, double>& payouts)
{
    _pots->pay(pot, payouts);
}

void PokerTableView::clearPots()
{
    _pots->clear();
}

int PokerTableView::numPots() const
{
    return _pots->count();
}

const PokerTableView::Cards& PokerTableView::boardCards() const
{
    return _board->cards();
}

void PokerTableView::shuffle(Callback<> done)
{
    talk.playerRevealed = false;
    _board->shuffle(std::move(done));
}

void PokerTableView::dealToBoard(const Cards& cards, const std::string& round, bool isImmediate, Callback<> done)
{
    _board->deal(cards, round, isImmediate, std::move(done));
}

// The camera

void PokerTableView::toPerspective(bool isImmediate)
{
    _camera->toPerspective(isImmediate);
}

void PokerTableView::toOrthographic(bool isImmediate)
{
    _camera->toOrthographic(isImmediate);
}

ui::controls::ZAZSprite3D* PokerTableView::container3D() const
{
    return _camera->space();
}

}

#include "poker/controls/TableControls.h"
#include "core/ConsoleModel.h"
#include "doors/Offers.h"
#include "games/LeaveQuestion.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/controls/BlindClock.h"
#include "poker/controls/HudCurtain.h"
#include "poker/controls/Neighbours.h"
#include "poker/controls/SitButtons.h"
#include "reflect/Describe.h"
#include "time/Animation.h"
#include "ui/controls/ZAZButton.h"
#include "wiring/Injector.h"

namespace view {

void TableMenuView::describe(Describe<TableMenuView>& c)
{
    c.base<BaseView>();
}

}

namespace mediator {

using display::EventType;
using namespace constants::poker::PokerEnums;

TableControlsMediator::TableControlsMediator() = default;
TableControlsMediator::~TableControlsMediator() = default;

void TableControlsMediator::registerListeners()
{
    view::PokerTableView& table = view().table;
    _hud->hide(*this, {"backBtn"});
    _sitButtons = _injector->make<SitButtons>(view());
    _blindClock = _injector->make<BlindClock>(view());
    _blindClock->setUp();
    _neighbours = _injector->make<Neighbours>(table);

    listen(table.talk.seatsUpdatedSignal, &TableControlsMediator::updateSeats);
    listen(table.talk.sitButtonSignal, &TableControlsMediator::sit);
    listen(table.talk.imBackButtonSignal, &TableControlsMediator::comeBack);
    listen(_model->localPlayerIdleUpdateSignal, &TableControlsMediator::updateIdle);
    listen(*_mcp->getStateEnteredSignalByName(model::MasterControlProgram::STATE_POKER_PLAYER_LEAVE), [this] { goBack(); });
    if (_mcp->currentState() == model::MasterControlProgram::STATE_POKER_PLAYER_LEAVE) // the player has gone back at once
        later(0, &TableControlsMediator::goBack);
    listen(*_leaveRequested, [this] { _leaveQuestion->ask(bind(&TableControlsMediator::leave)); });
    listen(*_leaveTable, [this] { _player->standUpAndLeave = true; }); // the server has been asked already
    listen(_service->onPokerSitAskedSignal, &TableControlsMediator::updateSeats);
    listen(_service->onPokerStandUpServiceSignal, [this] { stoodUp(); });
    listen(_service->onPokerRefusedSignal, [this](const std::string& path) {
        if (path == "poker/leave" && std::exchange(_player->standUpAndLeave, false))
            view().table.talk.leaveSignal.dispatch(); // the player can always leave a finished tournament
    });

    addButtonListeners("imBack", [&table] { table.talk.imBackButtonSignal.dispatch(); });
    addButtonListeners("tableMenuBtn", &TableControlsMediator::pressMenuButton);
    addButtonListeners("closeButton", &TableControlsMediator::closeMenu);
    view().whenTouched(getControl("blurImage"), bind([this] { closeMenu(); }));
    if (auto* menu = getControl<view::TableMenuView>("tableMenu")) {
        auto press = [this](ui::controls::ZAZButton* button, bool isShown, auto function) {
            if (!button)
                return;
            button->setVisible(isShown);
            listen(*button, EventType::Triggered, [this, function] {
                closeMenu();
                function();
            });
        };
        press(menu->leave(), true, [this] { _mcp->executeAction(model::MasterControlProgram::ACTION_BACK); });
        press(menu->standUp(), !isTournament(), [this] { standUp(); });
        press(menu->sitOut(), isTournament(), [this] { sitOut(); });
    }
    setImBackShown(false);
    updateSeats();
}

void TableControlsMediator::onRemoveFromStage()
{
    _hud->show(*this);
    if (!_sitButtons) // the table was left while it was loading
        return;
    for (Ref<Scoped> part : {Ref<Scoped>(_sitButtons), Ref<Scoped>(_blindClock), Ref<Scoped>(_neighbours)})
        part->dispose();
}

const model::PokerTableModel::Player* TableControlsMediator::own() const
{
    return _model->getPlayer(_player->playerId);
}

// Seats

void TableControlsMediator::updateSeats()
{
    if (!view().table.projectionOffsetInitialized())
        return;
    _sitButtons->update();
    if (!own() || own()->seatNumber < 1)
        setImBackShown(false);
}

void TableControlsMediator::sit(int seat)
{
    const auto& spec = *view().table.tableSpec;
    if (_player->tableBalance() >= spec.minFund)
        view().table.showBuyInDialog(seat);
    else if (_offers)
        _offers->showSpecificInterstitial(spec.currency == "CHIPS" ? "buyChips" : "buyZolts", true);
}

void TableControlsMediator::setImBackShown(bool isShown)
{
    setShown("imBack", isShown);
}

void TableControlsMediator::comeBack()
{
    setImBackShown(false);
    _service->back();
    view().table.talk.actionControlsUpdateSignal.dispatch(ACTSTATE_RETURNED);
}

void TableControlsMediator::updateIdle(int idleCount)
{
    setImBackShown(idleCount > 0);
    if (idleCount <= 0)
        view().table.talk.idleHandsCount = 0;
    if (_player->seatNumber() <= 0 || view().table.talk.currentTurnSeat != _player->seatNumber())
        return;
    view().table.startPlayerTimer(view().table.tableSpec->turnSeconds(idleCount));
}

// The menu

void TableControlsMediator::pressMenuButton()
{
    if (!own())
        return _mcp->executeAction(model::MasterControlProgram::ACTION_BACK);
    setMenuOpen(!_isMenuOpen);
    setOverlayShown(!_isOverlayShown);
}

void TableControlsMediator::setMenuOpen(bool isOpen)
{
    if (std::exchange(_isMenuOpen, isOpen) == isOpen)
        return;
    if (_menuMovement)
        _menuMovement->complete();
    _menuMovement = view().playAnimation(isOpen ? "tableMenuShowAnimation" : "tableMenuHideAnimation");
    if (auto* menu = getControl("tableMenu"))
        menu->setTouchable(isOpen);
    _keys = _player->enteringChatText.hold(isOpen);
}

void TableControlsMediator::setOverlayShown(bool isShown)
{
    if (std::exchange(_isOverlayShown, isShown) == isShown)
        return;
    if (_overlayMovement)
        _overlayMovement->complete();
    _overlayMovement = view().playAnimation(isShown ? "blurImageShowAnimation" : "blurImageHideAnimation");
    for (const char* id : {"blurImage", "closeButton"}) {
        if (auto* control = getControl(id))
            control->setTouchable(isShown);
    }
    if (isShown)
        _hud->hide(*this, {"burgerMenu", "concurrents"});
    else
        _hud->show(*this, {"burgerMenu", "concurrents"});
}

void TableControlsMediator::closeMenu()
{
    setMenuOpen(false);
    setOverlayShown(false);
}

void TableControlsMediator::standUp()
{
    if (own())
        view().table.talk.standUpSignal.dispatch();
    else
        _console->logError(
            "[POKER] TableControlsMediator.onStandUpButtonSignal() called but we couldn't find the player at this table!");
}

void TableControlsMediator::sitOut()
{
    _service->sitOut();
    if (own())
        setImBackShown(true);
}

// Leaving. A seated player stands up first, and leaves the table when the server has returned the chips.

void TableControlsMediator::goBack()
{
    if (_player->forceLeaveTable)
        return leave();
    _leaveQuestion->ask(bind(&TableControlsMediator::leave), bind([this] { _mcp->setState(_mcp->previousState()); }));
}

void TableControlsMediator::leave()
{
    if (!own() || _player->forceLeaveTable)
        return view().table.talk.leaveSignal.dispatch();
    _player->standUpAndLeave = true;
    view().table.talk.standUpSignal.dispatch();
}

void TableControlsMediator::stoodUp()
{
    constexpr double pause = 0.5; // seconds until the table is requested again
    if (std::exchange(_player->standUpAndLeave, false))
        view().table.talk.leaveSignal.dispatch();
    else
        later(pause, &TableControlsMediator::watchAgain);
}

void TableControlsMediator::watchAgain()
{
    if (const auto* player = own()) {
        _model->removePlayer(*player);
        updateSeats();
        view().table.talk.restartActionsSignal.dispatch();
    }
    if (_model->id > 0)
        _service->join({.specId = _model->specId, .gameId = int64_t(_model->id)});
}

}

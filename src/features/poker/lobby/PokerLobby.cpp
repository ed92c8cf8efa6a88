#include "poker/lobby/PokerLobby.h"
#include "animations/AnimationUtil.h"
#include "core/ConsoleModel.h"
#include "doors/Offers.h"
#include "games/MasterControlProgram.h"
#include "offers/MOTDModel.h"
#include "poker/lobby/CashTables.h"
#include "poker/lobby/Tournaments.h"
#include "reflect/Describe.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace view {

PokerFrontendView::PokerFrontendView()
    : BaseView("poker/frontend/frontendViewLayout.json")
{
    _showActivity = false;
}

PokerHUD::PokerHUD()
    : BaseView("poker/pokerStyles/pokerHudLayout.json")
{
}

PokerLobbyView::PokerLobbyView()
    : BaseView("poker/frontend/lobbyViewLayout.json")
{
    _showActivity = false;
}

void PokerLobbyView::show(Screen screen)
{
    setShown("frontendView", screen == Front);
    if (auto* tournaments = getControl<PokerSNGView>("sngView"))
        tournaments->enable(screen == Tournaments);
    if (auto* tables = getControl<PokerCashGamesView>("cashGamesView"))
        tables->enable(screen == Tables);
}

void PokerFrontendView::describe(Describe<PokerFrontendView>& c)
{
    c.base<BaseView>();
}

void PokerHUD::describe(Describe<PokerHUD>& c)
{
    c.base<BaseView>();
}

void PokerLobbyView::describe(Describe<PokerLobbyView>& c)
{
    c.base<BaseView>();
}

}

namespace mediator {

using animations::AnimationUtil;
using display::EventType;
using model::MasterControlProgram;

void PokerLobbyViewMediator::registerListeners()
{
    for (const char* state : {MasterControlProgram::STATE_POKER_LOBBY, MasterControlProgram::STATE_POKER_TABLE_LOBBY,
             MasterControlProgram::STATE_POKER_SNG_LOBBY}) {
        if (auto* entered = _mcp->getStateEnteredSignalByName(state))
            listen(*entered, &PokerLobbyViewMediator::choose);
    }
    if (auto* entered = _mcp->getStateEnteredSignalByName(MasterControlProgram::STATE_POKER_TOURNAMENT_LOBBY))
        listenOnce(*entered, &PokerLobbyViewMediator::choose);
}

void PokerLobbyViewMediator::layoutComplete()
{
    choose();
    view().playMusic("quay");
    localProcessManager().tweens.add("fadeIn", Tween::to(view(), 1, {{"alpha", 1}}));
}

void PokerLobbyViewMediator::choose()
{
    const std::string& state = _mcp->currentState();
    if (state == MasterControlProgram::STATE_POKER_TABLE_LOBBY)
        view().showTableView();
    else if (state == MasterControlProgram::STATE_POKER_SNG_LOBBY)
        view().showSNGView();
    else if (state == MasterControlProgram::STATE_POKER_TOURNAMENT_LOBBY)
        _console->logDebug("[POKER] onShowTournamentView");
    else
        view().showTopView();
}

// First screen

template <class F> void PokerFrontendViewMediator::addOption(const char* area, const char* art, F chosen)
{
    auto* touched = getControl(area);
    if (!touched)
        return;
    auto* animated = art ? getControl(art) : nullptr;
    listen(*touched, EventType::Touch, [this, touched, animated, chosen](const display::TouchEvent& event) {
        if (event.touch(touched, display::TouchPhase::Ended))
            chosen();
        if (animated)
            _hover.touched(event, *touched, *animated);
    });
}

void PokerFrontendViewMediator::registerListeners()
{
    addOption("storeZAZImage", "storeAnim", [this] { openShop("buyDrinks"); });
    addOption("selectTableZAZImage", "cashGameAnim", [this] { openMenu(Menu::Tables); });
    addOption("tournamentsZAZImage", "tournamentAnim", [this] { openMenu(Menu::Tournaments); });
    for (const auto& [area, art, isLimited] : {std::tuple("subButtonLimit", "holdemLimitLogoAnimContainer", true),
             std::tuple("subButtonNoLimit", "holdemNoLimitLogoAnimContainer", false)}) {
        if (auto* button = getControl(area))
            listen(*button, EventType::Touch, [this, button, limited = isLimited](const display::TouchEvent& event) {
                if (event.touch(button, display::TouchPhase::Began))
                    _lobby->limitPoker = limited;
            });
        addOption(area, art, [this] { enter(MasterControlProgram::STATE_POKER_TABLE_LOBBY); });
    }
    addOption("subButtonSNG", "subButtonSNGAC", [this] { enter(MasterControlProgram::STATE_POKER_SNG_LOBBY); });
    addOption("subButtonShootOut", "subButtonShootoutAC", [] {}); // not available yet
    for (const char* beside : {"pokerLogoButton", "quay"})
        addOption(beside, nullptr, [this] { foldMenu(); });
    addButtonListeners("saleButton", [this] { openShop("buyZolts"); });
}

void PokerFrontendViewMediator::openMenu(Menu menu)
{
    view().playAnimation("UI_Click");
    if (_mainMenuExpanded && _menu == menu)
        return;
    _menu = menu;
    const bool isOpening = !std::exchange(_mainMenuExpanded, true);
    for (const auto& [id, isOpen] :
        {std::pair("subMenuCashGames", menu == Menu::Tables), std::pair("subMenuTournaments", menu == Menu::Tournaments)}) {
        auto* group = getControl(id);
        if (!group)
            continue;
        group->setTouchable(isOpen);
        if (isOpening) // otherwise the animation fades them
            group->setAlpha(isOpen);
    }
    const char* change = menu == Menu::Tables ? "onSwitchToCashGames" : "onSwitchToTournaments";
    AnimationUtil::animate(getControl("mainMenu"), isOpening ? "onExpand" : change);
}

void PokerFrontendViewMediator::foldMenu()
{
    if (std::exchange(_mainMenuExpanded, false))
        AnimationUtil::animate(getControl("mainMenu"), "onContract");
}

void PokerFrontendViewMediator::enter(const char* state)
{
    view().playAnimation("UI_Click");
    foldMenu();
    _mcp->setState(state);
}

void PokerFrontendViewMediator::openShop(const char* shelf)
{
    if (_offers)
        _offers->showSpecificInterstitial(shelf, true);
}

// Buttons over the lobby

void PokerHUDMediator::registerListeners()
{
    addButtonListeners("playNowButton", &PokerHUDMediator::playNow);
    addButtonListeners("newsButton", &PokerHUDMediator::showNews);
    for (const auto& [button, offer] : {std::pair("giftButton", "sendGifts"), std::pair("inboxButton", "inviteFriends")}) {
        addButtonListeners(button, [this, name = offer] {
            if (_offers)
                _offers->showSpecificInterstitial(name, true);
        });
    }
}

void PokerHUDMediator::playNow()
{
    constexpr double untilNextTry = 3; // seconds; by then a free seat has been found or there is none
    auto* button = getButton("playNowButton");
    button->setEnabled(false);
    later(untilNextTry, [button] { button->setEnabled(true); });
    _console->logDebug("[POKER] onPlayNowSignal");
    _lobby->joinRandomTable();
}

void PokerHUDMediator::showNews()
{
    _console->logDebug("[POKER] onNewsSignal");
    _messages->loadMOTDs(false);
    if (!_messages->motds().empty())
        _popups->open("MOTDDialogView");
}

}

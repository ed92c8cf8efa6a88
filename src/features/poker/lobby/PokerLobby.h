#pragma once
#include "poker/lobby/ScreenPart.h"
#include "view/BaseViewMediator.h"

namespace model {
class ConsoleModel;
class IMasterControlProgram;
class MOTDModel;
class PokerLobbyModel;
}

namespace view {

class IInterstitialManager;
class PopupManager;

// The first screen of the hold'em lobby, with ways to the shop, the tables and the tournaments.
class PokerFrontendView : public BaseView {
public:
    PokerFrontendView();
    static void describe(Describe<PokerFrontendView>&);
};

// Buttons over the hold'em lobby: quick start, news, gifts and invitations.
class PokerHUD : public BaseView {
public:
    PokerHUD();
    static void describe(Describe<PokerHUD>&);
};

// The hold'em lobby, called The Otter's Rest. Shows its first screen, the cash tables or the tournaments.
class PokerLobbyView : public BaseView {
public:
    PokerLobbyView();
    void showTopView() { show(Front); }
    void showTableView() { show(Tables); }
    void showSNGView() { show(Tournaments); }
    static void describe(Describe<PokerLobbyView>&);

private:
    enum Screen { Front, Tables, Tournaments };
    void show(Screen);
};

}

namespace mediator {

// Shows the screen for the game's current state.
class PokerLobbyViewMediator : public ViewMediatorOf<view::PokerLobbyView> {
    void viewLoaded() override { view().setAlpha(0); }
    void registerListeners() override;
    void layoutComplete() override;
    void choose();

    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
};

class PokerFrontendViewMediator : public ViewMediatorOf<view::PokerFrontendView> {
    void registerListeners() override;
    template <class F> void addOption(const char* area, const char* art, F chosen);

    enum class Menu { Tables, Tournaments };
    void openMenu(Menu);
    void foldMenu();
    void enter(const char* state);
    void openShop(const char* shelf);

    bool _mainMenuExpanded = false;
    Menu _menu = Menu::Tournaments; // the open one, or the last
    Hover _hover;

    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerLobbyModel> _lobby;
    InjectOptional<view::IInterstitialManager> _offers;
};

class PokerHUDMediator : public ViewMediatorOf<view::PokerHUD> {
    void registerListeners() override;
    void playNow();
    void showNews();

    Inject<model::ConsoleModel> _console;
    Inject<model::MOTDModel> _messages;
    Inject<model::PokerLobbyModel> _lobby;
    Inject<view::PopupManager> _popups;
    InjectOptional<view::IInterstitialManager> _offers;
};

}

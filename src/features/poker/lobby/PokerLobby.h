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

// The front of the inn: its bar, its tables and its cups.
class PokerFrontendView : public BaseView {
public:
    PokerFrontendView();
    static void describe(Describe<PokerFrontendView>&);
};

// What one finds on the quay before it: a quick way to a chair, news, gifts and invitations.
class PokerHUD : public BaseView {
public:
    PokerHUD();
    static void describe(Describe<PokerHUD>&);
};

// The Otter's Rest, where hold'em is played: its front, its open tables or its tournaments.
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

// Shows the screen that belongs to where the player is.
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
    Menu _menu = Menu::Tournaments; // that is open, or was last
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

#pragma once
#include "GuestBook.h"
#include "data/Json.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "slots/Contest.h"
#include "slots/SlotsBankModel.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "tournaments/TournamentResults.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

// An experienced player on the map.
struct AtTournament : Application {
    explicit AtTournament(device::Screen screen = {1136, 640, 326}, std::vector<std::string> games = {})
        : Application(nullptr, InProcess, startOptions(screen, games))
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(4);
        guest().xp = 60'000;
        guest().zolts = 100;
        guest().entryTokens = 2;
        refresh();
        signal("ForceReturnToLobbySignal").dispatch(); // closes help and dialogs
        seconds(5);
        get<view::PopupManager>().clearAllPopups(true);
        seconds(1);
    }
    static device::StartOptions startOptions(device::Screen screen, std::vector<std::string> games)
    {
        device::StartOptions options;
        options.screen = screen;
        options.games = std::move(games);
        return options;
    }

    void refresh()
    {
        get<service::IPlayerService>().forceUpdatePlayerData();
        seconds(1.5);
    }
    view::SlotsTemplateView* machine() { return find<view::SlotsTemplateView>(); }
    std::string state() { return machine() ? machine()->getContextValue("CURRENT_STATE").toText() : ""; }
    const std::string& place() { return get<model::IMasterControlProgram>().currentState(); }

    void press(view::BaseView* view, const char* button)
    {
        ASSERT_TRUE(view && view->getButton(button)) << button;
        view->getButton(button)->dispatch(display::EventType::Triggered);
        seconds(0.5);
    }
    view::TournamentResultsDialogView* results() { return popups().getPopupByClass<view::TournamentResultsDialogView>(); }

    view::BaseView* buyIn(const std::string& game = "MAPSLOTS")
    {
        popups().open<view::MakeTournamentBuyInView>("TournamentBuyInDialogView", {}, game);
        auto* entry = waitForDialog("TournamentBuyInDialogView");
        seconds(1);
        return entry;
    }
    bool canSpin() { return machine() && machine()->getButton("spinButton")->isEnabled(); }
};

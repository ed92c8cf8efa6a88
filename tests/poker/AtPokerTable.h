#pragma once
#include "doors/MakeView.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerLobbyModel.h"
#include "poker/PokerTableModel.h"
#include "poker/table/PocketCards.h"
#include "poker/table/PokerTableMediator.h"
#include "poker/table/SeatView.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

// The whole game, with a player at a hold'em table.
struct AtPokerTable : Application {
    explicit AtPokerTable(device::Screen screen = {1280, 800, 160})
        : Application(nullptr, InProcess, {.screen = screen, .games = {"slots", "blackjack"}})
    {
        open();
        seconds(3);
        logIn(*this);
        seconds(4);
        if (!injector.find<view::MakeView>("PokerLobbyView"))
            injector.value<view::MakeView>([] { return make<display::Container>(); }, "PokerLobbyView");
        get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_POKER_LOBBY);
    }

    view::PokerTableView* view() { return find<view::PokerTableView>(); }
    model::PokerTableModel& table() { return get<model::PokerTableModel>(); }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }
    model::PokerTableModel::Player* own() { return table().getPlayer(player().playerId); }

    void watch(int spec = 301)
    {
        get<model::PokerLobbyModel>().joinTable({.specId = spec});
        ASSERT_TRUE(waitFor([&] { return view() && table().id > 0 && !table().players().empty(); }, 20));
    }
    void sitDown(int spec = 301, int chips = 400)
    {
        if (!view() && spec < 320)
            watch(spec); // joins a table with neighbours
        player().fundAmount = chips;
        auto& lobby = get<model::PokerLobbyModel>();
        if (spec < 320)
            lobby.sitAtTable({.specId = spec, .gameId = int64_t(table().id)});
        else
            lobby.sitAtTournamentTable({.specId = spec});
        ASSERT_TRUE(waitFor([&] { return view() && own() && own()->balance() > 0; }, 20));
    }
    void leave()
    {
        get<model::IMasterControlProgram>().executeAction(model::MasterControlProgram::ACTION_BACK);
        if (!waitFor([&] { return !view(); }, 2))
            view()->talk.leaveSignal.dispatch();
    }
    void agreesWithHouse() // all balances, between two hands
    {
        const auto agrees = [&] {
            const auto& told = get<service::PokerService>().getLastTableData();
            return told && std::ranges::all_of(table().players(), [&](const auto& player) {
                const auto* known = told->players.find(player->userId);
                return known && *known && player->balance() == (*known)->balance();
            });
        };
        EXPECT_TRUE(waitFor(agrees, 2)) << "who has lost it all brings new chips";
        EXPECT_EQ(player().chips, guest().chips);
    }
    // Plays until a condition is true. `bet` gives the whole bet for each of the player's turns.
    void playOn(const std::function<bool()>& until, const std::function<double()>& bet, double most = 60)
    {
        bool isAsked = false;
        Scope scope;
        view()->talk.actionControlsUpdateSignal.add(
            scope.bind([&](int state) { isAsked = state == constants::poker::PokerEnums::ACTSTATE_ACTION; }));
        ASSERT_TRUE(waitFor(
            [&] {
                if (std::exchange(isAsked, false))
                    view()->talk.onBetSignal.dispatch(bet());
                return until();
            },
            most))
            << "the hand is in " << table().state();
    }
};

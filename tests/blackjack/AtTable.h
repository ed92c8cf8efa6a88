#pragma once
#include "blackjack/TableModel.h"
#include "blackjack/TableView.h"
#include "data/Json.h"
#include "doors/Blackjack.h"
#include "games/ActionModel.h"
#include "games/IMasterControlProgram.h"
#include "kit/Label.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

// The whole game, with a player at a blackjack table.
struct AtTable : Application {
    using Table = model::TableModel;

    explicit AtTable(bool knowsTheGame = true, device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen, .games = {"slots", "blackjack"}})
    {
        open();
        seconds(3);
        logIn(*this);
        seconds(4);
        if (knowsTheGame) {
            guest().cards.knowsTheGame = true;
            player().playedTutorials = {model::ZAZSlotsPlayerModel::blackjackTutorial};
        }
    }

    void sitDown(const std::string& theme = "Lamp Room")
    {
        get<signals::command::SitAtThemeCommandSignal>().dispatch(theme);
        ASSERT_TRUE(waitFor([&] { return view() && table().state() == "BET" && isOffered("minBetButton"); }, 30))
            << table().state();
        seconds(1);
    }
    view::TableView* view() { return find<view::TableView>(); }
    Table& table() { return get<Table>(); }
    const dataModel::HandData* hand(int number = 0) { return table().getHand(player().seatNumber(), number); }
    const std::string& state() { return get<model::IMasterControlProgram>().currentState(); }

    bool isOffered(const char* control)
    {
        auto* button = view() ? view()->getButton(control) : nullptr;
        return button && button->visible() && button->isEnabled();
    }
    void press(const char* control)
    {
        ASSERT_TRUE(waitFor([&] { return isOffered(control); }, 40)) << control << " in " << table().state();
        view()->getButton(control)->dispatch(display::EventType::Triggered);
    }
    void wish(const char* guest, const char* dealer, const char* next = "")
    {
        casino().plan().read(Value::map({{"cards", Value::map({{"guest", guest}, {"dealer", dealer}, {"next", next}})}}));
    }
    bool waitForBets()
    {
        return waitFor([&] { return isOffered("minBetButton"); }, 60);
    }
};

#include "Rooms.h"

using Tables = model::BlackjackLobbyModel::Tables;

namespace {

struct Table {
    int32_t specId;
    double minBet;
    int32_t players = 0;
    bool locked = false;
};

std::string order(model::BlackjackLobbyModel& lobby, std::initializer_list<Table> tables)
{
    Tables all;
    for (const Table& each : tables) {
        auto table = make<dataModel::TableSummaryData>();
        table->specId = each.specId;
        table->minBet = each.minBet;
        table->players = each.players;
        table->seats = 5;
        table->locked = each.locked;
        all.push_back(table);
    }
    lobby.setAvailableTables(all);
    std::string ids;
    for (const auto& table : lobby.availableTables())
        ids += std::to_string(table->specId) + " ";
    return ids;
}

}

// One table of each room first, higher bets before lower ones, locked rooms last.
TEST(BlackjackTables, AreListedInTurn)
{
    Rooms game;
    auto& lobby = game.get<model::BlackjackLobbyModel>();
    EXPECT_EQ(order(lobby, {{3, 10}, {1, 50}, {2, 20}, {1, 50}, {2, 20}}), "1 2 3 1 2 ");
    EXPECT_EQ(order(lobby, {{1, 50}, {1, 50}, {1, 50}, {2, 20}}), "1 2 1 1 ");
    EXPECT_EQ(order(lobby, {{1, 50, 0, true}, {2, 20, 0, true}, {3, 10}}), "3 2 1 ");
    EXPECT_EQ(order(lobby, {{1, 50, 5}, {2, 20}, {3, 10, 5, true}}), "2 ") << "nobody finds a seat at the others";
    lobby.hideFullTables = false;
    EXPECT_EQ(order(lobby, {{1, 50, 5}, {2, 20}, {3, 10, 5, true}}), "1 2 3 ");

    lobby.setSelectedTheme("Lamp Room", 5001);
    EXPECT_FALSE(lobby.selectedTableSpecIds().empty());
    lobby.setSelectedTheme("Nowhere", 1);
    EXPECT_TRUE(lobby.selectedTableSpecIds().empty());
    lobby.clearSelectedTheme();
    EXPECT_EQ(lobby.selectedTheme(), "");
    EXPECT_EQ(lobby.selectedThemeId(), 0);
}

TEST(BlackjackTables, TellTheirRules)
{
    Rooms game;
    auto rulesOf = [&](const dataModel::spec::TableSpec& spec) {
        game.popups().open<view::MakeTableRulesView>("TableRulesView", {}, spec);
        auto* dialog = game.openedDialog("TableRulesView");
        std::vector<std::string> rules;
        for (int i = 0; dialog && i < dialog->getControlGroupLength("label"); ++i) {
            if (auto* label = dialog->getFromGroup<ui::controls::LocLabel>("label", i); label->visible())
                rules.push_back(label->text());
        }
        return rules;
    };
    auto close = [&] {
        game.tap(*game.openedDialog("TableRulesView")->getButton("closeButton"));
        game.seconds(1);
    };
    game.watch({"TableRulesClosedSignal"});
    EXPECT_EQ(rulesOf(*make<dataModel::spec::TableSpec>()).size(), 11u);
    close();
    EXPECT_EQ(game.takeHeard().size(), 1u);

    const auto pier = game.get<model::IGameSpecs>().getSpec<dataModel::spec::TableSpec>(5103);
    const std::vector<std::string> rules = rulesOf(*pier);
    game.keepPicture("bjl-5-rules");
    ASSERT_GT(rules.size(), 8u);
    EXPECT_EQ(rules.front(), "Bets from 500 to 25,000.");
    EXPECT_EQ(rules.back(), "You may surrender for half your bet.");
    for (const std::string& rule : rules)
        EXPECT_EQ(rule.find('{'), rule.npos) << rule;
    close();

    auto spec = make<dataModel::spec::TableSpec>();
    spec->reshufflePercent = 100;
    spec->maxSplits = 2;
    spec->numberOfDecks = 2;
    spec->blackjackPayout = 2;
    const std::vector<std::string> others = rulesOf(*spec);
    ASSERT_EQ(others.size(), 10u);
    EXPECT_EQ(others[1], "Blackjack pays 3 to 2.");
    EXPECT_EQ(others[3], "2 decks, shuffled after each round.");
    EXPECT_EQ(others[6], "Your neighbours’ cards are dealt face down.");
}

// Custom bets are limited to what the table allows.
TEST(BlackjackTables, TakeBetsOfAnySize)
{
    Rooms game;
    game.player().playedTutorials = {model::ZAZSlotsPlayerModel::blackjackTutorial};
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Lamp Room");
    ASSERT_TRUE(game.waitFor([&] { return game.shown<view::TableView>(); }, 20));
    game.seconds(2);
    std::vector<double> bets;
    Scope scope;
    game.signal("CustomBetSignal").add(scope.bind([&](double amount) { bets.push_back(amount); }));
    game.popups().open("CustomBetDialogView");
    auto* dialog = game.openedDialog("CustomBetDialogView");
    ASSERT_TRUE(dialog);
    auto* input = dialog->getTextInput("betTextInput");
    for (const auto& [text, isTaken] :
        std::initializer_list<std::pair<const char*, bool>>{{"50", true}, {"2500", true}, {"49", false}, {"2501", false},
            {"", false}, {"many", false}, {"-60", false}, {"62.9", true}, {"4294967346", false}, {"1e3", true}}) {
        input->setText("");
        input->setText(text);
        game.frames(2);
        EXPECT_EQ(dialog->getButton("betButton")->isEnabled(), isTaken) << text;
    }
    input->setText("49");
    game.frames(2);
    input->dispatch("enter");
    EXPECT_TRUE(game.popups().find("CustomBetDialogView"));
    input->setText("120");
    game.frames(2);
    game.keepPicture("bjl-6-bet");
    game.tap(*dialog->getButton("betButton"));
    game.seconds(1);
    EXPECT_FALSE(game.popups().find("CustomBetDialogView"));
    EXPECT_EQ(bets, std::vector<double>{120});
}

// A ticket can't be bought without enough chips.
TEST(BlackjackTickets, AreBoughtForWhatTheyCost)
{
    Rooms game;
    auto ticket = make<dataModel::spec::PlaneTicket>();
    ticket->id = 5002;
    ticket->chipCost = game.player().chips + 1;
    game.get<model::IGameSpecs>().addSpec(ticket);
    game.watch({"DisplayGiftShopDialogViewSignal"});
    auto& buy = game.get<signals::command::BuyTicketChipsCommandSignal>();
    buy.dispatch(5003); // there is no such ticket
    buy.dispatch(5002);
    EXPECT_EQ(game.takeHeard().size(), 1u);
    ticket->chipCost = game.player().chips;
    buy.dispatch(5002);
    game.seconds(1);
    EXPECT_TRUE(game.takeHeard().empty());
    EXPECT_EQ(game.takeFaults().size(), 1u) << "this house sells none, but is asked";
}

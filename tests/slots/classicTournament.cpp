#include "display/Stage.h"
#include "machines/SlotMachineSpec.h"
#include "slots/classic/BetPanel.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/PayoutFrame.h"
#include "slots/classic/Spins.h"
#include "tournaments/AtTournament.h"
#include "tournaments/SitAtTournament.h"

// A tournament at Six Sails with everything that the machine shows. Spins aren't possible before the start and in the last
// moments.
static void race(const std::string& name, device::Screen screen)
{
    AtTournament game(screen);
    const auto look = [&](const char* what) { game.keepPicture(("race " + name + " " + what).c_str()); };
    constexpr int raceAtSixSails = 4403;
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_SLOTS_TOURNAMENT);
    game.get<signals::command::SitAtTournamentSlotsCommandSignal>().dispatch({.specId = raceAtSixSails});
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::SlotsWindow>() && game.guest().slots.contest; }, 60));
    view::SlotsWindow& machine = *game.find<view::SlotsWindow>();
    auto& mediator = dynamic_cast<mediator::SlotsWindowMediator&>(*game.mediators.find(machine));
    auto* button = machine.getButton(name == "phone" ? "phoneSpinButton" : "spinButton");
    const auto spins = [&] {
        button->dispatch(display::EventType::Triggered);
        return game.waitFor([&] { return !mediator.spins().areReelsAtRest(); }, 2);
    };
    const auto isShown = [&](const char* id) { return machine.getControl(id)->visible(); };
    game.seconds(3);
    look("1 waiting");
    EXPECT_FALSE(button->isEnabled());
    EXPECT_FALSE(spins());
    EXPECT_TRUE(isShown("tournamentTimer"));
    EXPECT_FALSE(machine.getControlFromGroup("socialSpinsButtonGroup", 0)->visible());

    // The machine may have come too late for the countdown.
    game.popups().clearAllPopups(true);
    game.signal("TournamentStartedSignal").dispatch();
    EXPECT_TRUE(button->isEnabled()) << "whoever has a seat can play";
    game.signal("TournamentEndedSignal").dispatch();

    ASSERT_TRUE(game.waitFor([&] { return button->isEnabled(); }, 90));
    game.seconds(0.8);
    look("2 go");
    const double chips = game.guest().chips;
    EXPECT_EQ(game.player().tableBalance(), 10'000);
    game.casino().plan().spin(house::Wish::symbols("5x" + game.guest().slots.contest->book().entries[2].name.toText()));
    EXPECT_TRUE(spins());
    ASSERT_TRUE(game.waitFor([&] { return game.player().tableBalance() > 10'000; }, 20));
    game.seconds(1);
    EXPECT_FALSE(mediator.wins().frame().isShown()) << "the clock runs";
    EXPECT_EQ(game.player().tableBalance(), game.guest().slots.contest->chips(game.guest()));
    EXPECT_EQ(game.guest().chips, chips) << "the player's own chips are not touched";
    EXPECT_FALSE(isShown("tournamentTimer")) << "its place is taken by the time until the end";
    game.seconds(8);
    look("3 places");
    std::map<double, int32_t> column; // by position, from the top
    const auto& bank = game.get<model::SlotsBankModel>();
    for (const auto& player : bank.players()) {
        if (player)
            column[machine.getControlFromGroup("socialPlayerGroup", player->seatNumber)->y()]
                = *bank.currentPlaces.find(player->userId);
    }
    ASSERT_EQ(column.size(), 5u) << "each in a place of their own";
    for (int32_t place = 0; const auto& [y, shown] : column)
        EXPECT_EQ(shown, ++place);

    // Whoever has lost some chips can play for less, and who has none hears that it is over.
    const auto keep = [&](double left) {
        game.guest().slots.contest->give(game.guest(), left - game.player().tableBalance());
        game.player().tableChips().set(left);
    };
    auto* lower = machine.getButton("tooBigButton");
    const double one = game.player().validLineBets.front();
    keep(one);
    EXPECT_FALSE(spins());
    EXPECT_TRUE(lower->visible());
    look("3 too high");
    game.press(&machine, name == "phone" ? "phoneBetButton" : "betPerLineButton");
    EXPECT_FALSE(lower->visible()) << "it was about the other bet";
    EXPECT_FALSE(spins());
    EXPECT_TRUE(lower->visible());
    lower->dispatch(display::EventType::Triggered);
    EXPECT_EQ(mediator.bets().totalBet(), one);
    keep(0);
    EXPECT_FALSE(spins());
    EXPECT_FALSE(lower->visible());
    look("3 no chips");
    game.press(game.popups().getPopupByClass<view::MessagePopupDialogView>(), "okButton");
    keep(5000);

    ASSERT_TRUE(game.waitFor([&] { return isShown("tournamentCountdownGroup"); }, 300));
    game.seconds(3);
    look("4 last seconds");
    game.signal("TournamentFirstPlaceSignal").dispatch(12'000.);
    game.seconds(1);
    look("4 first");
    EXPECT_TRUE(mediator.wins().frame().isShown());
    ASSERT_TRUE(game.waitFor([&] { return machine.getContextValue("tournamentTimer") == Value("0:02"); }, 20));
    EXPECT_FALSE(spins());
    EXPECT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 30));
    game.seconds(2);
    look("5 results");
    EXPECT_FALSE(mediator.wins().frame().isShown());
    EXPECT_FALSE(isShown("tournamentCountdownGroup"));
    game.signal("TournamentCountdownSignal").dispatch(20'000.);
    EXPECT_TRUE(isShown("tournamentTimer"));
    EXPECT_EQ(machine.getLocLabel("tournamentProgress")->text(), "") << "the last one's end would lie on it";
    game.signal("TournamentStartedSignal").dispatch();
    EXPECT_EQ(mediator.bets().totalBet(), one * 20) << "all lines again";
}

TEST(ClassicTournament, IsPlayedOnAPhone)
{
    race("phone", {1136, 640, 326});
}

TEST(ClassicTournament, IsPlayedOnATablet)
{
    race("tablet", {1280, 800, 160});
}

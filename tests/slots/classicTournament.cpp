#include "AtClassic.h"
#include "slots/classic/Celebrations.h"
#include "tournaments/AtTournament.h"

// A contest at a machine that is built by hand: nobody spins before its start and in its last moments.
TEST(ClassicTournament, IsPlayedFromTheCountdownToTheBoard)
{
    AtTournament game;
    game.injector.value(
        view::MakeSlotMachineView([](const dataModel::spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
            return make<BetweenKinds>(machine, skipSplash);
        }),
        view::SlotsTemplateView::NAME);
    game.mediators.map<BetweenKinds, mediator::SlotsWindowMediator>();
    game.press(game.buyIn(), "buyButton");
    ASSERT_TRUE(game.waitFor([&] { return game.find<BetweenKinds>() && game.guest().slots.contest; }, 60));
    BetweenKinds& machine = *game.find<BetweenKinds>();
    auto& mediator = dynamic_cast<mediator::SlotsWindowMediator&>(*game.mediators.find(machine));
    auto* button = machine.getButton("spinButton");
    const auto spins = [&] {
        button->dispatch(display::EventType::Triggered);
        return game.waitFor([&] { return !mediator.spins().areReelsAtRest(); }, 2);
    };
    game.seconds(3);
    EXPECT_FALSE(button->isEnabled());
    EXPECT_FALSE(spins());

    ASSERT_TRUE(game.waitFor([&] { return button->isEnabled(); }, 90));
    const double chips = game.guest().chips;
    EXPECT_EQ(game.player().tableBalance(), 10'000);
    game.casino().plan().spin(house::Wish::symbols("5x" + game.guest().slots.contest->book().entries[2].name.toText()));
    EXPECT_TRUE(spins());
    ASSERT_TRUE(game.waitFor([&] { return game.player().tableBalance() > 10'000; }, 20));
    game.seconds(1);
    game.keepPicture("classic tournament");
    EXPECT_FALSE(mediator.wins().frame().isShown()) << "the clock runs";
    EXPECT_EQ(game.player().tableBalance(), game.guest().slots.contest->chips());
    EXPECT_EQ(game.guest().chips, chips) << "the player's own chips are not touched";

    ASSERT_TRUE(game.waitFor([&] { return machine.getContextValue("tournamentTimer") == Value("0:02"); }, 300));
    EXPECT_FALSE(spins());
    EXPECT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 30));
}

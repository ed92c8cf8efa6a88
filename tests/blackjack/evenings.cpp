#include "AtTable.h"
#include <random>

namespace {

const char* const bets[] = {"minBetButton", "halfBetButton", "rebetButton", "2xBetButton", "maxBetButton"};
const char* const plays[] = {"hitButton", "standButton", "doubleDownButton", "splitButton", "surrenderButton",
    "acceptInsuranceButton", "declineInsuranceButton"};

// Presses random buttons among those on offer, sometimes after a long pause.
struct Evening : AtTable {
    std::mt19937 dice{7};

    double roll(double most) { return std::uniform_real_distribution<double>(0, most)(dice); }
    std::vector<const char*> offered(auto& controls)
    {
        std::vector<const char*> found;
        std::ranges::copy_if(controls, std::back_inserter(found), [&](const char* control) { return isOffered(control); });
        return found;
    }
    const char* choose(const std::vector<const char*>& controls) { return controls[size_t(roll(double(controls.size())))]; }

    // Returns the number of rounds.
    int play(double time)
    {
        const double end = casino().now() + time * 1000;
        double lastPress = casino().now();
        int rounds = 0;
        while (casino().now() < end) {
            seconds(0.5);
            if (auto& popups = get<view::PopupManager>(); popups.isModalShown())
                popups.clearAllPopups(true); // the table waits for invitations to be closed
            if (!view())
                continue;
            const auto stakes = offered(bets), moves = offered(plays);
            if (!stakes.empty() && moves.empty()) {
                EXPECT_EQ(player().chips, guest().chips) << "after " << rounds << " rounds";
                if (player().chips != guest().chips)
                    return rounds;
            }
            if (stakes.empty() && moves.empty()) {
                if (casino().now() - lastPress > 90'000) {
                    ADD_FAILURE() << "nothing is offered any more in " << table().state() << " after " << rounds << " rounds";
                    keepPicture("bj-stuck");
                    return rounds;
                }
                continue;
            }
            if (roll(1) < 0.02)
                seconds(roll(25));
            const char* chosen = choose(moves.empty() ? stakes : moves);
            if (!isOffered(chosen))
                continue;
            lastPress = casino().now();
            rounds += moves.empty();
            view()->getButton(chosen)->dispatch(display::EventType::Triggered);
        }
        return rounds;
    }
};

}

TEST(BlackjackEvening, GoesOnAsLongAsThePlayerLikes)
{
    constexpr double time = 300; // seconds
    for (const char* room : {"Lamp Room", "Ferry Saloon", "Glass Pier"}) {
        Evening game;
        game.guest().xp = 100000;
        game.guest().chips = 5'000'000;
        game.sitDown(room);
        EXPECT_GT(game.play(time), time / 60) << room;
    }
}

#include "AtTournament.h"
#include "doors/Blackjack.h"
#include "records/GameSettings.h"
#include "slots/SlotsBankData.h"

using dataModel::TournamentResult;

namespace {

dataModel::action::TournamentResults results(const std::string& own, int place)
{
    dataModel::action::TournamentResults all;
    const char* const names[] = {"Marlow", "Ines", "Tobias", "Priya", "Jonas"};
    const char* const pictures[] = {"Fox", "", "Puffin", "Rabbit", "Frog"};
    for (int row = 1; row <= 5; ++row) {
        auto result = make<TournamentResult>();
        const bool isOwn = row == place || (place == 0 && row == 5);
        result->userId = isOwn ? own : std::to_string(900 + row);
        result->setFirstName(isOwn ? "Robin" : names[row - 1]);
        result->lastName = "Harbour";
        if (pictures[row - 1][0])
            result->imageUrl = std::string("images2/People/") + pictures[row - 1] + ".webp";
        result->place = isOwn && place == 0 ? 0 : row;
        result->balance = 31'000 - row * 4'750;
        result->chipsWon = isOwn ? 2500 : 0;
        result->victoryTokensWon = 4;
        all.push_back(result);
    }
    return all;
}

}

// The results depend on the player's place and on how the entry was paid.
TEST(TournamentResults, ShowEveryPlace)
{
    AtTournament game;
    game.get<model::IMasterControlProgram>().setState("slots_tournament");
    struct Case {
        const char* entry;
        int place;
        const char *chips, *others; // of the player's row, and of another one
    };
    for (const Case& each :
        {Case{"FREE", 1, "2,500", "1.5x"}, Case{"PREMIUM", 2, "1,750", "3,000"}, Case{"TOKEN", 3, "2,500", "0"},
            Case{"FREE", 4, "2,500", "2.5x"}, Case{"FREE", 5, "2,500", "2.5x"}, Case{"FREE", 0, "", "2.5x"}}) {
        SCOPED_TRACE(std::string(each.entry) + std::to_string(each.place));
        auto dialog = make<view::TournamentResultsDialogView>(
            results(game.player().playerId, each.place), false, model::ITournamentGame::Entry{each.entry});
        game.popups().addPopup(dialog);
        ASSERT_TRUE(game.waitFor([&] { return dialog->isLoaded(); }, 5));
        game.seconds(1.2);
        game.keepPicture(("board-" + std::to_string(each.place) + "-" + each.entry).c_str());
        auto chips = [&](int row) { return dialog->getLocLabelFromGroup("placeChipAmount", row)->plainText(); };
        if (each.place > 0) {
            EXPECT_EQ(chips(each.place - 1), each.chips);
            const std::string frame = std::string(each.entry) == "TOKEN" ? "frameSBG" : "frameBG";
            EXPECT_TRUE(dialog->getControl(frame + "2" + std::to_string(each.place))->visible());
            EXPECT_FALSE(dialog->getControl(frame + "1" + std::to_string(each.place))->visible());
        } else {
            EXPECT_FALSE(dialog->getControlFromGroup("winnings", 4)->visible());
        }
        EXPECT_EQ(chips(each.place == 1 ? 1 : 0), each.others);
        EXPECT_EQ(dialog->getControl("winSkeleton")->visible(), each.place >= 1 && each.place <= 3);
        EXPECT_EQ(dialog->getControl("loseSkeleton")->visible(), each.place < 1 || each.place > 3);
        game.press(dialog.get(), "closeButton");
        EXPECT_EQ(game.place(), "slots_tournament") << "who closes it stays";
    }

    // The results close two seconds before the next tournament; a player who hasn't decided leaves.
    auto dialog = make<view::TournamentResultsDialogView>(results(game.player().playerId, 1), false, std::nullopt);
    game.popups().addPopup(dialog);
    game.seconds(1);
    game.signal("TournamentCountdownSignal").dispatch(2051.);
    EXPECT_EQ(game.place(), "slots_tournament");
    game.signal("TournamentCountdownSignal").dispatch(2050.);
    EXPECT_NE(game.place(), "slots_tournament");
    EXPECT_FALSE(game.results());
}

#include "ads/AdCounters.h"
#include "blackjack/AtTable.h"
#include "device/Script.h"
#include "doors/Accounts.h"

// Waits until the player can bet, and closes invitations to other rooms, which the table waits for.
static bool waitForBets(AtTable& game)
{
    return game.waitFor(
        [&] {
            if (auto& popups = game.get<view::PopupManager>(); popups.isModalShown())
                popups.clearAllPopups(true);
            return game.isOffered("minBetButton");
        },
        60);
}

TEST(AdsAtTables, ComeBetweenHands)
{
    AtTable game;
    game.guest().xp = 3000;
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    game.sitDown();
    auto numAds = [&] {
        return std::ranges::count_if(
            game.get<device::Script>().journal(), [](const auto& entry) { return entry.act == "ads.interstitial"; });
    };
    game.get<service::AdCounters>().hands.count = 13;
    for (const int expected : {0, 1}) {
        game.wish("Ts 9h", "Td 8c");
        game.press("minBetButton");
        game.press("standButton");
        ASSERT_TRUE(waitForBets(game));
        game.seconds(1);
        EXPECT_EQ(numAds(), expected);
    }
}

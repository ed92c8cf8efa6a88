#include "AtTournament.h"
#include "doors/Profiles.h"
#include "profiles/ProfileContainerView.h"

// From a friend's profile into their tournament, which has begun.
TEST(Tournaments, LetThePlayerJoinAFriend)
{
    AtTournament game({1136, 640, 326}, {"slots"});
    house::Guest& marlow = game.casino().open();
    marlow.name = "Marlow Finch";
    marlow.xp = 60'000;
    marlow.chips = 5000;
    game.player().sawHelp("profileTabOther");
    game.session = game.casino().admit(marlow);
    const Value next = game.ask("slots/getSlotsTournamentTheme");
    game.ask("slots/sitAtTournament", {{"specId", next["specId"].toText()}});
    while (game.casino().now() < next["startTime"].toNumber() + 5000) {
        game.seconds(1);
        game.ask("slots/get");
    }

    game.get<service::IStatsService>().getPlayerProfile(marlow.id, true, "profile");
    auto profile = [&] { return game.popups().getPopupByClass<view::ProfileContainerView>(); };
    ASSERT_TRUE(game.waitFor([&] { return profile() && profile()->isLoaded(); }, 10));
    game.seconds(1.5);
    game.press(profile()->getControl<view::BaseView>("profileTabContent"), "joinButton");
    auto* entry = game.waitForDialog("TournamentBuyInDialogView");
    ASSERT_TRUE(entry);
    game.seconds(1);
    game.keepPicture("friends-01-entry");
    EXPECT_TRUE(entry->getContextValue("hasBegun").truth());
    EXPECT_TRUE(entry->getContextValue("rule1").toText().starts_with("Marlow F.")) << "the player knows who is there";
    game.press(entry, "buyButton");
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 40));
    EXPECT_EQ(game.guest().slots.contest, marlow.slots.contest);
    const auto& seats = game.get<model::SlotsBankModel>().players();
    EXPECT_TRUE(std::ranges::any_of(seats, [&](const auto& seat) { return seat && seat->userId == marlow.id; }));
    game.seconds(6);
    game.keepPicture("friends-02-ranking");
}

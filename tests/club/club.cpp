#include "doors/Club.h"
#include "club/ClubTabs.h"
#include "doors/Accounts.h"
#include "inbox/Inbox.h"
#include "store/Shop.h"

// Purchases earn points, which are claimed in the inbox. A new tier is celebrated.
TEST(Club, PointsLeadToTheNextTier)
{
    Shop game;
    auto& popups = game.get<view::PopupManager>();
    auto reload = [&] {
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(2);
    };
    game.guest().xp = 500;
    game.guest().club.add(60, packedShelf());
    house::earnPoints(game.guest(), packedShelf(), "chipsPurchased", game.casino().now());
    reload();
    EXPECT_EQ(game.player().vipPoints, 60);

    popups.open("InboxDialogView");
    auto* inbox = game.waitForDialog("InboxDialogView");
    ASSERT_TRUE(inbox);
    game.seconds(1);
    game.keepPicture("club-1-inbox");
    auto* meter = inbox->getControl<view::IVipMeter>("vipMeter");
    ASSERT_TRUE(meter);
    meter->addVipPoints(50);
    EXPECT_FALSE(meter->checkClose()) << "the bar stops at the tier, and goes on behind it";
    game.seconds(0.6);
    game.keepPicture("club-2-meter");
    EXPECT_TRUE(game.waitFor([&] { return meter->checkClose(); }, 10));

    game.get<model::Inbox>().takeAll();
    ASSERT_TRUE(game.waitFor([&] { return !meter->checkClose(); }, 10));
    game.seconds(0.5);
    EXPECT_EQ(inbox->getControl("toast")->alpha(), 0) << "the meter tells enough";

    popups.clearAllPopups(true);
    game.closeTour(); // otherwise the tutorial would interrupt
    game.guest().club.add(50, packedShelf());
    EXPECT_EQ(game.guest().club.tier, 2);
    reload();
    auto* news = game.waitForDialog("PlayersClubLevelUpDialogView");
    ASSERT_TRUE(news);
    game.seconds(1);
    game.keepPicture("club-3-new tier");
    game.tap(news->getButton("okButton"));
    game.seconds(1);

    popups.open("PlayersClubDialogView");
    auto* club = game.waitForDialog("PlayersClubDialogView");
    ASSERT_TRUE(club);
    for (const std::string tab : {"status", "earn", "tiers", "rewards"}) {
        game.tap(club->getButton(tab + "TabButtonInactive"));
        game.seconds(0.5);
        game.keepPicture(("club-4-" + tab).c_str());
    }
    game.tap(club->getControl<ui::controls::PCEarnTab>("pcEarnTabView")->getRectButton(2));
    EXPECT_TRUE(game.waitForDialog("GiftShopDialogView"));
    EXPECT_FALSE(game.dialog("PlayersClubDialogView"));
}

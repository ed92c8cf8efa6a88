#include "device/Script.h"
#include "device/Window.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Profiles.h"
#include "doors/SocialNetwork.h"
#include "games/IMasterControlProgram.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "promotion/AdButtons.h"
#include "promotion/LobbyAdContainerView.h"
#include "server/ExperimentModel.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

using namespace ui::controls;

namespace {

struct Strip : testing::Test {
    explicit Strip(device::Screen screen = {1280, 720, 160})
        : game(nullptr, Application::InProcess, {.screen = screen})
    {
    }
    Application game;
    Hand& hand = game.hand;

    void SetUp() override
    {
        game.open();
        game.seconds(2);
        logIn(game);
        game.waitFor([&] { return strip() && strip()->isLoaded(); }, 10);
        for (const char* help : {"SlotsMap", "SlotsMapTorch"})
            player().sawHelp(help);
    }
    LobbyAdContainerView* strip()
    {
        display::Container& shown = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
        auto* map = shown.numChildren() ? dynamic_cast<view::LobbyMapSlotsView*>(shown.childAt(0)) : nullptr;
        return map && map->isLoaded() ? map->getControl<LobbyAdContainerView>("lobbyAds", true) : nullptr;
    }
    std::string shown()
    {
        std::string names;
        for (const auto* button : strip()->shown()) {
            const std::string name = classSimpleName(*button);
            names += name.substr(0, name.find("AdButton")) + " ";
        }
        return names;
    }
    void waitFor(const char* sign) // waits until this sign is shown
    {
        const std::string name = std::string(sign).substr(0, std::string_view(sign).find("AdButton")) + " ";
        for (int turn = 0; turn < 8 && shown().find(name) == std::string::npos; ++turn)
            game.seconds(7);
    }
    void tap(const char* sign)
    {
        for (const auto* button : strip()->shown()) {
            if (classSimpleName(*button) != sign)
                continue;
            const auto* area = button->getControl("hitarea");
            const Rect box = area->bounds(area->stage());
            hand.tap(Point{box.x + box.width / 2, box.y + box.height / 2}
                * (game.get<device::Window>().pixels().width / area->stage()->size().width));
            return;
        }
        FAIL() << sign << " does not hang there, but " << shown();
    }
    model::ZAZSlotsPlayerModel& player() { return game.get<model::ZAZSlotsPlayerModel>(); }
    view::PopupManager& popups() { return game.get<view::PopupManager>(); }
};

struct PhoneStrip : Strip {
    PhoneStrip()
        : Strip({1136, 640, 326})
    {
    }
};

}

TEST_F(PhoneStrip, HangsThereToo)
{
    popups().clearAllPopups(true);
    game.seconds(1);
    game.keepPicture("strip on a phone");
    EXPECT_EQ(strip()->shown().size(), 4u);
    tap("PlayersClubAdButton");
    game.seconds(2);
    EXPECT_TRUE(popups().isOpen("PlayersClubDialogView"));
}

TEST_F(Strip, SignsTakeTurnsAndLeadWhereTheySay)
{
    popups().clearAllPopups(true);
    game.seconds(0.5);
    game.keepPicture("strip 1");
    EXPECT_EQ(shown(), "CrossPromo FreeChipsCountdown PlayersClub BuyDrinks ");
    game.seconds(7);
    EXPECT_EQ(shown(), "MOTD Tournament BuyChips CrossPromo ");
    game.keepPicture("strip 2");

    const struct {
        const char *sign, *dialog;
    } ways[] = {{"BuyChipsAdButton", "GiftShopDialogView"}, {"CrossPromoAdButton", "OfferwallView"},
        {"PlayersClubAdButton", "PlayersClubDialogView"}, {"MOTDAdButton", "MOTDDialogView"},
        {"TournamentAdButton", "TournamentBuyInDialogView"}, {"BuyDrinksAdButton", "GiftShopDialogView"}};
    for (const auto& [sign, dialog] : ways) {
        waitFor(sign);
        tap(sign);
        game.seconds(2);
        EXPECT_TRUE(popups().isOpen(dialog)) << sign;
        EXPECT_EQ(strip()->shown().size(), 4u);
        popups().clearAllPopups(true);
        game.seconds(1);
    }
    const auto badge = [&] {
        waitFor("PlayersClubAdButton");
        const auto sign
            = std::ranges::find(strip()->shown(), "PlayersClubAdButton", [](const auto* each) { return classSimpleName(*each); });
        return (*sign)->getControl<display::Image>("pcImage")->texture();
    };
    const auto before = badge();
    player().vipPoints = 1'000'000;
    game.seconds(7);
    EXPECT_NE(badge(), before) << "the player has bought a higher tier";
    waitFor("FreeChipsCountdownAdButton");
    tap("FreeChipsCountdownAdButton");
    game.seconds(1);
    EXPECT_TRUE(popups().isModalShown()) << "it says how long that will be";

    // After a logout, the map is visible for another moment but takes no taps.
    popups().clearAllPopups(true);
    waitFor("PlayersClubAdButton");
    game.signal("LogoutSignal").dispatch();
    tap("PlayersClubAdButton");
    game.seconds(3);
    EXPECT_FALSE(popups().isModalShown());
}

// The tournament's sign shows the level it needs. Until then a tap doesn't open a seat.
TEST_F(Strip, TheCupOpensWithItsLevel)
{
    popups().clearAllPopups(true);
    waitFor("TournamentAdButton");
    const auto sign
        = std::ranges::find(strip()->shown(), "TournamentAdButton", [](const auto* each) { return classSimpleName(*each); });
    ASSERT_NE(sign, strip()->shown().end());
    const auto* cup = *sign;
    EXPECT_TRUE(cup->getContextValue("lockVisible").truth());
    tap("TournamentAdButton");
    game.seconds(2);
    auto* dialog = popups().find("TournamentBuyInDialogView");
    ASSERT_TRUE(dialog);
    dialog->getButton("buyButton")->dispatch(display::EventType::Triggered);
    game.seconds(1);
    EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), "map_slots_lobby");
    EXPECT_TRUE(popups().isOpen("TournamentBuyInDialogView"));
    EXPECT_TRUE(popups().getPopupByClass<view::MessagePopupDialogView>());
    popups().clearAllPopups(true);

    game.casino().guest(player().playerId)->xp = 60'000;
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    EXPECT_FALSE(cup->getContextValue("lockVisible").truth());
}

// A sale's sign stays until the sale ends. Its dialog opens by itself once.
TEST_F(Strip, SalesCountDownAndGo)
{
    using dataModel::PackageBonus;
    popups().clearAllPopups(true);
    game.seconds(1);
    game.casino().guest(player().playerId)->sales.begin("NON_BUYER", {12}, 1.5, game.casino().now(), 20'000);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(8);
    EXPECT_NE(shown().find("OneProductSale "), std::string::npos);
    EXPECT_TRUE(popups().isOpen("OneProductSaleDialogView"));
    game.keepPicture("a sale opens by itself");
    popups().clearAllPopups(true);
    game.seconds(7);
    EXPECT_EQ(shown().substr(0, 15), "OneProductSale ") << "the others take turns";
    game.keepPicture("strip with a sale");
    game.seconds(7);
    EXPECT_EQ(shown().find("OneProductSale"), std::string::npos);
    EXPECT_TRUE(player().getPackageBonusesBySource(PackageBonus::SOURCE_NON_BUYER).empty());
    EXPECT_FALSE(player().showedProductUpsell) << "the next one opens again";

    // Free chips that are ready are announced once, even if the claim takes long.
    player().setLastFreeChipsClaim({});
    game.seconds(7);
    EXPECT_EQ(strip()->shown().size(), 4u);
}

TEST_F(Strip, ADayOfMissionsHasASign)
{
    popups().clearAllPopups(true);
    game.get<model::ExperimentModel>().setTags({"exp.daily_challenges.on"});
    waitFor("DailyChallengeAdButton");
    game.keepPicture("strip with missions");
    tap("DailyChallengeAdButton");
    game.seconds(2);
    EXPECT_TRUE(popups().isOpen("DailyChallengeView"));
}

// A player with friends gets a sign for gifts. Once the leaderboard was opened, a sign shows one of its leaders.
TEST_F(Strip, FriendsAndLeadersHaveSigns)
{
    game.signal("LogoutSignal").dispatch();
    game.seconds(4);
    game.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"person", "700100"}}));
    game.get<service::IFacebookService>().login();
    game.waitFor([&] { return strip() && strip()->isLoaded(); }, 10);
    for (const char* help : {"SlotsMap", "SlotsMapTorch"})
        player().sawHelp(help);
    game.get<service::IStatsService>().getMovers();
    game.seconds(2);
    const struct {
        const char *sign, *dialog;
    } ways[] = {{"SendGiftsAdButton", "SendAndReceiveContainerView"}, {"LeaderBoardAdButton", "LeaderBoardDialogView"}};
    for (const auto& [sign, dialog] : ways) {
        popups().clearAllPopups(true);
        waitFor(sign);
        game.keepPicture(sign);
        tap(sign);
        game.seconds(2);
        EXPECT_TRUE(popups().isOpen(dialog)) << sign;
    }
}

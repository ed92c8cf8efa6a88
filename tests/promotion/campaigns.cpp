#include "data/Json.h"
#include "device/Script.h"
#include "doors/Ads.h"
#include "doors/Offers.h"
#include "doors/SocialNetwork.h"
#include "player/PlayerModel.h"
#include "promotion/CrossPromoService.h"
#include "promotion/SiblingAccounts.h"
#include "records/CrossPromoSpecs.h"
#include "records/CurrencyType.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"

namespace {

struct Campaigns : testing::Test {
    Application game;
    device::Script& script = game.get<device::Script>();

    void SetUp() override
    {
        game.open();
        game.seconds(2);
    }
    // Logs in with the social network, whose players see ads for other games.
    void enter(const char* person)
    {
        script.once("social.login", Value::map({{"answer", "success"}, {"person", person}}));
        game.get<service::IFacebookService>().login();
        game.seconds(5);
        ASSERT_EQ(game.get<model::LoginModel>().sn(), "facebook");
        game.get<model::ExperimentModel>().setTags({"exp.all_xpromos.on", "exp.xpromo_tidepool.install"});
        campaigns().init();
        campaigns().requestHandOffTickets();
        game.seconds(1);
        popups().clearAllPopups(true);
    }
    void leave()
    {
        game.signal("LogoutSignal").dispatch();
        game.seconds(4);
    }
    service::CrossPromoService& campaigns() { return game.get<service::CrossPromoService>(); }
    model::PlayerModel& player() { return game.get<model::PlayerModel>(); }
    view::PopupManager& popups() { return game.get<view::PopupManager>(); }
    std::string lastAddress()
    {
        std::string address;
        for (const auto& entry : script.journal()) {
            if (entry.act == "browser.open")
                address = entry.fields["address"].toText();
        }
        return address;
    }
};

}

TEST_F(Campaigns, OpenTheOtherGameWithTheRightPlayersTicket)
{
    for (const char* person : {"700100", "700101"}) {
        enter(person);
        const std::string id = player().playerId;
        ASSERT_TRUE(game.get<view::IInterstitialManager>().showSpecificInterstitial("crossPromo", true));
        game.seconds(2);
        auto* dialog = popups().find("XpromoSingleView");
        ASSERT_TRUE(dialog);
        game.keepPicture("another game");
        dialog->getButton("clickPromo")->dispatch(display::EventType::Triggered);
        game.seconds(1);
        const std::string address = lastAddress();
        EXPECT_TRUE(address.starts_with("https://tidepool.vesperoll.example/welcome?ticket=" + id + "-")) << address;
        EXPECT_TRUE(address.ends_with("&from=VESPEROLL&channel=XpromoSingle&variant=install")) << address;

        leave();
        EXPECT_TRUE(player().handOffTickets.isEmpty());
        EXPECT_FALSE(campaigns().elligible());
    }
}

// Other games are also offered as a way to free chips if there is a ticket for them, but not for zolts.
TEST_F(Campaigns, HangBesideFilmsAndTasks)
{
    enter("700100");
    auto open = [&](const char* currency) {
        popups().clearAllPopups(true);
        popups().open<view::MakeOfferwallView>("OfferwallView", {}, currency);
        game.seconds(2);
        auto* dialog = dynamic_cast<view::BaseView*>(popups().find("OfferwallView"));
        std::string columns;
        for (const char* column : {"xpromoOffersLayout", "videoOffersLayout", "otherOffersLayout"})
            columns += dialog && dialog->getControl(column)->visible() ? column[0] : '-';
        return columns;
    };
    EXPECT_EQ(open(enums::CurrencyType::ZOL_TS), "--o");
    game.keepPicture("free zolts");
    const auto tickets = std::exchange(player().handOffTickets, {});
    EXPECT_EQ(open(enums::CurrencyType::CHIPS)[0], '-');
    player().handOffTickets = tickets;
    EXPECT_EQ(open(enums::CurrencyType::CHIPS)[0], 'x');
    game.keepPicture("free chips and a game");
    popups().find("OfferwallView")->getButton("xpromoOffers")->dispatch(display::EventType::Triggered);
    game.seconds(1);
    EXPECT_NE(lastAddress().find("&channel=OfferWall&"), std::string::npos) << lastAddress();
    EXPECT_FALSE(popups().isOpen("OfferwallView"));
}

TEST_F(Campaigns, AreForThoseWhoMayLikeThem)
{
    enter("700100");
    const auto campaign = game.get<model::IGameSpecs>().getSpec<dataModel::spec::CrossPromoSpec>(1);
    ASSERT_TRUE(campaign);
    auto eligible = [&] {
        auto fresh = game.injector.make<service::CrossPromoService>();
        fresh->init();
        return fresh->elligible();
    };
    EXPECT_TRUE(eligible());
    player().counters["Marketing.xpromo_claim.tidepool.install"] = 1;
    EXPECT_FALSE(eligible()) << "who has had the reward";
    player().counters.clear();
    game.get<model::LoginModel>().setSn("zaz");
    EXPECT_FALSE(eligible()) << "who is not at the network";

    // Placeholders can occur several times and encode their value several times.
    auto odd = make<dataModel::spec::CrossPromoSpec>();
    odd->campaignName = "odd";
    odd->clickURL = "https://a.example/{channel}/{channel:2}/{channel}?t={ticket:2}&k={kesid}";
    player().handOffTickets["odd"] = "a b/ü";
    EXPECT_EQ(campaigns().replaceClickURL(*odd, "In box"),
        "https://a.example/In%20box/In%2520box/In%20box?t=a%2520b%252F%25C3%25BC&k={kesid}");

    ASSERT_TRUE(campaigns().elligible());
    game.get<model::ExperimentModel>().setTags({}); // another login, in the same game
    campaigns().init();
    EXPECT_FALSE(campaigns().elligible()) << "whoever has seen them is left in peace";
}

TEST_F(Campaigns, KnowThePlayersOtherAccounts)
{
    enter("700100");
    Scope scope;
    int answers = 0;
    auto& accounts = game.get<service::AltSummaryService>();
    EXPECT_TRUE(accounts.getKesIds().empty());
    accounts.requestSummaries(scope.bind([&] { ++answers; }));
    game.get<service::GetIncentiveService>().requestSummaries(scope.bind([&] { ++answers; }));
    game.get<service::StartIncentiveService>().startIncentive("abc");
    game.seconds(1);
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(game.get<service::StartIncentiveService>().getStatus(), 0);
}

// A partner's game gets the player's data in its address.
TEST_F(Campaigns, ThePartnerKnowsWhoComes)
{
    logIn(game);
    game.seconds(2);
    popups().clearAllPopups(true);
    game.get<model::ExperimentModel>().setTags({"exp.gameaccount_crosspromo.on"});
    popups().open("SettingsView", {.queueable = false});
    game.seconds(2);
    auto* settings = dynamic_cast<view::BaseView*>(popups().find("SettingsView"));
    ASSERT_TRUE(settings);
    EXPECT_TRUE(settings->getControl("gameAccountCrossPromo")->visible());
    game.keepPicture("settings-partner");
    settings->getButton("gameAccountCrossPromoButton")->dispatch(display::EventType::Triggered);
    EXPECT_EQ(lastAddress(), "https://partner.vesperoll.example/welcome?player=" + player().playerId);
}

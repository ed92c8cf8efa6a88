#include "accounts/MobileLoginView2.h"
#include "device/Panels.h"
#include "device/Script.h"
#include "display/ImageFiles.h"
#include "doors/Gifts.h"
#include "doors/Offers.h"
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "hud/HUD.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "records/ViralSpecs.h"
#include "server/LoginModel.h"
#include "sharing/ImageUploadService.h"
#include "sharing/ViralCommands.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

using namespace dataModel;

namespace {

struct Company : Application {
    Company()
    {
        watch({"LoginSuccessSignal", "InitializeLobbySignal", "fb_feed_posted", "fb_feed_canceled", "fb_request_canceled"});
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        takeHeard();
    }
    void answer(const char* act, const char* outcome)
    {
        get<device::Script>().once(act, Value::map({{"answer", outcome}, {"person", "700100"}}));
    }
    void showDialogs() // the network's dialogs, which the test then answers
    {
        get<device::Script>().askPlayer(&get<device::Panels>());
    }
    void pressDialog(int button, const char* picture)
    {
        keepPicture(picture);
        ASSERT_TRUE(get<device::Panels>().shown()) << picture;
        get<device::Panels>().press(button);
        seconds(1);
    }
    void press(kit::Button* button)
    {
        ASSERT_TRUE(button);
        button->dispatch(display::EventType::Triggered);
        seconds(1);
    }
    void sendChips(std::vector<const char*> receivers)
    {
        std::vector<Ref<PlayerSummary>> friends;
        for (const char* id : receivers)
            friends.push_back(player().getFriendByNetworkId(id));
        auto data = make<MFSRequestData>();
        data->requestSpecId = 2;
        get<signals::SendRequestSignal>().dispatch(*data, friends);
        seconds(1);
    }
    void share(int32_t kind, const Value& customData = {})
    {
        auto data = make<PublishFeedData>();
        data->feedSpecId = kind;
        data->customData = customData;
        get<signals::PublishFeedSignal>().dispatch(*data);
        seconds(1);
    }
    void leaveBySettings()
    {
        auto* hud
            = dynamic_cast<view::HUD*>(get<view::ViewLayerManager>().layerGetChildByName(view::Layer::HUD, view::HUD::NAME));
        ASSERT_TRUE(hud);
        press(hud->getButton("menuBtn"));
        press(hud->miniMenu()->settings());
        press(get<view::PopupManager>().find("SettingsView")->getButton("logoutButton"));
        seconds(2);
    }
    service::IViralService& viral() { return get<service::IViralService>(); }
    template <class T> const T& kind(int id) { return *get<model::IGameSpecs>().getSpec<T>(id); }
};

}

TEST(Social, FriendsComeWithTheNetworkAndLeaveWithThePlayer)
{
    Company game;
    const std::string before = game.player().playerId;
    EXPECT_TRUE(game.player().friends().empty());
    game.viral().sendRequest(game.kind<spec::ViralRequestSpec>(2), {}, {"700101"});
    game.seconds(1);
    auto* offer = game.get<view::PopupManager>().find("FacebookRequiredDialogView");
    ASSERT_TRUE(offer) << "a guest has nobody to write to";
    game.keepPicture("7 network required");

    // The network's login starts after the guest has been logged out.
    game.answer("social.login", "success");
    game.press(offer->getButton("facebookLoginButton"));
    game.seconds(5);
    EXPECT_EQ(game.takeHeard(), (std::vector<std::string>{"InitializeLobbySignal", "LoginSuccessSignal"}));
    EXPECT_EQ(game.get<model::LoginModel>().sn(), "facebook");
    EXPECT_NE(game.player().playerId, before);
    EXPECT_EQ(game.player().name(), "Robin Harbour");
    EXPECT_EQ(game.player().facebookId, "700100") << "gifts in friends' posts wait for it";
    EXPECT_EQ(game.player().friends().size(), 12u);
    game.keepPicture("7 with friends");

    // Two friends have sent requests.
    ASSERT_EQ(game.viral().requests().size(), 2u);
    const double chips = game.player().getCurrencyAmount("CHIPS");
    game.viral().acceptRequest(*game.viral().requests()[0]);
    game.seconds(1);
    EXPECT_EQ(game.player().getCurrencyAmount("CHIPS"), chips + 550);
    EXPECT_EQ(game.viral().requests().size(), 1u);

    // The server counts a gift that was sent.
    game.showDialogs();
    game.sendChips({"700101", "700102"});
    game.pressDialog(0, "7 request");
    EXPECT_EQ(game.guest().friends.requestsSent.size(), 2u);
    EXPECT_TRUE(game.player().getFriendByNetworkId("700102")->getViralSentTime(2).isSet());
    game.keepPicture("7 chips sent");
    game.sendChips({"700101", "700102", "700103", "700104", "700105", "700106", "700107"});
    game.pressDialog(1, "7 request to many");
    EXPECT_EQ(game.guest().friends.requestsSent.size(), 2u);
    game.share(13);
    game.pressDialog(0, "7 share");
    EXPECT_TRUE(game.guest().friends.feedsSent.contains(13));
    const auto& journal = game.get<device::Script>().journal();
    const auto post = std::ranges::find(journal, "social.share", &device::Script::Entry::act);
    ASSERT_NE(post, journal.end());
    const auto picture = game.send({.address = post->fields["picture"].toText()});
    EXPECT_TRUE(picture && picture->status == 200) << "friends see it";
    EXPECT_EQ(game.takeHeard(), (std::vector<std::string>{"fb_request_canceled", "fb_feed_posted"}));

    game.casino().plan().mishap({.path = "common/buildFeed", .kind = house::Mishap::Fail});
    game.share(13);
    EXPECT_FALSE(game.get<device::Panels>().shown()) << "nobody posts an empty page";
    EXPECT_EQ(game.takeHeard(), std::vector<std::string>{"fb_feed_canceled"});
    EXPECT_TRUE(game.get<view::PopupManager>().isModalShown()) << "a message tells why";
    game.get<view::PopupManager>().clearAllPopups(true);

    // A story needs a permission. If it is refused, nothing is published; if it is granted, no other dialog follows.
    const Value win = Value::map({{"amount", 5000}});
    auto isReported
        = [&] { return std::ranges::any_of(game.casino().visits(), [](auto& visit) { return visit.path == "common/ogSent"; }); };
    game.share(197, win);
    game.pressDialog(1, "7 permission");
    EXPECT_EQ(game.takeHeard(), std::vector<std::string>{"fb_feed_canceled"});
    EXPECT_FALSE(isReported());
    game.share(197, win);
    game.pressDialog(0, "7 permission");
    EXPECT_EQ(game.takeHeard(), std::vector<std::string>{"fb_feed_posted"});
    EXPECT_TRUE(isReported());

    // An open dialog blocks further requests. They must not be sent in the name of the next player.
    game.answer("social.request", "never");
    game.sendChips({"700104"});
    game.sendChips({"700105"});
    game.sendChips({"700106"});
    // What the network answers after the logout concerns nobody.
    const auto numLogins
        = [&] { return std::ranges::count(game.get<device::Script>().journal(), "social.login", &device::Script::Entry::act); };
    const auto loginsBefore = numLogins();
    game.get<device::Script>().always("social.graph", Value::map({{"answer", "answered"}, {"after", 20}}));
    game.get<view::IInterstitialManager>().showSpecificInterstitial("inviteFriends", true);
    game.get<signals::OpenDirectMessageDialogSignal>().dispatch(*game.player().friends()[0]);
    game.leaveBySettings();
    EXPECT_EQ(game.get<view::ViewLayerManager>().layer(view::Layer::POPUP).numChildren(), 0) << "nobody else finds the letter";
    auto& network = game.get<service::IFacebookService>();
    EXPECT_FALSE(network.isLoggedIn());
    EXPECT_TRUE(network.user().isNone() && network.friends().isNone() && network.pendingRequests().isNone());
    logIn(game);
    game.seconds(40);
    EXPECT_EQ(game.player().playerId, before) << "the device's own account is still there";
    EXPECT_TRUE(game.player().facebookId.empty() && game.player().permissions.empty());
    EXPECT_TRUE(game.viral().requests().empty());
    EXPECT_TRUE(game.guest().friends.requestsSent.empty());
    EXPECT_EQ(numLogins(), loginsBefore) << "nobody is asked for permissions";
}

// The network may need a minute. Whoever plays as a guest by then isn't thrown out of the game.
TEST(Social, ALateLoginLeavesThePlayerInTheGame)
{
    Application game;
    game.open();
    game.seconds(3);
    game.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"person", "700100"}, {"after", 30}}));
    game.get<service::IFacebookService>().login();
    logIn(game);
    const std::string guest = game.get<model::PlayerModel>().playerId;
    game.seconds(40);
    EXPECT_EQ(game.get<model::PlayerModel>().playerId, guest);
    EXPECT_EQ(game.get<model::LoginModel>().sn(), "guest");
    EXPECT_FALSE(game.get<service::IFacebookService>().isLoggedIn());
}

// The network's answer to a login comes while the player is creating an account instead.
TEST(Social, TheLastLoginCounts)
{
    Application game;
    game.open();
    game.seconds(3);
    auto* screen = game.find<view::MobileLoginView2>();
    ASSERT_TRUE(screen);
    game.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"person", "700100"}, {"after", 1.5}}));
    game.get<service::IFacebookService>().login();
    game.casino().plan().mishap({.path = "user/*", .kind = house::Mishap::Slow, .times = 5, .seconds = 1});
    screen->getTextInput("username")->setText("Ann");
    screen->getButton("createAccountButton")->dispatch(display::EventType::Triggered);
    game.seconds(12);
    const auto& player = game.get<model::PlayerModel>();
    EXPECT_EQ(player.name(), "Ann");
    EXPECT_EQ(player.getCurrencyAmount("CHIPS"), game.casino().guest(player.playerId)->chips);
}

TEST(Social, PicturesAreThereForOthers)
{
    Company game;
    display::Bitmap picture(20, 10);
    picture.fill(0x3070C0);
    std::vector<bool> told;
    Scope scope;
    auto tell = scope.bind([&](const std::string& path) { told.push_back(!path.empty()); });
    auto& images = game.get<service::ImageUploadService>();
    game.get<service::IProfilePicUpload>().uploadProfilePic(picture);
    images.uploadImage(picture, tell); // a second upload at the same time
    game.seconds(1);
    EXPECT_EQ(told, std::vector<bool>{false});
    const std::string address = game.player().imageUrl();
    EXPECT_EQ(address, game.guest().picture);
    const auto shown = game.send({.address = address});
    ASSERT_TRUE(shown && shown->status == 200) << address;
    EXPECT_EQ(display::readImage(shown->body).width(), 20);

    // An upload that the storage refuses is reported as failed, and the next one works.
    game.casino().plan().mishap({.path = "storage", .status = 403});
    images.uploadImage(picture, tell);
    game.seconds(1);
    images.uploadImage(picture, tell);
    game.seconds(1);
    EXPECT_EQ(told, (std::vector<bool>{false, false, true}));
    game.casino().plan().mishap({.path = "storage", .kind = house::Mishap::HangUp}); // the phone changes its network
    images.uploadImage(picture, tell);
    game.seconds(1);
    EXPECT_EQ(told, (std::vector<bool>{false, false, true, true}));
    EXPECT_EQ(game.player().imageUrl(), address);

    // A slow upload must not become the picture of the next player.
    game.casino().plan().mishap({.path = "storage", .kind = house::Mishap::Slow, .seconds = 20});
    game.get<service::IProfilePicUpload>().uploadProfilePic(picture);
    game.seconds(1);
    game.leaveBySettings();
    logIn(game, "Bo", "bo@example.com", "password");
    game.seconds(25);
    EXPECT_EQ(game.player().name(), "Bo");
    EXPECT_TRUE(game.guest().picture.empty());
}

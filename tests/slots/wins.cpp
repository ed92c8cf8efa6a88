#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "doors/Sharing.h"
#include "records/PublishFeedData.h"
#include "slots/AtMachine.h"
#include "slots/BangupOdometerLabel.h"
#include "ui/controls/ZAZParticleSystem.h"

using ui::controls::BangupOdometerLabel;
using PayoutFrame = view::SlotsTemplatePayoutFrameView;

namespace {

Ref<ui::controls::BangupSoundGroup> tier(double below, double seconds)
{
    auto group = make<ui::controls::BangupSoundGroup>();
    group->percentageOfBet = below;
    group->duration = seconds;
    return group;
}

struct Uploads : Object, service::IImageUpload {
    void uploadImage(const display::Bitmap&, Uploaded uploaded) override { running.push_back(std::move(uploaded)); }
    std::vector<Uploaded> running;
};

struct WithFrame : AtMachine {
    explicit WithFrame(const dataModel::spec::SlotMachineSpec* machine = nullptr)
    {
        injector.singleton<Uploads>();
        injector.bind<service::IImageUpload, Uploads>();
        count("SlotsPayoutFrameFinishedSignal");
        get<signals::PublishFeedSignal>().add(
            scope.bind([this](const dataModel::PublishFeedData& feed) { posts.push_back(&feed); }));
        frame = machine ? make<PayoutFrame>(*machine) : make<PayoutFrame>();
        get<view::ViewLayerManager>().layerAddChild(view::Layer::POPUP, frame);
    }
    std::string text(const char* label) { return std::string(frame->getLabel(label)->text()); }
    bool isShown(const char* control) { return frame->getControl(control)->visible(); }
    int finished() { return count("SlotsPayoutFrameFinishedSignal"); }

    Ref<PayoutFrame> frame;
    std::vector<Ref<const dataModel::PublishFeedData>> posts;
};

}

TEST(WinCounter, CountsTheLongerTheMoreIsWon)
{
    const struct {
        double win, seconds;
    } cases[] = {{5, 1}, {30, 2}, {100, 4}, {300, 4}}; // with a bet of 10
    AtMachine game;
    auto counter = make<BangupOdometerLabel>();
    counter->bangupSounds = {tier(20, 4), tier(2, 1), tier(5, 2)};
    counter->setBet(1, 10);
    game.stage().addChild(counter);
    int reached = 0;
    counter->onTargetReached.add(game.scope.bind([&] { ++reached; }));
    for (const auto& each : cases) {
        counter->forceValue(0);
        reached = 0;
        counter->setTargetValue(each.win);
        game.seconds(each.seconds / 2);
        EXPECT_NEAR(counter->targetValue(), each.win / 2, each.win / 20);
        game.seconds(each.seconds / 2 - 0.1);
        EXPECT_EQ(reached, 0) << each.win;
        game.seconds(0.2);
        EXPECT_EQ(reached, 1) << each.win;
        EXPECT_EQ(counter->value(), each.win);
    }

    // With the highest bets the last part of the count takes longer.
    counter->setBet(5, 2);
    counter->forceValue(0);
    counter->setTargetValue(100);
    game.seconds(2);
    EXPECT_NEAR(counter->value(), 25, 2);

    // A new win first completes the old count; a spin ends the count at once; 0 is set without a callback.
    reached = 0;
    counter->setTargetValue(1000);
    EXPECT_EQ(counter->value(), 100);
    EXPECT_EQ(reached, 1);
    game.get<BaseSignal>("SlotsReelsStarted").dispatch();
    EXPECT_EQ(counter->text(), "1,000");
    EXPECT_EQ(reached, 2);
    counter->setTargetValue(2000);
    game.seconds(1);
    counter->forceValue(0);
    game.seconds(5);
    EXPECT_EQ(counter->text(), "0");
    EXPECT_EQ(reached, 2);
}

TEST(PayoutFrame, ShowsWinsAndGoesByItself)
{
    WithFrame game;
    game.frame->initPayoutFrameAndPlay({.amount = 3'000'000'000, .type = PayoutFrame::FreeSpins}); // before its layout is loaded
    game.seconds(2);
    game.keepPicture("free spins");
    EXPECT_EQ(game.text("payoutYouWonText"), "FREE SPINS");
    EXPECT_EQ(game.text("payoutAmount"), "3,000,000,000");
    EXPECT_TRUE(game.isShown("bigWinFreeSpinBackground"));
    EXPECT_FALSE(game.isShown("okFeedCloseButton"));
    EXPECT_EQ(game.finished(), 0);
    game.seconds(5);
    EXPECT_EQ(game.finished(), 1);
    EXPECT_FALSE(game.isShown("frame"));

    game.frame->initPayoutFrameAndPlay({.amount = 0, .type = PayoutFrame::Bonus});
    game.seconds(0.1);
    EXPECT_EQ(game.finished(), 2) << "whoever waits goes on";
    EXPECT_FALSE(game.isShown("clickBlocker"));
}

TEST(PayoutFrame, KeepsBigWinsUntilThePlayerGoesOn)
{
    WithFrame game;
    game.frame->initPayoutFrameAndPlay({.amount = 12500, .isBig = true});
    game.seconds(6);
    game.keepPicture("big win");
    EXPECT_FALSE(game.isShown("shareOnFacebook") && game.isShown("openGraphButtonGroup")) << "nobody to tell";
    game.tap(game.frame->getControl("okFeedCloseButton"));
    game.seconds(4);
    EXPECT_EQ(game.finished(), 1);
    EXPECT_TRUE(game.posts.empty());

    // With friends the player can post the win, or give them something first.
    game.get<model::LoginModel>().setSn(model::LoginModel::SN_FACEBOOK);
    auto offer = make<dataModel::social::GiftOffer>();
    auto spins = make<dataModel::GrantableGeneric>();
    spins->_type = dataModel::GrantableGeneric::SOCIAL_SPIN_CLASS;
    spins->quantity = 3;
    offer->rewards = {spins};
    auto friendly = make<dataModel::PlayerIdentity>();
    friendly->userId = "7";
    offer->recipients = {friendly};
    game.frame->initPayoutFrameAndPlay({.amount = 5e9, .isBig = true, .giftOffer = offer, .ogRewardSignedData = "signed"});
    game.seconds(2);
    game.keepPicture("gift");
    EXPECT_EQ(game.text("giftDescriptionLabel"), "3 gift spins");
    game.tap(game.frame->getControl("closeSocialButton"));
    game.seconds(1);
    game.keepPicture("share");
    game.frame->getTextInput("postFeedGroup_messageTextInput")->setText("Look!");
    for (int taps = 0; taps < 2; ++taps) // a double click
        game.tap(game.frame->getControl("shareOnFacebook"));
    game.seconds(4);
    ASSERT_EQ(game.posts.size(), 1u);
    const auto& post = *game.posts[0];
    EXPECT_EQ(post.feedSpecId, 197);
    EXPECT_EQ(post.appData, std::numeric_limits<int32_t>::max());
    EXPECT_EQ(post.message, "Look!");
    EXPECT_EQ(post.customData, json::read(R"({"amount": 5e9, "machinename": "Blackjack", "signeddata": "signed"})"));
    EXPECT_EQ(game.finished(), 2);

    // Some wins have a picture, which the player can leave out of the post.
    auto picture = std::make_shared<display::Bitmap>(500, 281);
    picture->fill(0x336699);
    game.frame->initPayoutFrameAndPlay({.amount = 700, .isBig = true, .giftOffer = offer, .picture = picture});
    game.seconds(2);
    game.keepPicture("picture");
    game.tap(game.frame->getControl("attachScreenshot"));
    game.tap(game.frame->getControl("screenshotShareOnFacebook"));
    game.seconds(2);
    game.keepPicture("picture and gift");
    EXPECT_EQ(game.posts.size(), 2u);
    for (const bool isChosen : {false, true}) {
        game.tap(game.frame->getControlFromGroup("sendCheckBox", 0));
        EXPECT_EQ(game.frame->getButton("screenshotSendGift")->isEnabled(), isChosen) << "the only friend";
    }
    game.tap(game.frame->getControl("screenshotSendGift"));
    game.seconds(4);
    EXPECT_EQ(game.finished(), 3);
    EXPECT_FALSE(game.isShown("screenshotContainer"));

    // The gift follows the post so fast that both wait for the same upload.
    game.frame->initPayoutFrameAndPlay({.amount = 700, .isBig = true, .giftOffer = offer, .picture = picture});
    game.seconds(2);
    game.tap(game.frame->getControl("screenshotShareOnFacebook"));
    game.seconds(1);
    game.tap(game.frame->getControl("screenshotSendGift"));
    auto& uploads = game.get<Uploads>().running;
    ASSERT_EQ(uploads.size(), 1u);
    uploads[0]("win.jpg");
    game.seconds(0.1);
    ASSERT_EQ(game.posts.size(), 3u);
    EXPECT_EQ(game.posts[2]->imageUrl, "win.jpg");
    game.seconds(4);

    game.frame->initPayoutFrameAndPlay({.amount = 800, .isBig = true});
    game.seconds(2);
    auto* message = game.frame->getTextInput("postFeedGroup_messageTextInput");
    message->setText("Should I?");
    game.tap(game.frame->getControl("dismissButton"));
    game.seconds(4);
    EXPECT_EQ(game.posts.size(), 3u);
    EXPECT_EQ(message->text(), "") << "it was about this win";
}

TEST(PayoutFrame, SpraysCoinsForWhatIsWorthIt)
{
    const std::pair<double, double> cases[] = {{2, 0.3}, {5, 0.52}, {10, 1.05}, {25, 2}};
    for (const auto& [ratio, seconds] : cases)
        EXPECT_NEAR(view::CoinSpray::duration(ratio), seconds, 0.01) << ratio;
    WithFrame game;
    game.seconds(1);
    auto* coins = game.frame->getControl<media::ParticleSystem>("coinSprayEmitter");
    game.frame->coins().play(19, 10);
    game.seconds(0.2);
    EXPECT_EQ(coins->numParticles(), 0);
    game.frame->coins().play(20, 10);
    game.seconds(0.2);
    EXPECT_GT(coins->numParticles(), 0);
    EXPECT_FALSE(game.isShown("frame"));
}

#include "AmongFriends.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "data/Json.h"
#include "doors/Slots.h"
#include "kit/TextInput.h"
#include "records/PublishFeedData.h"
#include "slots/template/SlotsTemplateView.h"
#include "sounds/SoundManager.h"
#include "view/ViewLayerManager.h"

// A big win is posted with a picture of the machine.
TEST(Sharing, ABigWinGoesOutWithItsPicture)
{
    AmongFriends game;
    auto machine = [&] { return game.find<view::SlotsTemplateView>(); };
    auto frame = [&] { return game.find<view::SlotsTemplatePayoutFrameView>(view::Layer::POPUP); };
    auto isIdle = [&] { return machine() && machine()->getContextValue("CURRENT_STATE") == Value("idle"); };
    auto win = [&] {
        ASSERT_TRUE(game.waitFor(isIdle, 60));
        game.casino().plan().spin(house::Wish::symbols("5xWhale"));
        game.press(*machine(), "spinButton");
        ASSERT_TRUE(game.waitFor([&] { return frame() && frame()->getControl("screenshotFacebookShare")->visible(); }, 60));
    };
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    win();
    game.seconds(1);
    game.keepPicture("win with its picture");

    game.answer("social.login", "success"); // asks for the permission to post
    frame()->getTextInput("facebookShareMessageTextInput")->setText("<b>Look</b> {UI.ok}");
    game.press(*frame(), "screenshotShareOnFacebook");
    game.seconds(3);
    const Value* story = nullptr;
    for (const auto& entry : game.get<device::Script>().journal()) {
        if (entry.act == "social.graph" && entry.fields["path"].text().ends_with(":land"))
            story = &entry.fields["fields"];
    }
    ASSERT_TRUE(story);
    const std::string picture = (*story)["image[0][url]"].toText();
    EXPECT_EQ((*story)["message"], Value("<b>Look</b> {UI.ok}"));
    EXPECT_EQ(json::read((*story)["big_win"].toText())["image"], Value(picture));
    const auto shown = game.send({.address = picture});
    ASSERT_TRUE(shown && shown->status == 200) << picture;

    win();
    game.seconds(8); // until the whole amount stands there
    game.hand.key(device::Key::Space);
    EXPECT_TRUE(game.waitFor(isIdle, 10)) << "who plays with the space bar goes on with it";
}

// The session ends while the server prepares a post, so the network's dialog never opens.
TEST(Sharing, ALostPostLeavesNoSilence)
{
    AmongFriends game;
    game.casino().plan().mishap({.path = "common/buildFeed", .status = 401});
    auto plea = make<dataModel::PublishFeedData>();
    plea->feedSpecId = plea->BEG_FOR_CHIPS_FEED;
    game.get<signals::PublishFeedSignal>().dispatch(*plea);
    game.seconds(10);
    EXPECT_FALSE(game.get<sounds::SoundManager>().isSoundMute("game"));
}

#include "AmongFriends.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "data/Json.h"
#include "doors/Slots.h"
#include "kit/TextInput.h"
#include "profiles/ProfileContainerView.h"
#include "records/PublishFeedData.h"
#include "slots/template/SlotsTemplateView.h"
#include "sounds/SoundManager.h"
#include "view/ViewLayerManager.h"

namespace {

// The latest story of this kind on the player's page.
Value posted(AmongFriends& game, const char* kind)
{
    Value story;
    for (const auto& entry : game.get<device::Script>().journal()) {
        if (entry.act == "social.graph" && entry.fields["path"].text().ends_with(kind))
            story = entry.fields["fields"];
    }
    return story;
}

}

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
    const Value story = posted(game, ":land");
    ASSERT_FALSE(story.isNone());
    const std::string picture = story["image[0][url]"].toText();
    EXPECT_EQ(story["message"], Value("<b>Look</b> {UI.ok}"));
    EXPECT_EQ(json::read(story["big_win"].toText())["image"], Value(picture));
    const auto shown = game.send({.address = picture});
    ASSERT_TRUE(shown && shown->status == 200) << picture;

    win();
    game.seconds(8); // until the whole amount stands there
    game.hand.key(device::Key::Space);
    EXPECT_TRUE(game.waitFor(isIdle, 10)) << "who plays with the space bar goes on with it";
}

// A new status in the profile is posted in the player's own words.
TEST(Sharing, AStatusGoesOutWithItsWords)
{
    AmongFriends game;
    auto& popups = game.get<view::PopupManager>();
    popups.open<view::MakeProfileShareView>("ProfileShareView", {}, "Off to the reef!");
    game.seconds(1);
    game.answer("social.login", "success"); // asks for the permission to post
    game.press(*popups.find("ProfileShareView"), "shareButton");
    game.seconds(3);
    EXPECT_EQ(posted(game, ":share")["message"], Value("Off to the reef!"));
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

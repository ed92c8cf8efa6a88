#include "AmongFriends.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "data/Json.h"
#include "doors/Slots.h"
#include "kit/TextInput.h"
#include "slots/template/SlotsTemplateView.h"
#include "view/ViewLayerManager.h"

// A big win is posted with a picture of the machine.
TEST(Sharing, ABigWinGoesOutWithItsPicture)
{
    AmongFriends game;
    auto find = [&]<class V>(std::type_identity<V>, const char* layer) -> V* {
        display::Container& shown = game.get<view::ViewLayerManager>().layer(layer);
        for (int i = 0; i < shown.numChildren(); ++i) {
            auto* view = dynamic_cast<V*>(shown.childAt(i));
            if (view && view->isLoaded())
                return view;
        }
        return nullptr;
    };
    auto machine = [&] { return find(std::type_identity<view::SlotsTemplateView>(), view::Layer::GAME); };
    auto frame = [&] { return find(std::type_identity<view::SlotsTemplatePayoutFrameView>(), view::Layer::POPUP); };
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    ASSERT_TRUE(game.waitFor([&] { return machine() && machine()->getContextValue("CURRENT_STATE") == Value("idle"); }, 60));
    game.casino().plan().spin(house::Wish::symbols("5xWhale"));
    game.press(*machine(), "spinButton");
    ASSERT_TRUE(game.waitFor([&] { return frame() && frame()->getControl("screenshotFacebookShare")->visible(); }, 60));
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
}

#include "doors/Gifts.h"
#include "data/Json.h"
#include "doors/Profiles.h"
#include "gifts/GiftLogView.h"
#include "kit/ListSource.h"
#include "kit/TextInput.h"
#include "popups/GenericFloater.h"
#include "popups/GenericFloaterModel.h"
#include "store/Shop.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZTiledList.h"

namespace {

// A player among friends, some of whom are players too.
struct Friendly : Shop {
    using Shop::Shop;
    template <class V = view::BaseView> V* top(const char* layer, const char* name)
    {
        auto& shown = get<view::ViewLayerManager>().layer(layer);
        for (int i = shown.numChildren(); i-- > 0;) {
            auto* view = dynamic_cast<V*>(shown.childAt(i));
            if (view && view->isLoaded() && view->viewName() == name)
                return view;
        }
        return nullptr;
    }
    view::BaseView* waitForView(const char* layer, const char* name, double limit = 20)
    {
        waitFor([&] { return top(layer, name); }, limit);
        seconds(0.6);
        return top(layer, name);
    }
    void openShopFor(const dataModel::PlayerIdentity& other)
    {
        get<view::PopupManager>().open<view::MakeGiftShopView>(
            "GiftShopDialogView", {.queueable = false}, other);
    }
    view::GenericFloater* star()
    {
        auto* floaters = top<view::GenericFloaterView>(view::Layer::FLOATER, "");
        auto& layer = get<view::ViewLayerManager>().layer(view::Layer::FLOATER);
        for (int i = 0; !floaters && i < layer.numChildren(); ++i)
            floaters = dynamic_cast<view::GenericFloaterView*>(layer.childAt(i));
        auto* group = floaters ? floaters->getLayoutGroup("floaterGroup") : nullptr;
        auto* star = group && group->numChildren() ? dynamic_cast<view::GenericFloater*>(group->childAt(0)) : nullptr;
        return star && star->isLoaded() && star->touchable() ? star : nullptr;
    }
};

}

// Ann sends chips with a few words; Ben catches the star, reads them, thanks, and gives a drink back. Both stand in their logs.
TEST(Gifts, GoToAFriendAndBack)
{
    TestHome annsDevice, bensDevice;
    TestKernel clock;
    house::Casino casino(packedShelf(), clock.time);
    Ref<dataModel::PlayerIdentity> ann, ben;
    {
        Friendly game(&bensDevice, &casino);
        ben = game.player().identity()->clone();
    }
    {
        Friendly game(&annsDevice, &casino);
        ann = game.player().identity()->clone();
        game.openShopFor(*ben);
        auto* shop = game.waitForDialog("GiftShopDialogView");
        ASSERT_TRUE(shop);
        game.seconds(1.5);
        game.keepPicture("gifts-01-shop");
        auto* shelf = shop->getControl<view::BaseView>("drinksTabContent");
        ASSERT_TRUE(shelf);
        game.tap(shelf->getButton("commonBuyButton"));
        auto* card = game.waitForView(view::Layer::POPUP, "CustomBuyDialogView");
        ASSERT_TRUE(card);
        game.seconds(1);
        card->getTextInput("customMessageInput")->setText("For your lantern!");
        game.seconds(0.2);
        game.keepPicture("gifts-02-card");
        game.tap(card->getButton("acceptButton"));
        game.tap(card->getButton("acceptButton"));
        EXPECT_EQ(game.player().zolts, 40) << "at once";
        game.seconds(0.4);
        game.keepPicture("gifts-03-flies");
        game.seconds(2);
        EXPECT_EQ(game.guest().zolts, 40) << "and once";
        EXPECT_EQ(game.guest().giftsSent.size(), 1u);
    }
    {
        Friendly game(&bensDevice, &casino);
        const double before = game.chipsAtHouse();
        ASSERT_TRUE(game.waitFor([&] { return game.star(); }, 90));
        game.seconds(2);
        game.keepPicture("gifts-04-star");
        game.touch(game.star()->getControl("floater"));
        auto* popup = game.waitForView(view::Layer::FLOATER, "FloaterPopupDialogView");
        ASSERT_TRUE(popup);
        game.seconds(1);
        game.keepPicture("gifts-05-letter");
        EXPECT_EQ(popup->getLocLabel("customMessageReceiveLabel")->text(), "For your lantern!");
        game.tap(popup->getButton("acceptButton"));
        game.seconds(2);
        EXPECT_EQ(game.chipsAtHouse(), before + 5000);
        EXPECT_EQ(game.chips(), game.chipsAtHouse());

        game.get<signals::OpenDirectMessageDialogSignal>().dispatch(*ann);
        auto* answer = game.waitForView(view::Layer::POPUP, "CustomBuyDialogView");
        ASSERT_TRUE(answer);
        game.seconds(0.6);
        game.keepPicture("gifts-06-answer");
        game.tap(answer->getButton("upgradeButton"));
        auto* picker = game.waitForView(view::Layer::POPUP, "GiftSelectorView");
        ASSERT_TRUE(picker);
        auto* shelf = picker->getControl<view::BaseView>("giftShelf");
        shelf->getControl<ui::controls::ZAZList>("giftList")->setSelectedIndex(5); // lemonade
        game.seconds(0.5);
        game.keepPicture("gifts-07-picker");
        const double then = game.chipsAtHouse();
        game.tap(shelf->getButton("commonBuyButton"));
        game.seconds(0.8);
        game.keepPicture("gifts-08-drink");
        game.tap(answer->getButton("acceptButton"));
        game.seconds(2);
        EXPECT_EQ(game.chipsAtHouse(), then - 500);
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
    }
    Friendly game(&annsDevice, &casino);
    game.get<service::IStatsService>().getPlayerProfile(game.player().playerId, true, "gift");
    auto* profile = game.waitForView(view::Layer::POPUP, "ProfileContainerView");
    ASSERT_TRUE(profile);
    game.seconds(2);
    game.keepPicture("gifts-09-log");
    auto* log = profile->getControl<view::GiftLogView>("giftTabContent");
    EXPECT_EQ(log->getTiledRowsList("sentTabContent")->dataProvider()->length(), 1);
    EXPECT_EQ(log->getTiledRowsList("receivedTabContent")->dataProvider()->length(), 1);
}

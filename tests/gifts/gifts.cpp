#include "doors/Gifts.h"
#include "data/Json.h"
#include "device/LifeCycle.h"
#include "display/text/TextField.h"
#include "doors/Accounts.h"
#include "doors/Chat.h"
#include "doors/Profiles.h"
#include "doors/Store.h"
#include "gifts/GiftLogView.h"
#include "inbox/Inbox.h"
#include "kit/ListSource.h"
#include "kit/TextInput.h"
#include "kit/TextRenderer.h"
#include "popups/BaseHelpView.h"
#include "popups/GenericFloater.h"
#include "popups/GenericFloaterData.h"
#include "popups/GenericFloaterModel.h"
#include "popups/MessagePopupDialogView.h"
#include "records/IGameSpecs.h"
#include "store/Shop.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace {

// A player of the social network with friends, some of whom play too.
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
    view::BaseView* openNextStar() // the news that floats by
    {
        get<service::IPlayerService>().forceUpdatePlayerData();
        waitFor([&] { return star(); }, 250);
        seconds(1);
        if (star())
            hand.tap(star()->getControl("floater"));
        return waitForView(view::Layer::FLOATER, "FloaterPopupDialogView");
    }
    void endTutorial() // it holds back all dialogs
    {
        auto* map = find<view::LobbyMapSlotsView>();
        for (int i = map->numChildren(); i-- > 0;) {
            if (auto* help = dynamic_cast<view::BaseHelpView*>(map->childAt(i)))
                tap(help->getButton("exitButton"));
        }
    }
    void openShopFor(const dataModel::PlayerIdentity& other)
    {
        get<view::PopupManager>().open<view::MakeGiftShopView>("GiftShopDialogView", {.queueable = false}, other);
    }
    static void takeLemonade(const view::BaseView& shelf) // costs 500 chips
    {
        auto* list = shelf.getControl<ui::controls::ZAZList>("giftList");
        int place = 0;
        while (place < list->dataProvider()->length() && list->dataProvider()->at(place)["name"] != Value("Harbour Lemonade"))
            ++place;
        list->setSelectedIndex(place);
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

// Ann sends chips to two friends, one with a message. Ben taps the floating gift, reads the message, and returns a drink. Both
// find it in their logs.
TEST(Gifts, GoToAFriendAndBack)
{
    const std::string words = "For your lantern! May it burn all night until you are home.";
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
        const auto twin = make<dataModel::spec::DrinkSpec>();
        twin->id = 601;
        game.get<model::IGameSpecs>().addSpec(twin);
        game.openShopFor(*ben);
        auto* shop = game.waitForDialog("GiftShopDialogView");
        ASSERT_TRUE(shop);
        game.seconds(1.5);
        game.keepPicture("gifts-01-shop");
        auto* shelf = shop->getControl<view::BaseView>("drinksTabContent");
        ASSERT_TRUE(shelf);
        auto* gifts = shelf->getControl<ui::controls::ZAZList>("giftList");
        const Point gift = Hand::pixel(*gifts, {0.4, 0.3});
        game.hand.drag(gift, gift - Point{200, 0});
        EXPECT_GT(gifts->horizontalScrollPosition(), 0) << "a finger scrolls them, too";
        game.tap(shelf->getButton("commonBuyButton"));
        auto* card = game.waitForView(view::Layer::POPUP, "CustomBuyDialogView");
        ASSERT_TRUE(card);
        game.seconds(1);
        EXPECT_EQ(card->getLocLabel("giftLabel")->text(), "Purse of Chips") << "not the drink with the same id";
        const auto place
            = [](const view::BaseView& view, const char* button) { return view.getButton(button)->bounds(view.stage()); };
        EXPECT_TRUE(place(*shelf, "commonBuyButton").intersected(place(*card, "acceptButton")).isEmpty())
            << "whoever taps the price twice has sent nothing yet";
        card->getTextInput("customMessageInput")->setText(words);
        game.seconds(0.2);
        game.keepPicture("gifts-02-card");
        game.tap(card->getButton("acceptButton"));
        game.tap(card->getButton("acceptButton"));
        EXPECT_EQ(game.player().zolts, 40) << "at once";
        game.seconds(0.4);
        game.keepPicture("gifts-03-flies");
        game.seconds(2);
        EXPECT_EQ(game.guest().zolts, 40) << "and once";
        EXPECT_EQ(game.guest().gifts.sent.size(), 1u);

        // Chips can also be sent from a neighbour's profile, which then has them in its log.
        if (auto* before = game.dialog("GiftShopDialogView"))
            game.tap(before->getButton("closeButton"));
        for (const char* help : {"profileTabOther", "giftTab"})
            game.player().sawHelp(help);
        game.get<service::IStatsService>().getPlayerProfile("901", true, "profile");
        auto* marlow = game.waitForView(view::Layer::POPUP, "ProfileContainerView");
        ASSERT_TRUE(marlow);
        game.seconds(2);
        const auto& received = *marlow->getControl<view::GiftLogView>("giftTabContent")->getTiledRowsList("receivedTabContent");
        for (const int numSent : {1, 2}) {
            game.tap(marlow->getControl<view::BaseView>("profileTabContent")->getButton("sendGiftButton"));
            shop = game.waitForDialog("GiftShopDialogView");
            ASSERT_TRUE(shop);
            game.seconds(1.5);
            game.tap(shop->getControl<view::BaseView>("drinksTabContent")->getButton("commonBuyButton"));
            card = game.waitForView(view::Layer::POPUP, "CustomBuyDialogView");
            ASSERT_TRUE(card);
            game.tap(card->getButton("acceptButton"));
            game.seconds(2);
            EXPECT_EQ(game.guest().zolts, 40 - 10 * numSent);
            game.tap(shop->getButton("closeButton"));
            game.tap(marlow->getButton("giftInactiveTab"));
            game.seconds(1);
            EXPECT_EQ(received.dataProvider()->length(), numSent);
            game.tap(marlow->getButton("profileInactiveTab"));
        }
    }
    {
        Friendly game(&bensDevice, &casino);
        const double before = game.chipsAtHouse();
        ASSERT_TRUE(game.waitFor([&] { return game.star(); }, 250));
        game.seconds(2);
        game.keepPicture("gifts-04-star");
        game.hand.tap(game.star()->getControl("floater"));
        auto* popup = game.waitForView(view::Layer::FLOATER, "FloaterPopupDialogView");
        ASSERT_TRUE(popup);
        game.seconds(1);
        game.keepPicture("gifts-05-letter");
        EXPECT_EQ(popup->getLocLabel("customMessageReceiveLabel")->text(), words);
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
        Friendly::takeLemonade(*shelf);
        game.seconds(0.5);
        game.keepPicture("gifts-07-picker");
        EXPECT_EQ(shelf->getButton("chipsFilterButton")->label(), "25,000") << "to spend";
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
    for (int i = profile->numChildren(); i-- > 0;) {
        if (auto* help = dynamic_cast<view::BaseHelpView*>(profile->childAt(i)))
            game.tap(help->getButton("exitButton"));
    }
    casino.plan().mishap({.path = "common/social/getSocialState", .kind = house::Mishap::Slow, .seconds = 1});
    for (const char* tab : {"profileInactiveTab", "giftInactiveTab"})
        game.tap(profile->getButton(tab));
    game.tap(log->getButton("sentInactiveSubTab"));
    game.seconds(1.5);
    game.keepPicture("gifts-10-sent");
    EXPECT_TRUE(log->getControl("sentTabContent")->visible()) << "it was chosen before the log came";
    EXPECT_EQ(log->getTiledRowsList("sentTabContent")->dataProvider()->length(), 3);
    auto* toBen = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(log->getTiledRowsList("sentTabContent")->rowFor(0));
    ASSERT_TRUE(toBen);
    auto* message = dynamic_cast<kit::FieldTextRenderer*>(&toBen->getLocLabel("giftMessage")->textRenderer());
    ASSERT_TRUE(message);
    EXPECT_EQ(message->field().text(), words) << "it takes two lines instead of ending in dots";
    EXPECT_GE(log->getTiledRowsList("receivedTabContent")->dataProvider()->length(), 1);
    log->getTiledRowsList("sentTabContent")->setSelectedIndex(1);
    game.seconds(2);
    auto* neighbour = game.top(view::Layer::POPUP, "ProfileContainerView");
    EXPECT_TRUE(neighbour && neighbour != profile);
    game.keepPicture("gifts-11-neighbour");
    neighbour->removeFromParent(true);
    game.seconds(0.5);
    EXPECT_FALSE(game.top(view::Layer::POPUP, "ProfileContainerView")) << "the player's own has made room for it";
}

// Who thinks about blocking the sender isn't hurried by the letter's timer. The letters of muted players stay closed. A gift can
// be taken from its letter or from the inbox, and is gone from the other.
TEST(Gifts, AreReadAsThePlayerWishes)
{
    Friendly game;
    game.endTutorial();
    game.player().sawHelp("floater");
    game.player().sawHelp("floaterReceive");
    game.player().sawHelp("floaterCustomReceive");
    auto letter = [&](const std::string& gift = R"(ChipsGrant", "amount": 750)") {
        game.casino().plan().read(json::read(
            R"({"news": [{"after": 0, "reward": {"_type": "com.vuviruzuvoruz.social.SocialGiftPendingReward", "sender": {"person": "903"},
                "gift": {"customMessage": "Ahoy!", "rewards": [{"_type": "com.vuviruzuvoruz.slots.)"
            + gift + "}]}}}]}"));
        return game.openNextStar();
    };
    game.get<model::IMutedPlayers>().mute("903", "Tobias W.");
    auto* popup = letter();
    ASSERT_TRUE(popup);
    EXPECT_NE(popup->getLocLabel("customMessageReceiveLabel")->text(), "Ahoy!");
    game.tap(popup->getButton("acceptButton"));
    game.seconds(2);

    game.casino().plan().read(
        json::read(R"({"news": [{"after": 0, "event": {"_type": "SocialSpinsCollectionEvent", "specId": 4101,
        "socialSpinDonors": [{"person": "905"}]}}]})"));
    popup = game.openNextStar();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->getLocLabel("giftDesc")->plainText(), "Jonas sends you 1 gift spin.");
    game.tap(popup->getButton("acceptButton"));
    game.seconds(2);

    game.get<model::IMutedPlayers>().unmute("903");
    for (const bool isTakenBelow : {false, true}) { // in the inbox, which has opened meanwhile
        popup = letter();
        ASSERT_TRUE(popup);
        game.signal("DisplayInboxViewSignal").dispatch();
        ASSERT_TRUE(game.waitForDialog("InboxDialogView"));
        auto& inbox = game.get<model::Inbox>();
        EXPECT_EQ(inbox.rows->length(), 1);
        if (isTakenBelow)
            inbox.takeAll();
        else
            game.tap(popup->getButton("acceptButton"));
        game.seconds(1);
        EXPECT_EQ(inbox.rows->length(), 0);
        EXPECT_FALSE(game.top(view::Layer::FLOATER, "FloaterPopupDialogView"));
        game.seconds(5);
    }

    popup = letter(R"(TournamentEntryGrant", "quantity": 3)");
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->getLocLabel("giftLabel")->text(), "3 tournament tickets");
    EXPECT_EQ(popup->getLocLabel("customMessageReceiveLabel")->text(), "Ahoy!");
    game.tap(popup->getButton("blockButton"));
    game.seconds(30);
    auto* question = game.top(view::Layer::FLOATER, "MessagePopupDialogView");
    ASSERT_TRUE(question);
    game.tap(question->getButton("okButton"));
    game.seconds(2);
    EXPECT_TRUE(game.guest().profile.ignored.contains("903"));

    // The session may end while a letter opens.
    const auto& open = *game.injector.find<view::MakeFloaterDialog>("FloaterPopupDialogView");
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::FLOATER, open(make<dataModel::GenericFloaterData>()));
    game.signal("ForceReturnToLobbySignal").dispatch();
    EXPECT_EQ(game.get<view::ViewLayerManager>().layer(view::Layer::FLOATER).numChildren(), 1) << "where the next star floats by";
}

// At a table, a tap on a player opens the gift shop, and from there the card.
TEST(Gifts, AreChosenForWhoSitsThere)
{
    Friendly game;
    const auto marlow = make<dataModel::PlayerIdentity>();
    marlow->userId = "901";
    marlow->setFirstName("Marlow");
    enum Choice { None, Sent, Refused };
    for (const Choice choice : {None, Sent, Refused}) {
        game.get<signals::ChooseGiftSignal>().dispatch(*marlow);
        auto* picker = game.waitForView(view::Layer::POPUP, "GiftSelectorView");
        ASSERT_TRUE(picker);
        game.tap(choice == None ? picker->getButton("closeButton")
                                : picker->getControl<view::BaseView>("giftShelf")->getButton("commonBuyButton"));
        game.seconds(1);
        auto* card = game.top(view::Layer::POPUP, "CustomBuyDialogView");
        ASSERT_EQ(bool(card), choice != None);
        if (choice == Refused)
            game.casino().plan().mishap({.path = "common/social/*", .kind = house::Mishap::Fail});
        if (card)
            game.tap(card->getButton("acceptButton"));
        game.seconds(2);
        EXPECT_EQ(game.get<view::PopupManager>().isPopupShown<view::MessagePopupDialogView>(), choice == Refused);
    }
    EXPECT_EQ(game.guest().gifts.sent.size(), 1u);
    EXPECT_FALSE(game.top(view::Layer::POPUP, "GiftSelectorView"));
}

// A neighbour asks for a drink. The player writes back or buys one; after a while, the request closes by itself.
TEST(Gifts, AnswerAPlea)
{
    Friendly game;
    game.endTutorial();
    auto plea = [&](int id) {
        game.casino().plan().read(json::read(R"({"news": [{"after": 0, "event": {"_type": "BegEvent", "beggar": {"id": )"
            + std::to_string(id)
            + R"(, "specId": 1, "gifter": {"person": "905"}, "customMessage": "For your lamp", "rewards": [{"_type": "com.vuviruzuvoruz.slots.ChipsGrant", "amount": 250}]}}}]})"));
        return game.openNextStar();
    };
    game.player().sawHelp("floaterBeg");
    game.player().sawHelp("floater");
    auto* popup = plea(31);
    ASSERT_TRUE(popup);
    game.seconds(1);
    game.keepPicture("plea-1");
    game.tap(popup->getButton("messageButton"));
    game.seconds(0.5);
    game.tap(popup->getButton("upgradeButton"));
    auto* picker = game.waitForView(view::Layer::FLOATER, "GiftSelectorView");
    ASSERT_TRUE(picker);
    game.seconds(20);
    ASSERT_TRUE(game.top(view::Layer::FLOATER, "FloaterPopupDialogView")) << "the fuse waits for the choice";
    game.get<signals::DisplayInsufficientFundsSignal>().dispatch("CHIPS");
    game.seconds(1);
    EXPECT_FALSE(picker->visible()) << "what it says lies below";
    game.get<view::PopupManager>().clearAllPopups();
    game.seconds(15);
    EXPECT_TRUE(picker->visible());
    ASSERT_TRUE(game.top(view::Layer::FLOATER, "FloaterPopupDialogView")) << "the player still chooses";
    auto* shelf = picker->getControl<view::BaseView>("giftShelf");
    Friendly::takeLemonade(*shelf);
    game.tap(shelf->getButton("commonBuyButton"));
    popup->getTextInput("customMessageInput")->setText("Keep your lantern lit.");
    game.seconds(12);
    game.keepPicture("plea-2-upgraded");
    ASSERT_EQ(popup, game.top(view::Layer::FLOATER, "FloaterPopupDialogView")) << "what costs something goes out by hand";
    const double before = game.chipsAtHouse();
    game.tap(popup->getButton("acceptButton"));
    game.seconds(3);
    EXPECT_EQ(game.chipsAtHouse(), before - 500);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    ASSERT_EQ(game.guest().gifts.sent.size(), 1u);
    EXPECT_EQ(game.guest().gifts.sent[0]["customMessage"], Value("Keep your lantern lit."));

    ASSERT_TRUE(plea(32));
    game.seconds(14);
    EXPECT_FALSE(game.top(view::Layer::FLOATER, "FloaterPopupDialogView"));
    ASSERT_EQ(game.guest().gifts.sent.size(), 2u);
    EXPECT_EQ(game.guest().gifts.sent[1]["customMessage"], Value("For your lamp")) << "the words that came with the plea";
    EXPECT_EQ(game.chipsAtHouse(), before - 500) << "what was asked for is free";
}

// A player who sits down can be offered to buy drinks for friends, free or at a discount.
TEST(Gifts, AreOfferedAtTheMachine)
{
    for (const auto& [visits, price, name] : {std::tuple{4, 0., "free"}, {14, 375., "paid"}}) {
        Friendly game;
        game.player().sawHelp("BuyARound");
        game.guest().counters["visits"] = visits;
        ++game.guest().counters["spins"];
        game.sitDown();
        auto* dialog = game.waitForDialog("GiftOfferDialogView", 20);
        ASSERT_TRUE(dialog) << name;
        game.seconds(1.5);
        game.keepPicture((std::string("offer-") + name).c_str());
        const double before = game.chipsAtHouse();
        game.hand.tap(dialog->getControlFromGroup("recipients", 1));
        game.seconds(0.5);
        game.casino().plan().read(json::read(R"({"mishaps": [{"path": "common/social/sendGift", "kind": "HangUp"}]})"));
        game.tap(dialog->getButton(price > 0 ? "commonBuyButton" : "shareButton"));
        game.seconds(10);
        EXPECT_EQ(game.guest().gifts.sent.size(), 3u) << "one had enough";
        EXPECT_EQ(game.chipsAtHouse(), before - 3 * price);
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
        game.takeReported();
        game.takeFaults();
    }
}

// After a big win the player can buy drinks for friends.
TEST(Gifts, CelebrateABigWin)
{
    Friendly game;
    game.sitDown();
    game.seconds(2);
    game.spin(Value::map({{"symbols", "5xWhale"}, {"round", true}}));
    auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    view::BaseView* frame = nullptr;
    ASSERT_TRUE(game.waitFor(
        [&] {
            for (int i = 0; i < layer.numChildren(); ++i) {
                auto* view = dynamic_cast<view::BaseView*>(layer.childAt(i));
                if (view && view->isLoaded() && view->getControl("SocialGiftingPopup", true))
                    frame = view;
            }
            return frame && frame->getControl("SocialGiftingPopup")->visible();
        },
        60));
    game.seconds(1.5);
    game.keepPicture("round");
    game.tap(frame->getButton("SendGiftButton"));
    game.seconds(2);
    EXPECT_EQ(game.guest().gifts.sent.size(), 4u);
}

// A link in a friend's post pays chips once.
TEST(Gifts, ComeWithALink)
{
    Friendly game;
    game.player().facebookId = game.guest().networkId = "700100";
    const double before = game.chipsAtHouse();
    auto& life = game.get<device::LifeCycle>();
    auto follow = [&](const char* link) {
        life.invoked.dispatch(device::Invocation{.reason = "openUrl", .arguments = {link}});
        game.seconds(7);
    };
    house::Guest& friendly = game.casino().open();
    const std::string link = "https://social.vesperoll.example/vesperoll/feed/12?code=" + friendly.id;
    follow(link.c_str());
    EXPECT_EQ(game.chipsAtHouse(), before) << "this friend has told no such story";
    friendly.friends.feedsSent[12] = game.casino().now();
    follow(link.c_str());
    game.keepPicture("link-1");
    EXPECT_EQ(game.chipsAtHouse(), before + 2000);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    follow(link.c_str());
    game.keepPicture("link-2");
    EXPECT_EQ(game.chipsAtHouse(), before + 2000);
    follow("https://social.vesperoll.example/vesperoll/feed/../../common/claimFreeChips");
    EXPECT_EQ(game.chipsAtHouse(), before + 2000);
}

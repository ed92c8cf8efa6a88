#include "data/Hash.h"
#include "data/Json.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "doors/Accounts.h"
#include "doors/Ads.h"
#include "doors/Gifts.h"
#include "doors/Slots.h"
#include "doors/SocialNetwork.h"
#include "friends/AmongFriends.h"
#include "gifts/Gifts.h"
#include "inbox/Inbox.h"
#include "inbox/InboxRewards.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/ExperimentModel.h"
#include "slots/template/SlotsTemplateView.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "viewLayout/ILayoutDataModel.h"

namespace {

// A player on the map with rewards in the inbox.
struct Post : Application {
    explicit Post(const char* rewards)
    {
        casino().plan().read(json::read(std::string(R"({"news": [)") + rewards + "]}"));
        open();
        seconds(2);
        logIn(*this);
        seconds(4);
    }
    view::BaseView* openInbox()
    {
        signal("DisplayInboxViewSignal").dispatch();
        EXPECT_TRUE(waitFor([this] { return dialog() && dialog()->isLoaded(); }, 10));
        seconds(1);
        return dialog();
    }
    view::BaseView* dialog() { return get<view::PopupManager>().find("InboxDialogView"); }
    model::Inbox& inbox() { return get<model::Inbox>(); }
    const model::Inbox::Item& row(int index) { return *inbox().rows->at(index).as<const model::Inbox::Item>(); }
};

constexpr const char* gifts = R"(
    {"reward": {"_type": "com.vuviruzuvoruz.common.AdminPendingReward", "title": "Welcome aboard!", "subtitle": "Oil for your lantern, and some chips to begin with.", "rewards": [{"amount": 1500}]}},
    {"reward": {"_type": "com.vuviruzuvoruz.common.IncentivePendingReward", "product": "BINGO", "level": 5, "amount": 700}},
    {"reward": {"_type": "com.vuviruzuvoruz.rnx.TournamentPendingReward", "place": 1, "gameType": "SLOTS", "chips": 5000}},
    {"reward": {"_type": "com.vuviruzuvoruz.collectibles.DailyCCPendingReward", "specId": 4201, "collectionId": 4101}},
    {"reward": {"_type": "com.vuviruzuvoruz.rnx.VIPPendingReward", "earningType": "dayOfPlay", "points": 5}},
    {"reward": {"_type": "com.vuviruzuvoruz.social.SocialGiftPendingReward", "sender": {"person": "903"}, "gift": {"customMessage": "I had a lucky night. Have some of it!", "rewards": [{"_type": "com.vuviruzuvoruz.slots.ChipsGrant", "amount": 750}]}}}
)";

}

TEST(Inbox, BringsEveryChipThatItPromises)
{
    Post game(gifts);
    auto* dialog = game.openInbox();
    ASSERT_TRUE(dialog);
    game.keepPicture("inbox-1");
    ASSERT_EQ(game.inbox().rows->length(), 6);
    const double before = game.player().chips;

    game.inbox().answer(game.row(0));
    game.inbox().take(game.row(0));
    EXPECT_EQ(game.inbox().rows->length(), 4);
    game.seconds(1.6);
    game.keepPicture("inbox-2-toast");
    EXPECT_EQ(game.player().chips, before + 2200);

    // The dialog closes before the last answer arrives.
    game.inbox().takeAll();
    game.get<view::PopupManager>().clearAllPopups(true);
    game.seconds(5);
    EXPECT_EQ(game.player().chips, before + 2200 + 5000 + 10000 + 750);
    EXPECT_EQ(game.player().chips, game.guest().chips);
    EXPECT_TRUE(game.guest().inbox.rewards.empty());
    EXPECT_TRUE(game.player().pendingRewards.empty());

    game.guest().chips += 100;
    const auto isUpToDate = [&] {
        game.get<service::IPlayerService>().updatePlayerData();
        return game.player().chips == game.guest().chips;
    };
    EXPECT_TRUE(game.waitFor(isUpToDate, 8)) << "only an open inbox holds back the record";
}

TEST(Inbox, SaysWhatGiftsBring)
{
    Post game(R"({"reward": {"_type": "com.vuviruzuvoruz.social.SocialGiftPendingReward", "gift":
        {"customMessage": "Good luck!", "rewards": [{"_type": "com.vuviruzuvoruz.poker.ChipsGrant", "amount": 750}]}}},
        {"reward": {"_type": "com.vuviruzuvoruz.social.SocialGiftPendingReward", "gift":
        {"rewards": [{"_type": "com.vuviruzuvoruz.slots.TournamentEntryGrant", "quantity": 3}]}}},
        {"reward": {"_type": "com.vuviruzuvoruz.common.FreeChipDripPendingReward", "rewards": [{"amount": 1500}, {"amount": 0}]}})");
    ASSERT_TRUE(game.openInbox());
    EXPECT_NE(game.get<model::InboxLooks>().of(game.row(0)).title.find("750 chips"), std::string::npos) << "of another game";
    EXPECT_EQ(game.get<model::InboxLooks>().of(game.row(1)).subtitle, "Your friend sends you 3 tournament tickets.");
    EXPECT_EQ(game.get<model::InboxLooks>().of(game.row(2)).subtitle, "1,500 free chips and a key for you!");
    game.keepPicture("inbox-7-friends");
}

// The notice of a reward may come long after the record that lists it, when the player has taken it already, and perhaps has
// logged out and in.
TEST(Inbox, ListsNothingTwice)
{
    for (const bool logsOut : {false, true}) {
        Post game("");
        game.guest().give(Value::map({{"_type", "AdminPendingReward"}, {"title", "Oil"}}), game.casino().now());
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(2);
        ASSERT_TRUE(game.openInbox());
        ASSERT_EQ(game.inbox().rows->length(), 1);
        game.inbox().takeAll();
        game.seconds(3);
        EXPECT_FALSE(game.dialog()) << "nothing is left, and there was nothing to tell";
        if (logsOut) {
            game.signal("LogoutSignal").dispatch();
            game.seconds(3);
            logIn(game);
        }
        game.seconds(40);
        EXPECT_TRUE(game.player().pendingRewards.empty());
    }

    Post game(""); // the gift is taken in a dialog, and the inbox wasn't opened yet
    game.guest().give(Value::map({{"_type", "AdminPendingReward"}, {"title", "Oil"}}), game.casino().now());
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    ASSERT_EQ(game.player().pendingRewards.size(), 1u);
    game.get<model::Gifts>().claim(*game.player().pendingRewards[0]);
    game.seconds(40);
    EXPECT_TRUE(game.player().pendingRewards.empty());
}

// On a slow line, the claim of a wheel that was turned above the inbox may still wait when the next record lists it once more.
TEST(Inbox, LetsAWheelTurnOnce)
{
    Post game("");
    game.guest().give(Value::map({{"_type", "AdminPendingReward"}, {"title", "Oil"}}), game.casino().now());
    house::turnWheel(game.guest(), packedShelf(), game.casino().now(), true);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    ASSERT_TRUE(game.openInbox());
    const auto isWheel
        = [&](int row) { return dynamic_cast<const dataModel::PrizeWheelPendingReward*>(game.row(row).reward.get()); };
    while (game.inbox().rows->length() > 0 && !isWheel(0)) {
        game.casino().plan().mishap({.path = "common/acceptReward", .kind = house::Mishap::Slow, .seconds = 8});
        game.inbox().take(game.row(0));
    }
    ASSERT_GT(game.inbox().rows->length(), 0);
    game.seconds(1.5);
    game.inbox().answer(game.row(0));
    game.seconds(2);
    auto* dialog = game.get<view::PopupManager>().find("DailySpinView");
    ASSERT_TRUE(dialog && dialog->isLoaded());
    auto* button = dialog->getControl<view::BaseView>("prizeWheel")->getButton("spinButton");
    for (int i = 0; i < 2; ++i) {
        button->dispatch(display::EventType::Triggered);
        game.seconds(1.2);
    }
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(1);
    ASSERT_FALSE(game.guest().inbox.rewards.empty()) << "the claim still waits";
    for (int row = 0; row < game.inbox().rows->length(); ++row)
        EXPECT_FALSE(isWheel(row)) << "a turn would bring nothing";
}

// With or without animations in its layout.
TEST(Inbox, ClosesByItselfWhenNothingIsLeft)
{
    for (const bool isPlain : {false, true}) {
        Post game(
            R"({"reward": {"_type": "com.vuviruzuvoruz.common.AdminPendingReward", "title": "Oil", "rewards": [{"amount": 1500}]}})");
        if (isPlain) {
            auto& layouts = game.get<model::ILayoutDataModel>();
            Value plain = layouts.getLayoutData("inboxDialogViewLayout.json");
            plain.remove("animations");
            layouts.addLayoutData("inboxDialogViewLayout.json", plain);
        }
        auto* dialog = game.openInbox();
        ASSERT_TRUE(dialog);
        ASSERT_EQ(game.inbox().rows->length(), 1);
        const double before = game.player().chips;
        auto* list = dialog->getControl<ui::controls::ZAZList>("list");
        auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(list->rowFor(0));
        ASSERT_TRUE(row);
        row->getButton("acceptAndSendButton")->dispatch(display::EventType::Triggered);
        game.seconds(0.5);
        EXPECT_TRUE(game.dialog());
        game.seconds(4);
        EXPECT_FALSE(game.dialog());
        game.seconds(3);
        EXPECT_EQ(game.player().chips, before + 1500);

        dialog = game.openInbox();
        game.keepPicture("inbox-3-empty");
        EXPECT_TRUE(game.dialog()) << "an empty one stays until the player has read that";
    }
}

// The message about the first letter ends while the last one is being sent.
TEST(Inbox, ClosesOnlyWhenAllIsTold)
{
    const std::string letter
        = R"({"reward": {"_type": "com.vuviruzuvoruz.common.AdminPendingReward", "rewards": [{"amount": 700}]}})";
    Post game((letter + ", " + letter).c_str());
    ASSERT_TRUE(game.openInbox() && game.inbox().rows->length() == 2);
    game.inbox().take(game.row(0));
    game.seconds(2);
    game.inbox().take(game.row(0));
    const auto isTold = [&] {
        return game.dialog() && game.dialog()->getLabel("acceptedToasterLabel")->text().find("1,400") != std::string::npos;
    };
    EXPECT_TRUE(game.waitFor(isTold, 3));
    EXPECT_TRUE(game.waitFor([&] { return !game.dialog(); }, 5));

    ASSERT_TRUE(game.openInbox() && game.inbox().rows->length() == 0);
    const auto last = make<dataModel::AcceptPendingRewardResult>();
    last->result = last->SUCCESS;
    last->grants = Value::map({{"tournament_token", 1}, {"chips", 300}}); // there is no message about the first
    game.inbox().rewardClaimed(*last);
    game.seconds(0.5);
    ASSERT_TRUE(game.dialog());
    EXPECT_NE(game.dialog()->getLabel("acceptedToasterLabel")->text().find("300"), std::string::npos);
}

// Shift and A take everything, but not while the player writes a letter above the inbox.
TEST(Inbox, DoesNotReadLetters)
{
    Post game(gifts);
    ASSERT_TRUE(game.openInbox());
    game.get<signals::OpenDirectMessageDialogSignal>().dispatch(*game.player().identity());
    game.seconds(1);
    view::BaseView* letter = game.find<view::BaseView>(view::Layer::POPUP);
    ASSERT_EQ(letter->viewName(), "CustomBuyDialogView");
    game.hand.tap(letter->getTextInput("customMessageInput"));
    game.hand.key('A', {.shift = true});
    EXPECT_EQ(game.inbox().rows->length(), 6);
    letter->removeFromParent(true);
    game.hand.key('A', {.shift = true});
    EXPECT_EQ(game.inbox().rows->length(), 0);
}

TEST(Inbox, BringsBackWhatTheServerRefuses)
{
    Post game(gifts);
    ASSERT_TRUE(game.openInbox());
    game.casino().plan().mishap({.path = "common/acceptReward", .kind = house::Mishap::Fail});
    game.inbox().take(game.row(0));
    EXPECT_EQ(game.inbox().rows->length(), 5);
    game.seconds(5);
    EXPECT_EQ(game.inbox().rows->length(), 6);
}

TEST(Inbox, ShowsWhatArrivesWhileItIsOpen)
{
    Post game("");
    ASSERT_TRUE(game.openInbox());
    ASSERT_EQ(game.inbox().rows->length(), 0);
    game.guest().give(Value::map({{"_type", "AdminPendingReward"}, {"title", "Oil"}}), game.casino().now());
    game.seconds(35);
    EXPECT_EQ(game.inbox().rows->length(), 1);
    EXPECT_FALSE(game.dialog()->getControl("noRequests")->visible());
}

TEST(Inbox, NeighboursThinkOfThePlayerEveryDay)
{
    Post game(
        R"({"after": 1, "daily": [{"_type": "AdminPendingReward", "title": "a"}, {"_type": "AdminPendingReward", "title": "b"}]})");
    auto titles = [&] {
        std::string all;
        for (const Value& reward : game.guest().inbox.rewards)
            all += reward["title"].textOr(""); // free chips have no title
        return all;
    };
    EXPECT_EQ(titles(), "a");
    game.ask("common/checkPlayerEvents");
    EXPECT_EQ(titles(), "a") << "one a day";
    for (const double earlier : {3600, -1800}) { // than the day before
        game.step(86400 - earlier);
        game.seconds(1);
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(1);
    }
    EXPECT_EQ(titles(), "aba");
}

TEST(Inbox, TakesFiveGiftsOfChipsADay)
{
    AmongFriends game;
    house::Guest& robin = *game.casino().guest(game.player().playerId);
    constexpr int chips = 2; // a kind of letter
    const auto found = std::ranges::find(robin.friends.letters, Value(chips), [](const Value& letter) { return letter["kind"]; });
    ASSERT_NE(found, robin.friends.letters.end());
    Value gift = *found;
    std::vector<std::string> gifts{gift["id"].toText()};
    while (gifts.size() < 6) {
        gifts.push_back(std::to_string(gifts.size()) + "_" + robin.networkId);
        gift.set("id", gifts.back());
        robin.friends.letters.push_back(gift);
    }
    game.get<service::IFacebookService>().loadAppRequests();
    game.seconds(1);
    game.signal("DisplayInboxViewSignal").dispatch();
    ASSERT_TRUE(game.openedDialog("InboxDialogView"));
    game.keepPicture("inbox-5-six gifts");
    game.get<model::Inbox>().takeAll();
    game.seconds(5);
    EXPECT_EQ(std::ranges::count_if(gifts, [&](const auto& id) { return robin.friends.acceptedRequests.contains(id); }), 5);
}

TEST(Inbox, ClosesAfterAKey)
{
    AmongFriends game;
    auto& letters = game.guest().friends.letters;
    Value key = letters.at(0);
    key.set("data", "house." + hash::base64(Bytes(R"({"type": "sendKey", "specId": 16})")));
    letters = {key};
    game.get<service::IFacebookService>().loadAppRequests();
    game.seconds(2);
    game.signal("DisplayInboxViewSignal").dispatch();
    ASSERT_TRUE(game.openedDialog("InboxDialogView"));
    game.get<model::Inbox>().takeAll();
    game.seconds(4);
    EXPECT_FALSE(game.dialog("InboxDialogView")) << "nobody tells what it has brought";
}

// Wherever they come from, the machine where the player sits offers them.
TEST(Inbox, GiftSpinsCanBePlayedAtOnce)
{
    AmongFriends game;
    house::Guest& robin = *game.casino().guest(game.player().playerId);
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    const auto offered = [&game] {
        const auto* machine = game.find<view::SlotsTemplateView>();
        return machine ? machine->getContextValue("socialSpinCount") : Value();
    };
    ASSERT_TRUE(game.waitFor([&] { return offered() == Value(0); }, 60));
    const auto takeAll = [&game] {
        game.seconds(2);
        game.signal("DisplayInboxViewSignal").dispatch();
        ASSERT_TRUE(game.openedDialog("InboxDialogView"));
        game.get<model::Inbox>().takeAll();
        game.seconds(3);
        game.popups().clearAllPopups(true);
    };
    Value letter = robin.friends.letters.at(0);
    constexpr const char* spins
        = R"({"type": "sendRewardSpec", "specId": 19, "r": [{"_t": "ss", "specId": 4101, "quantity": 8}]})";
    letter.set("data", "house." + hash::base64(Bytes(spins)));
    robin.friends.letters = {letter};
    game.get<service::IFacebookService>().loadAppRequests();
    takeAll();
    EXPECT_EQ(offered(), 8) << "a friend's request";

    game.get<device::LifeCycle>().invoke({"openUrl",
        {"https://social.vesperoll.example/?sig=1&al_applink_data="
         "%7B%22target_url%22%3A%22https%3A%2F%2Fvesperoll.example%2Fgift%2Fspins%22%7D"}});
    auto* gift = game.openedDialog("AppLinkPendingReward");
    ASSERT_TRUE(gift);
    game.press(*gift, "acceptButton");
    EXPECT_EQ(offered(), 11) << "a link";

    constexpr const char* treat = R"({"_type": "com.vuviruzuvoruz.social.SocialGiftPendingReward", "gift": {"rewards":
        [{"_type": "com.vuviruzuvoruz.slots.SocialSpinGrant", "specId": 4101}]}})";
    robin.give(json::read(treat), game.casino().now());
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(1);
    auto row = make<model::Inbox::Item>();
    row->reward = game.player().pendingRewards.at(0);
    EXPECT_EQ(game.get<model::InboxLooks>().of(*row).subtitle, "Your friend sends you 1 gift spin.");
    takeAll();
    EXPECT_EQ(offered(), 12) << "another player at the machine";
    EXPECT_EQ(robin.slots.socialSpins[4101], 12);
    game.keepPicture("inbox-6-gift spins");
}

// Players of the social network see an ad for another game. A tap opens it with the player's ticket.
TEST(Inbox, TellsOfAnotherGame)
{
    AmongFriends game;
    game.get<model::ExperimentModel>().setTags({"exp.all_xpromos.on", "exp.xpromo_tidepool.install"});
    game.get<service::ICrossPromoService>().requestHandOffTickets();
    game.seconds(1);
    game.signal("DisplayInboxViewSignal").dispatch();
    ASSERT_TRUE(game.openedDialog("InboxDialogView"));
    game.keepPicture("inbox-4-campaign");
    auto& inbox = game.get<model::Inbox>();
    const auto find = [&inbox](bool isCampaign) {
        const auto row = std::ranges::find_if(inbox.rows->items(),
            [isCampaign](const Value& row) { return bool(row.as<const model::Inbox::Item>()->campaign) == isCampaign; });
        return row == inbox.rows->items().end() ? nullptr : row->as<const model::Inbox::Item>();
    };
    const Ref<const model::Inbox::Item> campaign = find(true), other = find(false);
    ASSERT_TRUE(campaign && other);
    inbox.answer(*other);
    for (const double pause : {0., 0.6, 0.6}) { // presses that are still meant for the row above it
        game.seconds(pause);
        inbox.answer(*campaign);
    }
    EXPECT_TRUE(find(true));
    game.seconds(1);
    inbox.answer(*campaign);
    EXPECT_FALSE(find(true));
    game.seconds(1);
    const auto& journal = game.get<device::Script>().journal();
    EXPECT_TRUE(std::ranges::any_of(journal, [](const auto& entry) {
        return entry.act == "browser.open" && entry.fields["address"].toText().find("channel=Inbox") != std::string::npos;
    }));
}

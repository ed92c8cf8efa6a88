#include "app/Features.h"
#include "data/Json.h"
#include "doors/Celebrations.h"
#include "doors/Collections.h"
#include "doors/Drinks.h"
#include "doors/MakeView.h"
#include "doors/Rewards.h"
#include "doors/Slots.h"
#include "doors/Store.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericFloaterData.h"
#include "popups/GenericFloaterModel.h"
#include "popups/GenericToasterModel.h"
#include "records/CollectionSpecs.h"
#include "records/CrossPromoSpecs.h"
#include "records/DrinkSpec.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/SharedSpecs.h"
#include "records/ViralSpecs.h"
#include "reflect/Describe.h"
#include "server/DelayedEventsModel.h"
#include "server/LoginModel.h"
#include "server/PlayerEventModel.h"
#include "server/ServiceHub.h"
#include "support/game/Shown.h"

using namespace dataModel;
using namespace dataModel::event;
using Lines = std::vector<std::string>;

// A sample of the spec in the feature of daily challenges.
struct MissionSpec : spec::BaseSpec {
    std::vector<std::string> tags;
    static void describe(Describe<MissionSpec>& c)
    {
        c.base<BaseSpec>();
        c.field<&MissionSpec::tags>();
    }
};

namespace {

struct Shop : util::IPackageUtil {
    double getBaseAmount(int32_t id) const override { return id * 100; }
    double getVIPBonusAmount(int32_t id) const override { return id * 100; }
    double getSaleBonusAmount(int32_t) const override { return 0; }
    double computePurchaseAmount(int32_t id, bool useBonusMultipliers) const override
    {
        return id * (useBonusMultipliers ? 200 : 100);
    }
};

struct Bank : model::ISlotsBankModel {
    Donors& getSocialSpinDonors(int32_t) override { return donors; }
    int32_t getSocialSpinCount(int32_t) override { return spins; }
    void incrementSocialSpinCount(int32_t, int32_t amount) override { spins += amount; }
    Donors donors;
    int spins = 0;
};

// Sends player events, and records everything that the player sees of them.
struct News : Shown {
    News()
    {
        features::installFriends(*this);
        features::installSharing(*this);
        injector.share<util::IPackageUtil>(shop);
        injector.share<model::ISlotsBankModel>(bank);
        classes.add<MissionSpec>();
        auto view = [this](std::string line) {
            shown.push_back(std::move(line));
            return make<display::Container>();
        };
        injector.value(view::MakeView([view] { return view("bust out"); }), "NewBustOutDialogView");
        injector.value(view::MakeView([view] { return view("sale"); }), "OneProductSaleDialogView");
        injector.value(
            view::MakeChestView([view](const std::string& suit) { return view("chest " + suit); }), "MysteryChestDialogView");
        injector.value(view::MakePurchaseView([view](double amount, const std::string& currency) {
            return view("bought " + numberText(amount) + " " + currency);
        }),
            "PurchaseCompleteView");
        injector.value(view::MakeSubscriptionView([view](int32_t package, int32_t reward, bool isNew) {
            return view("subscription " + std::to_string(package) + " " + std::to_string(reward) + (isNew ? " new" : ""));
        }),
            "DailySubscriptionRewardView");
        injector.value(view::MakeDrinkKingView(
                           [view](double winnings, const spec::DrinkSpec&) { return view("king " + numberText(winnings)); }),
            "DrinkKingShareView");
        injector.value(view::MakeCollectionView([view](int32_t id, const std::string& data) {
            return view("collection " + std::to_string(id) + " " + data);
        }),
            "CollectionCompleteDialogView");
        injector.value(view::MakeRewardView([view](const PendingReward&) { return view("mission"); }), "MissionPendingReward");
        get<signals::DisplayMessagePopupSignal>().add(
            scope.bind([this](const MessagePopupContent& content) { shown.push_back(content.title + ": " + content.message); }));

        get<model::LoginModel>().userId = "1";
        get<model::PlayerEventModel>().startProcessingEvents();
        get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_LOBBY);
        auto add = [this](auto spec, int32_t id) {
            spec->id = id;
            get<model::IGameSpecs>().addSpec(spec);
            return spec;
        };
        add(make<spec::DrinkSpec>(), 5)->name = util::i18n::Translation("Grog");
        add(make<spec::PackageSpec>(), 7)->currency = "VICTORY_TOKENS_X";
        add(make<spec::PackageSpec>(), 8)->currency = "ZOL_TS";
        auto subscription = add(make<spec::PackageSpec>(), 9);
        subscription->currency = spec::PackageSpec::SUBSCRIPTION;
        subscription->externalSpecId = 90;
        add(make<spec::CompleteCollectionSpec>(), 4101);
        add(make<MissionSpec>(), 3)->tags = {"DAILY", "DAILY_MASTER"};
        auto campaign = add(make<spec::CrossPromoSpec>(), 4);
        campaign->campaignName = "bingo";
        auto incentive = make<spec::CrossPromoIncentiveSpec>();
        incentive->rewardAmount = 250;
        incentive->rewardMessage = util::i18n::Translation("{UI.incentive_grant_message_chips}");
        auto variant = make<spec::CrossPromoVariantSpec>();
        variant->incentives["install"] = incentive;
        campaign->variants["blue"] = variant;
        player.lastSeenCrossPromoVariants["bingo"] = "blue";
    }

    void tell(const std::string& events)
    {
        Value answer = json::read("{\"playerEvents\": [" + events + "]}");
        get<service::ServiceHub>().processPlayerEvents(answer);
        frames(2);
    }
    Lines takeShown()
    {
        for (auto& toasters = get<model::GenericToasterModel>(); toasters.hasNextToaster();) {
            const auto toaster = toasters.getNextToaster();
            std::string line = "toaster";
            for (const auto& label : toaster.labels)
                line += " | " + (label.translation ? label.translation->get(label.params) : label.text);
            for (const auto& button : toaster.buttons)
                line += " [" + button.controlId + "]";
            shown.push_back(line);
        }
        popups->clearAllPopups(true);
        return std::exchange(shown, {});
    }

    Shop shop;
    Bank bank;
    Lines shown;
    model::ZAZSlotsPlayerModel& player = get<model::ZAZSlotsPlayerModel>();
};

}

TEST(PlayerEvents, AreShownAsTheyAre)
{
    News news;
    news.player.chips.set(100);
    const struct {
        const char* event;
        Lines shown;
    } cases[] = {
        // A player's message isn't a reference to a translated text.
        {R"({"_type": "DirectMessage", "sender": {"userId": "4"}, "message": "{UI.generic_ok}"})", {"toaster | {UI.generic_ok}"}},
        {R"({"_type": "DrinkKingEvent", "specId": 5, "king": {"userId": "4", "fullName": "Ada L", "winnings": 300}})",
            {"toaster | Toast of the coast | Ada L won 300 with Grog"}},
        {R"({"_type": "DrinkKingEvent", "specId": 5, "king": {"userId": "1", "winnings": 300}})", {"king 300"}},
        {R"({"_type": "DrinkKingEvent", "specId": 6, "king": {"userId": "1", "winnings": 300}})", {}},
        {R"({"_type": "MoversListChange", "lastMoversIndex": 3, "nextMoversIndex": 1, "game": "SLOTS"})",
            {"toaster | You climbed to place 1 at the machines!"}},
        {R"({"_type": "MoversListChange", "lastMoversIndex": 0, "nextMoversIndex": 4, "game": "KENO"})",
            {"toaster | You are on the leaderboard: place 4!"}},
        {R"({"_type": "MoversListChange", "lastMoversIndex": 2, "nextMoversIndex": 2, "game": "BLACKJACK"})",
            {"toaster | You slipped to place 2 at the tables. | Leaderboard"}},
        {R"({"_type": "MoversListChange", "lastMoversIndex": 0, "nextMoversIndex": 7})",
            {"toaster | You have dropped off the leaderboard. | Leaderboard"}},
        {R"({"_type": "MysteryChestGranted", "chest": {"suit": "CLUBS"}})", {"chest CLUBS"}},
        {R"({"_type": "OneProductSale"})", {"sale"}},
        {R"({"_type": "PurchaseComplete", "productId": 7})", {"bought 1400 VICTORY TOKENS_X"}},
        {R"({"_type": "PurchaseComplete", "productId": 8, "isGift": true})", {"Done!: You sent 1,600 Zolts."}},
        {R"({"_type": "PurchaseComplete", "productId": 70})", {}},
        {R"({"_type": "CrossPromoClaimEvent", "crossPromoSpecId": 4, "action": "install"})",
            {"A gift for you: You received 250 chips!"}},
        {R"({"_type": "CrossPromoClaimEvent", "crossPromoSpecId": 4, "action": "purchase"})", {}},
        {R"({"_type": "ThirdPartyIncentiveGrant", "amount": 50, "currency": "CHIPS"})",
            {"A gift for you: You received 50 chips!"}},
        {R"({"_type": "ThirdPartyIncentiveGrant", "amount": 50, "currency": "CHIPS", "title": "{UI.incentive_grant_hand}"})",
            {"Your last hand has won: You received 50 chips!"}},
        {R"({"_type": "ThirdPartyIncentiveGrant", "currency": "CHIPS"})", {}},
    };
    for (const auto& each : cases) {
        news.tell(each.event);
        news.seconds(each.shown.empty() ? 0 : 0.5); // a chest is queued
        EXPECT_EQ(news.takeShown(), each.shown) << each.event;
    }
    EXPECT_EQ(double(news.player.chips), 100) << "the player's record brings what was given";

    // A dialog doesn't cover what the game still has to show.
    auto stage = news.get<view::ICelebrations>().take();
    news.tell(R"({"_type": "DrinkKingEvent", "specId": 5, "king": {"userId": "1", "winnings": 300}})");
    news.seconds(1);
    EXPECT_EQ(news.takeShown(), Lines{});
    stage = nullptr;
    news.seconds(1);
    EXPECT_EQ(news.takeShown(), Lines{"king 300"});

    // A player with friends can publish a rise in the list, unless the network does that in another way.
    news.get<model::LoginModel>().setSn(model::LoginModel::SN_FACEBOOK);
    auto feed = make<spec::ViralFeedSpec>();
    feed->id = 6;
    news.get<model::IGameSpecs>().addSpec(feed);
    const std::string rise = R"({"_type": "MoversListChange", "lastMoversIndex": 3, "nextMoversIndex": 1,
        "pendingReward": {"_type": "MoversListPendingReward", "xp": 20, "feedId": 6}})";
    news.tell(rise);
    EXPECT_EQ(news.takeShown(), Lines{"toaster | You climbed to place 1!"});
    feed->pauseOnFacebook = false;
    news.tell(rise);
    EXPECT_EQ(news.takeShown(), Lines{"toaster | You climbed to place 1! [claimAndShareButton] [claimOnlyButton]"});

    news.tell(R"({"_type": "NewMissionEvent", "state": {"missionId": 12, "progressFraction": [0, 5]}})");
    news.tell(R"({"_type": "MissionProgressPlayerEvent", "missionState": {"missionId": 12, "progressFraction": [3, 5]}})");
    EXPECT_EQ(news.player.missionData->activeMissions[12]->progressFraction[0], 3);
}

TEST(PlayerEvents, DoNotHoldUpEachOther)
{
    News news;
    news.get<signals::PlayerEventCommandSignal>("OneProductSale").add(news.scope.bind([] { throw Error("no sale today"); }));
    news.tell(
        R"({"_type": "OneProductSale"}, {"_type": "MysteryChestGranted"}, {"_type": "MysteryChestGranted", "chest": {"suit": "SPADES"}})");
    EXPECT_EQ(news.takeReported(), Lines{"no sale today"});
    EXPECT_EQ(news.takeShown(), Lines{"sale"});
    news.get<view::PopupManager>().clearAllPopups(true);
    news.seconds(0.5);
    EXPECT_EQ(news.takeShown(), Lines{"chest SPADES"});

    // Events about a player without chips: at a machine the machine reacts, elsewhere a single dialog opens.
    news.count("ShowSlotsBustOutSignal");
    news.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    const char* bustOut = R"({"_type": "BustOutBonus", "packageBonuses": [null, {"packageSpecId": 7, "bonusMultiplier": 2}]})";
    news.tell(bustOut + std::string(R"(, {"_type": "BustOut"})"));
    EXPECT_EQ(news.count("ShowSlotsBustOutSignal"), 2);
    EXPECT_EQ(news.takeShown(), Lines{});
    news.get<model::IMasterControlProgram>().reset();
    news.get<BaseSignal>("GameInteractiveSignal").dispatch();
    EXPECT_EQ(news.takeShown(), Lines{"bust out"}) << "the player has left before the machine has shown it";
    news.get<view::PopupManager>().clearAllPopups(true);
    news.tell(bustOut + std::string(", ") + bustOut);
    news.tell(bustOut);
    EXPECT_EQ(news.takeShown(), Lines{"bust out"});

    // A game is left when its last answer has come, so its news can meet the login screen.
    news.get<model::LoginModel>().userId.clear();
    news.tell(bustOut);
    EXPECT_EQ(news.takeShown(), Lines{});
    news.get<model::LoginModel>().userId = "1";
    news.get<model::PlayerEventModel>().startProcessingEvents();
    news.frames(2);
    EXPECT_EQ(news.takeShown(), Lines{"bust out"}) << "when they are back";

    // Collections of other players are announced only once in a while.
    const char* collection
        = R"({"_type": "ObtainedCollection", "sender": {"userId": "4", "fullName": "Ada L"}, "specId": {"specId": 4101}})";
    news.tell(std::string(collection) + ", " + collection);
    news.seconds(10);
    news.tell(collection);
    const size_t atOnce = news.takeShown().size();
    news.seconds(170);
    news.tell(collection);
    EXPECT_EQ(atOnce + news.takeShown().size(), 2u);
}

TEST(PlayerEvents, BringSocialSpinsOneByOne)
{
    News news;
    news.tell(
        R"({"_type": "SocialSpinsCollectionEvent", "specId": 4101, "socialSpinDonors": [{"userId": "4"}, null, {"userId": "5"}]})");
    EXPECT_EQ(news.bank.donors.size(), 2u);
    auto& floaters = news.get<model::GenericFloaterModel>();
    for (const char* donor : {"4", "5"}) {
        const auto floater = floaters.getNextFloater();
        ASSERT_TRUE(floater);
        EXPECT_EQ(floater->sender()->userId, donor);
        EXPECT_TRUE(floater->isCaredFor());
        floater->finish();
        floater->finish();
    }
    EXPECT_EQ(news.bank.spins, 2);
    EXPECT_TRUE(news.bank.donors.empty());
}

TEST(DelayedEvents, BringRewardsAndCollections)
{
    News news;
    news.count("viral_requests_loaded");
    auto& player = news.player;
    auto tell = [&](const std::string& events) {
        news.tell(events);
        news.get<model::DelayedEventsModel>().processDelayedEvents(FLAG_ONPURCHASE);
        news.seconds(0.5); // the events are shown one after the other
        return news.takeShown();
    };
    auto reward
        = [](const std::string& record) { return R"({"_type": "PendingRewardNotification", "pendingReward": )" + record + "}"; };

    // Gifts float over the screen, but not too often: further ones go to the inbox.
    auto& floaters = news.get<model::GenericFloaterModel>();
    const std::string gift
        = R"({"_type": "x.SocialGiftPendingReward", "created": 1, "sender": {"userId": "4"}, "gift": {"timestamp": 1}})";
    EXPECT_EQ(tell(reward(gift) + ", " + reward(gift)), Lines{});
    EXPECT_EQ(player.pendingRewards.size(), 1u);
    EXPECT_EQ(news.count("viral_requests_loaded"), 1);
    player.pendingRewards.clear();
    news.seconds(31);
    tell(reward(gift));
    EXPECT_EQ(player.pendingRewards.size(), 0u);
    EXPECT_TRUE(floaters.getNextFloater());

    // These rewards open by themselves, once.
    player.missionData = make<MissionData>();
    player.missionData->activeMissions[12] = make<mission::MissionState>();
    const std::string mission = reward(R"({"_type": "x.MissionPendingReward", "created": 2, "missionId": 12, "specId": 3})");
    EXPECT_EQ(tell(mission + ", " + mission), Lines{"mission"});
    EXPECT_FALSE(player.missionData->activeMissions.has(12));
    EXPECT_EQ(tell(reward(R"({"_type": "x.PlayerSubscriptionPendingReward", "created": 3, "specId": 90, "rewardSpecId": 2})")),
        Lines{"subscription 90 2"});
    EXPECT_EQ(tell(reward(R"({"_type": "x.MysteryBoxPendingReward", "created": 4, "suit": "CLUBS"})")), Lines{"toaster"});
    news.tell(R"({"_type": "PurchaseComplete", "productId": 9})");
    EXPECT_EQ(news.takeShown(), Lines{"subscription 90 0 new"});

    news.count("ObtainedCollectible");
    const char* collectible = R"({"_type": "ObtainedCollectible", "specId": {"specId": 410101}})";
    tell(collectible + std::string(", ") + collectible);
    EXPECT_EQ(news.count("ObtainedCollectible"), 2);
    EXPECT_EQ(player.inventory.count("CollectibleSpec", 410101), 1);

    // The player's own collection is shown with a delay, but not after a logout.
    const char* collection
        = R"({"_type": "ObtainedCollection", "sender": {"userId": "1"}, "specId": {"specId": 4101}, "signedData": "s"})";
    EXPECT_EQ(tell(collection), Lines{});
    news.seconds(3.1);
    EXPECT_EQ(news.takeShown(), Lines{"collection 4101 s"});
    tell(collection);
    news.get<model::LoginModel>().logout();
    news.seconds(4);
    EXPECT_EQ(news.takeShown(), Lines{});
    EXPECT_EQ(player.inventory.count("CompleteCollectionSpec", 4101), 1);
}

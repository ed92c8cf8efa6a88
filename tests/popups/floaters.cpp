#include "app/Features.h"
#include "doors/Celebrations.h"
#include "games/BaseGameModel.h"
#include "games/MasterControlProgram.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericFloater.h"
#include "popups/GenericFloaterModel.h"
#include "popups/GenericToasterModel.h"
#include "popups/OutgoingFloater.h"
#include "records/IGameSpecs.h"
#include "server/LoginModel.h"
#include "sharing/NullViralService.h"
#include "support/game/Shown.h"
#include "ui/controls/ZAZImage.h"

using namespace dataModel;
using Lines = std::vector<std::string>;

namespace {

Lines asked; // requests to the server

struct Claims : service::NullViralService {
    void acceptPendingRewardClaims(const IViralService::Claims& claims) override
    {
        asked.push_back("accept " + numberText(claims.at(0).created.milliseconds));
    }
    void claimTournamentBounty(const dataModel::PendingReward& reward) override
    {
        asked.push_back("bounty " + numberText(reward.created.milliseconds));
    }
    void claimTournamentBountyGiftOffer(uint32_t id) override { asked.push_back("bounty of plea " + std::to_string(id)); }
};

Ref<SocialGiftPendingReward> giftOf(const char* userId, double sentAt)
{
    auto reward = make<SocialGiftPendingReward>();
    auto sender = make<PlayerIdentity>();
    sender->userId = userId;
    reward->sender = sender;
    auto gift = make<social::SocialGift>();
    reward->created = gift->timestamp = {sentAt};
    reward->gift = gift;
    return reward;
}

struct WithClaims : Shown {
    WithClaims()
    {
        features::installFriends(*this);
        features::installSharing(*this);
        injector.bind<service::IViralService, Claims>();
        asked.clear();
    }
};

struct Sky : WithClaims {
    Sky()
    {
        player.showingTutorial = true; // suppresses the help
        show();
    }
    void show()
    {
        container = make<view::GenericFloaterView>();
        get<view::ViewLayerManager>().layerAddChild(view::Layer::FLOATER, container);
        seconds(0.5);
    }
    view::GenericFloater* floater()
    {
        auto* group = container->getLayoutGroup("floaterGroup");
        return group && group->numChildren() ? dynamic_cast<view::GenericFloater*>(group->childAt(0)) : nullptr;
    }
    void touch() { tap(floater()->getControl("floater")); }
    Lines inbox()
    {
        Lines times;
        for (const auto& reward : player.pendingRewards)
            times.push_back(numberText(reward->created.milliseconds));
        return times;
    }
    model::GenericFloaterModel& floaters = get<model::GenericFloaterModel>();
    model::ZAZSlotsPlayerModel& player = get<model::ZAZSlotsPlayerModel>();
    Ref<view::GenericFloaterView> container;
};

}

// The game may go on in the moment between its turn and its coming.
TEST(Floaters, StayAwayWhenTheyAreTooLate)
{
    Sky sky;
    sky.player.showingTutorial = false; // it would stay, and explain itself
    sky.floaters.queueFloater(giftOf("7", 1)->getFloaterData());
    for (int frame = 0; frame < 60 * 60 && !sky.floater(); ++frame)
        sky.frames(1);
    ASSERT_TRUE(sky.floater());
    ASSERT_FALSE(sky.floater()->isLoaded());
    const view::Stage game = sky.get<view::ICelebrations>().take();
    sky.seconds(2);
    EXPECT_FALSE(sky.floater());
    EXPECT_EQ(sky.inbox(), Lines{"1"});
}

// The help of the first one must not lie over a game, neither when it still loads nor later, nor over the help of a screen.
TEST(Floaters, LeaveWithTheirHelpWhenTheGameGoesOn)
{
    for (const auto& [framesLater, isAnotherHelp] : {std::pair{0, false}, {60, false}, {0, true}}) {
        Sky sky;
        sky.player.showingTutorial = false;
        sky.floaters.queueFloater(giftOf("7", 1)->getFloaterData());
        auto* group = sky.container->getLayoutGroup("floaterGroup");
        for (int frame = 0; frame < 60 * 60 && group->numChildren() < 2; ++frame)
            sky.frames(1);
        ASSERT_EQ(group->numChildren(), 2) << "the star and its help";
        sky.frames(framesLater);
        EXPECT_EQ(sky.player.hasSeenHelp("floater"), framesLater > 0);
        sky.player.showingTutorial |= isAnotherHelp;
        const view::Stage game = sky.get<view::ICelebrations>().take();
        sky.seconds(2);
        EXPECT_EQ(group->numChildren(), 0);
        EXPECT_FALSE(sky.player.showingTutorial);
        EXPECT_EQ(sky.player.hasSeenHelp("floater"), framesLater > 0);
        EXPECT_EQ(sky.inbox(), Lines{"1"});
    }
}

TEST(Floaters, DontStayForGoodWhenTheirHelpIsClosed)
{
    Sky sky;
    sky.player.showingTutorial = false;
    sky.floaters.queueFloater(giftOf("7", 1)->getFloaterData());
    auto* group = sky.container->getLayoutGroup("floaterGroup");
    for (int frame = 0; frame < 60 * 60 && group->numChildren() < 2; ++frame)
        sky.frames(1);
    ASSERT_EQ(group->numChildren(), 2) << "the star and its help";
    sky.seconds(1);
    group->childAt(1)->removeFromParent(true);
    sky.seconds(5);
    EXPECT_TRUE(sky.floater()) << "it can still be caught";
    sky.seconds(6);
    EXPECT_FALSE(sky.floater());
    EXPECT_EQ(sky.inbox(), Lines{"1"});
}

TEST(Floaters, DriftByOneAfterTheOther)
{
    Sky sky;
    sky.count("viral_requests_loaded");
    Lines ends;
    auto queue = [&](const char* name, double sentAt, bool isCaredFor) {
        auto floater = giftOf("7", sentAt)->getFloaterData();
        floater->finishSignal.add(sky.scope.bind([&ends, name] { ends.push_back(name); }));
        if (isCaredFor)
            floater->whenFinished([&ends] { ends.push_back("cared for"); });
        sky.floaters.queueFloater(floater);
    };
    queue("first", 1, false);
    queue("second", 2, true);
    sky.seconds(29);
    EXPECT_FALSE(sky.floater()) << "the player has just come";
    sky.seconds(2);
    ASSERT_TRUE(sky.floater());
    EXPECT_EQ(sky.floaters.currentFloater->pendingReward->created.milliseconds, 1);
    sky.seconds(10);
    sky.keepPicture("floater");
    EXPECT_EQ(sky.inbox(), Lines{});
    sky.seconds(7);
    EXPECT_FALSE(sky.floater());
    EXPECT_EQ(sky.inbox(), Lines{"1"});
    EXPECT_EQ(sky.count("viral_requests_loaded"), 1);
    EXPECT_EQ(ends, Lines{"first"});
    sky.player.pendingRewards.clear();

    sky.seconds(26);
    EXPECT_FALSE(sky.floater());
    sky.seconds(22);
    EXPECT_EQ(ends, (Lines{"first", "second", "cared for"}));
    EXPECT_EQ(sky.inbox(), Lines{}) << "whoever cares for a reward keeps it out of there";

    // A gift that stays in the inbox floats again later.
    sky.player.pendingRewards = {giftOf("7", 3)};
    sky.seconds(31);
    ASSERT_TRUE(sky.floater());
    EXPECT_EQ(sky.floaters.currentFloater->pendingReward, sky.player.pendingRewards[0]);
}

TEST(Floaters, OpenWhenTouched)
{
    Sky sky;
    Ref<GenericFloaterData> opened;
    const view::MakeFloaterDialog dialog = [&](const Ref<GenericFloaterData>& data) {
        opened = data;
        return make<display::Container>();
    };
    sky.seconds(30);
    sky.floaters.queueFloaters({giftOf("7", 1)->getFloaterData(), giftOf("8", 2)->getFloaterData()});
    sky.seconds(5);
    const auto* control = sky.floater()->getControl("floater");
    const Point place = control->toStage({control->width() / 2, control->height() / 2});
    sky.touch();
    sky.touch(); // a tap during its flight is ignored
    sky.seconds(0.4);
    const auto* hit = sky.stage().hitTest(place);
    EXPECT_TRUE(hit && hit->isInside(*sky.container)) << "who taps there again means the star, and opens no door";
    sky.keepPicture("floater, caught");
    sky.seconds(1);
    EXPECT_EQ(asked, Lines{"accept 1"}) << "there is no dialog to ask what becomes of it";
    EXPECT_FALSE(sky.floater());

    sky.injector.value(dialog, "FloaterPopupDialogView");
    sky.seconds(31);
    sky.floaters.queueFloater(giftOf("9", 3)->getFloaterData());
    ASSERT_TRUE(sky.floater());
    sky.seconds(4);
    sky.touch();
    sky.seconds(40);
    ASSERT_TRUE(opened);
    EXPECT_EQ(opened->sender()->userId, "8");
    EXPECT_FALSE(sky.floater()) << "the next one waits for the dialog";
    sky.floaters.onFloaterRemoved.dispatch();
    sky.seconds(0.5);
    ASSERT_TRUE(sky.floater());

    // The gift is taken from the inbox just before it would fly there.
    sky.seconds(15);
    sky.floaters.doFakeTouch();
    sky.seconds(2);
    EXPECT_FALSE(sky.floater());
    EXPECT_EQ(sky.inbox(), Lines{});
    EXPECT_EQ(asked.size(), 1u);
}

TEST(Floaters, LeaveWithThePlayer)
{
    Sky sky;
    sky.player.showingTutorial = false;
    bool hasEnded = false;
    auto floater = giftOf("7", 1)->getFloaterData();
    floater->whenFinished([&] { hasEnded = true; });
    sky.seconds(30);
    sky.floaters.queueFloaters({floater, giftOf("8", 2)->getFloaterData()});
    sky.seconds(1);
    const auto dialog = make<display::Container>();
    sky.popups->addPopup(dialog);
    sky.seconds(4);
    EXPECT_FALSE(sky.player.showingTutorial) << "it would lie on the dialog";
    dialog->removeFromParent(true);
    sky.seconds(1);
    EXPECT_TRUE(sky.player.showingTutorial) << "the first one is explained";
    EXPECT_TRUE(sky.player.hasSeenHelp("floater"));
    sky.keepPicture("floater, explained");
    const Point place = sky.floater()->getControl("floater")->toStage({});
    sky.seconds(3);
    ASSERT_TRUE(sky.floater()) << "it waits until it is touched";
    EXPECT_EQ(sky.floater()->getControl("floater")->toStage({}), place) << "the help has a frame around it";
    sky.touch();
    sky.seconds(0.3);
    EXPECT_FALSE(sky.player.showingTutorial);

    auto& toasters = sky.get<model::GenericToasterModel>();
    toasters.queueToaster({.viewLayoutUrl = "directMessageToasterLayout.json"});
    sky.get<model::LoginModel>().logout();
    EXPECT_FALSE(toasters.hasNextToaster()) << "others don't read the player's messages";
    sky.container->removeFromParent(true);
    sky.seconds(32);
    EXPECT_FALSE(hasEnded);
    EXPECT_FALSE(sky.floaters.currentFloater);
    EXPECT_FALSE(sky.floaters.hasNextFloater());
    sky.show();
    sky.floaters.queueFloater(giftOf("9", 3)->getFloaterData());
    sky.seconds(0.5);
    EXPECT_TRUE(sky.floater()) << "the next player has their own";
}

TEST(Floaters, PayBountiesInTournaments)
{
    Sky sky;
    auto& specs = sky.get<model::IGameSpecs>();
    auto machine = make<spec::SlotMachineSpec>();
    machine->id = 4101;
    machine->setPaylines({{0, 0, 0}, {1, 1, 1}, {2, 2, 2}});
    machine->validLineBetsByLevel[1] = {10, 50};
    machine->validLineBetsByLevel[9] = {20, 200};
    specs.addSpec(machine);
    sky.injector.singleton<model::BaseGameModel>("SLOTS");
    auto& bank = sky.get<model::BaseGameModel>("SLOTS");
    auto& mcp = sky.get<model::IMasterControlProgram>();
    mcp.setState("slots_tournament");
    ASSERT_TRUE(mcp.isCurrentStateTournament() && mcp.isCurrentStateSlots());
    sky.player.tournamentChips.set(1000);
    sky.player.showingTutorial = false; // but no help covers the reels
    view::Stage reels = sky.get<view::ICelebrations>().take();

    auto plea = make<GenericFloaterData>();
    auto offer = make<social::GiftOffer>();
    offer->id = 31;
    plea->giftOffer = offer;
    const struct {
        const char* state;
        uint32_t theme;
        Ref<GenericFloaterData> floater;
        double chips;
        Lines asked;
    } cases[] = {
        // No tournament machine, so there is no bounty, but the gift still disappears.
        {"TOURNAMENT_IN_PROGRESS", 4101, giftOf("7", 1)->getFloaterData(), 1600, {"bounty 1"}},
        {"TOURNAMENT_IN_PROGRESS", 4101, plea, 2200, {"bounty of plea 31"}},
        {"TOURNAMENT_IN_PROGRESS", 0, giftOf("7", 2)->getFloaterData(), 2200, {}},
        {"WAITING", 4101, giftOf("7", 3)->getFloaterData(), 2200, {"accept 3"}},
    };
    for (const auto& each : cases) {
        bank.setState(each.state);
        sky.player.currentSlotsTournamentTheme->specId = each.theme;
        asked.clear();
        sky.seconds(31);
        if (const auto& reward = each.floater->pendingReward)
            sky.player.pendingRewards.push_back(reward);
        sky.floaters.queueFloater(each.floater);
        sky.seconds(6);
        reels = sky.get<view::ICelebrations>().take(); // for the next spin
        ASSERT_TRUE(sky.floater());
        sky.touch();
        sky.seconds(0.7);
        if (each.chips == 1600)
            sky.keepPicture("floater, paying");
        sky.seconds(2);
        EXPECT_FALSE(sky.floater());
        EXPECT_EQ(double(sky.player.tournamentChips), each.chips);
        EXPECT_EQ(asked, each.asked);
        EXPECT_EQ(sky.inbox().empty(), !asked.empty()) << "what was taken floats again";
        sky.player.pendingRewards.clear();
    }
    EXPECT_FALSE(sky.player.hasSeenHelp("floater"));
}

TEST(Floaters, OfBlockedPlayersAreTakenAtOnce)
{
    Sky sky;
    auto plea = make<GenericFloaterData>();
    plea->giftOffer = make<social::GiftOffer>();
    sky.floaters.queueFloaters({giftOf("7", 1)->getFloaterData(), giftOf("8", 2)->getFloaterData(), plea,
        giftOf("7", 3)->getFloaterData(), giftOf("8", 4)->getFloaterData()});
    sky.floaters.removeFloatersFromUser("7");
    EXPECT_EQ(asked, (Lines{"accept 3", "accept 1"}));
    sky.floaters.removeFloater(*giftOf("8", 4));
    EXPECT_FALSE(giftOf("8", unset)->equals(*giftOf("8", unset))) << "two gifts of unknown time";
    EXPECT_EQ(sky.floaters.getNextFloater()->sender()->userId, "8");
    EXPECT_EQ(sky.floaters.getNextFloater(), plea);
    EXPECT_FALSE(sky.floaters.getNextFloater());
}

TEST(Floaters, DoNotOfferAgainWhatWasTakenFromTheInbox)
{
    Sky sky;
    auto drip = make<FreeChipDripPendingReward>();
    drip->created = {1};
    sky.floaters.queueFloaters({giftOf("7", 1)->getFloaterData(), drip->getFloaterData()});
    sky.floaters.removeFloater(*drip);
    sky.floaters.queueFloater(drip->getFloaterData()); // its notice has waited for the end of a game
    EXPECT_EQ(sky.floaters.getNextFloater()->sender()->userId, "7");
    EXPECT_FALSE(sky.floaters.getNextFloater());
}

TEST(Floaters, CarryAwayWhatThePlayerSends)
{
    for (const char* gift : {"Common/ChipsIconSimplified", "Shop/BuyPageCoins_02", "GiftDialog-assets/MailEnvelope"}) {
        Sky sky;
        auto star = make<view::OutgoingFloater>(gift);
        sky.get<view::ViewLayerManager>().layerAddChild(view::Layer::FLOATER, star);
        sky.seconds(1.4);
        sky.keepPicture("floater, sent");
        EXPECT_EQ(star->alpha(), 1);
        EXPECT_EQ(star->getZAZImage("giftPic")->texture(), star->layout().getTexture(gift)) << gift;
        sky.seconds(1);
        EXPECT_TRUE(star->isDisposed());
    }
}

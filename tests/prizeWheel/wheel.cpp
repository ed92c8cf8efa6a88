#include "data/Json.h"
#include "device/LifeCycle.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "friends/AmongFriends.h"
#include "games/MasterControlProgram.h"
#include "inbox/InboxLooks.h"
#include "kit/ListSource.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "prizeWheel/PrizeWheel.h"
#include "support/game/Application.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"

using util::PrizeWheel;

namespace {

struct InLobby : Application {
    InLobby()
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(4);
    }
};

view::BaseView& part(view::BaseView* dialog, const char* name)
{
    return *dialog->getControl<view::BaseView>(name);
}
void pressIn(view::BaseView& part, const char* button)
{
    part.getButton(button)->dispatch(display::EventType::Triggered);
}

}

TEST(PrizeWheel, ReadsTheWedgeUnderItsPointer)
{
    for (int wedge = 0; wedge < PrizeWheel::numWedges; ++wedge) {
        const double rest = PrizeWheel::restOf(wedge);
        EXPECT_EQ(PrizeWheel::wedgeAt(rest), wedge);
        EXPECT_EQ(PrizeWheel::wedgeAt(rest + 0.4 * PrizeWheel::wedge), wedge);
        EXPECT_EQ(PrizeWheel::wedgeAt(-wedge * PrizeWheel::wedge), wedge) << "as when it winds up";
    }
}

TEST(PrizeWheel, AddsUp)
{
    TestKernel kernel; // records need its time
    const auto reward = make<dataModel::PrizeWheelPendingReward>();
    reward->wedgeValues = {500, 1000.9};
    reward->wedgeIndex = 1;
    reward->activeFriendsPrize = 250;
    EXPECT_EQ((PrizeWheel{*reward, 2, 1.5}.total()), 3250);
    reward->wedgeIndex = 7;
    EXPECT_EQ((PrizeWheel{*reward, 2, 1.5}.total()), 250) << "there is no such wedge";
    const std::vector<double> days = {1, 1.5, 2};
    for (const auto& [day, multiplier] : {std::pair{-1, 1.}, {1, 1.5}, {9, 2.}})
        EXPECT_EQ(PrizeWheel::dayMultiplierOf(days, day), multiplier);
    EXPECT_EQ(PrizeWheel::dayMultiplierOf({}, 3), 1);
}

// The player waits for the end, stops the wheel, or the dialog closes while it turns: the prize is the same.
TEST(PrizeWheel, PaysOnceHoweverItEnds)
{
    enum Ending { Waits, Stops, Loses };
    for (Ending ending : {Waits, Stops, Loses}) {
        InLobby game;
        auto& popups = game.get<view::PopupManager>();
        auto& player = game.get<model::ZAZSlotsPlayerModel>();
        auto& guest = *game.casino().guest(player.playerId);
        if (ending == Waits)
            guest.club.add(15'000, packedShelf()); // the sixth tier pays six times as much
        game.signal("DailyPrizeWheelRequestCommandSignal").dispatch();
        auto dialog = [&] { return popups.find("DailySpinView"); };
        ASSERT_TRUE(game.waitFor([&] { return dialog() && dialog()->isLoaded(); }, 10));
        game.seconds(1.5);
        if (ending == Waits) {
            game.keepPicture("wheel-1");
            auto& wheel = part(dialog(), "prizeWheel");
            EXPECT_EQ(wheel.getLocLabelFromGroup("vipMultiplier", 5)->plainText(), "x 6");
            EXPECT_NEAR(std::cos(wheel.getControl("vipWedges")->rotation() + 5 * std::numbers::pi / 4), 1, 1e-6)
                << "it lies on top";
        }
        const double before = player.chips, prize = house::prizeOf(guest.inbox.rewards.at(0), packedShelf());
        EXPECT_GT(prize, 0);
        const auto spin = [&] { pressIn(part(dialog(), "prizeWheel"), "spinButton"); };
        spin();
        game.seconds(2);
        if (ending == Waits) {
            game.keepPicture("wheel-2");
            game.seconds(5);
            game.keepPicture("wheel-2b");
            game.seconds(3.5);
            game.keepPicture("wheel-3");
        } else if (ending == Stops) {
            spin();
            game.seconds(0.5);
            spin();
            game.seconds(2);
        } else
            popups.clearAllPopups(true);
        if (dialog())
            pressIn(part(dialog(), "totalDisplay"), "continueButton");
        game.seconds(5);
        EXPECT_FALSE(dialog()) << ending;
        EXPECT_EQ(guest.chips, before + prize) << ending;
        EXPECT_EQ(player.chips, guest.chips) << ending;
        EXPECT_TRUE(guest.inbox.rewards.empty()) << ending;
        EXPECT_FALSE(player.spinningPrizeWheel);
    }
}

// Where the message of the day leads to a machine, the wheel behind it is dropped. The next lobby offers it again.
TEST(PrizeWheel, IsNotLostBehindAnotherDialog)
{
    InLobby game;
    auto& popups = game.get<view::PopupManager>();
    popups.clearAllPopups(true);
    game.signal("DisplayInboxViewSignal").dispatch();
    ASSERT_TRUE(game.waitFor([&] { return popups.find("InboxDialogView"); }));
    for (int lobby = 0; lobby < 2; ++lobby) {
        game.signal("DailyPrizeWheelRequestCommandSignal").dispatch();
        ASSERT_TRUE(game.waitFor([&] { return popups.isOpen("DailySpinView"); }));
        EXPECT_FALSE(popups.find("DailySpinView"));
    }
    EXPECT_EQ(game.asked("common/vipPrizeWheel"), 1) << "it still waits";
    game.signal("ShowLoadingViewSignal").dispatch();
    game.seconds(1);
    EXPECT_FALSE(popups.isOpen("DailySpinView"));
    EXPECT_FALSE(game.get<model::ZAZSlotsPlayerModel>().spinningPrizeWheel);
}

// On a slow line its answer comes when the player has sat down already.
TEST(PrizeWheel, NeverComesOverAGame)
{
    InLobby game;
    game.casino().plan().mishap({.path = "common/vipPrizeWheel", .kind = house::Mishap::Slow, .seconds = 10});
    game.signal("DailyPrizeWheelRequestCommandSignal").dispatch();
    game.seconds(1);
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.seconds(12);
    EXPECT_FALSE(game.get<view::PopupManager>().isOpen("DailySpinView"));
}

// A new day brings the wheel, points of the club and the rest also to players who never close the game, once they pause.
TEST(PrizeWheel, ComesToAGameThatStaysOpen)
{
    InLobby game;
    house::Guest& guest = *game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId);
    const auto isGreeted = [&] {
        return std::ranges::any_of(
            guest.inbox.rewards, [](const Value& reward) { return reward["earningType"] == Value("dayOfPlay"); });
    };
    game.signal("DailyPrizeWheelRequestCommandSignal").dispatch();
    auto* wheel = game.openedDialog("DailySpinView");
    ASSERT_TRUE(wheel);
    pressIn(*wheel, "closeButton"); // today's wheel is declined
    game.seconds(1);
    EXPECT_TRUE(game.get<model::ZAZSlotsPlayerModel>().spinningPrizeWheel);
    constexpr double day = 86400; // seconds
    house::takeFreeChips(guest, packedShelf(), game.casino().now(), true); // the game asks for more each minute while these wait
    game.step(2 * day - 120);
    guest.lastAct = game.casino().now();
    game.seconds(500);
    EXPECT_FALSE(isGreeted()) << "the player still plays";
    game.seconds(180);
    EXPECT_TRUE(isGreeted());
    EXPECT_TRUE(game.get<view::PopupManager>().find("DailySpinView"));
    EXPECT_EQ(game.takeAlerts(), std::vector<std::string>());
}

// Whoever stays at a machine overnight is logged in again there, and comes back to a map that was left the day before.
TEST(PrizeWheel, ComesAfterANightAtAMachine)
{
    InLobby game;
    auto& states = game.get<model::IMasterControlProgram>();
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    states.setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.seconds(10);
    auto& life = game.get<device::LifeCycle>();
    life.deactivate();
    game.step(2 * 86400);
    life.activate();
    game.seconds(5);
    ASSERT_EQ(states.currentState(), model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    states.executeAction(model::MasterControlProgram::ACTION_BACK);
    EXPECT_TRUE(game.openedDialog("DailySpinView"));
}

// The wheel of a new level waits in the inbox. It pays the amount that it showed there, even if the player's tier has risen.
TEST(PrizeWheel, WaitsForWhoHasRisen)
{
    InLobby game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto& guest = *game.casino().guest(player.playerId);
    house::turnWheel(guest, packedShelf(), game.casino().now(), true);
    const Value wheelWon = guest.inbox.rewards.back();
    guest.give(Value::map({{"_type", "com.vuviruzuvoruz.common.AdminPendingReward"}, {"title", "Ahoy"}}), game.casino().now());
    const double prize = house::prizeOf(wheelWon, packedShelf()), before = guest.chips;
    guest.club.add(15'000, packedShelf());
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    auto& popups = game.get<view::PopupManager>();
    popups.clearAllPopups(true);
    player.spinningPrizeWheel = true; // the daily wheel was declined
    game.signal("DisplayInboxViewSignal").dispatch();
    auto* inbox = game.openedDialog("InboxDialogView");
    ASSERT_TRUE(inbox);
    game.keepPicture("wheel-4-post");
    auto& rows = *inbox->getList("list");
    int place = 0;
    while (place < rows.dataProvider()->length()
        && !dynamic_cast<const dataModel::PrizeWheelPendingReward*>(
            rows.dataProvider()->at(place).as<const dataModel::InboxDialogItemData>()->reward.get()))
        ++place;
    auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(rows.rowFor(place));
    ASSERT_TRUE(row);
    row->getButton("acceptAndSendButton")->dispatch(display::EventType::Triggered);
    auto* wheel = game.openedDialog("DailySpinView");
    ASSERT_TRUE(wheel);
    pressIn(part(wheel, "prizeWheel"), "spinButton");
    game.seconds(12);
    game.keepPicture("wheel-5-level");
    EXPECT_EQ(
        part(wheel, "totalDisplay").getLocLabel("totalDisplayTotal")->plainText(), util::LocUtil::numberWithGrouping(prize));
    pressIn(part(wheel, "totalDisplay"), "continueButton");
    game.seconds(4);
    ASSERT_EQ(popups.find("InboxDialogView"), inbox) << "where the player came from";
    for (int i = 0; i < rows.dataProvider()->length(); ++i)
        EXPECT_FALSE(dynamic_cast<const dataModel::PrizeWheelPendingReward*>(
            rows.dataProvider()->at(i).as<const dataModel::InboxDialogItemData>()->reward.get()))
            << "it was turned";
    EXPECT_EQ(guest.chips, before + prize);
    EXPECT_EQ(player.chips, guest.chips);
    EXPECT_TRUE(player.spinningPrizeWheel) << "the other wheel isn't offered again";
}

// A player with friends can post the prize, and give something to friends.
TEST(PrizeWheel, IsShared)
{
    AmongFriends game;
    game.signal("DailyPrizeWheelRequestCommandSignal").dispatch();
    auto* wheel = game.openedDialog("DailySpinView");
    ASSERT_TRUE(wheel);
    game.keepPicture("shared-1");
    game.press(part(wheel, "prizeWheel"), "spinButton");
    game.seconds(5);
    game.keepPicture("shared-2");
    game.press(part(wheel, "prizeWheel"), "spinButton");
    part(wheel, "totalDisplay").getTextInput("messageTextInput")->setText("The lantern was with me!");
    game.seconds(1);
    game.keepPicture("shared-3");
    game.answer("social.login", "success");
    game.press(part(wheel, "totalDisplay"), "shareOnFacebook");
    auto* offer = game.openedDialog("GiftOfferDialogView");
    ASSERT_TRUE(offer);
    game.keepPicture("shared-4");
    EXPECT_TRUE(std::ranges::any_of(game.casino().visits(), [](auto& visit) { return visit.path == "common/ogSent"; }));
    game.press(*offer, "shareButton");
    game.seconds(2);
    EXPECT_EQ(game.guest().gifts.sent.size(), 4u);
}

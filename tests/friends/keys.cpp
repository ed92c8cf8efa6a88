#include "AmongFriends.h"
#include "doors/Accounts.h"
#include "doors/Sharing.h"
#include "quests/QuestDialogs.h"
#include "quests/QuestModel.h"
#include "records/IGameSpecs.h"
#include "records/Quest.h"
#include "records/ViralData.h"

// Friends send the three missing keys of a chest, and it opens.
TEST(Keys, ComeFromFriendsWhoAreAsked)
{
    AmongFriends game;
    house::Guest& guest = *game.casino().guest(game.player().playerId);
    auto refresh = [&] {
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(6);
    };
    auto state = [&] { return guest.quests.begun.contains(21) ? guest.quests.begun[21]["state"].toText() : ""; };
    guest.quests.areOn = true;
    refresh();
    refresh();
    guest.counters["spins"] += 10;
    for (int i = 0; i < 6 && state() != "UNLOCKED"; ++i) {
        guest.counters["winnings"] += 5000;
        refresh();
    }
    ASSERT_EQ(state(), "UNLOCKED");
    game.popups().clearAllPopups(true);

    const auto box = game.get<model::IGameSpecs>().getSpec<dataModel::spec::MysteryBoxQuest>(21);
    ASSERT_TRUE(box);
    game.popups().open<view::MakeQuestView>("MysteryBoxQuestDialogView", {}, *box);
    auto* keys = game.openedDialog("MysteryBoxQuestDialogView");
    ASSERT_TRUE(keys);
    game.press(*keys, "askFriendsButton");
    game.press(*game.openedDialog("MFSDialogView"), "closeButton");
    EXPECT_TRUE(keys->getButton("askFriendsButton")->isEnabled()) << "there is still time to ask";
    game.press(*keys, "askFriendsButton");
    auto* dialog = game.openedDialog("MFSDialogView");
    ASSERT_TRUE(dialog);
    EXPECT_EQ(game.text(*dialog, "dialogTitleBitmap"), "Get keys");
    EXPECT_EQ(dialog->getList("friendList")->dataProvider()->length(), 5) << "who was here last";
    game.keepPicture("selector keys");
    game.press(*dialog, "sendButton");
    EXPECT_FALSE(game.popups().isOpen("MysteryBoxQuestDialogView"));

    auto& viral = game.get<service::IViralService>();
    EXPECT_TRUE(game.waitFor(
        [&] { return std::ranges::count(viral.requests(), "sendKey", [](auto& each) { return each->type; }) == 5; }, 250));
    game.popups().clearAllPopups(true);
    game.popups().open("InboxDialogView");
    game.openedDialog("InboxDialogView");
    game.keepPicture("keys in the inbox");
    viral.acceptRequests(viral.requests());
    refresh();
    EXPECT_EQ(state(), "ACHIEVED");
}

#include "doors/Friends.h"
#include "friends/AmongFriends.h"
#include "kit/TextInput.h"
#include "ui/controls/ZAZList.h"

// Two friends get a gift, and are asked for chips. Friends who have got theirs are no longer listed or found.
TEST(FriendGifts, GoToWhomThePlayerTicks)
{
    AmongFriends game;
    game.person("700103").setFullName("Žofie Wren");
    auto data = make<dataModel::SendAndReceiveContainerData>();
    data->friends = game.get<model::IMFSModel>().appFriends();
    game.popups().open<view::MakeSendAndReceiveView>("SendAndReceiveContainerView", {.queueable = false}, *data);
    auto* dialog = game.openedDialog("SendAndReceiveContainerView");
    ASSERT_TRUE(dialog);
    auto* list = dialog->getControl<ui::controls::ZAZList>("friendList");
    game.keepPicture("friends-1-all");
    EXPECT_EQ(list->dataProvider()->length(), 8);
    EXPECT_EQ(list->selectedIndices().size(), 8u);

    auto* search = dialog->getTextInput("searchBoxTextInput");
    search->dispatch(display::EventType::FocusIn);
    EXPECT_FALSE(dialog->getButton("sendButton")->isEnabled()) << "who looks for one friend doesn't mean all";
    const auto findWren = [&] {
        search->setText("žofie WREN");
        game.seconds(0.3);
        ASSERT_EQ(list->dataProvider()->length(), 1);
        list->setSelectedIndex(0);
    };
    findWren();
    search->setText("nobody is called so");
    game.seconds(0.3);
    EXPECT_TRUE(dialog->getButton("sendButton")->isEnabled()) << "Wren is still meant";
    for (int press = 0; press < 2; ++press)
        game.press(*dialog, "selectAllToggleButton");
    EXPECT_FALSE(dialog->getButton("sendButton")->isEnabled()) << "nobody is nobody";
    findWren();
    search->setText("");
    game.seconds(0.3);
    EXPECT_EQ(list->selectedIndices().size(), 1u) << "found, and still ticked";
    auto two = list->selectedIndices();
    two.push_back(two[0] == 0 ? 1 : 0);
    list->setSelectedIndices(two);
    game.seconds(0.3);
    game.keepPicture("friends-2-two");
    game.press(*dialog, "sendButton");
    game.seconds(3);
    game.keepPicture("friends-3-sent");
    EXPECT_EQ(list->dataProvider()->length(), 6);
    EXPECT_TRUE(list->selectedIndices().empty()) << "the others aren't meant";
    auto& sent = game.guest().friends.requestsSent;
    ASSERT_EQ(sent.size(), 2u);
    for (const auto& [friendId, kinds] : sent)
        EXPECT_TRUE(kinds.contains(2) && kinds.contains(21)) << "chips and a drink for " << friendId;

    game.press(*dialog, "closeButton");
    game.popups().open<view::MakeSendAndReceiveView>("SendAndReceiveContainerView", {.queueable = false}, *data);
    dialog = game.openedDialog("SendAndReceiveContainerView");
    list = dialog->getControl<ui::controls::ZAZList>("friendList");
    dialog->getTextInput("searchBoxTextInput")->setText("wren");
    game.seconds(0.3);
    EXPECT_EQ(list->dataProvider()->length(), 0) << "Wren has got the gifts for today";
    dialog->getTextInput("searchBoxTextInput")->setText("");

    game.press(*dialog, "receiveInactiveTab");
    game.keepPicture("friends-4-ask");
    EXPECT_EQ(list->dataProvider()->length(), 8);
    game.press(*dialog, "selectAllToggleButton");
    game.press(*dialog, "sendButton");
    game.seconds(3);
    game.keepPicture("friends-5-nobody");
    EXPECT_EQ(sent.size(), 8u);
    game.press(*dialog, "closeButton");

    game.popups().open("SendGiftDialogView", {.queueable = false});
    dialog = game.openedDialog("SendGiftDialogView");
    ASSERT_TRUE(dialog);
    game.keepPicture("friends-6-round");
    game.press(*dialog, "sendButton");
    game.seconds(5);
    EXPECT_FALSE(game.popups().find("SendGiftDialogView"));
}

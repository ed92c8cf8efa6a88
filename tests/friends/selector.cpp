#include "AmongFriends.h"
#include "doors/Friends.h"
#include "doors/Sharing.h"
#include "kit/TextInput.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"

using namespace dataModel;

namespace {

struct Selector : AmongFriends {
    view::BaseView* choose(int32_t kind, int32_t invitation = 0)
    {
        auto request = make<MFSRequestData>();
        request->requestSpecId = kind;
        request->inviteSpecId = invitation;
        const auto spec = get<model::IGameSpecs>().getSpec<spec::ViralRequestSpec>(kind);
        get<signals::DisplayMFSPopupSignal>().dispatch(*request, get<model::IMFSModel>().getFriendListForRequest(*spec));
        return dialog("MFSDialogView");
    }
    void tapRow(view::BaseView& dialog, int place)
    {
        dialog.getList("friendList")->rowFor(place)->setSelected(true);
        seconds(0.1);
    }
};

}

TEST(FriendSelector, SendsAGiftToWhomThePlayerChooses)
{
    Selector game;
    auto* dialog = game.choose(util::ViralUtil::CHIP_GIFT_REQUEST_ID);
    ASSERT_TRUE(dialog);
    game.keepPicture("selector chips");
    EXPECT_EQ(game.text(*dialog, "dialogTitleBitmap"), "SEND CHIPS");
    EXPECT_EQ(game.shown(*dialog), "Mateo+ Ines+ Jonas+ Marlow+ Priya+ Saoirse+ Hanna+ Tobias+ ") << "by their last names";

    // All of them, nobody, and then two by their names.
    game.press(*dialog, "selectAllToggleButton");
    EXPECT_FALSE(dialog->getButton("sendButton")->isEnabled());
    auto* search = dialog->getTextInput("searchBoxTextInput");
    search->setFocus();
    game.frames(2);
    EXPECT_TRUE(game.player().enteringChatText);
    search->setText("WREN");
    game.seconds(0.5);
    EXPECT_EQ(game.shown(*dialog), "Tobias ");
    game.keepPicture("selector search");
    game.tapRow(*dialog, 0);
    search->setText("");
    game.seconds(0.5);
    EXPECT_EQ(game.shown(*dialog), "Mateo Ines Jonas Marlow Priya Saoirse Hanna Tobias+ ") << "the choice outlives the search";
    game.tapRow(*dialog, 3);
    game.tapRow(*dialog, 4);
    game.tapRow(*dialog, 4);
    EXPECT_EQ(game.text(*dialog, "numSelectedLabel"), "2 friends are chosen");
    game.keepPicture("selector two");
    game.press(*dialog, "sendButton");
    EXPECT_FALSE(game.popups().isOpen("MFSDialogView"));
    EXPECT_FALSE(game.player().enteringChatText);
    game.seconds(2);
    game.keepPicture("selector sent");
    EXPECT_EQ(game.guest().requestsSent.size(), 2u);

    // They have had theirs for today.
    dialog = game.choose(util::ViralUtil::CHIP_GIFT_REQUEST_ID);
    EXPECT_EQ(game.shown(*dialog), "Mateo+ Ines+ Jonas+ Priya+ Saoirse+ Hanna+ ");
    game.press(*dialog, "closeButton");

    // Tobias and Marlow thank for it. The inbox has their letters.
    auto& requests = game.get<service::IViralService>().requests();
    const size_t before = requests.size();
    EXPECT_TRUE(game.waitFor([&] { return requests.size() == before + 2; }, 200));
    const double chips = game.player().getCurrencyAmount("CHIPS");
    game.popups().open("InboxDialogView");
    ASSERT_TRUE(game.dialog("InboxDialogView"));
    game.keepPicture("thanks in the inbox");
    game.get<service::IViralService>().acceptRequests({requests.back()});
    game.seconds(1);
    EXPECT_EQ(game.player().getCurrencyAmount("CHIPS"), chips + 550);
}

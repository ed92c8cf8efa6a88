#include "AmongFriends.h"
#include "device/Input.h"
#include "doors/Accounts.h"
#include "doors/Friends.h"
#include "doors/Sharing.h"
#include "kit/TextInput.h"
#include "profiles/ProfileContainerView.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "view/ViewLayerManager.h"

using namespace dataModel;

namespace {

struct Selector : AmongFriends {
    using AmongFriends::AmongFriends;
    view::BaseView* choose(int32_t kind, int32_t invitation = 0)
    {
        auto request = make<MFSRequestData>();
        request->requestSpecId = kind;
        request->inviteSpecId = invitation;
        const auto spec = get<model::IGameSpecs>().getSpec<spec::ViralRequestSpec>(kind);
        get<signals::DisplayMFSPopupSignal>().dispatch(*request, get<model::IMFSModel>().getFriendListForRequest(*spec));
        return openedDialog("MFSDialogView");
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
    EXPECT_EQ(game.text(*dialog, "dialogTitleBitmap"), "Send chips");
    EXPECT_EQ(game.text(*dialog, "subtitleLabel"), "550 chips for each friend. It costs you nothing.");
    EXPECT_EQ(game.shown(*dialog), "Mateo+ Ines+ Jonas+ Marlow+ Priya+ Saoirse+ Hanna+ Tobias+ ") << "by their last names";

    // Selects all, none, and then two by their names.
    game.hand.key('A', {.ctrl = true});
    EXPECT_FALSE(dialog->getButton("sendButton")->isEnabled());
    game.hand.key('G', {.ctrl = true});
    EXPECT_TRUE(dialog->getButton("sendButton")->isEnabled());
    game.hand.key('A', {.ctrl = true});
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
    EXPECT_EQ(game.guest().friends.requestsSent.size(), 2u);

    // These two have already got a gift today.
    dialog = game.choose(util::ViralUtil::CHIP_GIFT_REQUEST_ID);
    EXPECT_EQ(game.shown(*dialog), "Mateo+ Ines+ Jonas+ Priya+ Saoirse+ Hanna+ ");
    game.press(*dialog, "closeButton");

    // Tobias and Marlow send their thanks to the inbox.
    auto& requests = game.get<service::IViralService>().requests();
    const size_t before = requests.size();
    EXPECT_TRUE(game.waitFor([&] { return requests.size() == before + 2; }, 200));
    const double chips = game.player().getCurrencyAmount("CHIPS");
    game.popups().open("InboxDialogView");
    ASSERT_TRUE(game.openedDialog("InboxDialogView"));
    game.keepPicture("thanks in the inbox");
    game.get<service::IViralService>().acceptRequests({requests.back()});
    game.seconds(1);
    EXPECT_EQ(game.player().getCurrencyAmount("CHIPS"), chips + 550);
}

// Names that look like markup or references to texts, or are longer than a row.
TEST(FriendSelector, ShowsNamesAsTheyAre)
{
    Selector game(device::Screen{1136, 640, 326}); // a phone
    const char* names[] = {"<b>{UI.ok}</b>", "@(item.status)", "Ειρήνη-Ἀλεξάνδρα von und zu Wolkenkuckucksheim am Oberen Strande",
        "مرحبا بكم في الساحل", "{0,choice,0#a|1#b}", "\xF0\x9F\xA6\xA6\xF0\x9F\xA6\xA6", "line\nbreak"};
    int id = 700101;
    for (const char* name : names) {
        auto& person = game.person(std::to_string(id++).c_str());
        person.setFirstName(name);
        person.setFullName(std::string(name) + " " + person.lastName);
    }
    game.popups().open("GenericView");
    auto* all = game.openedDialog("GenericView");
    ASSERT_TRUE(all);
    game.keepPicture("friends with names");
    game.press(*all, "giftButton");
    auto* dialog = game.openedDialog("MFSDialogView");
    ASSERT_TRUE(dialog);
    game.keepPicture("selector with names");
    dialog->getTextInput("searchBoxTextInput")->setText("{ui.OK}");
    game.seconds(0.3);
    EXPECT_EQ(game.shown(*dialog), "<b>{UI.ok}</b>+ ");
    game.person("700108").setFullName("İpek Storm");
    dialog->getTextInput("searchBoxTextInput")->setText("ipek");
    game.seconds(0.3);
    EXPECT_EQ(game.shown(*dialog), "Hanna+ ");
    game.press(*dialog, "closeButton");

    // Friends who don't play yet come from the network, without duplicates. One accepts the invitation.
    game.press(*all, "inviteButton");
    dialog = game.openedDialog("MFSDialogView");
    ASSERT_TRUE(dialog);
    EXPECT_EQ(game.text(*dialog, "dialogTitleBitmap"), "Invite friends");
    EXPECT_EQ(game.shown(*dialog), "Noor+ Mira+ Casper+ Aurel+ ");
    game.keepPicture("selector invites");
    game.press(*dialog, "sendButton");
    EXPECT_TRUE(game.waitFor([&] { return game.guest().friends.aboard.size() == 4; }, 200));
    game.get<service::IFriendService>().getFriends();
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    EXPECT_TRUE(game.waitFor([&] { return game.player().pendingRewardCount() == 8; }, 10)) << "chips and club points for each";
    EXPECT_NE(game.person("700109").status, PlayerSummary::INVITE);

    // This friend now has a profile.
    game.popups().clearAllPopups(true);
    game.popups().open("GenericView");
    all = game.openedDialog("GenericView");
    ASSERT_TRUE(all);
    int newcomer = 0;
    while (all->getList("friendList")->dataProvider()->at(newcomer).as<const PlayerSummary>()->networkUserId != "700109")
        ++newcomer;
    game.tapRow(*all, newcomer);
    display::Container& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    auto isProfile
        = [&] { return dynamic_cast<view::ProfileContainerView*>(popups.childAt(popups.numChildren() - 1)) != nullptr; };
    EXPECT_TRUE(game.waitFor(isProfile, 10));
    game.seconds(1);
    game.keepPicture("profile of a friend");
}

// People of the network are simulated until somebody plays as them.
TEST(FriendSelector, KnowsWhoReallyPlays)
{
    Selector game;
    house::Guest& hanna = game.casino().open({}, "FACEBOOK"); // a player on another device
    hanna.networkId = "700108";
    hanna.xp = 250;
    hanna.lastHeard = game.casino().now();
    game.casino().guest(game.player().playerId)->friends.aboard.insert("700109");
    game.get<service::IFriendService>().getFriends();
    game.seconds(1);
    EXPECT_EQ(game.person("700108").userId, hanna.id);
    EXPECT_EQ(game.person("700108").status, PlayerSummary::ONLINE);
    EXPECT_EQ(game.person("700108").level, uint32_t(hanna.level()));

    model::IMFSModel::Friends ofNetwork;
    for (const char* id : {"700109", "700110"}) {
        ofNetwork.push_back(make<PlayerSummary>());
        ofNetwork.back()->networkUserId = id;
    }
    ASSERT_EQ(game.get<model::IMFSModel>().invitable(ofNetwork).size(), 1u) << "who has come aboard isn't invited again";
}

// Chips that the player has bought to share with friends.
TEST(FriendSelector, SharesWhatWasBought)
{
    Selector game;
    house::Guest& hanna = game.casino().open({}, "FACEBOOK"); // a player on another device
    hanna.networkId = "700108";
    game.player().chipsForFriends = 5;
    auto* dialog = game.choose(util::ViralUtil::FREE_CHIPS_FOR_BUY_REQUEST_ID);
    ASSERT_TRUE(dialog);
    EXPECT_EQ(game.text(*dialog, "subtitleLabel"), "You have 5 chips to share.");
    EXPECT_EQ(game.text(*dialog, "bodyTextLabel"), "5 chips are not enough for so many friends.");
    EXPECT_FALSE(dialog->getButton("sendButton")->isEnabled());
    for (int row : {0, 1, 2})
        game.tapRow(*dialog, row);
    EXPECT_EQ(game.text(*dialog, "bodyTextLabel"), "One chip for each friend");
    EXPECT_TRUE(dialog->getButton("sendButton")->isEnabled());
    game.keepPicture("selector shares");
    game.press(*dialog, "sendButton");
    EXPECT_EQ(game.player().chipsForFriends, 0);
    ASSERT_EQ(hanna.friends.letters.size(), 1u);
    EXPECT_EQ(hanna.friends.letters[0]["from"], Value("700100"));
}

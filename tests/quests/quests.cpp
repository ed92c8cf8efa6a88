#include "data/Json.h"
#include "doors/Accounts.h"
#include "doors/Collections.h"
#include "hud/HUD.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "popups/GenericToaster.h"
#include "popups/MessagePopupDialogView.h"
#include "quests/QuestDialogs.h"
#include "quests/QuestModel.h"
#include "quests/QuestNews.h"
#include "records/IGameSpecs.h"
#include "records/PlayerEvents.h"
#include "records/PublishFeedData.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

using dataModel::event::playerEvents::QuestUpdate;

namespace {

struct QuestTest : testing::Test {
    Application game;
    void SetUp() override
    {
        game.open();
        game.seconds(2);
        logIn(game);
        game.seconds(4);
        guest().quests.areOn = true;
        refresh();
        refresh();
    }
    house::Guest& guest() { return *game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId); }
    void refresh() // requests an answer with events
    {
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(1.5);
    }
    model::QuestModel& quests() { return game.get<model::QuestModel>(); }
    view::PopupManager& popups() { return game.get<view::PopupManager>(); }
    Ref<QuestUpdate> update(const char* json)
    {
        return game.get<service::ServiceHub>().serializer.fromObject<QuestUpdate>(json::read(json));
    }
    std::string stateOf(const char* id)
    {
        const auto* state = quests().getQuestState(id);
        return state ? state->state : "none";
    }
    void press(view::BaseView& dialog, const char* button)
    {
        dialog.getButton(button)->dispatch(display::EventType::Triggered);
        game.seconds(1);
    }
};

}

TEST_F(QuestTest, MovesOnAsTheServerSays)
{
    auto send = [&](const char* json) { quests().updateQuest(*update(json)); };
    EXPECT_EQ(stateOf("1"), "UNLOCKED") << "the server has said so";
    send(
        R"({"id": "1", "type": "PROGRESS", "state": {"task": {"_type": "CounterConditionState", "target": 10, "initial": 4, "value": 7}, "new": {"_type": "ConditionState"}}})");
    const auto& conditions = quests().getQuestState("1")->conditionStates;
    ASSERT_TRUE(conditions.has("task"));
    EXPECT_EQ((*conditions.find("task"))->conditionStateType(), "CounterConditionState");
    EXPECT_EQ((*conditions.find("task"))->currentValue(), 3u);
    EXPECT_EQ((*conditions.find("task"))->targetValue(), 6u);
    EXPECT_FALSE(conditions.has("new"));
    send(R"({"id": "1", "type": "PROGRESS", "state": {}})");
    EXPECT_TRUE(*conditions.find("task")) << "what an update leaves out has not changed";

    send(R"({"id": "1", "type": "LOCKED", "state": {}})");
    EXPECT_EQ(stateOf("1"), "LOCKED");
    send(R"({"id": "1", "type": "ACHIEVED", "state": {}})");
    EXPECT_EQ(stateOf("1"), "LOCKED") << "it has not begun";
    send(R"({"id": "1", "type": "UNLOCKED", "questState": {"state": "UNLOCKED"}})");
    send(R"({"id": "1", "type": "ACHIEVED", "state": {}, "rewards": {"chips": 1000}})");
    EXPECT_EQ(stateOf("1"), "ACHIEVED");
    send(R"({"id": "1", "type": "UNLOCKED", "questState": {"state": "UNLOCKED"}})");
    EXPECT_EQ(stateOf("1"), "ACHIEVED") << "it comes only once";
    send(R"({"id": "999", "type": "UNLOCKED", "questState": {"state": "UNLOCKED"}})");
    EXPECT_EQ(stateOf("999"), "none") << "nobody knows it";

    const auto begun = game.injector.make<model::QuestModel>();
    for (const char* record : {"null", R"({"1": {"state": "ACHIEVED"}})", R"({"1": {"state": "LOCKED"}})"})
        begun->setFirstQuests(json::read(record));
    ASSERT_TRUE(begun->getQuestState("1")) << "the first record said nothing of quests";
    EXPECT_EQ(begun->getQuestState("1")->state, "ACHIEVED");
}

TEST_F(QuestTest, NamesTheSameFriendEachTime)
{
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto quest = make<dataModel::spec::Quest>();
    quest->id = 7;
    player.setFriends({});
    EXPECT_FALSE(quests().getRandomFriend(*quest));
    model::PlayerModel::Friends friends;
    for (const char* name : {"bob", "Alice", "Zoe"}) {
        auto one = make<dataModel::PlayerSummary>();
        one->setFirstName(name);
        one->userId = name;
        friends.push_back(one);
    }
    player.setFriends(friends);
    const auto first = quests().getRandomFriend(*quest);
    std::ranges::reverse(friends);
    player.setFriends(friends);
    EXPECT_EQ(quests().getRandomFriend(*quest)->firstName(), first->firstName());
}

// After ten spins the reward is in the inbox.
TEST_F(QuestTest, SpeaksOfTasksAndPaysForThem)
{
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto& specs = game.get<model::IGameSpecs>();
    popups().open<view::MakeQuestView>("QuestDialogView", {}, *specs.getSpec<dataModel::spec::Quest>(1));
    auto* begin = game.openedDialog("QuestDialogView");
    ASSERT_TRUE(begin);
    EXPECT_EQ(begin->getLocLabel("questTaskProgress")->plainText(), "0/10");
    game.keepPicture("quest-begins");
    press(*begin, "okButton");

    guest().counters["spins"] += 10;
    refresh();
    game.keepPicture("quest-complete");
    refresh();
    EXPECT_EQ(stateOf("1"), "ACHIEVED");
    EXPECT_EQ(stateOf("2"), "UNLOCKED") << "one leads to the next";
    EXPECT_TRUE(std::ranges::any_of(
        player.pendingRewards, [](const auto& each) { return dynamic_cast<const dataModel::QuestAchievedReward*>(each.get()); }));

    Scope scope;
    game.get<signals::PublishFeedSignal>().add(
        scope.bind([](const dataModel::PublishFeedData&) { ADD_FAILURE() << "the player has only read \"Collect\""; }));
    popups().open("InboxDialogView");
    auto* inbox = game.openedDialog("InboxDialogView");
    ASSERT_TRUE(inbox);
    auto* list = inbox->getControl<ui::controls::ZAZList>("list");
    for (size_t left = player.pendingRewards.size(); left > 0; --left) {
        auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(list->rowFor(0));
        ASSERT_TRUE(row);
        row->getButton("acceptAndSendButton")->dispatch(display::EventType::Triggered);
        game.seconds(1);
    }
    EXPECT_TRUE(player.pendingRewards.empty());
}

TEST_F(QuestTest, SellsTheKeysOfAChestOnce)
{
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto& guest = this->guest();
    auto& specs = game.get<model::IGameSpecs>();
    guest.chips = 20000;
    guest.counters["spins"] += 10;
    guest.counters["winnings"] += 5000;
    for (int i = 0; i < 3; ++i) {
        refresh();
        guest.counters["winnings"] += 5000;
        game.seconds(6);
    }
    ASSERT_EQ(stateOf("21"), "UNLOCKED");
    guest.quests.begun[21].set("lastUpdate", 1);
    for (int i = 0; i < 3; ++i)
        refresh();
    ASSERT_EQ(stateOf("21"), "UNLOCKED");
    EXPECT_GT(quests().getQuestState("21")->lastUpdate.milliseconds, 1) << "who was too late may try again";
    popups().clearAllPopups(true);
    const auto box = specs.getSpec<dataModel::spec::MysteryBoxQuest>(21);
    popups().open<view::MakeQuestView>("MysteryBoxQuestDialogView", {}, *box);
    auto* keys = game.openedDialog("MysteryBoxQuestDialogView");
    ASSERT_TRUE(keys);
    game.keepPicture("mystery-keys");

    const double before = guest.chips;
    press(*keys, "buyButton");
    auto* question = popups().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(question);
    press(*question, "okButton");
    game.seconds(3);
    EXPECT_EQ(guest.chips, before - 4500);
    EXPECT_FALSE(popups().find("MysteryBoxQuestDialogView"));
    auto* complete = game.openedDialog("QuestCompleteDialogView");
    ASSERT_TRUE(complete);
    game.keepPicture("mystery-complete");
    const auto place
        = [&](view::BaseView* view, const char* control) { return view->getControl(control)->bounds(view->stage()); };
    const Rect balance = place(game.find<view::HUD>(view::Layer::HUD), "chipsLabel");
    EXPECT_FALSE(balance.intersected(place(complete, "chipsMessage")).isEmpty()) << "the chips have flown to the balance";
    press(*complete, "okayButton");
    game.seconds(3);
    EXPECT_EQ(guest.chips, before - 4500 + 15000);
    popups().open<view::MakeQuestView>("MysteryBoxQuestDialogView", {}, *box);
    ASSERT_TRUE(keys = game.openedDialog("MysteryBoxQuestDialogView"));
    EXPECT_FALSE(keys->getButton("buyButton")->visible()) << "no key is missing";
    EXPECT_EQ(player.chips, guest.chips);
}

// Friends send keys to the inbox. Whoever takes the chest's reward there is promised it no more.
TEST_F(QuestTest, CongratulatesAfterTheInbox)
{
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const auto box = game.get<model::IGameSpecs>().getSpec<dataModel::spec::MysteryBoxQuest>(21);
    const auto achieved = update(
        R"({"id": "21", "type": "ACHIEVED", "pendingReward": {"_type": "com.vuviruzuvoruz.common.QuestAchievedReward", "questId": 21}})");
    ASSERT_TRUE(achieved->pendingReward);
    for (const bool isTaken : {true, false}) {
        SCOPED_TRACE(isTaken);
        popups().open("InboxDialogView");
        auto* inbox = game.openedDialog("InboxDialogView");
        ASSERT_TRUE(inbox);
        game.get<model::QuestNews>().showCompleted({.questData = box, .questUpdateData = achieved});
        if (!isTaken)
            player.pendingRewards.push_back(achieved->pendingReward);
        press(*inbox, "closeButton");
        EXPECT_EQ(popups().isOpen("QuestCompleteDialogView"), !isTaken);
    }
}

// Its reward is taken from the note itself, or in the inbox, where the player can tell friends.
TEST_F(QuestTest, AGreatLevelIsAStoryForFriends)
{
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const auto level = game.get<model::IGameSpecs>().getSpec<dataModel::spec::Quest>(7);
    const auto achieved = update(
        R"({"id": "7", "type": "ACHIEVED", "rewards": {"chips": 3500}, "pendingReward": {"_type": "com.vuviruzuvoruz.common.QuestAchievedReward", "questId": 7}})");
    player.pendingRewards = {achieved->pendingReward};
    auto* map = game.find<view::LobbyMapSlotsView>();
    for (int i = map->numChildren(); i-- > 0;) {
        if (auto* help = dynamic_cast<view::BaseHelpView*>(map->childAt(i))) // it holds back all news
            game.hand.tap(help->getButton("exitButton"));
    }
    game.get<model::QuestNews>().showCompleted({.questData = level, .questUpdateData = achieved});
    display::Container* notes = nullptr;
    game.waitFor(
        [&] {
            auto* toasters = game.find<view::GenericToasterView>(view::Layer::POPUP);
            notes = toasters ? toasters->getLayoutGroup("toasterGroupTop") : nullptr;
            return notes && notes->numChildren();
        },
        20);
    ASSERT_TRUE(notes && notes->numChildren());
    game.seconds(1);
    game.keepPicture("quest-level");
    game.hand.tap(dynamic_cast<view::BaseView&>(*notes->childAt(0)).getButton("claimOnlyButton"));
    EXPECT_TRUE(player.pendingRewards.empty());

    player.pendingRewards = {achieved->pendingReward};
    game.get<model::LoginModel>().setSn(model::LoginModel::SN_FACEBOOK);
    popups().open("InboxDialogView");
    auto* inbox = game.openedDialog("InboxDialogView");
    ASSERT_TRUE(inbox);
    game.keepPicture("quest-level-inbox");
    auto* row
        = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(inbox->getControl<ui::controls::ZAZList>("list")->rowFor(0));
    ASSERT_TRUE(row);
    EXPECT_EQ(row->getButton("acceptAndSendButton")->label(), "Collect and share");
    EXPECT_TRUE(row->getButton("acceptOnlyButton")->visible()) << "or not";
}

TEST_F(QuestTest, AnnouncesAChest)
{
    popups().open<view::MakeChestView>("MysteryChestDialogView", {}, "CLUBS");
    auto* chest = game.openedDialog("MysteryChestDialogView");
    ASSERT_TRUE(chest);
    game.seconds(1);
    game.keepPicture("mystery-chest");
    EXPECT_EQ(chest->getLocLabel("chestName")->plainText(), "The chest of Clubs");
    press(*chest, "closeButton");
    EXPECT_FALSE(popups().find("MysteryChestDialogView"));
}

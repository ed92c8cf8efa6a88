#include "chat/ChatService.h"
#include "chat/MutedPlayers.h"
#include "data/Json.h"
#include "device/Input.h"
#include "display/Stage.h"
#include "doors/Chat.h"
#include "doors/Slots.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "kit/Label.h"
#include "kit/List.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/GameType.h"
#include "records/PlayerSettingsData.h"
#include "records/SocialEvents.h"
#include "server/ServiceHub.h"
#include "slots/template/SlotsTemplateView.h"
#include "sounds/SoundManager.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/BaseView.h"
#include "view/ViewLayerManager.h"
#include "viewLayout/ILayoutDataModel.h"

namespace {

using dataModel::ChatData;

// A player at a slot machine with an open chat.
struct Table : Application {
    explicit Table(device::Screen screen = {1136, 640, 326})
        : Application(nullptr, InProcess, {.screen = screen})
    {
    }
    void sit(int machine = 4101)
    {
        open();
        seconds(2);
        logIn(*this);
        openHarbours();
        seconds(3);
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        EXPECT_TRUE(waitFor([this] { return room().id > 0; }, 60));
        seconds(4);
        chat().onNewChatMessage.add(
            _ears.bind([this](const ChatData& line) { heard.push_back(line.playerName + ": " + line.message); }));
    }
    void openChat()
    {
        chat().setChatView(true);
        EXPECT_TRUE(waitFor([this] { return view() && view()->isLoaded(); }));
        seconds(0.5);
    }
    view::SlotsTemplateView& machine()
    {
        display::Container& game = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        for (int i = 0;; ++i) {
            if (auto* view = dynamic_cast<view::SlotsTemplateView*>(game.childAt(i)))
                return *view;
        }
    }
    view::BaseView* view()
    {
        display::Container& overlay = get<view::ViewLayerManager>().layer(view::Layer::OVERLAY);
        return overlay.numChildren() ? dynamic_cast<view::BaseView*>(overlay.childAt(0)) : nullptr;
    }
    model::BaseGameModel& room() { return get<model::BaseGameModel>(enums::GameType::MAPSLOTS); }
    kit::List& lines() { return *view()->getControl<kit::List>("chatList"); }
    void tap(display::DisplayObject& control)
    {
        hand.tap(&control);
        seconds(0.3);
    }
    // A chat line of another player.
    void hear(const std::string& id, const std::string& name, const std::string& message, const char* picture = "")
    {
        auto sender = make<dataModel::PlayerIdentity>();
        sender->userId = id;
        sender->setFirstName(name);
        sender->imageUrl = picture;
        auto line = make<dataModel::event::socialEvents::Chat>();
        line->sender = sender;
        line->message = message;
        line->time = {room().lastSocialEventTime.milliseconds + 1};
        room().processSocialEvents({line});
    }

    model::IChatModel& chat() { return get<model::IChatModel>(); }

    std::vector<std::string> heard;

private:
    Scope _ears;
};

}

TEST(Chat, NeighboursAnswerInTheirOwnWay)
{
    Table table;
    table.sit();
    table.openChat();
    EXPECT_TRUE(table.player().enteringChatText) << "the machine does not spin while one writes a blank";
    table.heard.clear();
    table.casino().plan().read(json::read(R"({"mishaps": [{"path": "slots/chat", "kind": "HangUp"}]})"));
    table.hand.type("Good luck!");
    table.hand.key(device::Key::Enter);
    EXPECT_TRUE(table.waitFor([&] { return table.heard.size() > 1; }, 60)) << "somebody answers";
    EXPECT_EQ(table.heard.front(), "Guest: Good luck!");
    EXPECT_EQ(std::ranges::count(table.heard, "Guest: Good luck!"), 1) << "it was sent again, because the answer got lost";
    table.seconds(1);
    table.keepPicture("chat-answer");

    table.tap(*table.view()->getControl("emojiButton"));
    EXPECT_TRUE(table.player().enteringChatText) << "nor while one looks for a face";
    table.hand.tap(table.view()->getControl<kit::List>("emojiPackages")->rowFor(0));
    table.frames(4);
    EXPECT_TRUE(table.get<sounds::SoundManager>().getTrackBySoundId("sounds/UI/Click.mp3")) << "rows click like buttons";
    EXPECT_TRUE(table.player().enteringChatText);
    table.keepPicture("chat-emojis");
    table.heard.clear();
    const auto place = [](const display::DisplayObject* control) { return control->bounds(control->stage()); };
    EXPECT_TRUE(place(table.view()->getControl("emojis"))
                    .intersected(place(table.view()->getButtonFromGroup("quickChatButton", 1)))
                    .isEmpty())
        << "a second tap on a face sends no line that is ready";
    table.tap(*table.view()->getControl<kit::List>("emojis")->rowFor(3));
    EXPECT_TRUE(table.waitFor([&] { return !table.heard.empty(); }, 60));
    EXPECT_EQ(table.heard.front(), "Guest: :Love:");
    EXPECT_TRUE(table.player().enteringChatText) << "nor when one goes on writing after it";
    table.hear("923", "Yara", "مساء الخير! كيف الحال هذا المساء؟", "images2/People/Seal.webp");
    table.hear("931", "Suki", "こんばんは！今夜は海がとても静かですね。あなたの番ですよ。", "images2/People/Frog.webp");
    table.seconds(1);
    table.keepPicture("chat-languages");

    // Too many quick messages: the player is told which one wasn't sent.
    table.seconds(6);
    table.heard.clear();
    table.tap(*table.view()->getButtonFromGroup("quickChatButton", 1));
    EXPECT_TRUE(table.player().enteringChatText) << "or after a line that was ready";
    for (int i = 0; i < 6; ++i)
        table.view()->getButtonFromGroup("quickChatButton", 1)->dispatch(display::EventType::Triggered);
    table.seconds(3);
    EXPECT_EQ(std::ranges::count(table.heard, "Guest: Well done!"), 4);
    const auto last = table.chat().chat()->items().back().as<const ChatData>();
    EXPECT_TRUE(last->message.starts_with("Not so fast!") && last->message.ends_with("Well done!")) << last->message;
    table.keepPicture("chat-too-fast");

    table.hand.key(device::Key::Escape);
    EXPECT_FALSE(table.chat().isChatViewVisible());
    EXPECT_FALSE(table.player().enteringChatText);
    table.chat().setChatView(true);
    table.chat().setChatView(true);
    EXPECT_FALSE(table.chat().isChatViewVisible()) << "the same button closes it";
}

TEST(Chat, TheMachineShowsTheLastLineThatWasNotRead)
{
    Table table;
    table.sit(4103);
    table.hear("901", "Marlow", "Look at the moon!", "images2/People/Fox.webp");
    table.hear("904", "Priya", ":Cheers:", "images2/People/Rabbit.webp");
    table.seconds(0.5);
    table.keepPicture("chat-toaster");
    auto& machine = table.machine();
    EXPECT_TRUE(machine.getControl("chatToasterEmoji")->visible());
    EXPECT_EQ(machine.getContextValue("newChatCount"), 2);
    EXPECT_TRUE(machine.getControl("chatToaster")->visible());
    table.seconds(7);
    EXPECT_FALSE(machine.getControl("chatToaster")->visible()) << "the badge stays";
    const auto* badge = machine.getControl<kit::Control>("chatNotif");
    const double before = badge->actualWidth();
    machine.setContextValue("newChatCount", 128);
    table.seconds(0.1);
    EXPECT_GT(badge->actualWidth(), before) << "there is room for many lines";
    table.openChat();
    EXPECT_EQ(machine.getContextValue("newChatCount"), 0) << "a key opens it, too";
}

TEST(Chat, NoNameOrTextBreaksIt)
{
    std::string high = "Z";
    for (int i = 0; i < 60; ++i)
        high += "\u0363\u0489"; // marks above and around a single letter
    const std::string endless(3000, 'W'), turned = "\u202Edrawkcab\u202E", lines(400, '\n');
    const std::pair<std::string, std::string> hostile[] = {
        {"<font size='99'>Max</font> {UI.generic_ok} @(1 + 1)", "<b>{UI.generic_ok}</b> @(item.message) ${x} %s %n \\ \" ' </b>"},
        {endless, endless},
        {high, high + high + high},
        {turned, turned + " and after it"},
        {"\t\r\n \u200B", "above" + lines + "below"},
        {"محمد بن عبد الله بن أحمد الطويل الاسم جدا", "قال: <b>hello</b> 123 ثم ذهب"},
        {"\xFF\xFE\x80", "broken \xE4\xBD bytes \xC0\x80"},
        {"Otto", ":../../etc/passwd:"},
    };
    for (const auto& [name, screen] : {std::pair("phone", device::Screen{1136, 640, 326}), {"tablet", {2048, 1536, 264}}}) {
        Table table(screen);
        table.sit();
        table.openChat();
        table.player().settings->profanityFilterEnabled = false;
        for (const auto& [who, said] : hostile) {
            table.hear("777", who, said, "file:///etc/passwd");
            table.seconds(0.5);
            const auto* row = table.lines().rowFor(table.chat().chat()->length() - 1);
            ASSERT_TRUE(row) << "the last line is seen: " << said.substr(0, 40);
            EXPECT_LT(row->height(), 250);
            if (name == std::string("phone") && (&who == &hostile[3].first || &who == &hostile[7].first))
                table.keepPicture(&who == &hostile[3].first ? "chat-hostile-1" : "chat-hostile-2");
        }
        table.keepPicture((std::string("chat-hostile-") + name).c_str());

        // The list keeps the last hundred lines. New lines don't scroll it while the player reads old ones.
        for (int i = 0; i < 120; ++i)
            table.hear("901", "Marlow", "Line " + std::to_string(i));
        table.seconds(1);
        EXPECT_EQ(table.chat().chat()->length(), 100);
        EXPECT_EQ(table.chat().chat()->items().back().as<const ChatData>()->message, "Line 119");
        table.hand.tap(Hand::pixel(table.lines(), {0.985, 0.98})); // the end of the scroll bar
        table.hear("901", "Marlow", "A line after a press that has moved nothing");
        table.seconds(0.5);
        EXPECT_NEAR(table.lines().verticalScrollPosition(), table.lines().maxVerticalScrollPosition(), 1);
        table.hand.turnWheel(Hand::pixel(table.lines()), {0, 10});
        table.seconds(1);
        const double place = table.lines().verticalScrollPosition();
        table.hear("901", "Marlow", "Another line");
        table.seconds(0.5);
        EXPECT_LT(table.lines().verticalScrollPosition(), place + 1);
        EXPECT_LT(place, table.lines().maxVerticalScrollPosition() - 100);
    }
}

TEST(Chat, CanBeReadWithoutBubbles)
{
    Table table;
    table.sit();
    auto& layouts = table.get<model::ILayoutDataModel>();
    Value plain = layouts.getLayoutData("chatListItemLayout.json"), controls = Value::list();
    for (Value control : plain["controls"].items()) {
        if (control["id"] == Value("chatHeader"))
            control.set("text", "{Poker.coreEvent_Reveal}");
        const std::string id = control["id"].textOr("");
        if (id == "profilePic" || id == "chatHeader" || id == "chatBody")
            controls.add(control);
    }
    plain.set("controls", controls);
    layouts.addLayoutData("chatListItemLayout.json", plain);
    table.openChat();
    table.hear("901", "Marlow", "Look at the moon!");
    table.seconds(0.5);
    table.keepPicture("chat-plain");
    const auto* row
        = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(table.lines().rowFor(table.chat().chat()->length() - 1));
    ASSERT_TRUE(row);
    EXPECT_EQ(row->getLabel("chatBody")->text(), "Look at the moon!");
    EXPECT_EQ(row->getLabel("chatHeader")->text(), "Marlow shows");
}

TEST(Chat, WhoIsMutedIsHeardNowhereUntilForgiven)
{
    Table table;
    table.sit();
    table.openChat();
    table.chat().clearChatHistory();
    table.hear("777", "Grim", "You all play badly.", "images2/People/Gull.webp");
    table.hear("901", "Marlow", "Don't listen to him.", "images2/People/Fox.webp");
    table.hear("777", "Grim", "Especially you.", "images2/People/Gull.webp");
    table.seconds(0.5);
    auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(table.lines().rowFor(2));
    ASSERT_TRUE(row);
    table.tap(*row);
    table.keepPicture("chat-mute");
    table.tap(*row->getControl("muteButton"));
    EXPECT_EQ(table.chat().chat()->length(), 1);
    table.heard.clear();
    table.hear("777", "Grim", "Hello?", "images2/People/Gull.webp");
    EXPECT_EQ(table.heard, std::vector<std::string>());
    EXPECT_TRUE(table.injector.make<model::MutedPlayers>()->isMuted("777")) << "the device remembers it";

    auto& toasters = table.get<model::GenericToasterModel>();
    toasters.pauseToasterQueue();
    Value letters = json::read(R"({"playerEvents": [{"_type": "DirectMessage", "sender": {"userId": "777"}, "message": "Coward"},
        {"_type": "DirectMessage", "sender": {"userId": "901"}, "message": "Damn, well done"}]})");
    table.get<service::ServiceHub>().processPlayerEvents(letters);
    table.seconds(0.3);
    ASSERT_TRUE(toasters.hasNextToaster());
    EXPECT_EQ(toasters.getNextToaster().labels[0].text, "****, well done");
    EXPECT_FALSE(toasters.hasNextToaster());

    table.get<model::IMutedPlayers>().mute("778", "Gruff");
    table.tap(*table.view()->getControl("mutedButton"));
    table.keepPicture("chat-muted");
    for (const char* forgiven : {"777", "778"}) { // the second one takes the first one's place
        table.tap(*table.view()->getControl<kit::List>("mutedList")->rowFor(0));
        EXPECT_FALSE(table.get<model::IMutedPlayers>().isMuted(forgiven));
    }
    EXPECT_EQ(table.chat().chat()->length(), 4) << "all that Grim has said is there again";
    table.keepPicture("chat-forgiven");
}

TEST(Chat, EachGameHasItsOwnWay)
{
    Table table;
    table.sit();
    const std::pair<const char*, const char*> rooms[] = {{"map_slots_game", "slots/chat"}, {"blackjack_game", "bj/chat"},
        {"poker_game", "poker/chat"}, {"bingo_game", "bingo/chat"}, {"pokervideo_game", ""}, {"slots_lobby", "slots/chat"}};
    for (const auto& [state, path] : rooms) {
        auto& mcp = table.get<model::IMasterControlProgram>();
        mcp.reset();
        mcp.setState(state);
        ASSERT_EQ(mcp.currentState(), state);
        table.get<service::IChatService>().sendChat(std::string(" \f\t ") + state + " \r\n");
        table.get<service::IChatService>().sendChat(" \n ");
        table.seconds(0.5);
        std::vector<std::string> asked;
        for (const house::Visit& visit : table.casino().visits()) {
            if (visit.fields.find(state) != std::string::npos)
                asked.push_back(visit.path);
        }
        table.get<service::ChatService>().abort(); // not all of these games can be entered in this test
        EXPECT_EQ(asked, *path ? std::vector<std::string>{path} : std::vector<std::string>()) << state;
        if (state == std::string("map_slots_game")) {
            EXPECT_NE(table.casino().visits().back().fields.find("gameId=4101"), std::string::npos);
        }
    }
    table.takeFaults();
}

TEST(Chat, TheSwitchForProfanityWorksAtOnce)
{
    Table table;
    table.sit();
    table.chat().clearChatHistory();
    table.player().settings->profanityFilterEnabled = true;
    table.hear("901", "Marlow", "Damn this fog");
    table.player().settings->profanityFilterEnabled = false;
    table.hear("901", "Marlow", "Damn this fog");
    std::vector<std::string> said;
    for (const Value& line : table.chat().chat()->items())
        said.push_back(line.as<const ChatData>()->message);
    EXPECT_EQ(said, (std::vector<std::string>{"**** this fog", "Damn this fog"})) << "what was masked stays so";
}

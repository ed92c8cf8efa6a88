#include "chat/ChatModel.h"
#include "device/Input.h"
#include "display/Stage.h"
#include "doors/Chat.h"
#include "doors/Slots.h"
#include "games/BaseGameModel.h"
#include "kit/List.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GameType.h"
#include "records/PlayerSettingsData.h"
#include "records/SocialEvents.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/ViewLayerManager.h"

namespace {

using dataModel::ChatData;

// A guest at a machine with the chat before him.
struct Table : Application {
    explicit Table(device::Screen screen = {1136, 640, 326}, const TestHome* device = nullptr)
        : Application(device, InProcess, {.screen = screen})
        , hand(injector.get<device::Input>(), [this] { frames(1); })
    {
    }
    void sit()
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
        EXPECT_TRUE(waitFor([this] { return room().id > 0; }, 60));
        seconds(4);
        chat().onNewChatMessage.add(_ears.bind([this](const ChatData& line) { heard.push_back(line.playerName + ": " + line.message); }));
    }
    void openChat()
    {
        chat().setChatView(true);
        EXPECT_TRUE(waitFor([this] { return view() && view()->isLoaded(); }));
        seconds(0.5);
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
        const Point middle = control.toStage({control.width() / control.scaleX() / 2, control.height() / control.scaleY() / 2});
        hand.tap(middle * (options.screen.width / view()->stage()->size().width));
        seconds(0.3);
    }
    // Somebody else at the table says it.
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

    Hand hand;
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
    table.heard.clear();
    table.hand.type("Good luck!");
    table.hand.key(13);
    EXPECT_TRUE(table.waitFor([&] { return table.heard.size() > 1; }, 60)) << "somebody answers";
    EXPECT_EQ(table.heard.front(), "Guest: Good luck!");
    table.seconds(1);
    table.keepPicture("chat-answer");
    table.tap(*table.view()->getControl("emojiButton"));
    table.keepPicture("chat-emojis");
    table.heard.clear();
    auto& emojis = *table.view()->getControl<kit::List>("emojis");
    table.tap(*emojis.rowFor(3));
    EXPECT_TRUE(table.waitFor([&] { return !table.heard.empty(); }, 60));
    EXPECT_EQ(table.heard.front(), "Guest: :Love:");
    table.hear("923", "Yara", "مساء الخير! كيف الحال هذا المساء؟", "images2/People/Seal.webp");
    table.hear("931", "Suki", "こんばんは！今夜は海がとても静かですね。あなたの番ですよ。", "images2/People/Frog.webp");
    table.seconds(1);
    table.keepPicture("chat-languages");
}

#include "chat/ChatRows.h"
#include "chat/ExtendedChatModel.h"
#include "display/Quad.h"
#include "doors/Chat.h"
#include "kit/ListSource.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/PlayerSettingsData.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZList.h"
#include "view/ViewLayerManager.h"

namespace {

using dataModel::ExtendedChatData;
using model::ExtendedChatModel;

struct PokerChat : Application {
    PokerChat()
        : Application(nullptr, InProcess, {.screen = {1136, 640, 326}})
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    ExtendedChatModel& chat() { return get<ExtendedChatModel>(); }
};

}

TEST(PokerChat, TwoLinesInThreeSecondsAreEnough)
{
    PokerChat game;
    ExtendedChatModel& chat = game.chat();
    const double start = game.now();
    const std::pair<double, bool> tries[] = {{0, true}, {1, true}, {2, false}, {3.5, true}, {3.6, false}, {4.05, true}};
    for (const auto& [time, passes] : tries) {
        game.seconds(start + time - game.now());
        const size_t notices = chat.gameOnly().size();
        chat.sendChatMessage("Line");
        EXPECT_EQ(chat.gameOnly().size(), notices + !passes) << time;
    }
    game.seconds(4);
    chat.enabled = false;
    EXPECT_FALSE(chat.canSend());
    const size_t notices = chat.gameOnly().size();
    chat.sendChatMessage("The table is closed", true);
    EXPECT_EQ(chat.gameOnly().size(), notices) << "an admin always may";
}

TEST(PokerChat, KeepsPlayersAndCardsApart)
{
    PokerChat game;
    ExtendedChatModel& chat = game.chat();
    std::vector<std::string> heard;
    Scope scope;
    chat.onNewChatMessage.add(scope.bind([&](const ExtendedChatData& row) { heard.push_back(row.message); }));
    chat.onToggleChatViewAll.add(scope.bind([&] { heard.push_back("all"); }));
    chat.onToggleChatViewMessagesOnly.add(scope.bind([&] { heard.push_back("players"); }));
    chat.onToggleChatViewGameOnly.add(scope.bind([&] { heard.push_back("game"); }));
    game.get<model::ZAZSlotsPlayerModel>().settings->profanityFilterEnabled = true;
    chat.addChatMessage("damn\n\n\xE2\x80\xA8 <i>cards</i> & luck", "901", "<font color='#FF0000'>Marlow", "");
    chat.addChatMessage("You all play badly", "777", "Grim", "");
    heard.pop_back();
    game.get<model::IMutedPlayers>().mute("777", "Grim");
    chat.addChatMessage("Ha!", "777", "Grim", "");
    for (int i = 0; i < 60; ++i)
        chat.addGameMessage(ExtendedChatData::pokerActionRoundStarts(i));
    EXPECT_EQ(chat.messagesOnly().size(), 1u);
    EXPECT_EQ(chat.allChat().size(), 50u);
    EXPECT_EQ(chat.gameOnly().front()->message, "Hand 10");
    EXPECT_EQ(chat.messagesOnly().front()->message,
        "\u2068<b>&lt;font color='#FF0000'&gt;Marlow:</b>\u2069  **** &lt;i&gt;cards&lt;/i&gt; &amp; luck");
    for (int i = 0; i < 3; ++i)
        chat.toggleChatView();
    EXPECT_EQ(heard, (std::vector<std::string>{"**** <i>cards</i> & luck", "players", "game", "all"}));
}

TEST(PokerChat, RowsShowLinesEventsAndHands)
{
    PokerChat game;
    const std::string ada = "<font color='#FFD166'>Ada</font>", endless(180, 'M');
    const ExtendedChatData::Made rows[] = {
        ExtendedChatData::generalChatMessage(
            "Who <b>needs</b> tea? \u0634\u0627\u064A", "901", "Marlow", "images2/People/Fox.webp"),
        ExtendedChatData::pokerChatBubble("Me! &amp; <b>cake</b>", "902", "Ines", "images2/People/Bear.webp"),
        ExtendedChatData::generalChatMessage(endless, "903", endless.substr(0, 60), ""),
        ExtendedChatData::pokerActionRaise(ada, 200, 12400),
        ExtendedChatData::pokerActionFlop({"AH", "td", "2c"}),
        ExtendedChatData::pokerHandDisplay({"ah", "td", "2c", "ks", "9h"}),
        ExtendedChatData::pokerReveal(ada, {"qs"}, "left"),
        ExtendedChatData::pokerReveal(ada, {"qs"}, "right"),
        ExtendedChatData::pokerReveal(ada, {"qs", "qd"}, "both"),
        ExtendedChatData::pokerMuck(ada),
        ExtendedChatData::generalRateLimited(),
    };
    std::vector<Value> items(std::begin(rows), std::end(rows));
    auto list = make<ui::controls::ZAZVerticalList>();
    list->setItemRendererTypeName("ui.listItemRenderer.ExtendedChatListItemRendererPoker");
    list->lines->setHasVariableItemDimensions(true);
    list->lines->setGap(4);
    list->setItemWidth(360);
    list->setSize(380, 590);
    list->setX(40);
    list->setDataProvider(make<kit::ListCollection>(std::move(items)));
    auto& overlay = game.get<view::ViewLayerManager>();
    auto ground = make<display::Quad>(420, 640, 0x101A38);
    overlay.layerAddChild(view::Layer::OVERLAY, ground);
    overlay.layerAddChild(view::Layer::OVERLAY, list);
    game.seconds(2);
    game.keepPicture("chat-poker");
    const auto visibleCards = [&](int index) {
        std::string cards;
        auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(list->rowFor(index));
        for (int i = 0; row && i < 5; ++i)
            cards += row->getControl("card" + std::to_string(i))->visible() ? '1' : '0';
        return cards;
    };
    EXPECT_EQ(visibleCards(4), "11100");
    EXPECT_EQ(visibleCards(6), "11000");
    EXPECT_EQ(visibleCards(9), "00000") << "who mucks shows none";
}

#include "VideoPoker.h"
#include "celebrations/JackpotDialogView.h"
#include "display/Stage.h"
#include "doors/VideoPoker.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "records/IGameSpecs.h"
#include "sounds/SoundManager.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "videoPoker/Card.h"
#include "videoPoker/VideoPokerBets.h"
#include "videoPoker/VideoPokerMediator.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

using house::videopoker::Cards;
using model::MasterControlProgram;

Cards cards(std::string_view text)
{
    Cards hand;
    for (size_t at = 0; at < text.size(); at += 3)
        hand.emplace_back(text.substr(at, 2));
    return hand;
}

Value list(const Cards& hand)
{
    Value list = Value::list();
    for (const std::string& card : hand)
        list.add(card);
    return list;
}

// The game with video poker alone, as by ./play --games videopoker
struct Table : Application {
    explicit Table(device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen, .games = {"videopoker"}})
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    void enter(int machine)
    {
        get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_VIDEOPOKER_GAME);
        get<signals::command::PlayVideoPokerCommandSignal>().dispatch(machine);
        seconds(5);
        ASSERT_TRUE(view());
    }
    void tap(display::DisplayObject* object)
    {
        hand.tap(object);
        frames(2);
    }
    display::DisplayObject* tile(int index)
    {
        auto* frame = dynamic_cast<view::BaseView*>(
            get<view::ViewLayerManager>().layerGetChildByName(view::Layer::GAME, view::LobbyView::NAME));
        auto* lobby = dynamic_cast<view::BaseView*>(frame->getLayer(view::LobbyView::LOBBY)->childAt(0));
        return lobby->getControlFromGroup("lobbyButton", index);
    }
    view::VideoPokerView* view() { return find<view::VideoPokerView>(view::Layer::GAME); }
    kit::Button* button(const char* id = "dealButton") { return view()->getButton(id); }
    std::string prompt() { return view()->getLabel("promptText")->text(); }
    void wish(std::string_view deck) { casino().plan().wish("cards", list(cards(deck))); }
    bool waitForButton()
    {
        for (int i = 0; i < 40 && !button()->isEnabled(); ++i)
            seconds(0.5);
        return button()->isEnabled();
    }
    void press()
    {
        ASSERT_TRUE(waitForButton());
        tap(button());
    }
    void holdCards(std::initializer_list<int> places)
    {
        for (const int place : places)
            tap(view()->getControlFromGroup("cards", place));
    }
    double chips() { return get<model::ZAZSlotsPlayerModel>().chips; }
    double houseChips() { return casino().guest(get<model::ZAZSlotsPlayerModel>().playerId)->chips; }
};

}

TEST(VideoPokerRules, JudgeEachHand)
{
    const struct {
        int machine;
        const char *hand, *name;
    } hands[] = {
        {2000, "Th Jh Qh Kh Ah", "Royal flush"},
        {2000, "9h Jh Qh Kh Th", "Straight flush"},
        {2000, "Ah 2h 3h 4h 5h", "Straight flush"},
        {2000, "9h 9s 9c 9d Th", "Four of a kind"},
        {2000, "9h 9s 9c Td Th", "Full house"},
        {2000, "2h 9h Jh Kh Th", "Flush"},
        {2000, "Ah 2s 3h 4h 5h", "Straight"},
        {2000, "Ah Ks Qh Jh Th", "Straight"},
        {2000, "Qh Ks Ah 2h 3h", ""},
        {2000, "9h 9s 9c Ad Th", "Three of a kind"},
        {2000, "9h 9s Tc Ad Th", "Two pair"},
        {2000, "Jh Js Tc Ad 2h", "Two jacks or better"},
        {2000, "Th Ts Jc Ad 2h", ""},
        {2001, "Th Jh Qh Kh Ah", "Royal flush, no twos"},
        {2001, "2h 2d 2s 2c 9h", "Four twos"},
        {2001, "Th 2d Qh Kh Ah", "Royal flush with twos"},
        {2001, "2s 9c 9d 9h 2d", "Five of a kind"},
        {2001, "2s 5h 6h 8h 9h", "Straight flush"},
        {2001, "2s 5h 6h 8h 8s", "Three of a kind"},
        {2001, "2s 2h 6h 8d 8s", "Four of a kind"},
        {2001, "2s 6s 6h 8d 8s", "Full house"},
        {2001, "2s Ah 3h 4d 5s", "Straight"},
        {2001, "2s 2c Ah 4d 5s", "Straight"},
        {2001, "2s Kh 3h 9d 5s", ""},
        {2001, "2s Kh 3h 9h 5h", "Flush"},
        {2002, "Zj Qs Qd Qh Qc", "Five of a kind"},
        {2002, "Zj Ts Js Qs As", "Royal flush with joker"},
        {2002, "Zj 2s 2d 9h 9c", "Full house"},
        {2002, "Zj Ks 2d 9h 5c", "Two kings or better"},
        {2002, "Zj Qs 2d 9h 5c", ""},
        {2002, "2s 2d 9h 9c Kh", "Two pair"},
    };
    for (const auto& [machine, hand, name] : hands) {
        const Value& spec = packedShelf().spec("VideoPokerSpec", machine);
        const int row = house::videopoker::judge(spec, cards(hand));
        const std::string desc = row ? spec["paytable"][size_t(row - 1)]["desc"].toText() : "", bundle = "{VideoPoker.";
        const std::string said
            = row ? packedShelf().text("VideoPoker", desc.substr(bundle.size(), desc.size() - bundle.size() - 1), "en") : "";
        EXPECT_EQ(said, name) << hand << " at " << machine;
    }
    const Value& jacks = packedShelf().spec("VideoPokerSpec", 2000);
    EXPECT_EQ(house::videopoker::anticipateAt(jacks, cards("9h Ah 6h Kc 2h"), {0, 3}), 4) << "one heart is missing";
    EXPECT_EQ(house::videopoker::anticipateAt(jacks, cards("9h Ad 6h Kc 2h"), {0, 3}), 0);
}

TEST(VideoPokerBets, FollowTheLevel)
{
    const auto made = make<dataModel::spec::VideoPokerSpec>();
    auto& spec = *made;
    model::VideoPokerBets bets;
    bets.choose(spec, 1, 0);
    EXPECT_EQ(bets.perLine(), 20) << "the next above ten";
    spec.validLineBetsByLevel[10] = {5, 100};
    spec.validLineBetsByLevel[2] = {5, 50};
    bets.choose(spec, 9, 5);
    EXPECT_EQ(bets.perLine(), 5);
    bets.lower();
    EXPECT_EQ(bets.wager(), 250);
    bets.choose(spec, 10, 50);
    EXPECT_EQ(bets.perLine(), 100);
}

TEST(VideoPoker, IsPlayedByLamplight)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326})}) {
        Table game(screen);
        ASSERT_EQ(game.get<model::IMasterControlProgram>().currentState(), MasterControlProgram::STATE_VIDEOPOKER_LOBBY);
        game.keepPicture((std::string(name) + " lobby").c_str());
        game.tap(game.tile(0));
        game.seconds(5);
        ASSERT_TRUE(game.view());
        game.keepPicture((std::string(name) + " table").c_str());

        game.tap(game.view()->getControlFromGroup("activeBet", 1));
        EXPECT_EQ(game.view()->getLocLabel("activeBetAmount")->plainText(), "2 bets: 40 chips");
        game.tap(game.button("bet5Button"));

        // The player holds two jacks. Both first answers are lost, and nothing is taken or paid twice.
        game.wish("Jh 4c Jd 8s 2c Ks Jc 5d");
        for (const char* path : {"videopoker/deal", "videopoker/draw"})
            game.casino().plan().mishap({.path = path, .kind = house::Mishap::HangUp});
        const double before = game.chips(), bet = game.get<model::ZAZSlotsPlayerModel>().defaultLineBet * 5;
        game.press();
        EXPECT_FALSE(game.button()->isEnabled());
        ASSERT_TRUE(game.waitForButton());
        EXPECT_EQ(game.chips(), before - bet);
        EXPECT_FALSE(game.button("bet5Button")->isEnabled()) << "the bet stands until the hand is over";
        game.holdCards({0, 2, 4});
        game.tap(game.view()->getControlFromGroup("cards", 4)); // releases this card again
        game.keepPicture((std::string(name) + " hold").c_str());
        game.press();
        ASSERT_TRUE(game.waitForButton());
        EXPECT_EQ(game.prompt(), "Three of a kind");
        EXPECT_EQ(game.chips(), before + 2 * bet);
        EXPECT_EQ(game.chips(), game.houseChips());
        game.keepPicture((std::string(name) + " win").c_str());

        // Four tens: the frame of the big win stays until the player closes it.
        game.wish("Tc Ts 4d Th 7c Qs Td");
        game.tap(game.button("speedButton"));
        game.press();
        ASSERT_TRUE(game.waitForButton());
        game.holdCards({0, 1, 3});
        game.press();
        game.seconds(6);
        EXPECT_FALSE(game.button()->isEnabled());
        game.keepPicture((std::string(name) + " big win").c_str());
        auto* frame = game.find<view::SlotsTemplatePayoutFrameView>(view::Layer::POPUP);
        ASSERT_TRUE(frame);
        auto* goOn = frame->getButton("okFeedCloseButton");
        game.tap(goOn && goOn->visible() ? goOn : frame->getButton("dismissButton"));
        ASSERT_TRUE(game.waitForButton());
        EXPECT_EQ(game.chips(), game.houseChips());

        game.signal("LeaveTableCommandSignal").dispatch();
        game.seconds(6);
        EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), MasterControlProgram::STATE_VIDEOPOKER_LOBBY);
        EXPECT_FALSE(game.view());
    }
}

TEST(VideoPoker, FindsTheSameCardsAgain)
{
    Table game;
    game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId)->unlockedThemes = {2001, 2002};
    game.enter(2002);
    game.wish("Zj Qs 8d Qh 4c 7s Qd");
    game.press();
    ASSERT_TRUE(game.waitForButton());
    game.keepPicture("joker");
    const double chips = game.chips();
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    game.enter(2002);
    game.press();
    ASSERT_TRUE(game.waitForButton());
    EXPECT_EQ(game.chips(), chips) << "the hand is paid for already";
    game.holdCards({0, 1, 3});

    // The jackpot is won.
    game.casino().plan().wish("pot", true);
    game.press();
    game.seconds(6);
    auto& popups = game.get<view::PopupManager>();
    auto* dialog = popups.getPopupByClass<view::JackpotDialogView>();
    ASSERT_TRUE(dialog);
    EXPECT_GE(dialog->amount, 20000);
    game.keepPicture("jackpot");
    EXPECT_EQ(game.chips(), game.houseChips());
    EXPECT_GT(game.chips(), chips + 20000);
    const auto* music = game.view()->localSoundManager()->getTrackBySoundId("sounds/VideoPoker/mainMusic.mp3");
    ASSERT_TRUE(music);
    EXPECT_EQ(music->volume(), 0) << "the dialog has music of its own";
    popups.clearAllPopups(true);
    game.seconds(2);
    EXPECT_GT(music->volume(), 0);
}

TEST(VideoPoker, ObeysKeysAndSettlesWhatWasLeft)
{
    Table game;
    game.enter(2000);
    const auto bet = [&] { return game.view()->getLocLabel("activeBetAmount")->plainText(); };
    game.hand.key(device::Key::Comma);
    EXPECT_EQ(bet(), "5 bets: 50 chips");
    game.hand.key(device::Key::KeypadTimes);
    EXPECT_EQ(bet(), "5 bets: 250 chips");

    // The last replaced card can complete a flush, so it turns slowly.
    game.wish("9h Ah 6h Kc 2h Qh");
    game.hand.key(' ');
    ASSERT_TRUE(game.waitForButton());
    for (const char key : {'1', '2', '3', '5'})
        game.hand.key(key);
    game.hand.key(device::Key::Enter);
    game.seconds(1.3);
    game.keepPicture("slowly");
    EXPECT_FALSE(game.button()->isEnabled());
    ASSERT_TRUE(game.waitForButton());
    EXPECT_EQ(game.prompt(), "Flush");

    // A hand that needs no other card ends at once. A second tap on "Draw" doesn't bet on the next one.
    game.wish("Kh Kd Ks 4c 4d");
    game.press();
    ASSERT_TRUE(game.waitForButton());
    game.holdCards({0, 1, 2, 3, 4});
    const int deals = game.asked("videopoker/deal");
    for (const double pause : {0.1, 0.3, 0.3}) {
        game.tap(game.button());
        game.seconds(pause);
    }
    EXPECT_EQ(game.asked("videopoker/deal"), deals);
    EXPECT_TRUE(game.button()->isEnabled()) << "who plays at full speed goes on at once";
    EXPECT_EQ(game.prompt(), "Full house");

    // Three queens stay on the table. With another bet, the server first pays this hand and then deals new cards.
    game.wish("Qh Qs Qd 8c 4c");
    const double before = game.chips();
    game.press();
    ASSERT_TRUE(game.waitForButton());
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    game.enter(2000);
    game.hand.key(device::Key::Comma);
    EXPECT_EQ(bet(), "5 bets: 100 chips");
    game.wish("Jh Js Jd 8c 4c 2s 5d");
    game.press();
    ASSERT_TRUE(game.waitForButton());
    EXPECT_EQ(game.chips(), before + 2 * 250 - 100);
    EXPECT_EQ(game.chips(), game.houseChips());

    // The answer to a draw comes when the player has gone and is back at the machine.
    game.casino().plan().mishap({.path = "videopoker/draw", .kind = house::Mishap::Slow, .seconds = 15});
    game.holdCards({0, 1, 2});
    game.press();
    game.seconds(1);
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    game.enter(2000);
    game.seconds(6);
    EXPECT_EQ(game.chips(), before + 2 * 250 + 2 * 100) << "three jacks have won";
    EXPECT_EQ(game.chips(), game.houseChips());
    game.press();
    ASSERT_TRUE(game.waitForButton());

    // If the server refuses, a message leads back to the lobby.
    game.casino().plan().mishap({.path = "videopoker/draw", .kind = house::Mishap::Fail});
    game.press();
    game.seconds(3);
    auto* notice = game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(notice);
    game.tap(notice->getButton("okButton"));
    game.seconds(6);
    EXPECT_FALSE(game.view());
    EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), MasterControlProgram::STATE_VIDEOPOKER_LOBBY);
}

// On a bad line, the lobby asks for the jackpots again and again. If it still did so during a game, the server would think that
// the hand was left, and pay it without a draw.
TEST(VideoPoker, LeavesTheLobbyBehind)
{
    Table game;
    game.enter(2000);
    game.casino().plan().mishap({.path = "videopoker/getThemeStates", .times = -1});
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    game.enter(2000);
    game.casino().plan().clearMishaps();
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    player.chips.set(150); // less than another bet will be left
    game.casino().guest(player.playerId)->chips = 150;
    game.wish("Qh Qs 3d 8c 4c Qd");
    game.press();
    ASSERT_TRUE(game.waitForButton());
    game.seconds(3);
    game.holdCards({0, 1});
    game.press();
    ASSERT_TRUE(game.waitForButton());
    EXPECT_EQ(game.prompt(), "Three of a kind");
}

TEST(VideoPoker, GoesOnWithoutTheFrameOfABigWin)
{
    Table game;
    const auto spec = game.get<model::IGameSpecs>().getSpec<dataModel::spec::VideoPokerSpec>(2000);
    const_cast<dataModel::spec::VideoPokerSpec&>(*spec).payoutFrameLayout = "videoPoker/noSuchLayout.json";
    game.enter(2000);
    game.wish("9h Jh Qh Kh Th");
    game.press();
    ASSERT_TRUE(game.waitForButton());
    game.holdCards({0, 1, 2, 3, 4});
    game.press();
    ASSERT_TRUE(game.waitForButton());
    EXPECT_EQ(game.prompt(), "Straight flush");
    EXPECT_EQ(game.chips(), game.houseChips());
}

#include "Keno.h"
#include "display/Stage.h"
#include "games/MasterControlProgram.h"
#include "keno/KenoMediator.h"
#include "lobby/LobbyView.h"
#include "lobby/SoloGames.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

using model::KenoBoard;
using model::MasterControlProgram;

// The game with keno alone, as by ./play --games keno
struct Pier : Application {
    explicit Pier(device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen, .games = {"keno"}})
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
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
    view::KenoView* table() { return find<view::KenoView>(); }
    std::string text(const char* id) { return table()->getLocLabel(id)->plainText(); }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }
    double chips() { return get<model::ZAZSlotsPlayerModel>().chips; }
    int draws()
    {
        int count = 0;
        for (const house::Visit& visit : casino().visits())
            count += visit.path == "keno/draw";
        return count;
    }
};

}

TEST(KenoRules, PayBackWhatTheHousePromises)
{
    for (const int id : {2100, 2101}) {
        const Value& spec = packedShelf().spec("KenoSpec", id);
        for (size_t picks = 2; picks <= 10; ++picks) {
            const double back = house::keno::returnOf(spec, picks);
            EXPECT_TRUE(back > 0.96 && back < 0.98) << id << " with " << picks << ": " << back;
        }
    }
}

TEST(KenoBoard, KeepsToItsBets)
{
    auto spec = make<dataModel::spec::KenoSpec>();
    spec->maxPicks = 3;
    spec->paytable = {{0, 2}, {0, 0, 9}, {0, 0, 2, 20}};
    spec->validLineBetsByLevel[10] = {50, 100};
    spec->validLineBetsByLevel[1] = {10, 20, 30};
    KenoBoard board(spec);
    board.chooseBets(9);
    board.nextBet();
    board.nextBet();
    EXPECT_EQ(board.bet(), 30);
    board.chooseBets(10);
    EXPECT_EQ(board.bet(), 50) << "the next one that is possible";
    board.chooseBets(9);
    EXPECT_EQ(board.bet(), 50) << "there is no higher one";
    board.nextBet();
    EXPECT_EQ(board.bet(), 10);
    for (const int number : {80, 1, 7})
        EXPECT_TRUE(board.toggle(number));
    EXPECT_FALSE(board.toggle(8)) << "three fit";
    EXPECT_EQ(board.marked(), (std::vector<int32_t>{1, 7, 80}));
    EXPECT_EQ(board.wager(), 30);
    const auto payouts = board.payouts();
    ASSERT_EQ(payouts.size(), 2u);
    EXPECT_EQ(payouts[1].win, 200);
}

TEST(Keno, IsPlayedOnThePier)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326})}) {
        Pier game(screen);
        ASSERT_EQ(game.state(), MasterControlProgram::STATE_KENO_LOBBY);
        EXPECT_EQ(view::nameOfGame(2102, "Moth Keno"), "Moth Keno") << "a new game without a translation";
        game.keepPicture((std::string(name) + " lobby").c_str());
        game.tap(game.tile(1));
        game.seconds(5);
        ASSERT_FALSE(game.table()) << "it opens at a higher level";
        game.tap(game.tile(0));
        game.seconds(5);
        ASSERT_TRUE(game.table());
        game.keepPicture((std::string(name) + " board").c_str());
        auto* playButton = game.table()->getButton("playButton");
        ASSERT_TRUE(playButton->isEnabled());
        game.tap(playButton);
        EXPECT_EQ(game.draws(), 0) << "nothing is marked";
        for (const int tile : {6, 20, 33, 47, 62, 79})
            game.tap(game.table()->getControlFromGroup("kenoTile", tile));
        EXPECT_EQ(game.text("markedCount"), "6");

        // Half of the numbers are caught, the last one by the golden firefly. The first answer is lost, and nothing is paid
        // twice.
        game.casino().plan().wish("catch", 0.5);
        game.casino().plan().wish("gold", true);
        game.casino().plan().mishap({.path = "keno/draw", .kind = house::Mishap::HangUp});
        const double before = game.chips();
        game.tap(playButton);
        EXPECT_FALSE(playButton->isEnabled());
        game.seconds(4);
        game.keepPicture((std::string(name) + " draw").c_str());
        game.seconds(7);
        EXPECT_EQ(game.text("hitCount"), "3");
        EXPECT_EQ(game.chips(), before - 60 + 8 * 3 * 10);
        EXPECT_EQ(game.chips(), game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId)->chips);
        game.keepPicture((std::string(name) + " result").c_str());
        EXPECT_TRUE(playButton->isEnabled());

        // The player bets the last chips. A great win is celebrated until a button is pressed.
        auto& player = game.get<model::ZAZSlotsPlayerModel>();
        player.tableChips().set(60);
        game.casino().guest(player.playerId)->chips = 60;
        game.casino().plan().wish("catch", 1);
        game.casino().plan().mishap({.path = "keno/draw", .kind = house::Mishap::Slow, .seconds = 0.5});
        game.tap(playButton);
        EXPECT_TRUE(game.table()->getControl("hitCount")->visible()) << "it doesn't flash in each round";
        game.seconds(14);
        game.keepPicture((std::string(name) + " great win").c_str());
        auto* frame = game.find<view::SlotsTemplatePayoutFrameView>(view::Layer::POPUP);
        ASSERT_TRUE(frame);
        EXPECT_EQ(frame->getLabel("payoutAmount")->text(), "20,000");
        EXPECT_FALSE(playButton->isEnabled());
        game.tap(frame->getControl("okFeedCloseButton"));
        game.seconds(4);
        EXPECT_TRUE(playButton->isEnabled());

        game.tap(game.table()->getControlFromGroup("kenoTile", 6));
        EXPECT_EQ(game.text("markedCount"), "5");
        EXPECT_FALSE(game.table()->getControl("hitCount")->visible()) << "six others were caught";
        game.tap(game.table()->getButton("quickPickButton"));
        EXPECT_EQ(game.text("markedCount"), "10");
        game.tap(game.table()->getButton("clearButton"));
        EXPECT_EQ(game.text("markedCount"), "0");

        // A player who leaves during the draw still gets the win.
        game.casino().plan().wish("catch", 1);
        game.tap(game.table()->getButton("quickPickButton"));
        game.tap(playButton);
        game.seconds(2);
        game.signal("LeaveTableCommandSignal").dispatch();
        game.seconds(6);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_KENO_LOBBY);
        EXPECT_FALSE(game.table());
        EXPECT_GT(game.chips(), 100'000);
        EXPECT_EQ(game.chips(), game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId)->chips);
    }
}

TEST(Keno, TakesNothingForARefusedDraw)
{
    Pier game;
    game.tap(game.tile(0));
    game.seconds(5);
    ASSERT_TRUE(game.table());
    game.tap(game.table()->getButton("quickPickButton"));
    game.casino().plan().mishap({.path = "keno/draw", .kind = house::Mishap::Fail});
    const double before = game.chips();
    game.tap(game.table()->getButton("playButton"));
    game.seconds(2);
    EXPECT_EQ(game.draws(), 1);
    EXPECT_EQ(game.chips(), before);
    auto* notice = game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(notice);
    game.tap(notice->getButton("okButton"));
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_KENO_LOBBY);
}

// What is left isn't enough for two numbers. The player sees the loss before more chips are offered.
TEST(Keno, ShowsTheLastDrawBeforeItHelps)
{
    Pier game;
    game.tap(game.tile(0));
    game.seconds(5);
    ASSERT_TRUE(game.table());
    while (game.table()->getButton("wagerButton")->data()[0] != Value(2))
        game.tap(game.table()->getButton("wagerButton"));
    for (const int tile : {6, 20})
        game.tap(game.table()->getControlFromGroup("kenoTile", tile));
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    player.tableChips().set(7);
    game.casino().guest(player.playerId)->chips = 7;
    game.casino().plan().wish("catch", 0);
    auto* playButton = game.table()->getButton("playButton");
    game.tap(playButton);
    auto& popups = game.get<view::PopupManager>();
    while (!playButton->isEnabled()) {
        ASSERT_FALSE(popups.isModalShown());
        game.seconds(0.5);
    }
    game.seconds(1);
    EXPECT_TRUE(popups.isOpen("NewBustOutDialogView"));
}

TEST(Keno, OffersWhatIsClosedByItsName)
{
    Pier game;
    auto& popups = game.get<view::PopupManager>();
    for (const uint32_t xp : {100, 1600}) // still too little for the second game
        game.get<model::ZAZSlotsPlayerModel>().setXp(xp);
    game.seconds(3);
    popups.clearAllPopups(true); // the new levels
    game.seconds(1);
    game.tap(game.tile(1));
    game.seconds(1);
    game.keepPicture("closed");
    const auto* offer = popups.find("UnlockThemeView");
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->getContextValue("themeName").toText(), "Stormglass Keno");
}

#include "bingo/BingoRoundResultsView.h"
#include "bingo/BingoTemplateMediator.h"
#include "bingo/Rules.h"
#include "device/Window.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Bingo.h"
#include "doors/Chat.h"
#include "doors/Collections.h"
#include "games/ActionModel.h"
#include "games/MasterControlProgram.h"
#include "help/BaseHelp2View.h"
#include "help/ShowHelpView.h"
#include "kit/List.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "sounds/SoundManager.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include <random>

namespace {

using model::BingoRoomModel;
using model::MasterControlProgram;
constexpr int ferryHall = 2201, bellLoft = 2202, tutorialHall = 2200;

// The game with bingo alone, as by ./play --games bingo
struct Pier : Application {
    explicit Pier(device::Screen screen = {}, std::vector<std::string> games = {"bingo"})
        : Application(nullptr, InProcess, {.screen = screen, .games = std::move(games)})
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    BingoRoomModel& room() { return get<BingoRoomModel>(); }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }

    void tap(display::DisplayObject* object)
    {
        hand.tap(object);
        frames(2);
    }
    void tapHud(const char* button)
    {
        tap(view::BaseView::findChildByNameR(button, get<view::ViewLayerManager>().layer(view::Layer::HUD)));
    }
    view::BingoRoundResultsView* results() { return find<view::BingoRoundResultsView>(view::Layer::POPUP); }
    void closeHelp()
    {
        if (auto* help = find<view::ShowHelpView>(view::Layer::POPUP))
            tap(help->getButton("exitButton"));
        seconds(1);
    }
    view::BingoTemplateView* hall() { return find<view::BingoTemplateView>(view::Layer::GAME); }

    // Waits for a condition, at most `patience` seconds.
    template <class F> bool await(F condition, double patience = 120)
    {
        for (double waited = 0; !condition(); waited += 0.1) {
            if (waited > patience)
                return false;
            seconds(0.1);
        }
        return true;
    }
    void enter(int spec)
    {
        get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_BINGO_GAME);
        get<signals::command::PlayBingoCommandSignal>("PlayBingoCommandSignal").dispatch(spec);
        if (!await([this] { return room().id > 0 && hall() && hall()->isLoaded(); }, 30))
            throw std::runtime_error("the hall stays closed"); // the test can't continue
        seconds(1);
    }
    void buy(int count) { tap(hall()->getButtonFromGroup("buyButton", count - 1)); }
    display::DisplayObject* partOf(int card, const char* part)
    {
        auto* display = dynamic_cast<display::Container*>(hall()->getControl<display::Container>("cardHolder")->childAt(0));
        auto* row = display ? dynamic_cast<display::Container*>(display->childAt((card - 1) / 2)) : nullptr;
        auto* group = row ? dynamic_cast<display::Container*>(row->childByName(std::to_string(card - 1))) : nullptr;
        return group ? view::BaseView::findChildByNameR(part, *group) : nullptr;
    }
    display::DisplayObject* square(int card, int index)
    {
        auto* container = dynamic_cast<display::Container*>(partOf(card, "cardContainer"));
        auto* column = dynamic_cast<display::Container*>(container->childByName("col" + std::to_string(index / 5)));
        auto* box = dynamic_cast<display::Container*>(column->childByName(std::to_string(index)));
        return box->childByName("touchQuad");
    }
    // Marks a number that was called; false if there is none. Card 0: any.
    bool tapCalled(int onCard = 0)
    {
        for (const auto& card : room().cards) {
            for (const int32_t ball : room().ballsCalled()) {
                const int index = card->squareOf(ball);
                if (!card->isLive() || index < 0 || (onCard && onCard != card->cardNumber)
                    || !square(card->cardNumber, index)->touchable())
                    continue;
                lastTapped = square(card->cardNumber, index);
                tap(lastTapped);
                return true;
            }
        }
        return false;
    }
    display::DisplayObject* lastTapped = nullptr;
    view::BaseView* lobby()
    {
        auto* frame = find<view::BaseView>(view::Layer::GAME);
        auto* layer = frame ? frame->getLayer("lobby") : nullptr;
        return layer && layer->numChildren() ? dynamic_cast<view::BaseView*>(layer->childAt(layer->numChildren() - 1)) : nullptr;
    }
};

}

TEST(Bingo, IsPlayedFromThePierToTheResults)
{
    Pier game;
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    game.closeHelp();
    game.seconds(4);
    game.keepPicture("lobby");
    game.tap(game.lobby()->getControl("sendGiftsButton"));
    game.seconds(1);
    auto& popups = game.get<view::PopupManager>();
    ASSERT_TRUE(popups.isModalShown()) << "the way to friends";
    game.keepPicture("lobby friends");
    popups.clearAllPopups(true);
    game.enter(ferryHall);
    game.keepPicture("hall buy");
    game.casino().plan().wish("bingo", 6);
    game.buy(4);
    EXPECT_TRUE(game.hall()->localSoundManager()->getTrackBySoundId("sounds/Bingo/FerryHall/click.mp3"));
    EXPECT_EQ(game.player().bingoBeans, 60 - 8);
    game.seconds(2);
    game.keepPicture("hall waiting");
    ASSERT_EQ(game.room().cards.size(), 4u);

    // The player taps one number before its call, which must not count, the others afterwards, and claims the line.
    ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_IN_PLAY; }));
    game.seconds(1);
    game.tap(game.square(1, 22));
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 3; }));
    game.seconds(1);
    for (const int called : {2, 7, 17})
        game.tap(game.square(1, called));
    game.seconds(1);
    EXPECT_EQ(game.asked("bingo/daub"), 3);
    game.keepPicture("hall play");
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 6; }));
    game.seconds(1);
    EXPECT_EQ(game.asked("bingo/daub"), 4) << "the marked one follows by itself";
    EXPECT_EQ(game.room().card(1)->daubedSquares().size(), 4u);
    game.casino().plan().mishap({.path = "bingo/bingo", .kind = house::Mishap::Slow, .seconds = 0.2});
    game.tap(game.partOf(1, "bingoButton"));
    game.get<service::IPlayerService>().forceUpdatePlayerData(); // its answer knows the prize before the screen does
    game.frames(4);
    EXPECT_EQ(game.player().bingoBeans, 60 - 8);
    game.seconds(0.3);
    game.keepPicture("hall bell");
    game.seconds(0.7);
    EXPECT_TRUE(game.room().card(1)->bingoed);
    EXPECT_TRUE(game.partOf(1, "bingoedOverlay")->visible());
    game.keepPicture("hall bingo");

    // The prize is booked when the results have been seen.
    ASSERT_TRUE(game.await([&] { return game.results(); }, 300));
    EXPECT_EQ(game.player().bingoBeans, 60 - 8);
    EXPECT_EQ(game.hall()->getLabel("bingosLeft")->text(), "No bingo left");
    game.seconds(2);
    game.keepPicture("results");
    game.tap(game.results()->getButton("skipButton"));
    game.seconds(1);
    game.keepPicture("results skipped");
    game.tap(game.results()->getButton("closeButton"));
    game.seconds(1);
    EXPECT_GE(game.player().bingoBeans, 60 - 8 + 12);
    EXPECT_EQ(game.player().bingoBeans, game.guest().bingo.beans);
    EXPECT_EQ(game.player().chips, game.guest().chips);

    ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_CAN_PURCHASE; }));
    EXPECT_TRUE(game.hall()->getControl("buyCards")->visible());
    EXPECT_TRUE(game.room().cards.empty());
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    EXPECT_FALSE(game.hall());
    EXPECT_EQ(game.room().id, 0);
    game.keepPicture("lobby again");
}

// Gets each powerup with a full meter, and uses it.
TEST(Bingo, HelpsWithEveryPowerup)
{
    for (const model::PowerupKind& kind : model::powerupKinds) {
        Pier game;
        game.closeHelp();
        game.casino().plan().allowsCheats = true;
        game.enter(ferryHall);
        game.buy(2);
        ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 3; }));
        game.seconds(1);
        game.get<service::IBingoCheats>().powerupCheat(kind.specId);
        game.seconds(0.5);
        game.tapCalled(); // after a mark the client knows that the meter is full
        game.seconds(1);
        auto* meter = game.hall()->getButton("powerUpMeterCharges");
        ASSERT_TRUE(meter->isEnabled()) << kind.specClass;
        const std::string picture
            = "Powerups/" + model::powerupOf(game.get<model::IGameSpecs>(), kind.specId)->imageUrl + "_NonFocus";
        const auto* shown = dynamic_cast<display::Image*>(meter->skin(kit::ButtonSkin::Default).get());
        ASSERT_TRUE(shown);
        EXPECT_EQ(shown->texture(), game.hall()->layout().getTexture(picture)) << picture;
        game.keepPicture((std::string("meter ") + kind.specClass).c_str());
        const auto count = [&] {
            size_t marks = 0;
            for (const auto& card : game.room().cards)
                marks += card->daubedSquares().size();
            return marks;
        };
        const auto specials = [&](std::string_view special) {
            int found = 0;
            for (const auto& card : game.room().cards) {
                for (const auto& [square, kinds] : card->specialSquares)
                    found += std::ranges::count(kinds, special);
            }
            return found;
        };
        const size_t marks = count();
        const int chips = specials("CHIPS"), stars = specials("XP");
        game.tap(meter);
        game.seconds(0.6);
        game.keepPicture((std::string("powerup ") + kind.specClass).c_str());
        EXPECT_FALSE(meter->isEnabled());
        EXPECT_EQ(game.asked("bingo/powerup"), 1);
        const std::string_view what = kind.specClass;
        if (what == "FreeDaub" || what == "FreeDoubleDaub")
            EXPECT_EQ(count(), marks + (what == "FreeDaub" ? 1 : 2));
        else if (what == "DaubDynamite")
            EXPECT_GE(count(), marks + 3);
        else if (what == "FreeChipSquare")
            EXPECT_EQ(specials("CHIPS"), chips + 2);
        else if (what == "FreeXPSquare")
            EXPECT_EQ(specials("XP"), stars + 2);
        else
            EXPECT_EQ(specials(what == "InstantBingo"    ? "INSTANTBINGO"
                              : what == "HoneyPotSquare" ? "HONEYPOT"
                                                         : "COLLECTION"),
                1)
                << what;
    }
}

// Special squares are hidden under numbers that weren't called yet.
TEST(Bingo, HidesTreasures)
{
    Pier game;
    game.closeHelp();
    game.guest().bingo.beans = 200;
    constexpr int lastPiece = 220106;
    for (int piece = 220101; piece < lastPiece; ++piece)
        game.guest().add("CollectibleSpec", piece);
    game.enter(ferryHall);
    const auto numFound = [&] { return game.player().inventory.count("CollectibleSpec", lastPiece); };
    for (int round = 0; round < 6 && numFound() == 0; ++round) {
        const double chips = game.player().chips;
        game.casino().plan().wish("powerup", 9008);
        ASSERT_TRUE(game.await([&] { return game.hall()->getControl("buyCards")->visible() && game.room().canPurchaseCards(); }));
        game.buy(6);
        ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_IN_PLAY; }));
        game.seconds(1);
        game.tap(game.hall()->getButton("powerUpMeterCharges"));
        game.seconds(1);
        game.await(
            [&] {
                for (const auto& card : game.room().cards) {
                    for (const auto& [square, kinds] : card->specialSquares) {
                        const bool isCalled = std::ranges::count(game.room().ballsCalled(), card->squares[size_t(square)]) > 0;
                        if (kinds.front() == "COLLECTION" && isCalled && card->isLive()) {
                            game.tap(game.square(card->cardNumber, square));
                            game.seconds(1);
                            EXPECT_EQ(numFound(), 1) << "at once";
                            return true;
                        }
                    }
                }
                return game.results() != nullptr;
            },
            300);
        if (numFound() > 0)
            game.keepPicture("treasure");
        ASSERT_TRUE(game.await([&] { return game.results(); }, 300));
        game.seconds(numFound() ? 16 : 1);
        game.keepPicture("treasure results");
        EXPECT_EQ(game.player().chips, chips);
        game.tap(game.results()->getButton("closeButton"));
        game.seconds(1);
    }
    EXPECT_EQ(numFound(), 1);

    // Who has found all of them is congratulated, has the reward, and hears other music.
    if (auto* level = game.openedDialog("LevelUpDialogView"))
        game.tap(level->getButton("laterButton"));
    const auto* tune = game.hall()->localSoundManager()->getTrackBySoundId("sounds/Bingo/FerryHall/music.mp3");
    auto* complete = game.openedDialog("CollectionCompleteDialogView");
    ASSERT_TRUE(tune && complete);
    EXPECT_EQ(game.player().chips, game.guest().chips);
    EXPECT_EQ(tune->volume(), 0);
    game.tap(complete->getButton("okButton"));
    game.seconds(1.5);
    EXPECT_GT(tune->volume(), 0);
}

TEST(Bingo, ShowsThatASquareBringsSeveralThings)
{
    Pier game;
    game.closeHelp();
    game.enter(ferryHall);
    game.buy(1);
    ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_IN_PLAY; }));
    game.seconds(1);
    constexpr int square = 1;
    auto& card = *game.room().card(1);
    card.specialSquares[square] = {"HONEYPOT", "COLLECTION"};
    game.signal("BingoBuyCompleteSignal").dispatch(true);
    game.seconds(1);
    const auto* sign = game.square(1, square)->parent()->childByName("more");
    ASSERT_TRUE(sign);
    EXPECT_EQ(sign->alpha(), 1);
    game.keepPicture("several");
    game.room().addBallCall(card.squares[square]);
    game.tap(game.square(1, square));
    for (const char* sound : {"honey", "treasure"})
        EXPECT_TRUE(game.hall()->localSoundManager()->getTrackBySoundId("sounds/Bingo/FerryHall/" + std::string(sound) + ".mp3"));
    game.seconds(1);
    EXPECT_EQ(sign->alpha(), 0);
}

TEST(Bingo, TakesNothingForWhatDoesNotCome)
{
    Pier game;
    game.closeHelp();
    game.enter(ferryHall);
    auto& plan = game.casino().plan();
    const auto isAgreed
        = [&] { return game.player().chips == game.guest().chips && game.player().bingoBeans == game.guest().bingo.beans; };

    // If the purchase is refused, or the answer has no cards, the player gets the beans back and can buy again.
    for (const auto kind : {house::Mishap::Fail, house::Mishap::Bare}) {
        plan.mishap({.path = "bingo/buycards", .kind = kind});
        game.buy(5);
        game.seconds(1);
        EXPECT_EQ(game.player().bingoBeans, 60);
        EXPECT_TRUE(game.hall()->getControl("buyCards")->visible());
    }

    // If the answer is lost, the cards are paid only once.
    plan.mishap({.path = "bingo/buycards", .kind = house::Mishap::HangUp});
    game.buy(5);
    game.seconds(4);
    EXPECT_EQ(game.player().bingoBeans, 50);
    EXPECT_TRUE(isAgreed());
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 4; }));
    game.seconds(1);
    ASSERT_EQ(game.room().cards.size(), 6u);

    // After an odd number of cards another one is offered.
    game.keepPicture("offered card");
    EXPECT_TRUE(game.partOf(6, "upsellBlocker")->visible());
    game.tap(game.partOf(6, "buyButton"));
    game.seconds(1);
    EXPECT_TRUE(game.room().card(6)->purchased);
    EXPECT_FALSE(game.partOf(6, "upsellBlocker")->visible());

    // "Catch up" marks all missing numbers; one request is refused, the next answer lost.
    const double chips = game.player().chips;
    plan.mishap({.path = "bingo/catchup", .kind = house::Mishap::Fail});
    game.tap(game.hall()->getButton("catchUpButton"));
    game.seconds(1);
    EXPECT_EQ(game.player().chips, chips);
    plan.mishap({.path = "bingo/catchup", .kind = house::Mishap::HangUp});
    game.tap(game.hall()->getButton("catchUpButton"));
    game.seconds(4);
    EXPECT_EQ(game.asked("bingo/catchup"), 3);
    EXPECT_EQ(game.player().chips, chips - 100);
    const auto ballComes = [&] {
        const size_t before = game.room().ballsCalled().size();
        return game.await([&] { return game.room().ballsCalled().size() > before; });
    };
    ASSERT_TRUE(ballComes() && ballComes());
    game.seconds(3);
    game.tap(game.hall()->getButton("catchUpButton"));
    ASSERT_TRUE(ballComes());
    game.tap(game.hall()->getButton("catchUpButton"));
    game.seconds(1);
    EXPECT_EQ(game.asked("bingo/catchup"), 4) << "a ball has come between the two taps";

    // The same for the reels.
    const auto* chipsIcon = game.hall()->getControl("minigameChips");
    EXPECT_TRUE(chipsIcon && chipsIcon->visible()) << "the player also has zolts and beans";
    for (const auto kind : {house::Mishap::Fail, house::Mishap::HangUp}) {
        plan.mishap({.path = "bingo/minigame", .kind = kind});
        auto* bet = game.hall()->getButton("minigameBet");
        game.tap(bet);
        EXPECT_FALSE(bet->isEnabled());
        game.seconds(0.9);
        game.keepPicture("reels");
        game.seconds(4);
        EXPECT_TRUE(bet->isEnabled());
        const auto pending = game.room().playerState->roundResults.find("CHIPS");
        EXPECT_EQ(game.player().chips + (pending ? *pending : 0), game.guest().chips);
    }

    // Two payments in a row on a slow line. What was paid doesn't come back in between.
    const size_t numCalled = game.room().ballsCalled().size();
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= numCalled + 2; }));
    plan.wish("reels", 0);
    for (const char* path : {"bingo/minigame", "bingo/catchup"})
        plan.mishap({.path = path, .kind = house::Mishap::Slow, .seconds = 0.5});
    const double rest = game.player().chips - 200;
    game.tap(game.hall()->getButton("catchUpButton"));
    game.tap(game.hall()->getButton("minigameBet"));
    for (int i = 0; i < 30; ++i, game.seconds(0.1))
        EXPECT_EQ(game.player().chips, rest) << i;

    // A powerup whose use is refused stays available.
    plan.allowsCheats = true;
    game.get<service::IBingoCheats>().powerupCheat(9007);
    game.seconds(0.5);
    ASSERT_TRUE(game.await([&] { return game.tapCalled(); }));
    game.seconds(1);
    plan.mishap({.path = "bingo/powerup", .kind = house::Mishap::Fail});
    game.tap(game.hall()->getButton("powerUpMeterCharges"));
    game.seconds(1);
    EXPECT_EQ(game.asked("bingo/powerup"), 1);
    EXPECT_EQ(game.player().inventory.count("HoneyPotSquare", 9007), 1);
    EXPECT_TRUE(game.hall()->getButton("powerUpMeterCharges")->isEnabled());

    // The powerup is used before the last mark is answered. That answer still knows a full meter.
    plan.mishap({.path = "bingo/daub", .kind = house::Mishap::Slow, .seconds = 0.5});
    ASSERT_TRUE(game.await([&] { return game.tapCalled(); }));
    game.tap(game.hall()->getButton("powerUpMeterCharges"));
    game.seconds(1);
    EXPECT_EQ(game.asked("bingo/powerup"), 2);
    EXPECT_FALSE(game.hall()->getButton("powerUpMeterCharges")->isEnabled());

    // A refused mark disappears, and so does a refused claim.
    plan.mishap({.path = "bingo/daub", .kind = house::Mishap::Fail});
    plan.mishap({.path = "bingo/bingo", .kind = house::Mishap::Fail});
    ASSERT_TRUE(game.await([&] { return game.tapCalled(); }));
    auto* claim = dynamic_cast<ui::controls::ZAZButton*>(game.partOf(2, "bingoButton"));
    game.tap(claim);
    game.seconds(1);
    EXPECT_TRUE(claim->isEnabled());
    EXPECT_TRUE(game.lastTapped->touchable());
}

TEST(Bingo, PlaysCardsOfTheLastMoment)
{
    Pier game;
    game.closeHelp();
    game.enter(ferryHall);
    ASSERT_TRUE(game.waitFor([&] { return game.room().state() == BingoRoomModel::STATE_ROUND_STARTS; }, 60));
    game.hall()->getButtonFromGroup("buyButton", 1)->dispatch(display::EventType::Triggered);
    const auto canClaim = [&] { return dynamic_cast<kit::Button*>(game.partOf(1, "bingoButton"))->isEnabled(); };
    game.seconds(0.8);
    EXPECT_EQ(game.room().cards.size(), 2u);
    EXPECT_EQ(game.room().clientState(), BingoRoomModel::CLIENT_STATE_IN_PLAY);
    EXPECT_FALSE(canClaim()) << "on phones, it may lie where the player has just pressed the price";
    game.seconds(0.5);
    EXPECT_TRUE(canClaim());

    // The answer to the last mark comes when cards for the next round can be bought already.
    ASSERT_TRUE(game.await([&] { return game.room().state() == BingoRoomModel::STATE_END_OF_CALLS; }, 300));
    game.casino().plan().mishap({.path = "bingo/daub", .kind = house::Mishap::Slow, .seconds = 10});
    ASSERT_TRUE(game.tapCalled());
    ASSERT_TRUE(game.await([&] { return game.results(); }));
    game.seconds(1);
    game.tap(game.results()->getButton("closeButton"));
    game.seconds(10);
    game.buy(2);
    game.seconds(1);
    EXPECT_EQ(game.asked("bingo/buycards"), 2) << "nobody has to wait for the round after that";

    // After watching two rounds, the player buys cards in the third. The ball that ends the sale comes before the answer.
    game.signal("LeaveTableCommandSignal").dispatch();
    ASSERT_TRUE(game.await([&] { return game.state() == MasterControlProgram::STATE_BINGO_LOBBY; }, 10));
    game.enter(ferryHall);
    game.room().idleRounds = 2;
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() == 4; }));
    game.casino().plan().mishap({.path = "bingo/buycards", .kind = house::Mishap::Slow, .seconds = 5});
    game.buy(6);
    game.seconds(8);
    EXPECT_EQ(game.room().cards.size(), 6u) << "the player was sent away as if only watching";
    int numMarked = 0, numCalled = 0;
    while (game.tapCalled())
        ++numMarked;
    for (const auto& card : game.room().cards)
        numCalled += int(std::count_if(game.room().ballsCalled().begin() + 4, game.room().ballsCalled().end(),
            [&](int32_t ball) { return card->squareOf(ball) >= 0; }));
    EXPECT_EQ(numMarked, numCalled) << "numbers called after the order are the player's to mark";

    // The server may know a ball before the screen does, and marks it on cards that are bought now.
    auto& card = *game.room().card(1);
    const auto isCalled = [&](int32_t number) { return std::ranges::count(game.room().ballsCalled(), number) > 0; };
    const int place = int(std::ranges::find_if_not(card.squares, isCalled) - card.squares.begin());
    card.daubs.push_back({place / 5, place % 5});
    game.room().addBallCall(card.squares[size_t(place)]);
    EXPECT_FALSE(game.square(1, place)->touchable()) << "a tap would bring nothing";
}

// The player's last acts are answered when the round is over, the powerup even in the next one.
TEST(Bingo, ShowsWhatTheLastMomentHasWon)
{
    Pier game;
    game.closeHelp();
    game.casino().plan().wish("bingo", 6);
    game.casino().plan().wish("powerup", 9001);
    game.enter(ferryHall);
    game.buy(2);
    ASSERT_TRUE(game.await([&] { return game.room().state() == BingoRoomModel::STATE_END_OF_CALLS; }, 300));
    game.seconds(3.5);
    for (const char* path : {"bingo/bingo", "bingo/daub"})
        game.casino().plan().mishap({.path = path, .kind = house::Mishap::Slow, .seconds = 1.2});
    game.tap(game.partOf(1, "bingoButton"));
    ASSERT_TRUE(game.tapCalled(2));
    auto* meter = game.hall()->getButton("powerUpMeterCharges");
    game.tap(meter);
    EXPECT_EQ(game.asked("bingo/powerup"), 0);
    ASSERT_TRUE(game.await([&] { return game.results(); }));
    EXPECT_EQ(game.asked("bingo/powerup"), 1);
    ASSERT_EQ(game.results()->cards.size(), 2u);
    EXPECT_TRUE(game.results()->cards[0]->bingoed);
    EXPECT_TRUE(game.results()->rewards.find("XP")) << "for the only mark";
    EXPECT_FALSE(meter->isEnabled());
}

// On a slow line the marks wait to be sent. The claim doesn't, and all of them count.
TEST(Bingo, RingsInTime)
{
    Pier game;
    game.closeHelp();
    game.casino().plan().wish("bingo", 12);
    game.enter(ferryHall);
    game.buy(6);
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 12; }));
    for (const char* path : {"bingo/bingo", "bingo/daub"})
        game.casino().plan().mishap({.path = path, .kind = house::Mishap::Slow, .times = -1, .seconds = 1});
    int marks = 0;
    while (game.tapCalled())
        ++marks;
    game.tap(game.partOf(1, "bingoButton"));
    game.seconds(3);
    EXPECT_TRUE(game.room().card(1)->bingoed);
    EXPECT_LT(game.asked("bingo/daub"), marks);
    game.seconds(marks);
    EXPECT_GE(game.room().playerState->roundResults["XP"], 2 * marks);
}

TEST(Bingo, LeavesNothingBehindInTheNextHall)
{
    Pier game;
    game.closeHelp();
    game.guest().xp = 12'000; // the second hall needs level 11
    game.enter(ferryHall);
    game.buy(3);
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 4; }));

    // Leaving during a round needs a confirmation.
    game.tapHud("backBtn");
    game.seconds(1);
    game.keepPicture("leave");
    auto* question = game.find<view::BaseView>(view::Layer::POPUP);
    ASSERT_TRUE(question);
    game.tap(question->getButton("cancelButton"));
    game.seconds(1);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_GAME);
    game.tapHud("backBtn");
    game.seconds(1);
    game.tap(game.find<view::BaseView>(view::Layer::POPUP)->getButton("okButton"));
    game.seconds(6);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    EXPECT_EQ(game.player().bingoBeans, game.guest().bingo.beans) << "the cards have played on";
    game.get<view::PopupManager>().clearAllPopups(true); // dialogs about the new level

    game.enter(bellLoft);
    game.keepPicture("bell loft");
    EXPECT_TRUE(game.room().cards.empty());
    EXPECT_FALSE(game.room().playerState);
    EXPECT_TRUE(game.hall()->getControl("buyCards")->visible());
    EXPECT_FALSE(game.hall()->getControl("cardHolder")->visible());
    const double beans = game.player().bingoBeans;
    game.buy(1);
    game.seconds(1);
    EXPECT_EQ(game.player().bingoBeans, beans - 2);
    ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_IN_PLAY; }));
    game.seconds(1);
    game.keepPicture("bell loft play");
    EXPECT_EQ(game.room().cards.size(), 2u);
    EXPECT_FALSE(game.results());

    // The answer to the last mark comes on the way to the next hall.
    game.casino().plan().mishap({.path = "bingo/daub", .kind = house::Mishap::Slow, .seconds = 10});
    ASSERT_TRUE(game.await([&] { return game.tapCalled(); }));
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    game.enter(ferryHall);
    EXPECT_TRUE(game.room().cards.empty());

    // An error leads back to the lobby, which shows all that was won.
    game.casino().plan().wish("bingo", 4);
    game.buy(6);
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 4; }));
    game.tap(game.partOf(1, "bingoButton"));
    game.seconds(1);
    ASSERT_TRUE(game.room().card(1)->bingoed);
    game.signal("ForceReturnToLobbySignal").dispatch();
    game.seconds(6);
    EXPECT_EQ(game.player().bingoBeans, game.guest().bingo.beans);

    // The same on the way in: the request for a place still waits, and is answered when the player is in the lobby.
    game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_BINGO_GAME);
    game.get<signals::command::PlayBingoCommandSignal>("PlayBingoCommandSignal").dispatch(ferryHall);
    game.casino().plan().mishap({.path = "bingo/lobby", .kind = house::Mishap::Slow, .seconds = 10});
    game.get<service::IBingoService>().lobby();
    game.seconds(4);
    const int visits = game.asked("bingo/match"), looks = game.asked("bingo/get");
    game.signal("ForceReturnToLobbySignal").dispatch();
    game.seconds(12);
    EXPECT_EQ(game.asked("bingo/match"), visits + 1);
    EXPECT_EQ(game.asked("bingo/get"), looks);

    // A slot machine that was left while it opened has counted further than this hall.
    game.get<model::ActionModel>().lastActionRevision = 1'000'000;
    game.enter(ferryHall);
    game.buy(1);
    EXPECT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_IN_PLAY; }));
}

TEST(Bingo, LetsNobodyStandBetweenTwoScreens)
{
    Pier game;
    game.closeHelp();
    auto* lobby = game.lobby();
    ASSERT_TRUE(lobby);
    const auto tapHall = [&] { game.tap(game.lobby()->getControlFromGroup("mapButton", 0)); };

    // The first tap shows details, the second one enters. Here the player turns back on the way.
    tapHall();
    EXPECT_TRUE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/UI/Click.mp3"));
    game.seconds(1);
    game.keepPicture("lobby facts");
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    tapHall();
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_GAME);
    game.seconds(2);
    game.keepPicture("tide clock");
    game.tapHud("backBtn");
    game.seconds(12);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    EXPECT_FALSE(game.hall());
    EXPECT_EQ(game.asked("bingo/match"), 0);

    // An unknown hall, and one that refuses the player.
    for (const int hall : {9999, ferryHall}) {
        game.casino().plan().mishap({.path = "bingo/match", .kind = house::Mishap::Fail});
        game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_BINGO_GAME);
        game.get<signals::command::PlayBingoCommandSignal>("PlayBingoCommandSignal").dispatch(hall);
        game.seconds(15);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY) << hall;
        EXPECT_FALSE(game.hall());
        game.casino().plan().clearMishaps();
    }

    // Enters completely, through the pier.
    game.casino().plan().mishap({.path = "bingo/match", .kind = house::Mishap::Slow, .seconds = 1});
    tapHall();
    game.seconds(1);
    tapHall();
    ASSERT_TRUE(game.await([&] { return game.hall(); }, 20));
    EXPECT_EQ(game.hall()->getLabel("bingosLeft")->text(), "");
    ASSERT_TRUE(game.await([&] { return game.room().id > 0; }, 20));

    // The server closes the hall while the player is there.
    game.casino().plan().mishap({.path = "bingo/get", .kind = house::Mishap::Fail});
    game.seconds(25);
    game.keepPicture("closed");
    auto* notice = game.find<view::BaseView>(view::Layer::POPUP);
    ASSERT_TRUE(notice);
    game.tap(notice->getButton("okButton"));
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);

    // After three rounds without cards the player is sent to the lobby, but not out of the shop.
    game.enter(ferryHall);
    ASSERT_TRUE(game.await([&] { return game.room().idleRounds == 2; }, 600));
    game.tapHud("buyBingoBeansBackground"); // beside the bean, where the amount stands
    ASSERT_TRUE(game.await([&] { return game.room().idleRounds != 2; }, 300));
    game.seconds(15);
    auto& popups = game.get<view::PopupManager>();
    EXPECT_TRUE(popups.isModalShown());
    popups.clearAllPopups(true);
    EXPECT_TRUE(game.await([&] { return game.state() == MasterControlProgram::STATE_BINGO_LOBBY; }, 600));
    EXPECT_EQ(game.room().cards.size(), 0u);
}

TEST(Bingo, ForgivesTheFirstHaste)
{
    Pier game;
    game.closeHelp();
    game.enter(ferryHall);
    auto* line = game.hall()->getControl<kit::TextInput>("chatInput");
    line->setText("Ahoy!");
    game.tap(game.hall()->getButton("sendChatButton"));
    game.seconds(1);
    EXPECT_EQ(game.asked("bingo/chat"), 1);
    EXPECT_EQ(line->text(), "");
    game.casino().plan().wish("bingo", 5);
    game.buy(2);
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 2; }));
    game.tap(game.partOf(1, "bingoButton"));
    game.seconds(1);
    EXPECT_TRUE(game.room().card(1)->isLive());

    // After a wrong claim, the server claims for this card. The answer to a mark may come before its call.
    game.casino().plan().mishap({.path = "bingo/get", .kind = house::Mishap::Slow, .times = -1, .seconds = 2});
    ASSERT_TRUE(game.await([&] { return game.guest().counters["roundsWon"] > 0; }, 30));
    ASSERT_TRUE(game.tapCalled());
    game.seconds(3);
    ASSERT_TRUE(game.room().card(1)->bingoed);
    EXPECT_TRUE(game.partOf(1, "bingoedOverlay")->visible());
    EXPECT_TRUE(game.room().playerState->roundResults.find("BINGO_BEANS"));
    game.keepPicture("forgiven");
}

TEST(Bingo, TakesOrdersForTheNextRound)
{
    Pier game;
    game.closeHelp();
    game.enter(ferryHall);
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 6; }));
    EXPECT_EQ(game.room().clientState(), BingoRoomModel::CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND);
    game.buy(2);
    game.seconds(1);
    EXPECT_EQ(game.player().bingoBeans, 60) << "they are paid when they come";
    EXPECT_TRUE(game.hall()->getControl("waitingArea")->visible());
    game.seconds(60);
    game.keepPicture("ordered");
    ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_IN_PLAY; }, 300));
    EXPECT_EQ(game.player().bingoBeans, 56);
    EXPECT_EQ(game.guest().bingo.beans, 56);
    EXPECT_EQ(game.room().cards.size(), 2u);
    EXPECT_EQ(game.asked("bingo/buycards"), 1);
}

// While the player looked elsewhere, a whole round has passed. Cards are bought before the screen knows it.
TEST(Bingo, PlaysNoCardsInThePast)
{
    Pier game;
    game.closeHelp();
    game.enter(ferryHall);
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() == 2; }));
    game.casino().plan().mishap({.path = "bingo/get", .kind = house::Mishap::Slow, .seconds = 3});
    game.step(45);
    game.buy(2);
    game.seconds(9);
    EXPECT_FALSE(game.results());
    EXPECT_EQ(game.room().cards.size(), 2u);
    ASSERT_TRUE(game.await([&] { return game.tapCalled(); }));
    game.seconds(1);
    EXPECT_TRUE(game.room().playerState->roundResults.find("XP"));
    size_t numLit = 0;
    for (int i = 0; i < 75; ++i) {
        auto* place = dynamic_cast<display::Container*>(game.hall()->getControlFromGroup("calledNumbers", i));
        numLit += view::BaseView::findChildByNameR("calledNumbersDisplay", *place)->visible();
    }
    EXPECT_EQ(numLit, game.room().ballsCalled().size()) << "on the board";
    const Value told = game.ask("bingo/get", {{"gameId", numberText(game.room().id)}, {"rev", "0"}});
    EXPECT_EQ(game.room().totalCardCount, told["game"]["totalCardCount"].toInt32()) << "so many bingos can be won";

    // Of all balls that were called meanwhile, only the last one is heard.
    game.seconds(2);
    const size_t numCalled = game.room().ballsCalled().size();
    game.step(20);
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= numCalled + 5; }, 2));
    game.seconds(0.3);
    int numHeard = 0;
    for (const char* column : {"B", "I", "N", "G", "O"}) {
        for (const char* voice : {"1", "2", "3"}) {
            const std::string call = std::string("sounds/Bingo/FerryHall/call") + column + voice + ".mp3";
            numHeard += game.hall()->localSoundManager()->getTrackBySoundId(call) != nullptr;
        }
    }
    EXPECT_EQ(numHeard, 1);
}

TEST(Bingo, SellsPowerups)
{
    Pier game;
    game.closeHelp();
    game.tapHud("powerupStoreButton");
    game.seconds(1);
    auto* shop = game.find<view::BaseView>(view::Layer::POPUP);
    ASSERT_TRUE(shop);
    game.keepPicture("shop");
    const double chips = game.player().chips;
    game.casino().plan().mishap({.path = "bingo/buypowerup", .kind = house::Mishap::HangUp});
    game.tap(shop->getButtonFromGroup("buyButton", 0));
    game.tap(shop->getButtonFromGroup("buyButton", 0)); // a second tap before the answer
    game.seconds(4);
    EXPECT_EQ(game.player().chips, chips - 500);
    EXPECT_EQ(game.guest().chips, chips - 500);
    EXPECT_EQ(game.player().inventory.count("FreeDaub", 9001), 3);
    EXPECT_EQ(game.player().inventory.count("FreeChipSquare", 9004), 2);
    for (int taps = 0; taps < 2; ++taps) { // or soon after it
        game.tap(shop->getButtonFromGroup("buyButton", 0));
        game.seconds(0.8);
    }
    EXPECT_EQ(game.guest().chips, chips - 1000);
    game.seconds(2);
    game.casino().plan().mishap({.path = "bingo/buypowerup", .kind = house::Mishap::Fail});
    game.tap(shop->getButtonFromGroup("buyButton", 2));
    game.seconds(1);
    EXPECT_EQ(game.player().zolts, 50);
    game.keepPicture("shop after");
}

TEST(Bingo, TeachesItself)
{
    Pier game;
    game.closeHelp();
    game.enter(tutorialHall);
    game.keepPicture("tutorial buy");
    game.casino().plan().wish("bingo", 4);
    game.buy(1);
    game.seconds(1);
    game.keepPicture("tutorial cards");
    game.tap(game.hall()->getButton("ftueButton"));
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 4; }));
    game.seconds(1);
    game.keepPicture("tutorial play");
    game.tap(game.partOf(1, "bingoButton"));
    ASSERT_TRUE(game.await([&] { return game.results(); }, 10)) << "no card is left to play";
    game.seconds(1.5);
    game.tap(game.results()->getButton("closeButton"));
    game.seconds(1);
    game.keepPicture("tutorial end");
    EXPECT_EQ(game.player().bingoBeans, 60 - 2 + 12);
    game.tap(game.results()->getButton("endTutorialButton"));
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    EXPECT_EQ(game.player().bingoBeans, game.guest().bingo.beans);
}

TEST(Bingo, FitsPhonesAndTablets)
{
    const struct {
        device::Screen screen;
        int cards;
        double thumb; // the smallest size of a number, in inches
    } devices[] = {{{1136, 640, 326}, 6, 0.14}, {{960, 640, 326}, 4, 0.14}, {{2436, 1125, 458}, 1, 0.2},
        {{2340, 1080, 400}, 6, 0.2}, {{2048, 1536, 264}, 6, 0.2}};
    for (const auto& [screen, numCards, thumb] : devices) {
        Pier game(screen);
        const std::string width = std::to_string(int(screen.width)) + " ";
        game.closeHelp();
        game.seconds(3);
        game.keepPicture((width + "lobby").c_str());
        game.enter(ferryHall);
        game.keepPicture((width + "buy").c_str());
        if (auto* side = game.hall()->getControl("side", true)) {
            const bool isOpen = side->visible();
            for (const bool isSwitched : {true, false}) {
                game.tap(game.hall()->getButton("sideButton"));
                EXPECT_EQ(side->visible(), isOpen != isSwitched) << width << "before a round, too";
            }
        }
        game.buy(numCards);
        ASSERT_TRUE(game.await([&] { return game.tapCalled(); }));
        game.seconds(1);
        EXPECT_EQ(game.asked("bingo/daub"), 1);
        game.keepPicture((width + "play").c_str());

        // All cards must be on the screen, with numbers large enough to hit.
        display::Stage& stage = *game.hall()->stage();
        const double pixels = screen.width / stage.size().width;
        for (int card = 1; card <= numCards; ++card) {
            const Rect box = game.partOf(card, "cardContainer")->bounds(&stage), number = game.square(card, 3)->bounds(&stage);
            EXPECT_GE(box.x, 0) << width << card;
            EXPECT_LE(box.right(), stage.size().width) << width << card;
            EXPECT_LE(box.bottom(), stage.size().height) << width << card;
            EXPECT_GE(std::min(number.width, number.height) * pixels / screen.dpi, thumb) << width << card;
        }

        // On phones the side panel opens and closes by tapping.
        if (auto* side = game.hall()->getControl("side", true)) {
            EXPECT_FALSE(side->visible()) << width;
            game.tap(game.hall()->getButton("sideButton"));
            EXPECT_TRUE(side->visible()) << width;
            game.seconds(8);
            game.keepPicture((width + "side").c_str());
            auto* chat = game.hall()->getControl<kit::List>("chatList");
            auto notice = make<dataModel::ChatData>();
            notice->isPlayer = true;
            notice->message = "Not so fast!";
            for (int i = 0; i < 20; ++i)
                game.get<model::IChatModel>().chat()->add(Value(notice));
            game.seconds(1);
            auto* row
                = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(chat->rowFor(chat->dataProvider()->length() - 1));
            ASSERT_TRUE(row);
            EXPECT_EQ(row->getLocLabel("chatBody")->text(), notice->message) << "the game has no name";
            const double newest = chat->verticalScrollPosition();
            const Point line = Hand::pixel(*chat, {0.4, 0.3});
            game.hand.drag(line, line + Point{0, 100});
            EXPECT_LT(chat->verticalScrollPosition(), newest) << width << "a finger reaches older lines";
            game.tap(game.hall()->getButton("sideButton"));
            EXPECT_FALSE(side->visible()) << width;
        }
        ASSERT_TRUE(game.await([&] { return game.results(); }, 300));
        game.seconds(2);
        game.keepPicture((width + "results").c_str());
    }
}

TEST(Bingo, ShowsTheWayToMoreBeans)
{
    Pier game;
    game.closeHelp();
    game.enter(ferryHall);
    game.player().bingoBeans.set(3);
    game.buy(6);
    game.seconds(2);
    game.keepPicture("no beans");
    auto* offer = game.find<view::BaseView>(view::Layer::POPUP);
    ASSERT_TRUE(offer);
    EXPECT_EQ(game.asked("bingo/buycards"), 0);
    game.get<view::PopupManager>().clearAllPopups(true);
    game.seconds(1);
    game.tapHud("bingoBeansIcon");
    game.seconds(2);
    game.keepPicture("bean shop");
    auto* shop = game.find<view::BaseView>(view::Layer::POPUP);
    ASSERT_TRUE(shop);
    for (const std::string tab : {"zolts", "bingoBeans"}) { // and back to the beans
        auto* button = shop->getControl(tab + "InactiveTab");
        ASSERT_TRUE(button) << tab;
        game.tap(button);
        game.seconds(1);
        EXPECT_TRUE(shop->getControl(tab + "ActiveTab")->visible()) << tab;
    }
}

TEST(Bingo, GivesATour)
{
    Pier game;
    game.tap(game.find<view::ShowHelpView>(view::Layer::POPUP)->getButton("helpButton"));
    game.seconds(2);
    game.keepPicture("tour");
    game.tap(game.lobby()->getControl("scrollButtonRight")); // the help covers this button
    game.seconds(1);
    game.keepPicture("tour page");
    for (int i = 0; i < 2 && game.lobby()->getControl("helperContainer")->visible(); ++i) {
        game.tapHud("exitButton");
        game.seconds(1);
    }
    EXPECT_FALSE(game.lobby()->getControl("helperContainer")->visible());

    // A locked hall can't be entered.
    const auto window = game.get<device::Window>().pixels();
    game.hand.drag({window.width * 0.8, window.height * 0.3}, {window.width * 0.02, window.height * 0.3}, {.frames = 6});
    game.seconds(3);
    for (int i = 0; i < 3; ++i) {
        game.tap(game.lobby()->getControlFromGroup("mapButton", 1));
        game.seconds(1);
    }
    game.keepPicture("locked");
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    const auto* bellLoft = game.lobby()->getButtonFromGroup("mapButton", 1);
    EXPECT_FALSE(bellLoft->isEnabled());
    game.guest().xp = 20000;
    game.signal("LoadPlayerSignal").dispatch();
    game.seconds(2);
    game.keepPicture("opened");
    EXPECT_TRUE(bellLoft->isEnabled()) << "the player has its level now";

    // The tour ends with the pier, also after two taps.
    for (int i = 0; i < 2; ++i)
        game.hand.tap(game.lobby()->getControl("helpButton"));
    game.signal("LogoutSignal").dispatch();
    game.seconds(5);
    EXPECT_FALSE(game.find<view::BaseHelp2View>(view::Layer::HUD));
}

TEST(Bingo, LiesBesideOtherGames)
{
    Pier game({}, {"bingo", "keno"});
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
    game.tap(game.lobby()->getControl("bingoButton"));
    game.seconds(3);
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    game.keepPicture("beside");
    game.closeHelp();
    game.enter(ferryHall);
    game.tapHud("backBtn");
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    game.tapHud("backBtn");
    game.seconds(3);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_TOP_LOBBY);
}

// Plays with random taps and errors: at the end the balances of client and server must agree, and the game must go on.
TEST(Bingo, AlwaysComesToTheSameCount)
{
    using house::Mishap;
    const char *one = getenv("SEED"), *many = getenv("SEEDS");
    const int first = one ? atoi(one) : 1, last = one ? first : many ? atoi(many) : 3;
    for (int seed = first; seed <= last; ++seed) {
        Pier game;
        game.closeHelp();
        game.guest().xp = 2000;
        game.casino().plan().allowsCheats = true;
        std::mt19937 random(static_cast<unsigned>(seed));
        const auto pick = [&](size_t count) { return int(random() % count); };
        std::string path;
        const auto press = [&](display::DisplayObject* button) {
            for (const display::DisplayObject* each = button; each; each = each->parent()) {
                if (!each->touchable() || !each->visible())
                    return;
            }
            if (button && button->stage())
                button->dispatch(display::EventType::Triggered);
        };
        const auto settle = [&] {
            for (int i = 0; i < 12 && game.state() != MasterControlProgram::STATE_BINGO_LOBBY; ++i) {
                game.get<view::PopupManager>().clearAllPopups(true);
                if (game.state() == MasterControlProgram::STATE_BINGO_GAME)
                    game.signal("LeaveTableCommandSignal").dispatch();
                game.seconds(5);
            }
        };
        game.enter(ferryHall);
        for (int step = 0; step < 80; ++step) {
            const int card = 1 + pick(6), what = pick(14);
            path += std::to_string(what) + " ";
            auto* hall = game.hall();
            if (!hall || !hall->isLoaded() || game.state() != MasterControlProgram::STATE_BINGO_GAME) {
                settle();
                game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_BINGO_GAME);
                game.get<signals::command::PlayBingoCommandSignal>("PlayBingoCommandSignal")
                    .dispatch(pick(2) ? ferryHall : bellLoft);
                game.await([&] { return game.room().id > 0; }, 15);
                continue;
            }
            if (what == 0) {
                static constexpr const char* paths[] = {"bingo/buycards", "bingo/daub", "bingo/bingo", "bingo/catchup",
                    "bingo/minigame", "bingo/powerup", "bingo/buyupsell", "bingo/get", "bingo/*"};
                static constexpr Mishap::Kind kinds[] = {Mishap::Fail, Mishap::HangUp, Mishap::Slow};
                game.casino().plan().mishap(
                    {.path = paths[pick(std::size(paths))], .kind = kinds[pick(std::size(kinds))], .times = 1 + pick(2)});
            } else if (what == 1)
                press(hall->getButtonFromGroup("buyButton", card - 1));
            else if (what == 2)
                press(hall->getButton("catchUpButton"));
            else if (what == 3)
                press(hall->getButton("minigameBet"));
            else if (what == 4) {
                game.get<service::IBingoCheats>().powerupCheat(9001 + pick(8));
                game.seconds(0.5);
                if (game.hall() == hall) // the player may have left
                    press(hall->getButton("powerUpMeterCharges"));
            } else if (what == 5)
                press(game.partOf(card, "bingoButton"));
            else if (what == 6)
                press(game.partOf(card, "buyButton"));
            else if (what == 7 && pick(3) == 0)
                game.signal("LeaveTableCommandSignal").dispatch();
            else if (what == 8 && game.results())
                press(game.results()->getButton(pick(2) ? "skipButton" : "closeButton"));
            else
                game.tapCalled();
            game.seconds(pick(4) ? 0.1 * pick(20) : pick(30));
        }
        game.casino().plan().clearMishaps();
        game.seconds(40);
        if (game.results())
            press(game.results()->getButton("closeButton"));
        settle();
        game.seconds(15);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY) << "seed " << seed << ": " << path;
        EXPECT_EQ(game.player().chips, game.guest().chips) << "seed " << seed << ": " << path;
        EXPECT_EQ(game.player().bingoBeans, game.guest().bingo.beans) << "seed " << seed << ": " << path;
        game.takeReported(); // broken answers are reported
        game.takeFaults();
        game.takeAlerts();
    }
}

#include "AtTable.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "chat/ChatModel.h"
#include "device/Window.h"
#include "display/Stage.h"
#include "doors/Drinks.h"
#include "hud/HUD.h"
#include "profiles/ProfileContainerView.h"
#include "texts/I18NManager.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "viewLayout/ILayoutDataModel.h"

#include <random>

namespace {

// A player at the table who uses keys, mouse or touches.
struct Played : AtTable {
    explicit Played(device::Screen screen = {2048, 1536, 264})
        : AtTable(true, screen)
    {
        sitDown();
    }
    void tap(const char* control)
    {
        ASSERT_TRUE(waitFor([&] { return isOffered(control); }, 40)) << control << " in " << table().state();
        frames(2); // until the button has reached its place
        fingers.tap(view()->getButton(control));
        frames(2);
    }
    void key(int code)
    {
        fingers.key(code);
        frames(2);
    }
    bool isOwnTurn()
    {
        return waitFor([&] { return table().activeSeatNumber == player().seatNumber() && isOffered("hitButton"); }, 40);
    }
    size_t cards() { return hand() ? hand()->cards.size() : 0; }

    Hand& fingers = Application::hand;
};

}

TEST(BlackjackHands, PlayWithKeys)
{
    Played game;
    const double before = game.player().chips;
    game.wish("Ts 2h", "9c 9d", "8c");
    game.key(' ');
    ASSERT_TRUE(game.isOwnTurn());
    EXPECT_EQ(game.player().chips, before - 50) << "the smallest bet";
    game.key('H');
    ASSERT_TRUE(game.waitFor([&] { return game.cards() == 3; }, 10));
    ASSERT_TRUE(game.isOwnTurn());
    game.key(' ');
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 50; }, 40)) << game.player().chips;

    ASSERT_TRUE(game.waitForBets());
    game.wish("6s 5d", "Td 6c", "Th 9h");
    game.key('D');
    ASSERT_TRUE(game.isOwnTurn());
    EXPECT_EQ(game.player().chips, before + 50 - 100) << "twice";
    game.key('D');
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 250; }, 40)) << game.player().chips;

    ASSERT_TRUE(game.waitForBets());
    game.wish("8s 8d", "5h Ac", "Td 3s Th Kh");
    game.key('R');
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("acceptInsuranceButton"); }, 40));
    game.key('Y');
    game.seconds(1);
    game.keepPicture("bj-40-insured");
    ASSERT_TRUE(game.isOwnTurn());
    game.key('V');
    ASSERT_TRUE(game.waitFor([&] { return game.hand(1); }, 10));
    ASSERT_TRUE(game.isOwnTurn());
    game.key('S');
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeHandNumber == 1; }, 10));
    game.key('S');
    ASSERT_TRUE(game.waitForBets());

    // Automatic bets, until they are switched off.
    const int32_t round = game.table().round;
    game.key('Q');
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("standButton"); }, 40));
    game.key('Q');
    game.key('T');
    game.key('1');
    game.seconds(1);
    game.keepPicture("bj-41-tipped");
    EXPECT_GE(game.table().round, round);
}

TEST(BlackjackHands, MoveToAnotherSeat)
{
    Played game;
    const int32_t seat = game.player().seatNumber();
    game.wish("Ts Th", "9c 9d");
    game.tap("minBetButton");
    game.tap("standButton");
    ASSERT_TRUE(game.waitForBets());
    ASSERT_FALSE(game.table().getSeat(5));
    game.fingers.tap(game.view()->getButtonFromGroup("changeSeatButton", 4));
    ASSERT_TRUE(game.waitFor([&] { return game.player().seatNumber() == 5; }, 30)) << game.player().seatNumber();
    EXPECT_FALSE(game.table().getSeat(seat));
    game.tap("halfBetButton");
    game.seconds(0.6);
    ASSERT_TRUE(game.isOffered("halfBetButton")) << "the tap was for the amount that stood there before";
    game.wish("8s 8h", "9c 9d", "Td 3s 8c Th 9s Kh Ks");
    game.tap("maxBetButton");
    ASSERT_TRUE(game.isOwnTurn());
    game.tap("splitButton");
    ASSERT_TRUE(game.waitFor([&] { return game.hand(1); }, 10));
    game.seconds(1);
    game.keepPicture("bj-45-other seat");
    const auto* split = game.view()->getControlFromGroup("miniCards", 5 * 3);
    EXPECT_GE(split->bounds(game.view()->stage()).x, 0) << "the other half is seen too";
    game.tap("standButton");
    game.tap("standButton");
    game.seconds(2);
    game.fingers.tap(game.view()->getControlFromGroup("playerImage", 2));
    game.seconds(2);
    game.keepPicture("bj-46-neighbour");
    EXPECT_TRUE(game.get<view::PopupManager>().isPopupShown<view::ProfileContainerView>()) << "who that is";
}

TEST(BlackjackHands, AreToldInWords)
{
    Played game;
    using Message = signals::DisplayActionMessageSignal;
    const auto* dealer = game.view()->getFromGroup<display::Container>("actionMessage", 0);
    const struct {
        const display::Container* place;
        bool isOutcome;
        std::vector<const char*> messages;
    } cases[] = {{game.view(), false, {Message::SHUFFLING, Message::TOURNAMENT_STARTED, Message::PARTYMODE}},
        {dealer, false, {Message::DOUBLE_DOWN, Message::INSURANCE_PAY_OUT, Message::SPLIT, Message::HIT, Message::STAND}},
        {dealer, true,
            {Message::BLACKJACK, Message::BUST, Message::LOSE, Message::TWENTY_ONE, Message::PUSH, Message::SURRENDER,
                Message::WIN}}};
    for (const auto& [place, isOutcome, messages] : cases) {
        const auto newest = [shown = place] { return shown->numChildren() ? shown->childAt(shown->numChildren() - 1) : nullptr; };
        for (const char* message : messages) {
            const auto* before = newest();
            game.get<Message>().dispatch(0, 0, message, isOutcome);
            EXPECT_NE(newest(), before) << message << " has no picture";
        }
    }
    auto line = make<dataModel::ChatData>();
    line->message = ":Love:";
    line->emoji = "Love";
    game.get<model::IChatModel>().onNewChatMessage.dispatch(*line);
    EXPECT_TRUE(game.view()->getControl("chatToasterEmoji")->visible()) << "a friend's emoji isn't told by its name";
    game.seconds(0.5);
    game.keepPicture("bj-49-words");
    game.seconds(6);
    EXPECT_FALSE(game.view()->getControl("chatToaster")->visible());
    EXPECT_TRUE(game.view()->getControl("chatNotif")->visible()) << "the badge stays until the chat is opened";
}

// Layouts may leave out what only the game's own table has: words over the hands, labels that translate, and round pictures.
TEST(BlackjackHands, FitAPlainTable)
{
    AtTable game;
    auto& layouts = game.get<model::ILayoutDataModel>();
    std::string plain = json::write(layouts.getLayoutData("tableViewLayout.json"));
    const std::pair<std::string, std::string> changes[] = {{"\"banner\":", "\"unused\":"},
        {"\"circularMask\":true", "\"circularMask\":false"}, {"\"valueLabel\":{", "\"valueLabel\":{\"_type\":\"Label\","}};
    for (const auto& [usual, other] : changes) {
        ASSERT_NE(plain.find(usual), plain.npos) << usual;
        plain.replace(plain.find(usual), usual.size(), other);
    }
    layouts.addLayoutData("tableViewLayout.json", json::read(plain));
    game.get<util::i18n::I18NManager>().setLocale({"de"});
    game.sitDown();
    EXPECT_TRUE(game.view()->getControlFromGroup("playerImage", game.player().seatNumber())->mask());

    const double before = game.player().chips;
    game.wish("Ts 9s", "7d Tc");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("standButton"); }, 30));
    game.seconds(1);
    EXPECT_EQ(game.view()->getLabelFromGroup("currentHandValueLabel", game.player().seatNumber())->text(), "19");
    game.keepPicture("bj-60-plain table");
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 50; }, 40)) << game.player().chips;
    EXPECT_EQ(game.view()->getFromGroup<display::Container>("chips", game.player().seatNumber())->numChildren(), 4)
        << "two chips for the bet, two for the win";
}

TEST(BlackjackHands, HoldADrink)
{
    Played game;
    game.get<service::IDrinkStoreService>().buyDrink(501, "CHIPS");
    ASSERT_TRUE(game.waitFor([&] { return game.player().activeDrinks.size() == 1; }, 10));
    auto& neighbour = *game.table().getSeat(2)->player;
    neighbour.setFirstName("Maximiliane");
    neighbour.activeDrinks = dataModel::copiesOf(game.player().activeDrinks);
    game.table().onAddSeat.dispatch(2);
    game.seconds(1.5);
    game.keepPicture("bj-47-drink");
    const Rect glass = game.view()->getFromGroup<display::Container>("drinks", 2)->childAt(0)->bounds(game.view()->stage()),
               name = game.view()->getControlFromGroup("playerNameLabel", 2)->bounds(game.view()->stage());
    EXPECT_TRUE(!glass.isEmpty() && glass.intersected(name).isEmpty()) << "it doesn't cover the neighbour's name";
    EXPECT_EQ(game.table().getSeat(game.player().seatNumber())->chips, game.guest().chips) << "it is paid for";
    const double sips = game.player().activeDrinks[0]->remainingActionCount;
    game.wish("Ts Th", "9c 9d");
    game.tap("minBetButton");
    game.tap("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().activeDrinks[0]->remainingActionCount < sips; }, 60));
    game.keepPicture("bj-48-sip");
    ASSERT_TRUE(game.waitForBets());
    EXPECT_EQ(game.player().chips, game.guest().chips);
    game.fingers.tap(game.view()->getButtonFromGroup("changeSeatButton", 4));
    ASSERT_TRUE(game.waitFor([&] { return game.table().getSeat(5); }, 30));
    EXPECT_EQ(game.table().getSeat(5)->player->activeDrinks.size(), 1u) << "the drink comes along";
}

TEST(BlackjackHands, AreSplitAgain)
{
    Played game;
    const double before = game.player().chips;
    game.wish("8s 8d", "Tc 9h", "8h 8c Td Ts Th Tc");
    game.tap("minBetButton");
    for (int hands = 2; hands <= 4; ++hands) {
        game.tap("splitButton");
        ASSERT_TRUE(game.waitFor([&] { return game.hand(hands - 1); }, 30));
        game.seconds(1);
        game.keepPicture(("bj-50-hands " + std::to_string(hands)).c_str());
    }
    for (int hand = 0; hand < 4; ++hand) {
        ASSERT_TRUE(game.waitFor([&] { return game.table().activeHandNumber == hand; }, 10));
        game.seconds(1);
        game.tap("standButton");
        game.seconds(0.6);
        if (hand == 0)
            game.tap("standButton"); // out of impatience: the next hand is still new
    }
    ASSERT_TRUE(game.waitForBets());
    EXPECT_EQ(game.player().chips, before - 4 * 50) << "18 against 19, four times";

    std::string told;
    Scope scope;
    game.get<signals::DisplayActionMessageSignal>().add(scope.bind([&](int32_t seat, int32_t, const std::string& message) {
        if (seat == game.player().seatNumber())
            told += message + " ";
    }));
    game.wish("As Ad", "Tc 9h", "Kc 5h");
    game.tap("minBetButton");
    game.tap("splitButton");
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeHandNumber == 1; }, 10));
    EXPECT_EQ(told, "Split Blackjack ") << "and not 21 at the same time";
}

// At the edge of the table, the player draws eight cards, then plays as many hands as the rules allow, beside a neighbour
// with many cards.
TEST(BlackjackHands, StayInTheirPlaces)
{
    for (const device::Screen screen : {device::Screen{1280, 720, 160}, {1136, 640, 326}}) {
        Played game(screen);
        const auto placeOf = [&](int seat) {
            Rect all;
            const auto add = [&](const char* group, int index) {
                const auto* shown = game.view()->getFromGroup<display::Container>(group, index);
                for (int i = 0; shown->visible() && i < shown->numChildren(); ++i)
                    all = all.united(shown->childAt(i)->bounds(game.view()->stage()));
            };
            add("cards", seat);
            add("currentHandValue", seat);
            for (int small = seat * 3; small < seat * 3 + 3; ++small) {
                add("miniCards", small);
                add("miniCardHandValue", small);
            }
            return all;
        };
        game.fingers.tap(game.view()->getButtonFromGroup("changeSeatButton", 0));
        ASSERT_TRUE(game.waitFor([&] { return game.player().seatNumber() == 1; }, 30));
        ASSERT_TRUE(game.waitForBets());
        game.wish("2s 3d", "7c 9h", "2d 3h 2h Ad Ah 2c");
        game.tap("minBetButton");
        for (size_t cards = 3; cards <= 8; ++cards) {
            game.tap("hitButton");
            ASSERT_TRUE(game.waitFor([&] { return game.cards() == cards; }, 10));
            game.tap("hitButton"); // a double click
            game.seconds(0.5);
            ASSERT_EQ(game.cards(), cards) << "the player hadn't seen the last one yet";
        }
        game.seconds(1);
        game.keepPicture("bj-60-eight cards");
        EXPECT_LE(placeOf(1).right(), game.view()->stage()->width());
        game.tap("standButton");

        ASSERT_TRUE(game.waitForBets());
        game.wish("2s 2d", "7c 9h", "2h 2c As");
        game.tap("minBetButton");
        for (int hand = 1; hand <= 3; ++hand) {
            game.tap("splitButton");
            ASSERT_TRUE(game.waitFor([&] { return game.hand(hand); }, 10));
            game.seconds(1);
        }
        while (game.table().hand(2, 0).cards.size() < 7)
            game.table().addCard(2, 0, "2h", {});
        game.seconds(1);
        game.keepPicture("bj-61-four hands");
        EXPECT_TRUE(placeOf(1).intersected(placeOf(2)).isEmpty());
    }
}

// The amount of a win flies from the hand to the player's chips in the bar.
TEST(BlackjackHands, AddTheirWinsToTheBalance)
{
    for (const device::Screen screen : {device::Screen{2048, 1536, 264}, {1136, 640, 326}}) {
        Played game(screen);
        game.get<signals::WinChipsSignal>().dispatch(game.player().seatNumber(), 0, 250, "");
        game.seconds(3);
        const auto place
            = [&](view::BaseView* view, const char* control) { return view->getControl(control)->bounds(game.view()->stage()); };
        const Rect amount = place(game.view(), "chipsMessage"),
                   balance = place(game.find<view::HUD>(view::Layer::HUD), "chipsLabel");
        EXPECT_GE(amount.x, balance.x) << screen.width;
        EXPECT_LE(amount.right(), balance.right()) << screen.width;
    }
}

TEST(BlackjackHands, Lose)
{
    Played game;
    game.wish("Ts 6d", "Tc 9h", "Kh");
    game.tap("minBetButton");
    game.tap("hitButton");
    ASSERT_TRUE(game.waitFor([&] { return game.cards() == 3; }, 30));
    game.seconds(2);
    game.keepPicture("bj-51-bust");
    ASSERT_TRUE(game.waitForBets());
    EXPECT_EQ(game.player().chips, 20000 - 50);
}

// The player's chips change while a question is open, for example by a purchase in the shop.
TEST(BlackjackHands, FollowThePurse)
{
    Played game;
    const auto own = [&](double chips) {
        game.guest().chips = chips;
        return game.waitFor([&] { return game.player().chips == chips; }, 10);
    };
    ASSERT_TRUE(own(60));
    EXPECT_TRUE(game.isOffered("allInBetButton"));
    EXPECT_EQ(game.view()->getButton("allInBetButton")->plainText(), "60");
    game.wish("Ts 9h", "5h Ac");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("declineInsuranceButton"); }, 40));
    EXPECT_FALSE(game.isOffered("acceptInsuranceButton")) << "it costs 25, and 10 are left";
    ASSERT_TRUE(own(1000));
    EXPECT_TRUE(game.isOffered("acceptInsuranceButton"));

    // Automatic bets end when there are too few chips. The shop doesn't open again in each round.
    game.press("declineInsuranceButton");
    ASSERT_TRUE(game.waitForBets());
    ASSERT_TRUE(own(40));
    auto& popups = game.get<view::PopupManager>();
    game.key('Q');
    EXPECT_TRUE(popups.isModalShown());
    popups.clearAllPopups(true);
    game.seconds(40);
    EXPECT_FALSE(popups.isModalShown());
}

// A win with nearly all chips at stake opens the frame of a big win. Several losses in a row bring rain.
TEST(BlackjackHands, AreCelebrated)
{
    Played game;
    game.guest().chips = 3000;
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == 3000; }, 10));
    game.wish("Ah Kd", "9c 9s");
    game.tap("maxBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == 3000 + 3750; }, 40)) << game.player().chips;
    game.seconds(1.5);
    game.keepPicture("bj-52-title");
    auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    view::SlotsTemplatePayoutFrameView* frame = nullptr;
    ASSERT_TRUE(game.waitFor(
        [&] {
            for (int i = 0; i < layer.numChildren(); ++i)
                frame = dynamic_cast<view::SlotsTemplatePayoutFrameView*>(layer.childAt(i));
            return frame && frame->isLoaded() && frame->getControl("okFeedCloseButton")->visible();
        },
        10));
    game.seconds(2);
    game.keepPicture("bj-53-frame");
    game.seconds(20);
    EXPECT_FALSE(game.isOffered("minBetButton")) << "no time for bets runs below it";
    game.fingers.tap(frame->getControl("okFeedCloseButton"));
    ASSERT_TRUE(game.waitForBets());
    game.seconds(1);
    game.keepPicture("bj-54-after it");
    for (int lost = 1; lost <= 4; ++lost) {
        ASSERT_TRUE(game.waitForBets());
        game.wish("Ts 6d", "Tc 9h", "Kh");
        game.press("minBetButton");
        ASSERT_TRUE(game.isOwnTurn());
        game.press("hitButton");
        game.seconds(1.5);
    }
    game.keepPicture("bj-55-rain");
    const ui::controls::ZAZParticleSystem* rain = nullptr;
    for (int i = 0; !rain && i < game.view()->numChildren(); ++i)
        rain = dynamic_cast<const ui::controls::ZAZParticleSystem*>(game.view()->childAt(i));
    ASSERT_TRUE(rain);
    const auto* card = game.view()->getControlFromGroup("playerCard", game.player().seatNumber());
    EXPECT_GE(rain->speed * rain->lifespan, card->bounds(game.view()).y) << "the drops reach the player";
    EXPECT_EQ(game.player().chips, 3000 + 3750 - 4 * 50);
}

TEST(BlackjackHands, PlayOnASmallScreen)
{
    Played game({1136, 640, 326});
    game.keepPicture("bj-42-small");
    game.wish("2s 3h", "9c 9d", "4c 5c 6c");
    game.tap("minBetButton");
    ASSERT_TRUE(game.isOwnTurn());
    const Point felt = Hand::pixel(*game.view());
    game.fingers.tap(felt, 2);
    ASSERT_TRUE(game.waitFor([&] { return game.cards() == 3; }, 10)) << "two fingers ask for a card";
    ASSERT_TRUE(game.isOwnTurn());
    game.seconds(0.7);
    game.tap("hitButton");
    ASSERT_TRUE(game.waitFor([&] { return game.cards() == 4; }, 10));
    ASSERT_TRUE(game.isOwnTurn());
    game.seconds(1);
    game.keepPicture("bj-43-small hand");
    game.fingers.drag(felt, felt + Point{200, 0}, {.fingers = 2});
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeSeatNumber != game.player().seatNumber(); }, 10))
        << "and have enough";
    EXPECT_EQ(game.cards(), 4u);
    ASSERT_TRUE(game.waitForBets());

    // The player chooses ahead. A thumb on the felt doesn't turn that into a tap with two fingers.
    game.wish("2s 3h", "9c 9d", "4c 5c 6c");
    game.tap("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("standButton"); }, 40));
    const Point stand = Hand::pixel(*game.view()->getButton("standButton"));
    for (auto phase : {device::TouchPhase::Began, device::TouchPhase::Ended}) {
        game.get<device::Input>().touch(1, phase, felt);
        game.get<device::Input>().touch(2, phase, stand);
        game.frames(1);
    }
    EXPECT_EQ(game.table().pendingButton, game.table().STAND_BUTTON);
    game.fingers.tap(stand, 2); // the right mouse button
    EXPECT_EQ(game.table().pendingButton, game.table().STAND_BUTTON);
}

// Random presses in quick succession, with a bad connection.
TEST(BlackjackHands, MayBeNervous)
{
    for (unsigned seed = 1; seed <= 2; ++seed) {
        Played game;
        std::mt19937 dice(seed * 7919);
        const auto chance = [&](int oneOf) { return dice() % unsigned(oneOf) == 0; };
        for (int press = 0; press < 700; ++press) {
            constexpr std::string_view keys = "HHSSDVRYNT \xBC\xBE\x0D";
            game.key(uint8_t(keys[dice() % keys.size()]));
            game.seconds(double(dice() % 100) / 200);
            if (chance(40)) {
                constexpr const char* paths[]
                    = {"bj/hit", "bj/bet", "bj/stand", "bj/readyForNextRound", "bj/tipDealer", "bj/sitAtSeat", "table/get"};
                constexpr const char* kinds[] = {"Silence", "HangUp", "Slow"};
                game.casino().plan().read(Value::map({{"mishaps",
                    Value::list({Value::map({{"path", paths[dice() % 7]}, {"kind", kinds[dice() % 3]}, {"seconds", 2}})})}}));
            }
            auto* seat = game.view() ? game.view()->getButtonFromGroup("changeSeatButton", int(dice() % 5)) : nullptr;
            if (chance(30) && seat && seat->visible())
                seat->dispatch(display::EventType::Triggered);
            if (chance(100))
                game.signal("ResetTableCommandSignal").dispatch();
            if (chance(100))
                game.get<service::IDrinkStoreService>().buyDrink(501, "CHIPS");
        }
        const auto mayBet = [&] {
            if (auto& popups = game.get<view::PopupManager>(); popups.isModalShown())
                popups.clearAllPopups(true); // the table waits for invitations to be closed
            return game.isOffered("minBetButton") && game.table().state() == "BET";
        };
        ASSERT_TRUE(game.waitFor(mayBet, 90)) << seed << ": " << game.table().state() << " in " << game.state();
        const auto& seated = *game.table().getSeat(game.player().seatNumber());
        EXPECT_TRUE(
            game.waitFor([&] { return game.player().chips == game.guest().chips && seated.chips == game.guest().chips; }, 20))
            << seed << ": " << game.player().chips << " and " << seated.chips << ", not " << game.guest().chips;
        game.takeReported();
        game.takeFaults();
    }
}

#include "AtTournament.h"
#include "device/LifeCycle.h"
#include "games/ActionModel.h"
#include "server/LoginModel.h"
#include "tournaments/TournamentActions.h"

namespace {

void enter(AtTournament& game, const char* button = "buyButton")
{
    game.press(game.buyIn(), button);
    ASSERT_TRUE(game.waitFor([&] { return game.machine() && game.guest().slots.contest; }, 60));
}
void begin(AtTournament& game)
{
    enter(game);
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 70));
    game.seconds(2);
}
void back(AtTournament& game)
{
    game.get<model::IMasterControlProgram>().executeAction("back");
    game.seconds(1);
}
bool isOnMap(AtTournament& game)
{
    return game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.machine(); }, 30);
}
bool hasPrize(AtTournament& game) // in the inbox
{
    return std::ranges::any_of(
        game.guest().inbox.rewards, [](const Value& each) { return each["_type"] == Value("TournamentPendingReward"); });
}

}

TEST(Tournaments, LetWhoHasPaidComeBack)
{
    AtTournament game;
    const double before = game.guest().chips;
    begin(game);
    game.casino().plan().spin(house::Wish::lose());
    game.press(game.machine(), "helpPaysButton"); // the pays lie beside the spin button
    game.press(game.machine(), "spinButton");
    ASSERT_TRUE(game.waitFor([&] { return game.state() == "idle" && game.player().tableBalance() < 10'000; }, 20));
    const double balance = game.player().tableBalance();

    back(game);
    auto* question = game.popups().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(question) << "nobody leaves by accident";
    game.keepPicture("visit-01-question");
    game.press(question, "cancelButton");
    EXPECT_EQ(game.place(), "slots_tournament");
    EXPECT_TRUE(game.canSpin());
    back(game);
    game.press(game.popups().getPopupByClass<view::MessagePopupDialogView>(), "okButton");
    ASSERT_TRUE(isOnMap(game));
    EXPECT_NE(game.find<view::LobbyMapSlotsView>()->getLabel("tournamentTime")->text(), "0") << "the next start isn't known yet";
    EXPECT_EQ(game.player().tableCurrency, "CHIPS");
    EXPECT_EQ(game.player().chips, before - 1000);
    game.seconds(4);
    game.keepPicture("visit-02-map");

    auto* entry = game.buyIn();
    EXPECT_TRUE(entry->getContextValue("isUnfinished").truth());
    game.keepPicture("visit-03-unfinished");
    game.press(entry, "returnButton");
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 60));
    EXPECT_EQ(game.player().tableBalance(), balance);
    EXPECT_EQ(game.guest().chips, before - 1000) << "nobody pays twice";

    // The tournament ends on the way back. The player doesn't pay for the next one, and the prize goes to the inbox.
    game.casino().plan().spin(house::Wish::symbols("5x" + game.guest().slots.contest->book().entries[0].name.toText()));
    game.seconds(1);
    game.press(game.machine(), "spinButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().tableBalance() > balance + 5000; }, 20));
    back(game);
    game.press(game.popups().getPopupByClass<view::MessagePopupDialogView>(), "okButton");
    ASSERT_TRUE(isOnMap(game));
    game.seconds((game.guest().slots.contest->end() - game.casino().now()) / 1000 - 5);
    entry = game.buyIn();
    game.seconds((game.guest().slots.contest->end() - game.casino().now()) / 1000 - 0.05);
    game.press(entry, "returnButton");
    ASSERT_TRUE(game.waitFor([&] { return game.popups().getPopupByClass<view::MessagePopupDialogView>(); }, 20));
    game.seconds(2);
    EXPECT_EQ(game.guest().chips, before - 1000);
    EXPECT_FALSE(game.guest().slots.contest);
    EXPECT_TRUE(hasPrize(game));
    game.keepPicture("visit-04-over");
    game.press(game.popups().getPopupByClass<view::MessagePopupDialogView>(), "okButton");
    EXPECT_TRUE(isOnMap(game));
}

TEST(Tournaments, KeepThePrizeOfWhoeverIsAwayAtTheEnd)
{
    AtTournament game;
    const auto putAside = [&](double seconds) {
        auto& life = game.get<device::LifeCycle>();
        life.deactivate();
        game.frames(2);
        game.step(seconds);
        life.activate();
    };
    begin(game);
    game.press(game.machine(), "spinButton");
    game.seconds((game.guest().slots.contest->end() - game.casino().now()) / 1000 - 30);
    putAside(35);
    ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 20)) << "it was only a short pause";
    ASSERT_TRUE(game.waitFor([&] { return game.results()->getContextValue("hasRematch").truth(); }, 10));
    game.press(game.results(), "closeButton");
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 70));
    game.seconds(2);

    // After a longer time the seat is gone, so a message says that this is the lobby, and the results aren't shown.
    game.casino().plan().spin(house::Wish::symbols("5x" + game.guest().slots.contest->book().entries[0].name.toText()));
    game.press(game.machine(), "spinButton");
    game.seconds(6);
    const double before = game.guest().chips;
    putAside(200);
    EXPECT_TRUE(game.waitFor([&] { return hasPrize(game); }, 20));
    EXPECT_EQ(game.guest().chips, before);

    // The news of the end arrive when the player has left, and don't end the next tournament.
    game.seconds(5);
    game.press(game.popups().getPopupByClass<view::MessagePopupDialogView>(), "okButton");
    const auto over = make<dataModel::action::SlotsTournamentEndedAction>();
    over->revision = 1000;
    game.get<model::ActionModel>().queueAction(over, 1);
    enter(game);
    game.seconds(8);
    EXPECT_FALSE(game.results());
}

TEST(Tournaments, GiveBackWhatWasNotPlayedFor)
{
    AtTournament game;
    const double chips = game.guest().chips, zolts = game.guest().zolts;

    // The player leaves before the start.
    enter(game, "joinPremium_buyButton");
    EXPECT_EQ(game.guest().zolts, zolts - 5);
    back(game);
    ASSERT_TRUE(isOnMap(game));
    EXPECT_EQ(game.guest().zolts, zolts);
    EXPECT_EQ(game.player().zolts, zolts);

    // The server refuses the entry.
    game.casino().plan().mishap({.path = "slots/sitAtTournament", .kind = house::Mishap::Fail, .message = "All seats are taken"});
    game.buyIn()->getButton("joinPremium_buyButton")->dispatch(display::EventType::Triggered);
    EXPECT_EQ(game.player().zolts, zolts - 5) << "it is counted at once";
    ASSERT_TRUE(game.waitFor([&] { return game.popups().getPopupByClass<view::MessagePopupDialogView>(); }, 60));
    game.seconds(2);
    game.keepPicture("visit-04-refused");
    EXPECT_EQ(game.player().zolts, zolts);
    game.press(game.popups().getPopupByClass<view::MessagePopupDialogView>(), "okButton");
    ASSERT_TRUE(isOnMap(game));
    EXPECT_EQ(game.guest().chips, chips);

    // The server ends during a tournament.
    enter(game, "joinGiftEntry_buyButton");
    EXPECT_EQ(game.guest().entryTokens, 1);
    EXPECT_EQ(game.casino().atStake(game.guest()).at("TOURNAMENT_ENTRY_TOKEN"), 1);
    const std::string book = game.home.path + "/guests.json";
    house::GuestBook::write(game.casino(), book);
    house::Casino tomorrow(packedShelf(), game.time);
    house::GuestBook::read(tomorrow, book);
    EXPECT_EQ(tomorrow.guest(game.player().playerId)->entryTokens, 2);
    EXPECT_TRUE(tomorrow.atStake(*tomorrow.guest(game.player().playerId)).empty());
}

TEST(Tournaments, TellBeginnersWhenTheyMayTakePart)
{
    AtTournament game;
    game.guest().xp = 0;
    game.refresh();
    for (const char* button : {"buyButton", "joinPremium_buyButton", "joinGiftEntry_buyButton"}) {
        game.press(game.buyIn(), button);
        game.seconds(1);
        auto* message = game.popups().getPopupByClass<view::MessagePopupDialogView>();
        ASSERT_TRUE(message) << button;
        game.press(message, "okButton");
        EXPECT_TRUE(game.find<view::LobbyMapSlotsView>());
    }
}

TEST(Tournaments, SendNobodyInWhoCannotPay)
{
    AtTournament game;
    game.guest().chips = 900;
    game.refresh();
    game.press(game.buyIn(), "buyButton");
    game.seconds(1);
    game.keepPicture("visit-05-no chips");
    EXPECT_TRUE(game.find<view::LobbyMapSlotsView>());
    EXPECT_EQ(game.guest().chips, 900);
    EXPECT_FALSE(game.guest().slots.contest);
}

TEST(Tournaments, LeaveNobodyAtAMachineThatCannotBePlayed)
{
    AtTournament game;
    const double before = game.guest().chips;
    auto notice = [&] { return game.popups().getPopupByClass<view::MessagePopupDialogView>(); };

    // The tournament begins before the player arrives.
    enter(game);
    game.seconds(1);
    game.popups().clearAllPopups(true);
    game.signal("TournamentStartedSignal").dispatch();
    ASSERT_TRUE(game.waitFor([&] { return notice() && notice()->isLoaded(); }, 5));
    game.seconds(1);
    game.keepPicture("visit-06-late");
    EXPECT_FALSE(game.canSpin());
    game.press(notice(), "okButton");
    ASSERT_TRUE(isOnMap(game));
    EXPECT_EQ(game.guest().chips, before) << "the player gets the entry back";

    // The player closes the countdown, and stays for the next tournament, but can't pay for it.
    enter(game);
    ASSERT_TRUE(game.waitForDialog("TournamentCountdownDialogView"));
    game.hand.key(device::Key::Escape);
    EXPECT_FALSE(game.popups().find("TournamentCountdownDialogView"));
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 70)) << "the player isn't late";
    game.seconds((game.guest().slots.contest->end() - game.casino().now()) / 1000 - 8);
    game.casino().plan().mishap({.path = "slots/get", .kind = house::Mishap::Silence});
    ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 20))
        << "one lost answer delays nothing";
    game.guest().chips = 10;
    game.press(game.results(), "closeButton");
    ASSERT_TRUE(game.waitFor([&] { return !game.machine() || notice(); }, 90));
    game.seconds(1);
    game.keepPicture("visit-07-no rematch");
    if (notice())
        game.press(notice(), "okButton");
    ASSERT_TRUE(isOnMap(game));
    EXPECT_EQ(game.guest().chips, 10);
    EXPECT_FALSE(game.buyIn()->getContextValue("isUnfinished").truth());
}

TEST(Tournaments, KeepNobodyOutOfTheLobby)
{
    Application game;
    game.casino().plan().mishap({.path = "slots/getSlotsTournamentTheme", .kind = house::Mishap::Silence, .times = -1});
    game.open();
    game.seconds(2);
    logIn(game);
    EXPECT_TRUE(game.waitFor([&] { return game.get<view::ViewLayerManager>().layer(view::Layer::GAME).numChildren() > 0; }, 12));
}

// Leaving takes the server a moment.
TEST(Tournaments, EndWithALogout)
{
    AtTournament game;
    begin(game);
    game.casino().plan().mishap({.path = "slots/leave", .kind = house::Mishap::Slow, .seconds = 2});
    game.signal("DisplayBuyVictoryTokenDrinksCommand").dispatch(); // the last tournament has brought tokens
    game.signal("LogoutSignal").dispatch();
    game.seconds(1);
    auto* question = game.popups().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(question);
    game.press(question, "okButton");
    game.seconds(10);
    EXPECT_TRUE(game.get<model::LoginModel>().userId.empty());
    EXPECT_FALSE(game.popups().isOpen("GiftShopDialogView")) << "over the login screen";
}

// On a slow line a spin can arrive when the tournament is over.
TEST(Tournaments, ShowTheirResultsAlsoAfterALateSpin)
{
    AtTournament game;
    begin(game);
    game.press(game.machine(), "spinButton");
    const double end = game.guest().slots.contest->end();
    game.signal("SlotsTournamentEndingCountdownSignal").dispatch(Value(Date{end + 3500}));
    ASSERT_TRUE(game.waitFor([&] { return game.casino().now() > end; }, 220));
    game.press(game.machine(), "spinButton");
    ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 10));
    EXPECT_FALSE(game.popups().getPopupByClass<view::MessagePopupDialogView>());
    EXPECT_TRUE(game.waitFor([&] { return game.state() == "idle"; }, 10)) << "the reels stand for the next one";
    EXPECT_EQ(game.guest().slots.contest->chips(game.guest()), 10'000);
}

TEST(Tournaments, LetWhoHasFewChipsPlayForLess)
{
    AtTournament game;
    begin(game);
    const auto& lineBets = game.player().validLineBets;
    for (const double left : {20. * lineBets[1], 5. * lineBets[0]}) { // enough for a lower bet, and for fewer lines
        SCOPED_TRACE(left);
        game.guest().slots.contest->give(game.guest(), left - game.player().tableBalance());
        game.player().tableChips().set(left);
        game.hand.key(device::Key::KeypadTimes); // the highest bet
        game.press(game.machine(), "spinButton");
        EXPECT_EQ(game.state(), "idle");
        EXPECT_TRUE(game.machine()->getButton("tooBigButton")->visible());
        game.keepPicture("visit-04-too high");

        game.casino().plan().spin(house::Wish::lose());
        game.press(game.machine(), "tooBigButton");
        game.keepPicture("visit-05-for less");
        game.press(game.machine(), "spinButton");
        EXPECT_FALSE(game.machine()->getButton("tooBigButton")->visible());
        EXPECT_TRUE(game.waitFor([&] { return game.player().tableBalance() == 0; }, 20)) << game.player().tableBalance();
        EXPECT_TRUE(game.waitFor([&] { return game.state() == "idle"; }, 20)) << game.state();
    }

    // For the next tournament the player has new chips, and plays all lines again.
    game.player().tableChips().set(lineBets[0]);
    game.hand.key(device::Key::KeypadTimes);
    game.press(game.machine(), "spinButton");
    EXPECT_TRUE(game.machine()->getButton("tooBigButton")->visible());
    game.player().tableChips().set(0);
    game.press(game.machine(), "spinButton");
    EXPECT_TRUE(game.popups().getPopupByClass<view::MessagePopupDialogView>()) << "the others race on";
    ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->getContextValue("hasRematch").truth(); }, 220));
    game.press(game.results(), "closeButton");
    EXPECT_FALSE(game.popups().getPopupByClass<view::MessagePopupDialogView>());
    EXPECT_FALSE(game.machine()->getButton("tooBigButton")->visible());
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 70));
    game.press(game.machine(), "spinButton");
    EXPECT_EQ(game.player().tableBalance(), 10'000 - 20 * lineBets.back());
}

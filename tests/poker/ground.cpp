#include "chat/ExtendedChatModel.h"
#include "data/Json.h"
#include "games/ActionModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/CardUtil.h"
#include "poker/PokerActions.h"
#include "poker/PokerLobbyModel.h"
#include "poker/PokerTableModel.h"
#include "support/game/Application.h"
#include "texts/I18NManager.h"

namespace {

using dataModel::poker::PokerGameSummary;
using model::PokerLobbyModel;
using model::PokerTableModel;

// The game without the table's screen, so that all actions stay in the queue.
struct Quay : Application {
    Quay()
        : Application(nullptr, InProcess, {.games = {"keno"}})
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    service::PokerService& service() { return get<service::PokerService>(); }
    PokerTableModel& table() { return get<PokerTableModel>(); }

    template <class A> const A* heard() // removes actions up to the first one of this class, and returns that
    {
        auto& actions = get<model::ActionModel>();
        while (actions.hasNextAction()) {
            _played = actions.getNextAction();
            if (auto* action = dynamic_cast<const A*>(_played.get()))
                return action;
        }
        return nullptr;
    }
    template <class A> const A* waitFor(int most = 60)
    {
        for (; most > 0; --most) {
            if (const A* action = heard<A>())
                return action;
            service().getTable();
            seconds(1);
        }
        return nullptr;
    }

private:
    Ref<const dataModel::action::ActionData> _played;
};

}

TEST(Poker, SeatsThePlayerAndTellsWhatHappens)
{
    using namespace dataModel::action::poker;
    Quay game;
    game.casino().plan().wish("hand", "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c, Js 9d");
    game.service().join({.specId = 301});
    game.seconds(1);
    ASSERT_GT(game.table().id, 0);
    EXPECT_EQ(game.table().currency(), "CHIPS");
    EXPECT_GE(game.table().players().size(), 3u);
    const int64_t tableId = int64_t(game.table().id);

    game.service().sit({.specId = 301, .gameId = tableId});
    game.seconds(1);
    const PokerSit* sat = game.waitFor<PokerSit>();
    ASSERT_TRUE(sat && sat->player);
    EXPECT_EQ(sat->player->userId, game.player().playerId);
    // Two requests at once: the second one is sent after the first.
    game.service().fund(tableId, 400);
    game.service().updatePreferences(true, false);
    game.seconds(1);
    EXPECT_EQ(game.player().chips, 19'600);
    EXPECT_TRUE(game.casino().guest(game.player().playerId)->holdem.reBuysIn);

    ASSERT_TRUE(game.waitFor<DealToPlayers>());
    game.service().getTable();
    game.seconds(1);
    ASSERT_TRUE(game.service().getLastPrivateData());
    EXPECT_EQ(game.service().getLastPrivateData()->holeCards->cards, (std::vector<std::string>{"Ah", "Kd"}));
    const DealToBoard* flop = nullptr;
    for (int second = 0; !flop && second < 60; ++second) {
        game.service().bet(0);
        game.seconds(1);
        flop = game.heard<DealToBoard>();
    }
    ASSERT_TRUE(flop);
    EXPECT_EQ(flop->params(), "Ks 8d 3c : 'FLOP'");

    game.service().leave();
    game.seconds(1);
    EXPECT_FALSE(game.player().inGame);
    game.service().tableClosed();
    EXPECT_FALSE(game.service().getLastPrivateData()) << "the next table would show these cards";
    EXPECT_EQ(game.player().chips, game.casino().guest(game.player().playerId)->chips);
}

TEST(PokerLobby, ShowsTablesInTurns)
{
    Quay game;
    auto& lobby = game.get<PokerLobbyModel>();
    const auto tableOf = [](int32_t spec, double fund, bool locked = false) {
        auto table = make<PokerGameSummary>();
        table->gameSpecId = spec;
        table->minFund = fund;
        table->locked = locked;
        table->seats = 6;
        return Ref<const PokerGameSummary>(table.get());
    };
    lobby.setAvailableTables(
        {tableOf(1, 9), tableOf(1, 9), tableOf(2, 8), tableOf(2, 8), tableOf(1, 7), tableOf(3, 6, true), tableOf(4, 5)});
    std::string order;
    for (const auto& table : lobby.availableTables())
        order += std::to_string(table->gameSpecId);
    EXPECT_EQ(order, "1211234") << "pass after pass";
    EXPECT_EQ(lobby.getMatchingSpecs(), (std::vector<int32_t>{301, 302, 303, 304, 305, 306}));
    lobby.tableFilter.addRequirement("numSeats", 9);
    lobby.tableFilter.addRequirement("nonsense", 9);
    EXPECT_EQ(lobby.getMatchingSpecs(), std::vector<int32_t>{305});
    lobby.tableFilter.clearRequirement("numSeats");
    lobby.tableFilter.addRequirement(dataModel::poker::BlindSchedule::BlindScheduleFilter({20}));
    EXPECT_EQ(lobby.getMatchingSpecs(), std::vector<int32_t>{302});
}

TEST(PokerWords, TellTheHistoryOfAHand)
{
    using namespace dataModel::action::poker;
    struct : util::ProseHelper {
        std::string getPlayerNameFromId(const std::string& id) const override { return id; }
        std::string getPlayerNameFromSeat(int32_t seat) const override { return "P" + std::to_string(seat); }
        double getChipsFromSeat(int32_t) const override { return 0; }
        Cards getBoardCards(int32_t revision) const override { return revision == 9 ? Cards{"Ah", "Kd", "2c"} : Cards(); }
        std::string formatCards(const Cards& cards) const override
        {
            std::string text;
            for (const auto& card : cards)
                text += card;
            return "[" + text + "]";
        }
    } helper;
    const auto dealt = [](std::initializer_list<std::pair<int32_t, const char*>> cards) {
        std::vector<Ref<const SeatCard>> all;
        for (const auto& [seat, card] : cards) {
            auto one = make<SeatCard>();
            one->seatNumber = seat;
            one->card = card;
            all.emplace_back(one.get());
        }
        return all;
    };
    const auto holes = make<DealToPlayers>();
    holes->cardsDealt = dealt({{-1, "2s"}, {2, "Ts"}, {5, "9h"}, {2, "Td"}, {5, "9c"}});
    EXPECT_EQ(holes->toProse(helper), "*** HOLE CARDS ***\nBurn [2s]\nDealt to P2 [TsTd]\nDealt to P5 [9h9c]");
    const auto turn = make<DealToBoard>();
    turn->revision = 9;
    turn->bettingRound = DealToBoard::EVENT_TURN;
    turn->cards = {"7h"};
    turn->cardsDealt = dealt({{-1, "3s"}});
    EXPECT_EQ(turn->toProse(helper), "*** TURN *** burn [3s] [AhKd2c] [7h]");
    const auto raise = make<Raise>();
    raise->seatNumber = 3;
    raise->amount = 20;
    raise->total = 60;
    EXPECT_EQ(raise->toProse(helper), "P3: raises 40 to 60");
    const auto pot = make<PotResult>();
    pot->potNumber = 2;
    pot->payouts[4] = 150;
    EXPECT_EQ(pot->toProse(helper), "P4: collected 150");
    pot->split = true;
    EXPECT_EQ(pot->toProse(helper), "P4: collected 150 from side pot-2");
}

TEST(PokerWords, NameHandsAndCards)
{
    const Quay game;
    const struct {
        const char *category, *rank, *topPair, *bottomPair, *high, *words, *terse, *shortest;
    } hands[]
        = {{"FULL_HOUSE", "KING", "", "TWO", "", "full house, Kings full of Deuces", "full house, Kings full of Deuces", "fh 2"},
            {"TWO_PAIR", "", "ACE", "EIGHT", "", "two pair, Aces and Eights", "Aces and Eights", "2pair 8"},
            {"ONE_PAIR", "TEN", "", "", "", "one pair, Tens", "a pair of Tens", "pair T"},
            {"TRIPS", "SIX", "", "", "", "three of a kind, Sixes", "three of a kind, Sixes", "trip 6"},
            {"ROYAL_FLUSH", "", "", "", "ACE", "royal flush, Ace high", "royal flush, Ace high", "ryl-f A"}};
    for (const auto& [category, rank, topPair, bottomPair, high, words, terse, shortest] : hands) {
        const auto hand = make<dataModel::poker::PokerHandDescription>();
        hand->category = category;
        hand->rank = rank;
        hand->topPair = topPair;
        hand->bottomPair = bottomPair;
        hand->high = high;
        EXPECT_EQ(hand->describeHand(), words);
        EXPECT_EQ(hand->describeHandTerse(), terse);
        EXPECT_EQ(hand->describeHandShort(), shortest);
    }
    // A translation may lack the categories.
    auto& texts = *util::i18n::I18NManager::current();
    texts.clearAll();
    texts.setBundles(json::read(R"({"Poker": {"handRankings_valuePlural_ACE": "Asse", "handRankings_valuePlural_TWO": "Zweien",
        "handRankings_2PairVerbose": "zwei Paare, {0} und {1}", "handRankings_FullHouseVerbose": "{0} mit {1}"}})"));
    const auto hand = make<dataModel::poker::PokerHandDescription>();
    hand->rank = hand->topPair = "ACE";
    hand->bottomPair = "TWO";
    hand->category = "TWO_PAIR";
    EXPECT_EQ(hand->describeHand(), "two pair, Aces and Deuces");
    EXPECT_EQ(hand->describeHandTerse(), "zwei Paare, Asse und Zweien");
    hand->category = "FULL_HOUSE";
    EXPECT_EQ(hand->describeHand(), "full house, Aces full of Deuces");
    EXPECT_EQ(hand->describeHandTerse(), "full house, Asse mit Zweien");
    EXPECT_EQ(util::CardUtil::coolCard("Td"), "<font color=\"#00ffff\">T\u2666</font>");
    EXPECT_EQ(util::CardUtil::coolButtonCard("Ks"), "K<font color=\"#000000\">\u2660</font>");
    EXPECT_EQ(util::CardUtil::symbolCard("xx"), "xx");
    using dataModel::ExtendedChatData;
    EXPECT_EQ(
        ExtendedChatData::onDark("<font color=\"#0000FF\">Priya</font> and <font color=\"#FF0000\">Ann</font>, color=\"#12"),
        "<font color=\"#7272FF\">Priya</font> and <font color=\"#FF0000\">Ann</font>, color=\"#12");
}

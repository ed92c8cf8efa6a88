#include "Casino.h"
#include "Contests.h"
#include "Limits.h"
#include "People.h"
#include "base/Numbers.h"
#include "blackjack/Regatta.h"
#include "slots/Contest.h"
#include "slots/Spin.h"

// Slot tournaments: the next one, taking a seat, and all requests during one.
namespace house {

namespace {

constexpr int noSeatThere = 404; // the client then returns to the lobby
constexpr const char* tooLate = "{UI.tournament_friend_late}";
constexpr double way = 5000; // milliseconds to the machine

// The guest's tournament after everything that is due. Null if they have none, or have left one that is over.
Contest* contestOf(Guest& guest, double now)
{
    std::shared_ptr<Contest>& contest = guest.slots.contest;
    if (!contest)
        return nullptr;
    contest->playOn(now);
    if (!contest->isHere(guest) && !contest->isUnfinished(guest))
        contest.reset();
    return contest.get();
}

// The other guest whom the player follows, if that guest's tournament can still be entered.
Guest* companionOf(const Turn& turn)
{
    Guest* other = guestMeant(turn.casino, turn.request.form.text("playerId"));
    const Contest* contest = other && other != &turn.guest ? contestOf(*other, turn.casino.now()) : nullptr;
    return contest && contest->isHere(*other) && contest->isOpen() ? other : nullptr;
}

// The tournament that the guest would enter now. For one who follows a friend it is the friend's, which may have begun.
Answer contestTheme(Turn& turn)
{
    constexpr double hour = 3'600'000;
    const Shelf& shelf = turn.casino.shelf();
    const double now = turn.casino.now();
    const Contest* contest = contestOf(turn.guest, now);
    const bool isUnfinished = contest && !contest->isHere(turn.guest);
    Value theme = Value::map({{"specId", isUnfinished ? contest->book().id : Contest::machineAt(shelf, now)},
        {"nextSpecId", Contest::machineAt(shelf, now + hour)}, {"buyIn", TournamentEntry::usualPrice},
        {"zoltsBuyIn", tournamentSettings(shelf, "slots")["premium"]["entries"][0]["buyIn"]},
        {"startingChips", Contest::startingChips}, {"startTime", Contest::nextTime(shelf, now + way)},
        {"unfinishedUntil", isUnfinished ? contest->end() : 0}});
    if (turn.request.form.text("playerId").empty() || isUnfinished)
        return theme;
    const Guest* other = companionOf(turn);
    if (!other)
        return turn.fail(tooLate);
    const Contest& theirs = *other->slots.contest;
    theme.set("specId", theirs.book().id);
    theme.set("startTime", theirs.start());
    theme.set("companion", other->identity());
    return theme;
}

// Guests who enter the same tournament before its start meet there.
std::shared_ptr<Contest> nextContest(Turn& turn, const SlotBook& book)
{
    const Shelf& shelf = turn.casino.shelf();
    const double now = turn.casino.now(), start = Contest::nextStart(shelf, now);
    const Guest* host = turn.casino.find([&](const Guest& each) {
        const Contest* contest = each.slots.contest.get();
        return contest && contest->book().id == book.id && contest->isAnnounced() && contest->start() > now + way
            && contest->start() <= start;
    });
    return host ? host->slots.contest : std::make_shared<Contest>(shelf, book, now);
}

Answer takeContestSeat(Turn& turn, Contest& contest)
{
    const SlotBook& book = contest.book();
    turn.guest.slots.standUp();
    turn.guest.nextRound = 0; // the guest plays with other chips, and reads the results
    Value answer = Value::map({{"game", contest.bank(turn.guest, -1, turn.casino.now())}, {"validLineBets", book.lineBets(0)},
        {"defaultLineBet", book.lineBets(0)[1]}});
    contest.tellTimes(turn.guest); // the client only plays actions that are newer than its seat
    return answer;
}

// A guest whose paid tournament isn't over takes the same seat again.
Answer enterContest(Turn& turn, std::map<int, SlotBook>& books)
{
    const Fields &form = turn.request.form, &query = turn.request.query;
    Guest& guest = turn.guest;
    const double now = turn.casino.now();
    const int machine = toInt32(form.number("specId", query.number("specId")));
    const Value& spec = turn.casino.shelf().spec("SlotMachineSpec", machine);
    if (!spec["tournament"].truth())
        return turn.fail("There is no tournament at this machine");
    if (Contest* contest = contestOf(guest, now); contest && contest->isUnfinished(guest)) {
        if (contest->book().id != machine)
            return turn.fail("{UI.refused_now}");
        contest->comeBack(guest);
        return takeContestSeat(turn, *contest);
    }
    if (auto refusal = refusePlay(turn))
        return *refusal;
    if (guest.level() < turn.casino.shelf().spec("GameSettings", 1)["slotsTournamentMinLevel"].numberOr(5))
        return turn.fail("{UI.refused_closed}");

    const auto entry = TournamentEntry::read(form, tournamentSettings(turn.casino.shelf(), "slots"), guest);
    if (const auto* refusal = std::get_if<std::string_view>(&entry))
        return turn.fail(*refusal);
    std::shared_ptr<Contest> contest;
    if (form.text("playerId").empty())
        contest = nextContest(turn, books.try_emplace(machine, spec).first->second);
    else if (const Guest* companion = companionOf(turn); companion && companion->slots.contest->book().id == machine)
        contest = companion->slots.contest;
    else
        return turn.fail(tooLate);
    contests::leave(guest, now);
    contest->enter(guest, std::get<TournamentEntry>(entry));
    guest.slots.contest = contest;
    return takeContestSeat(turn, *contest);
}

Value contestBank(const Turn& turn)
{
    const Fields& form = turn.request.form;
    Contest& contest = *turn.guest.slots.contest;
    contest.payPrize(turn.guest);
    return contest.bank(turn.guest, toInt32(form.number("rev", contest.revision())), form.number("srev"));
}

}

bool contests::isIn(const Guest& guest)
{
    return guest.slots.contest && guest.slots.contest->isHere(guest);
}

Answer contests::spin(Turn& turn)
{
    Contest& contest = *turn.guest.slots.contest;
    const SlotBook& book = contest.book();
    const Fields& form = turn.request.form;
    contest.playOn(turn.casino.now());
    const bool isLate = !contest.isRunning(); // it only stops the reels: the guest would be sent away from the results
    if (isLate && !contest.isJustOver())
        return turn.fail("{UI.refused_over}");
    if (form.has("free") || form.has("social") || form.number("specId", book.id) != book.id)
        return turn.fail("There are no such spins in a tournament");
    const auto asked = readStake(form, book, 0, contest.chips(turn.guest));
    if (const auto* refusal = std::get_if<std::string_view>(&asked))
        return turn.fail(*refusal);
    const Stake stake = std::get<Stake>(asked);
    const std::optional<Wish> wish = isLate ? Wish::lose() : turn.casino.plan().nextSpin();
    Random& dice = turn.guest.slots.luck;
    house::Spin spin{.kind = SpinKind::Bet,
        .window = wish && wish->isOfReels() ? compose(book, *wish, stake, dice) : draw(book, SpinKind::Bet, dice),
        .stake = stake};
    spin.judge(book, dice, wish ? wish->asked : Value());
    if (!isLate)
        contest.spun(turn.guest, spin);
    Value record = spin.record(book);
    for (const auto& [key, value] : {std::pair{"endingChips", contest.chips(turn.guest)}, {"finalChips", turn.guest.chips},
             {"xp", 0.}, {"endingXp", turn.guest.xp}, {"freeSpinsRemaining", 0.}, {"totalFreeSpinWinnings", 0.}})
        record.set(key, value);
    return Value::map({{"spin", record}, {"game", contestBank(turn)}});
}

Answer contests::news(Turn& turn)
{
    turn.guest.slots.contest->playOn(turn.casino.now());
    const Value bank = contestBank(turn);
    if (bank["revision"] == Value(turn.request.form.number("rev", -1)) && !bank["events"].size())
        return turn.unchanged();
    return Value::map({{"game", bank}});
}

Answer contests::chat(Turn& turn)
{
    const std::string_view message = chatLine(turn);
    if (message.empty())
        return turn.fail("Nobody has heard this");
    turn.guest.slots.contest->playOn(turn.casino.now());
    turn.guest.slots.contest->say(turn.guest, message);
    return Value::map({{"game", contestBank(turn)}});
}

void contests::leave(Guest& guest, double now)
{
    if (isIn(guest)) {
        guest.slots.contest->playOn(now);
        guest.slots.contest->leave(guest);
        guest.nextRound = Guest::cheapestSpin;
    }
    contestOf(guest, now); // pays the prize of a tournament that the guest has left earlier
}

Answer contests::standUp(Turn& turn)
{
    Guest& guest = turn.guest;
    leave(guest, turn.casino.now());
    return Value::map({{"currencies",
        Value::map({{"CHIPS", guest.chips}, {"ZOL_TS", guest.zolts}, {"TOURNAMENT_ENTRY_TOKEN", guest.entryTokens},
            {"VICTORY_TOKENS", guest.victoryTokens}})}});
}

void contests::payBounty(Turn& turn)
{
    // The guest may still read the farewell of a tournament that goes on without them.
    Contest* contest = isIn(turn.guest) ? turn.guest.slots.contest.get() : nullptr;
    const bool isAtMachine = contest && contest->isRunning() && contest->isUnfinished(turn.guest);
    auto* regatta = dynamic_cast<blackjack::Regatta*>(turn.guest.cards.table.get());
    if (!isAtMachine && !(regatta && regatta->has(turn.guest) && regatta->isRunning()))
        return;
    const Fields& form = turn.request.form;
    const auto offer = turn.guest.gifts.offers.find(toInt32(form.number("begObject")));
    bool isOwed = offer != turn.guest.gifts.offers.end() && !offer->second.has("recipients"); // those are gifts for friends
    if (isOwed)
        turn.guest.gifts.offers.erase(offer);
    if (form.has("pendindRewardClaim")) {
        const Value claim = form.json("pendindRewardClaim");
        const Value reward = turn.guest.takeReward(claim["rewardType"].text(), claim["created"].toNumber(), turn.casino.now());
        isOwed = reward.has("gift") || reward.has("rewards"); // only these float by
    }
    if (!isOwed)
        return;
    if (!isAtMachine)
        return regatta->give(regatta->rules.minBet);
    const Value bets = contest->book().lineBets(0);
    contest->give(turn.guest, bets[bets.size() - 1].toNumber() * double(contest->book().lines.size()));
}

void serveTournaments(Routes& routes)
{
    // The rules of all machines that have been played since the server's start.
    auto books = std::make_shared<std::map<int, SlotBook>>();
    routes.game(
        {.atStake = [](const Guest& guest) { return guest.slots.contest ? guest.slots.contest->atStake(guest) : Purses(); },
            .sendHome = contests::leave,
            .playOn = contestOf});
    routes.post("slots/getSlotsTournamentTheme", contestTheme);
    routes.post("slots/sitAtTournament", [books](Turn& turn) { return enterContest(turn, *books); });
    routes.post("slots/rematch", [](Turn& turn) -> Answer {
        if (!contests::isIn(turn.guest))
            return turn.fail("You don't sit at a tournament", noSeatThere);
        turn.guest.slots.contest->playOn(turn.casino.now());
        turn.guest.slots.contest->payAgain(turn.guest);
        return Value::map();
    });
}

}

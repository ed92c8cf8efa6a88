#include "Casino.h"
#include "Movers.h"
#include "People.h"
#include "WebPage.h"
#include "base/Error.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "guest/Chests.h"
#include "guest/Missions.h"
#include "guest/Quests.h"
#include "guest/Subscriptions.h"

namespace house {

namespace {

constexpr size_t keptVisits = 1000, keptAnswers = 64, keptFaults = 1000;

// The client sends these without the player, also at night: it puts free chips into the inbox by itself, for example.
bool isPoll(const Request& request)
{
    return request.path.find("/get") != std::string::npos || request.path == "bj/readyForNextRound"
        || request.form.text("asPending") == "true";
}

Reply encoded(const Value& answer, const Request& request)
{
    if (request.wantsAmf())
        return {.type = "application/x-amf", .body = amf::write(answer)};
    return {.body = Bytes(json::write(answer))};
}

// One of forty members is missing or null.
Value withHoles(const Value& whole, Random& random)
{
    Value rest = whole;
    for (size_t i = 0; i < whole.items().size(); ++i)
        rest.setAt(i, random.whole(1, 40) == 1 ? Value(nullptr) : withHoles(whole[i], random));
    for (const auto& [key, value] : whole.entries()) {
        const int64_t fate = random.whole(1, 80);
        if (fate == 1)
            rest.remove(key);
        else
            rest.set(key, fate == 2 ? Value(nullptr) : withHoles(value, random));
    }
    return rest;
}

Bytes withHoles(const Reply& reply, double now)
{
    Random random{uint64_t(now)};
    if (reply.body.isEmpty())
        return {};
    if (reply.type == "application/json")
        return Bytes(json::write(withHoles(json::read(reply.body.text()), random)));
    if (reply.type != "application/x-amf")
        return reply.body;
    ByteReader reader(reply.body);
    return amf::write(withHoles(amf::read(reader), random));
}

// Applies the error to the answer.
Reply spoiled(Reply reply, const Mishap& mishap, double now)
{
    switch (mishap.kind) {
    case Mishap::Silence:
        return {.ending = Reply::Ending::Silence};
    case Mishap::HangUp:
        return {.ending = Reply::Ending::HangUp};
    case Mishap::Slow:
        reply.after = mishap.seconds;
        return reply;
    case Mishap::Cut:
        reply.ending = Reply::Ending::HangUp;
        [[fallthrough]];
    case Mishap::Trickle:
        reply.lasts = mishap.seconds;
        return reply;
    case Mishap::Html:
        return {.type = "text/html", .body = Bytes(std::string("<!DOCTYPE html><title>Welcome to our free network</title>"))};
    case Mishap::Garbled:
        reply.body = Bytes(std::string("\xFF\xFE{[\x7F"));
        return reply;
    case Mishap::Short:
        reply.body = reply.body.slice(0, reply.body.size() / 2);
        return reply;
    case Mishap::Holes:
        reply.body = withHoles(reply, now);
        return reply;
    default:
        return reply;
    }
}

}

Casino::Casino(const Shelf& shelf, const Time& time, HouseRules rules)
    : storeKey(shelf.storeKey())
    , rules(rules)
    , _shelf(shelf)
    , _time(time)
    , _timeBegan(timeBegan())
{
    _shelf.isPlayed = [this](std::string_view networkId) { return guestOnNetwork(*this, networkId) != nullptr; };
    serveFeatures(_routes);
}

void Casino::restock(const Shelf& shelf)
{
    auto isPlayed = std::move(_shelf.isPlayed);
    _shelf = shelf;
    _shelf.isPlayed = std::move(isPlayed);
}

Jackpot* Casino::jackpot(int machine)
{
    auto found = _jackpots.find(machine);
    if (found == _jackpots.end()) {
        const Value& reels = _shelf.spec("SlotMachineSpec", machine);
        const Value& spec = reels.isNone() ? _shelf.spec("VideoPokerSpec", machine) : reels;
        if (!spec["progressiveContributionRatio"].truth())
            return nullptr;
        std::vector<Value> neighbours;
        for (const Value& person : playersOf(_shelf, {"others"}))
            neighbours.push_back(identity(person));
        found = _jackpots.try_emplace(machine, spec, std::move(neighbours), now(), rules.seed + uint64_t(machine)).first;
        if (const auto kept = _keptJackpots.extract(machine))
            found->second.comeBack(kept.mapped());
    }
    found->second.playOn(now());
    return &found->second;
}

double Casino::now() const
{
    return std::floor(_timeBegan + _time.now() * 1000);
}

void Casino::fault(std::string text)
{
    constexpr size_t longest = 10'000; // bytes; clients report faults, too
    if (_faults.size() < keptFaults)
        _faults.push_back(text.substr(0, longest));
}

Reply Casino::answer(const Request& request)
{
    const Mishap mishap = _plan.strike(request.path);
    Reply reply = mishap.kind == Mishap::Status ? Reply{.status = mishap.status} : serve(request, mishap);
    reply = spoiled(std::move(reply), mishap, now());
    _visits.push_back({_time.now(), request.path, request.query.shown() + " " + request.form.shown(), reply.status});
    if (_visits.size() > keptVisits)
        _visits.pop_front();
    return reply;
}

Reply Casino::serve(const Request& request, const Mishap& mishap)
{
    if (request.path.starts_with("content/")) {
        const std::string_view name = std::string_view(request.path).substr(std::string_view("content/").size());
        if (const auto picture = pictures.find(name); picture != pictures.end())
            return {.type = "image/jpeg", .body = picture->second}; // which a browser shows
        const Bytes* file = _shelf.find(name);
        return file ? Reply{.type = "application/octet-stream", .body = *file} : Reply{.status = 404};
    }
    const Routes::Route* route = _routes.find(request);
    if (!route && request.languages)
        return webPage(_shelf, request);
    if (!route) {
        fault("nobody answers " + request.method + " " + request.path);
        return {.status = 404};
    }
    Guest* guest = loginOf(request.session).guest;
    const bool isReplaced = guest && guest->access.session != request.session; // by a later login on another device
    OpenTurn turn{*this, isReplaced ? nullptr : guest, request};
    if (!route->isOpen && isReplaced && guest->access.formerSession != request.session) {
        // With a new login of this client, the two devices would throw each other out in turn. It tells the player instead.
        Value refusal = turn.fail("{UI.TableService_1}");
        refusal.set("contextId", guest->access.contextId);
        return close(std::move(refusal), turn, mishap);
    }
    if (!route->isOpen && (!turn.known || guest->access.mustLogIn || isDue(*guest)))
        return {.status = 401}; // the client logs in again
    if (mishap.kind == Mishap::Fail)
        return close(turn.fail(mishap.message, mishap.code), turn, mishap);
    if (mishap.kind == Mishap::Bare)
        return close(Value::map(), turn, mishap);
    if (!turn.known) // before their logins, several clients may use the same number
        return carryOut(*route, turn, mishap);
    notePresence(*guest, request);
    return request.form.text("rrid").empty() ? carryOut(*route, turn, mishap) : carryOutOnce(*route, turn, mishap);
}

void Casino::notePresence(Guest& guest, const Request& request) const
{
    guest.lastHeard = now();
    if (request.path.ends_with("/get"))
        guest.lastAtTable = now();
    if (request.path == "slots/get" || request.path == "slots/dospin")
        guest.slots.lastHeard = now();
    if (!request.form.text("rrid").empty() && !isPoll(request))
        guest.lastAct = now();
}

Reply Casino::carryOutOnce(const Routes::Route& route, OpenTurn& turn, const Mishap& mishap)
{
    const std::string name = turn.request.path + " " + std::string(turn.request.form.text("rrid")), owner = turn.known->id;
    const Numbered& before = _numbered[owner];
    if (before.done.contains(name)) {
        const auto given = std::ranges::find(before.replies, name, [](const auto& each) { return each.first; });
        return given != before.replies.end() ? given->second : close(turn.fail("{UI.refused_now}"), turn, mishap);
    }
    Reply reply = carryOut(route, turn, mishap);
    if (reply.status != 200)
        return reply;
    Numbered& numbered = _numbered[owner]; // looked up again, because a login clears the list
    numbered.done.insert(name);
    numbered.replies.emplace_back(name, reply);
    if (numbered.replies.size() > keptAnswers)
        numbered.replies.pop_front();
    return reply;
}

bool Casino::isDue(const Guest& guest) const
{
    constexpr double day = 86'400'000, minute = 60'000; // milliseconds
    const double rest = (now() - guest.lastAtTable < 2 * minute ? 60 : 10) * minute;
    return std::floor(now() / day) > std::floor(guest.lastLogin / day) && now() - std::max(guest.lastAct, guest.lastLogin) > rest
        && atStake(guest).empty();
}

Reply Casino::carryOut(const Routes::Route& route, OpenTurn& turn, const Mishap& mishap)
{
    if (mishap.kind == Mishap::Release)
        ++_release;
    try {
        if (turn.known) {
            bringNews(*turn.known);
            openMissions(*turn.known, _shelf, now());
        }
        for (const Game& game : _routes.games()) {
            if (!game.playOn)
                continue;
            for (auto& [id, guest] : _guests)
                game.playOn(guest, now());
        }
        Answer answer = route.answer(turn);
        if (turn.known && turn.known->quests.areOn) {
            judgeQuests(*turn.known, _shelf, now());
            fillChests(*turn.known, *this);
        }
        if (turn.known) {
            judgeMissions(*turn.known, _shelf, now());
            paySubscriptions(*turn.known, _shelf, now());
            helpIfBroke(*turn.known);
        }
        if (Reply* whole = std::get_if<Reply>(&answer))
            return std::move(*whole);
        Reply reply = close(std::get<Value>(std::move(answer)), turn, mishap);
        reply.cookie = turn.cookie;
        reply.after = turn.after;
        return reply;
    } catch (const std::exception& error) {
        fault(turn.request.path + ": " + error.what());
        return {.status = 500};
    }
}

// The one rule for all games: whoever can't pay another round, and has nothing in play that may still win, is offered help.
void Casino::helpIfBroke(Guest& guest)
{
    if (!guest.nextRound || atStake(guest).contains("CHIPS"))
        return;
    if (guest.chipsWithGrants() >= guest.nextRound)
        guest.help.offered = 0;
    else if (!guest.help.offered)
        offerHelp(guest, now());
}

void Casino::bringNews(Guest& guest)
{
    for (const Value& news : guest.inbox.takeArrived(now())) {
        if (news.has("reward"))
            guest.give(news["reward"], now());
        else
            guest.tell(news["event"]);
    }
    const int day = guest.datesKnown(now());
    for (size_t at = 0; at < _plan.news().size(); ++at) {
        const News& news = _plan.news()[at];
        const size_t numDaily = news.daily.size();
        const auto heard = guest.seen.news.find(at);
        const bool isNew = heard == guest.seen.news.end(), isFirstToday = isNew || heard->second != day;
        const bool isPlace = news.event["_type"] == Value("MoversListChange"); // comes with each move on the list
        const bool comesToday = isNew || isPlace || (numDaily && isFirstToday);
        if (!comesToday || guest.lastLogin + news.after * 1000 > now())
            continue;
        Value event = _shelf.told(addressedTo(guest, news.event, *this), guest.locale);
        if (isPlace) {
            event = placeNews(guest, *this, std::move(event), /*hasPrize=*/isFirstToday);
            if (event.isNone()) // the guest isn't on the list, or hasn't moved
                continue;
        }
        guest.seen.news[at] = day;
        if (event.isNone())
            guest.give(addressedTo(guest, numDaily ? news.daily[size_t(day) % numDaily] : news.reward, *this), now());
        else {
            if (event.has("beggar"))
                guest.gifts.offers[event["beggar"]["id"].toInt32()] = event["beggar"];
            guest.tell(event);
        }
    }
}

Reply Casino::close(Value keys, const OpenTurn& turn, const Mishap& mishap) const
{
    Value answer = Value::map({{"status", "OK"}, {"sessionVersion", "1.0." + std::to_string(_release)}});
    if (turn.known) {
        answer.set("contextId", turn.known->access.contextId);
        if (Value events = turn.bringsNews ? turn.known->takeEvents() : Value(); events.size())
            answer.set("playerEvents", std::move(events));
        if (turn.request.form.has("sbrev")) { // the time of the last event that this client has heard of friends
            constexpr double fresh = 60'000; // milliseconds
            const Value events = turn.known->friends.news.since(std::max(turn.request.form.number("sbrev"), now() - fresh));
            if (events.size())
                answer.set("events", events);
        }
    }
    for (const auto& [key, value] : keys.entries())
        answer.set(key, value);
    if (turn.known && (keys.has("player") || keys.has("newBalance") || keys.has("currencies")))
        turn.known->slots.untold = 0;
    if (mishap.kind == Mishap::Reopened)
        answer.set("contextId", "opened elsewhere");
    if (mishap.kind == Mishap::Banned)
        answer.set("banned", true);
    if (mishap.kind == Mishap::TooOld)
        answer.set("minimumVersion", "1000.0.0");
    return encoded(answer, turn.request);
}

Guest* Casino::guest(std::string_view id)
{
    const auto found = _guests.find(id);
    return found == _guests.end() ? nullptr : &found->second;
}

Guest* Casino::find(const std::function<bool(const Guest&)>& isMeant)
{
    for (auto& [id, guest] : _guests) {
        if (isMeant(guest))
            return &guest;
    }
    return nullptr;
}

Guest& Casino::open(std::string id, std::string network)
{
    while (id.empty() || guest(id))
        id = std::to_string(++_lastId);
    Guest& guest = _guests.try_emplace(id, _shelf, id, std::move(network), now(), rules.seed).first->second;
    guest.wheel.turnsAtOnce = guest.quests.areOn = rules.hasTour;
    return guest;
}

Purses Casino::atStake(const Guest& guest) const
{
    Purses all;
    for (const Game& game : _routes.games()) {
        for (const auto& [currency, amount] : game.atStake ? game.atStake(guest) : Purses()) {
            if (amount > 0)
                all[currency] += amount;
        }
    }
    return all;
}

Casino::Login Casino::loginOf(std::string_view session) const
{
    const auto found = _sessions.find(session);
    return found == _sessions.end() ? Login() : found->second;
}

std::string Casino::admit(Guest& guest, std::string device, std::string_view formerSession, bool staysInGame)
{
    _timeBegan = std::max(_timeBegan, timeBegan());
    // Another client, or it has just started. If the answer to its last login got lost, it still has the session before that one.
    const bool isNewClient
        = formerSession.empty() || (formerSession != guest.access.session && formerSession != guest.access.formerSession);
    for (const Game& game : _routes.games()) {
        if (game.sendHome && (isNewClient || !staysInGame))
            game.sendHome(guest, now());
        if (game.clearSeat && isNewClient)
            game.clearSeat(guest);
    }
    if (isNewClient || !staysInGame)
        guest.nextRound = Guest::cheapestSpin;
    guest.greet(now());
    paySubscriptions(guest, _shelf, now()); // now, because the answer to the login may already tell what the guest has
    guest.lastLogin = now();
    guest.access.mustLogIn = false;
    if (isNewClient) {
        guest.access.contextId = newSecret();
        _numbered.erase(guest.id); // it counts its requests anew
    }
    guest.access.formerSession = isNewClient ? "" : formerSession;
    guest.access.session = newSecret();
    _sessions[guest.access.session] = {&guest, std::move(device)};
    return guest.access.session;
}

}

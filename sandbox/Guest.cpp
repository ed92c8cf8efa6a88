#include "Guest.h"
#include "Calendar.h"
#include "Shelf.h"
#include <algorithm>

namespace house {

namespace {

Value listOf(const std::set<int>& ids)
{
    Value list = Value::list();
    for (int id : ids)
        list.add(id);
    return list;
}

Value mapOf(const auto& entries) // the client's maps have texts as keys
{
    Value map = Value::map();
    for (const auto& [key, value] : entries)
        map.set(Value(key).toText(), value);
    return map;
}

// Without this entry the client never asks for the balances after a round of bingo.
Value withBingoHelp(Value settings)
{
    constexpr const char* bingoHelp = "BingoFTUE";
    Value seen = settings["seenHelp"];
    if (seen.kind() != Value::Kind::List)
        seen = Value::list();
    if (std::ranges::find(seen.items(), Value(bingoHelp)) == seen.items().end()) {
        seen.add(bingoHelp);
        settings.set("seenHelp", seen);
    }
    return settings;
}

}

Guest::Guest(const Shelf& shelf, std::string id, std::string network, double now, uint64_t seed)
    : id(std::move(id))
    , network(std::move(network))
    , slots(seed + std::hash<std::string>()(this->id))
    , luck(seed + 7 * std::hash<std::string>()(this->id))
    , _shelf(shelf)
{
    areMade();
    chips = shelf.spec("GameSettings", 1)["startingChips"][this->network].numberOr(0);
    firstLogin = lastLogin = freeChips.last = now;
    settings = Value::map({{"soundVolume", 0.6}, {"musicVolume", 0.6}, {"showPopups", true}, {"keyboardEnabled", true},
        {"tableInvitesEnabled", true}, {"seenHelp", Value::list()}});
    add("MapTicketSpec", 1, 3);
    add("DaubDynamite", 9003);
    add("HoneyPotSquare", 9007);
    add("CollectionSquare", 9008);
}

void Guest::addBonus(const char* forWhat)
{
    chips += _shelf.spec("GameSettings", 1)["profileBonuses"][forWhat].numberOr(0);
}

int Guest::level() const
{
    const std::span<const Value> steps = _shelf.spec("LevelSpec", 1)["xpToNextLevel"].items();
    size_t level = 1;
    for (double needed = 0; level < steps.size(); ++level) {
        needed += steps[level].toNumber();
        if (xp < needed)
            break;
    }
    return int(level);
}

int Guest::count(std::string_view type, int id) const
{
    const auto things = _things.find(type);
    if (things == _things.end())
        return 0;
    const auto thing = things->second.find(id);
    return thing == things->second.end() ? 0 : thing->second;
}

void Guest::add(std::string_view type, int id, int count)
{
    _things[std::string(type)][id] += count;
}

double* Guest::purse(std::string_view currency)
{
    return currency == "CHIPS"                        ? &chips
        : currency == "ZOL_TS" || currency == "ZOLTS" ? &zolts
        : currency == "VICTORY_TOKENS"                ? &victoryTokens
        : currency == "BINGO_BEANS"                   ? &bingo.beans
        : currency == "TOURNAMENT_ENTRY_TOKEN"        ? &entryTokens
        : currency == "SNG_ENTRY"                     ? &holdem.entries
                                                      : nullptr;
}

void Guest::grant(std::string_view currency, double amount, std::string_view title)
{
    _grants.push_back(Value::map({{"_type", "ThirdPartyIncentiveGrant"}, {"currency", currency}, {"amount", amount}}));
    if (!title.empty())
        _grants.back().set("title", title);
}

void Guest::give(Value reward, double now)
{
    put(std::move(reward), now);
    tell(Value::map({{"_type", "PendingRewardNotification"}, {"pendingReward", _shelf.told(inbox.rewards.back(), locale)}}));
}

void Guest::put(Value reward, double now)
{
    const Value& letter = inbox.put(std::move(reward), now);
    if (Value gift = letter["gift"]; !gift.isNone()) {
        gift.set("sender", letter["sender"]["userId"]);
        gift.set("identity", letter["sender"]);
        GiftBook::remember(std::move(gift), gifts.received);
    }
}

void Guest::learn(double experience, double now)
{
    const int before = level();
    xp += experience;
    if (level() > before) {
        turnWheel(*this, _shelf, now, true);
        earnPoints(*this, _shelf, "levelUp", now);
    }
}

void Guest::greet(double now)
{
    // If the computer's clock was ahead once, a time in the future would block the player for years.
    for (double* time : {&firstLogin, &lastLogin, &freeChips.last, &help.lastChips, &wheel.last, &friends.lastSurprise,
             &chests.last, &playTime.last})
        *time = std::min(*time, now);
    constexpr double day = 86'400'000;
    Value limits = settings["rg"];
    for (const auto& [name, value] : settings["rg"].entries()) {
        if (std::string_view(name).ends_with("ChangeAt")) // a changed limit is locked for a day, see Limits.cpp
            limits.set(name, std::min(value.toNumber(), now + day));
    }
    if (!limits.isNone())
        settings.set("rg", limits);
    sales.sort(now);
    if (std::floor(now / day) == std::floor(lastLogin / day))
        return;
    earnPoints(*this, _shelf, "dayOfPlay", now);
    holdem.entries = std::max(holdem.entries, 1.); // nobody sells them
    for (const Value& set : _shelf.specs("CompleteCollectionSpec")) {
        if (set["dailyRewardSpecId"].truth() && count("CompleteCollectionSpec", set["id"].toInt32()))
            give(Value::map({{"_type", "com.vuviruzuvoruz.collectibles.DailyCCPendingReward"},
                     {"specId", set["dailyRewardSpecId"]}, {"collectionId", set["id"]}}),
                now);
    }
    constexpr double multiplier = 1.5;
    if (const Season season = seasonAt(now); !season.theme.empty()) {
        if (!sales.bonuses.size()) // otherwise tomorrow
            sales.begin("HOLIDAY_50", {11, 12, 13, 14, 15, 16}, multiplier, now, season.end - now);
        return;
    }
    if (datesKnown(now) % 7 != 5)
        return;
    const bool isBuyer = spending.total > 0;
    const Value offers = sales.begin(isBuyer ? "BUYER_UPSELL" : "NON_BUYER", {isBuyer ? 14 : 12}, multiplier, now, day);
    tell(Value::map({{"_type", "OneProductSale"}, {"packageBonus", offers[0]}}));
}

Value Guest::takeReward(std::string_view type, double created, double now)
{
    const Value reward = _shelf.told(inbox.take(type, created), locale);
    if (reward.has("wedgeIndex")) // a wheel doesn't turn again, even if its prize is declined
        wheel.taken(reward, now);
    return reward;
}

bool Guest::hasSlots() const
{
    return onlyGame.empty() || onlyGame == "slots" || onlyGame.starts_with("map:");
}

bool Guest::isMeant(const Value& task) const
{
    return task["game"].isNone() || task["game"] == Value(hasSlots() ? "slots" : "tables");
}

// Messages of other players are chat notices, which the guest may have switched off.
void Guest::tell(Value event)
{
    const bool isUnwanted = event["_type"] == Value("DirectMessage") && !settings["showChatToasters"].flagOr(true);
    if (!isUnwanted)
        _events.push_back(std::move(event));
}

double Guest::chipsWithGrants() const
{
    double all = chips;
    for (const Value& grant : _grants)
        all += grant["currency"] == Value("CHIPS") ? grant["amount"].toNumber() : 0;
    return all;
}

Value Guest::takeEvents()
{
    Value events = Value::list();
    for (Value& event : std::exchange(_events, {}))
        events.add(std::move(event));
    // These amounts aren't part of the balance in the same answer: the client adds them when it reads the event.
    for (Value& grant : std::exchange(_grants, {})) {
        *purse(grant["currency"].text()) += grant["amount"].toNumber();
        events.add(std::move(grant));
    }
    return events;
}

int Guest::numUnread(std::string_view sender) const
{
    return int(std::ranges::count_if(_events, [&](const Value& event) {
        return event["_type"] == Value("DirectMessage") && event["sender"]["userId"] == Value(sender);
    }));
}

Value Guest::identity() const
{
    const size_t end = name.find(' ');
    Value identity = Value::map({{"userId", id}, {"firstName", name.substr(0, end)}, {"fullName", name},
        {"lastName", end == name.npos ? "" : name.substr(end + 1)}, {"network", network}, {"platform", "ANDROID"},
        {"lastLogin", lastLogin}, {"houseSuit", "HEARTS"}});
    if (!networkId.empty())
        identity.set("networkUserId", networkId);
    if (!picture.empty())
        identity.set("imageUrl", picture);
    if (!locale.empty())
        identity.set("locale", locale);
    return identity;
}

Value Guest::unlocked() const
{
    return listOf(unlockedThemes);
}

Value Guest::openSpecs() const
{
    Value open = unlocked();
    for (const Value& hall : _shelf.specs("BingoLocationSpec")) {
        if (!hall["tutorial"].truth() && level() >= hall["minLevel"].toInt32())
            open.add(hall["id"]);
    }
    return open;
}

Value Guest::record() const
{
    Value inventory = Value::map();
    for (const auto& [type, things] : _things)
        inventory.set(type, mapOf(things));
    Value rewards = Value::list();
    for (const Value& reward : inbox.rewards)
        rewards.add(_shelf.told(reward, locale));
    Value states = questStates(*this, _shelf);
    for (const auto& [id, trip] : cards.trips)
        states.set(std::to_string(id), trip);
    Value atMachines = slots.record();
    atMachines.set("vipSpecId", club.tier);
    Value bonuses = sales.record();
    bonuses.set("0", Value::map({{"BUST_OUT_CHIPS", help.chips()}}));
    Value counted = Value::map({{"Slots.spin", counters.of("spins")}, {"Blackjack.bet", counters.of("bets")},
        {"Social.gift_sent", counters.of("giftsSent")}, {"Social.gift_accepted", counters.of("giftsAccepted")},
        {"Bingo.wonBeans", bingo.wonBeans}, {"Bingo.wonChips", bingo.wonChips}});
    for (const auto& [cup, wins] : holdem.wins)
        counted.set("PokerTable.tournament.win." + std::to_string(cup), wins);
    // The client handles the values in this order and reacts to each at once, so values that others depend on come first.
    Value record = Value::map({
        {"identity", identity()},
        {"firstLogin", firstLogin},
        {"settings", withBingoHelp(settings)},
        {"playedTutorials", cards.played()},
        {"unlockedSpecs", openSpecs()},
        {"unlockedThemes", unlocked()},
        {"unlockedEmojiPacks", listOf(holdem.emojiPacks)},
        {"previouslyViewedMOTDs", listOf(seen.messages)},
        {"currentVIPSpec", club.tier},
        {"vipPoints", club.total(_shelf)},
        {"buyer", spending.total > 0},
        {"largestPurchasePrice", spending.largest},
        {"activePackageBonuses", bonuses},
        {"subInfo",
            Value::map({{"buyNGetMFreeCounterData", spending.counters()}, {"activeSubscriptions", mapOf(subscriptions.begun)},
                {"numberOfActiveSubscriptions", subscriptions.begun.size()}})},
        {"xp", xp},
        {"chips", chips},
        {"zolts", zolts},
        {"bingoBeans", bingo.beans},
        {"victoryTokens", victoryTokens},
        {"tournamentEntryTokens", entryTokens},
        {"sngEntryTokens", holdem.entries},
        {"pokerPlayer", holdem.record(_shelf)},
        {"currency", Value::map({{"CHIPS", Value::map({{"amount", chips}})}, {"ZOL_TS", Value::map({{"amount", zolts}})}})},
        {"inventory", inventory},
        {"statefulInventory", drinks.inventory()},
        {"activeDrinks", drinks.active()},
        {"slotsPlayer", atMachines},
        {"lastSpecPlays", mapOf(slots.lastPlays)},
        {"counters", counted},
        {"elligibleForRatingPrompt",
            seen.mayBeAskedForStars && (!quests.areOn || daysKnown(lastLogin) > 0)}, // not on the first day
        {"quests", states},
        {"mysteryChests", mapOf(chests.own)},
        {"pendingRewards", rewards},
        {"feedsSent", mapOf(friends.feedsSent)},
        {"lastPrizeWheelReward", lastWheelTurn(*this)},
        {"lastLevelUpSpinLevel", wheel.lastLevel},
        {"lastFreeChipsClaimAmount", freeChips.lastAmount},
        {"lastFreeChipsClaim", freeChips.last},
    });
    if (!lastTable.isNone())
        record.set("lastGame", lastTable);
    else if (slots.lastMachine)
        record.set("lastGame",
            Value::map({{"gameSpecClass", "com.vuviruzuvoruz.slots.data.SlotMachineSpec"}, {"gameSpecId", slots.lastMachine}}));
    addMissions(*this, _shelf, record);
    if (const Value tournament = cards.tournament(); !tournament.isNone())
        record.set("inGame", tournament);
    if (const Value cup = holdem.running ? holdem.running() : Value(); !cup.isNone())
        record.set("inGame", cup);
    return record;
}

}

#include "GuestBook.h"
#include "Casino.h"
#include "base/Error.h"
#include "data/Hash.h"
#include "data/Json.h"
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace house {

namespace {

Value written(bool flag)
{
    return flag;
}
Value written(int number)
{
    return number;
}
Value written(size_t number)
{
    return double(number);
}
Value written(double number)
{
    return number;
}
Value written(const std::string& text)
{
    return text;
}
Value written(const Value& value)
{
    return value;
}
Value written(const Stake& stake)
{
    return Value::list({double(stake.lines), stake.lineBet});
}
Value written(const SlotPlayer::Series& series)
{
    return Value::list({series.spins, written(series.stake), series.lines, series.winnings});
}
template <class List>
requires requires(const List& list)
{
    typename List::value_type;
    list.begin();
}
Value written(const List& list)
{
    Value all = Value::list();
    for (const auto& each : list) {
        if constexpr (requires { each.second; })
            all.add(Value::list({written(each.first), written(each.second)}));
        else
            all.add(written(each));
    }
    return all;
}

void take(const Value& from, bool& flag)
{
    flag = from.flagOr(flag);
}
void take(const Value& from, int& number)
{
    number = int(from.numberOr(number));
}
void take(const Value& from, size_t& number)
{
    number = size_t(from.numberOr(double(number)));
}
void take(const Value& from, double& number)
{
    number = from.numberOr(number);
}
void take(const Value& from, std::string& text)
{
    text = from.textOr(text);
}
void take(const Value& from, Value& value)
{
    value = from;
}
void take(const Value& from, Stake& stake)
{
    take(from[0], stake.lines);
    take(from[1], stake.lineBet);
}
void take(const Value& from, SlotPlayer::Series& series)
{
    take(from[0], series.spins);
    take(from[1], series.stake);
    take(from[2], series.lines);
    take(from[3], series.winnings);
}
template <class List>
requires requires(List& list)
{
    typename List::value_type;
    list.clear();
}
void take(const Value& from, List& list)
{
    list.clear();
    for (const Value& each : from.items()) {
        if constexpr (requires { typename List::mapped_type; }) {
            typename List::key_type key{};
            take(each[0], key);
            take(each[1], list[key]);
        } else {
            typename List::value_type value{};
            take(each, value);
            list.insert(list.end(), std::move(value));
        }
    }
}

}

// The one list of what is kept of a guest, for both ways.
template <class G, class F> void GuestBook::each(G& guest, F field)
{
    field("name", guest.name), field("email", guest.email), field("password", guest.password);
    field("networkId", guest.networkId), field("picture", guest.picture), field("device", guest.device);
    field("loginToken", guest.loginToken), field("locale", guest.locale), field("emailOptedIn", guest.emailOptedIn);
    field("isNew", guest.isNew), field("mayBeAskedForStars", guest.mayBeAskedForStars), field("chips", guest.chips),
        field("zolts", guest.zolts), field("xp", guest.xp);
    field("tier", guest.tier), field("vipPoints", guest.vipPoints), field("numEarned", guest._numEarned),
        field("firstLogin", guest.firstLogin), field("lastLogin", guest.lastLogin);
    field("lastFreeChipsClaim", guest.lastFreeChipsClaim), field("lastFreeChipsClaimAmount", guest.lastFreeChipsClaimAmount);
    field("settings", guest.settings), field("things", guest._things), field("unlockedThemes", guest.unlockedThemes);
    field("hasFriends", guest.hasFriends), field("requestsSent", guest.requestsSent), field("letters", guest.letters),
        field("aboard", guest.aboard), field("lastSurprise", guest.lastSurprise);
    field("feedsSent", guest.feedsSent);
    field("acceptedRequests", guest.acceptedRequests), field("seenMessages", guest.seenMessages);
    field("followedLinks", guest.followedLinks), field("pendingRewards", guest.pendingRewards);
    field("freeSpins", guest.slots.freeSpins), field("flowerBeds", guest.slots.flowerBeds);
    field("socialSpins", guest.slots.socialSpins), field("lastMachine", guest.slots.lastMachine),
        field("lastBets", guest.slots.lastBets);
    field("spent", guest.spending.total), field("largestPurchase", guest.spending.largest);
    field("spendingDay", guest.spending.day), field("spentThatDay", guest.spending.thatDay);
    field("towardsFree", guest.spending.towardsFree), field("sales", guest.sales.bonuses), field("salesOver", guest.sales.over);
    field("drinks", guest.drinks.glasses);
    field("hour", guest.thisHour.begun), field("wonBeforeIt", guest.thisHour.winnings);
    field("hasBustOutChips", guest.hasBustOutChips), field("lastBustOutChips", guest.lastBustOutChips),
        field("playingDay", guest.playTime.day);
    field("playedThatDay", guest.playTime.today), field("toured", guest.slots.toured), field("newsHeard", guest.newsHeard),
        field("lastWheel", guest.lastWheel);
    field("wheelDays", guest.wheelDays), field("lastWheelLevel", guest.lastWheelLevel);
    field("counters", guest.counters), field("quests", guest.quests), field("profile", guest.profile);
    field("follows", guest.follows), field("reports", guest.reports), field("chests", guest.chests),
        field("filledChests", guest.filledChests);
    field("lastChest", guest.lastChest), field("missionDay", guest.missionDay), field("missions", guest.missions);
    field("hasMissions", guest.hasMissions), field("victoryTokens", guest.victoryTokens);
    field("subscriptions", guest.subscriptions), field("subscriptionDays", guest.subscriptionDays);
    field("giftsSent", guest.giftsSent), field("giftsReceived", guest.giftsReceived);
    field("offers", guest.offers), field("numOffers", guest.numOffers), field("coming", guest.coming),
        field("ignored", guest.ignored);
    field("pokerHands", guest.pokerHands);
    field("holdemEntries", guest.holdem.entries), field("cupPoints", guest.holdem.points);
    field("holdemReBuysIn", guest.holdem.reBuysIn), field("holdemTopsUp", guest.holdem.topsUp);
    field("holdemHands", guest.holdem.hands), field("emojiPacks", guest.holdem.emojiPacks),
        field("holdemWins", guest.holdem.wins);
    field("entryTokens", guest.entryTokens);
    field("bingoBeans", guest.bingo.beans);
    field("knowsBlackjack", guest.cards.knowsTheGame), field("trips", guest.cards.trips);
}

std::string GuestBook::text(const Casino& casino)
{
    Value guests = Value::list(), pictures = Value::map();
    for (const auto& [id, guest] : casino._guests) {
        Value kept = Value::map({{"id", id}, {"network", guest.network}});
        each(guest, [&](const char* name, const auto& field) { kept.set(name, written(field)); });
        kept.set("atStake", written(casino.atStake(guest)));
        guests.add(std::move(kept));
    }
    for (const auto& [name, picture] : casino.pictures)
        pictures.set(name, hash::base64(picture));
    return json::write(Value::map({{"guests", guests}, {"pictures", pictures},
        {"creditedPurchases", written(casino.creditedPurchases)}, {"drinkKings", written(casino.drinkKings)}}));
}

// What is on the disk stays whole, whatever ends the house or the machine meanwhile. Nobody else reads it.
void GuestBook::save(std::string_view text, const std::string& path)
{
    const std::filesystem::path folder = std::filesystem::absolute(path).parent_path();
    const std::string aside = path + ".new";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    std::filesystem::remove(aside, error); // it may be readable for others
    const int file = open(aside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    bool isWritten = file >= 0;
    while (isWritten && !text.empty()) {
        const ssize_t size = ::write(file, text.data(), text.size());
        isWritten = size > 0 || (size < 0 && errno == EINTR);
        text.remove_prefix(size_t(std::max<ssize_t>(size, 0)));
    }
    isWritten = isWritten && fsync(file) == 0;
    isWritten = (file < 0 || close(file) == 0) && isWritten;
    if (!isWritten || rename(aside.c_str(), path.c_str()) != 0)
        throw Error(path + " can't be written: " + std::strerror(errno));
    if (const int names = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); names >= 0) {
        fsync(names);
        close(names);
    }
}

void GuestBook::read(Casino& casino, const std::string& path)
{
    if (!std::filesystem::exists(path))
        return; // nobody has been here yet
    Value book;
    try {
        std::ifstream file(path, std::ios::binary);
        book = json::read(std::string{std::istreambuf_iterator<char>(file), {}});
    } catch (const DataError&) {
    }
    if (book["guests"].kind() != Value::Kind::List) {
        std::string aside = path + ".damaged";
        for (int number = 2; std::filesystem::exists(aside); ++number)
            aside = path + ".damaged" + std::to_string(number);
        std::filesystem::rename(path, aside);
        casino.fault("the book of guests can't be read, and lies in " + aside + " now");
        return;
    }
    for (const Value& kept : book["guests"].items()) {
        const std::string id = kept["id"].textOr("");
        if (id.empty() || casino.guest(id))
            continue;
        Guest& guest = casino.open(id, kept["network"].textOr(""));
        each(guest, [&](const char* name, auto& field) {
            if (kept.has(name)) // else it is newer than the book
                take(kept[name], field);
        });
        Purses atStake;
        take(kept["atStake"], atStake);
        for (const auto& [currency, amount] : atStake) { // nobody has played that to its end
            if (double* purse = guest.purse(currency))
                *purse += amount;
        }
    }
    for (const auto& [name, picture] : book["pictures"].entries())
        casino.pictures[std::string(name)] = hash::unbase64(picture.textOr(""));
    take(book["creditedPurchases"], casino.creditedPurchases);
    take(book["drinkKings"], casino.drinkKings);
}

}

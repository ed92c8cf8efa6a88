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

// In older files each level took just 100 points more than the one before. Their players keep their levels.
double experienceToday(double before, const Value& steps)
{
    double needed = 0;
    for (size_t level = 1; level < steps.size() && before >= 100. * double(level); ++level) {
        before -= 100. * double(level);
        needed += steps[level].toNumber();
    }
    return needed + before;
}

}

std::string GuestBook::text(const Casino& casino)
{
    Value guests = Value::list(), pictures = Value::map();
    for (const auto& [id, guest] : casino._guests) {
        Value kept = guest.keep();
        kept.set("id", id);
        kept.set("network", guest.network);
        kept.set("atStake", written(casino.atStake(guest)));
        guests.add(std::move(kept));
    }
    for (const auto& [name, picture] : casino.pictures)
        pictures.set(name, hash::base64(picture));
    std::map<int, Value> jackpots = casino._keptJackpots;
    for (const auto& [machine, pot] : casino._jackpots)
        jackpots[machine] = pot.keep();
    return json::write(Value::map({{"guests", guests}, {"pictures", pictures}, {"jackpots", written(jackpots)},
        {"creditedPurchases", written(casino.creditedPurchases)}, {"drinkKings", written(casino.drinkKings)}}));
}

// Writes a new file and renames it, so that the old one stays complete whatever happens. Only the owner can read it.
void GuestBook::save(std::string_view text, const std::string& path)
{
    const std::filesystem::path folder = std::filesystem::absolute(path).parent_path();
    const std::string aside = path + ".new";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    std::filesystem::remove(aside, error); // an old one may be readable for others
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
        return; // the first start
    Value book;
    try {
        std::ifstream file(path, std::ios::binary);
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        book = json::read(text, json::Repeated::Taken, text.size()); // the house has written it, so it may have any size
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
        guest.bringBack(kept);
        if (const std::string token = kept["loginToken"].textOr(""); !token.empty()) // older files have one for all devices
            guest.access.tokens[""] = token;
        if (!kept.has("hour")) // an older file
            guest.xp = experienceToday(guest.xp, casino.shelf().spec("LevelSpec", 1)["xpToNextLevel"]);
        // What was ordered from the last server is forgotten, so that the next orders are new.
        std::erase_if(guest.seen.news, [&](const auto& heard) { return heard.first >= casino.plan().news().size(); });
        Purses atStake;
        take(kept["atStake"], atStake);
        for (const auto& [currency, amount] : atStake) { // games in progress end with the server: return the bets
            if (double* purse = guest.purse(currency))
                *purse += amount;
        }
    }
    for (const auto& [name, picture] : book["pictures"].entries())
        casino.pictures[std::string(name)] = hash::unbase64(picture.textOr(""));
    take(book["creditedPurchases"], casino.creditedPurchases);
    take(book["drinkKings"], casino.drinkKings);
    take(book["jackpots"], casino._keptJackpots);
}

}

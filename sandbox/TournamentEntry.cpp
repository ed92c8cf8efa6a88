#include "TournamentEntry.h"
#include "Guest.h"
#include "Routes.h"
#include "Shelf.h"

namespace house {

const Value& tournamentSettings(const Shelf& shelf, const char* game)
{
    return shelf.spec("GameSettings", 1)["tournaments"][game];
}

std::variant<TournamentEntry, std::string_view> TournamentEntry::read(const Fields& form, const Value& settings, Guest& guest)
{
    TournamentEntry entry;
    const std::string_view kind = form.text("tournamentClass");
    if (kind == "PREMIUM") {
        const Value& entries = settings["premium"]["entries"];
        const double id = form.number("entryId", -1);
        if (!(id >= 0 && id < double(entries.size())))
            return "There is no such entry";
        entry = {.kind = Premium, .id = int(id), .currency = "ZOL_TS", .price = entries[size_t(id)]["buyIn"].toNumber()};
    } else if (kind == "TOKEN")
        entry = {.kind = Token, .tokens = guest.entryTokens, .currency = "TOURNAMENT_ENTRY_TOKEN", .price = 1};
    if (*guest.purse(entry.currency) < entry.price)
        return "{UI.refused_price}";
    return entry;
}

const char* TournamentEntry::name() const
{
    constexpr const char* names[] = {"FREE", "PREMIUM", "TOKEN"};
    return names[kind];
}

Value TournamentEntry::result(const Value& settings, Value player, int place, double balance) const
{
    const Value& payouts = kind == Premium ? settings["premium"]["entries"][size_t(id)]["payouts"]
        : kind == Token                    ? settings["token"]["payouts"]
                                           : settings["standard"]["payouts"];
    const auto won = [&](const char* list) { return place > 0 ? payouts[list][size_t(place - 1)].numberOr(0) : 0; };
    player.set("place", place);
    player.set("balance", balance);
    player.set("chipsWon", std::floor(won("chipReward") + usualPrice * won("chipMultiplier")));
    player.set("xpWon", won("xp"));
    player.set("victoryTokensWon", won("victoryTokens") + std::round(tokens * won("tokenToVTMultipliers")));
    if (place > 0) // clients only offer to share a signed result; the simulated network doesn't check it
        player.set("signedData", std::string(name()) + " " + std::to_string(place));
    return player;
}

}

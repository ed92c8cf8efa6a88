#include "collections/Collected.h"
#include "core/ProcessManager.h"
#include "machines/SlotMachineSpec.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "server/StartupData.h"

namespace model {

using namespace dataModel;
using spec::SlotMachineSpec;

std::vector<Ref<const Collected::Spec>> Collected::all(bool onlyHighLimit, bool withBingo) const
{
    Machines machines;
    if (const auto* startup = _specs->startupData())
        machines = startup->slotSpecs.as<SlotMachineSpec>();
    std::erase_if(machines, [](const auto& each) { return !each || each->tournament; });
    auto sets = released(machines, _time->serverNow().milliseconds);
    std::erase_if(sets, [&](const auto& set) { return (set->isBingo && !withBingo) || (onlyHighLimit && !set->highlimit); });
    return sets;
}

std::vector<Ref<const Collected::Spec>> Collected::getCompleteCollectionSpecs(bool onlyHighLimit, double at) const
{
    constexpr double soon = 99'999'999; // milliseconds
    auto sets = released(_specs->getSpecs<SlotMachineSpec>(), at == -1 ? _time->serverNow().milliseconds + soon : at);
    std::erase_if(sets, [&](const auto& set) { return onlyHighLimit && !set->highlimit; });
    return sets;
}

std::vector<Ref<const Collected::Spec>> Collected::released(const Machines& machines, double at) const
{
    std::vector<std::pair<int32_t, Ref<const Spec>>> found;
    for (const auto& set : _specs->getSpecs<Spec>()) {
        const auto machine = std::ranges::find(machines, set->id, [](const auto& each) { return each->collectionSpecId; });
        const SlotMachineSpec* owner = machine == machines.end() ? nullptr : machine->get();
        if (!owner || !owner->releaseDate.isSet() || at >= owner->releaseDate.milliseconds)
            found.emplace_back(set->sortOrder || !owner ? set->sortOrder : owner->minLevel(), set);
    }
    std::ranges::stable_sort(found, {}, [](const auto& each) { return each.first; });
    std::vector<Ref<const Spec>> sets;
    for (const auto& [order, set] : found)
        sets.push_back(set);
    return sets;
}

std::vector<Ref<const Collected::Piece>> Collected::pieces(const Spec& set) const
{
    std::vector<Ref<const Piece>> pieces;
    for (int32_t id : set.collection) {
        if (const auto piece = _specs->getSpec<Piece>(id))
            pieces.push_back(piece);
    }
    const bool isForSale = std::ranges::all_of(pieces, [](const auto& piece) { return piece->canBePurchased(); });
    std::ranges::stable_sort(pieces, {}, [isForSale](const auto& piece) {
        const double price = piece->price() > 0 ? piece->price() : std::numeric_limits<double>::infinity();
        return isForSale ? std::tuple(piece->preferredCurrency != "CHIPS", price, piece->id) : std::tuple(false, 0., piece->id);
    });
    return pieces;
}

std::vector<Value> Collected::items(const Spec& set, int32_t newOne) const
{
    std::vector<Value> items;
    for (const auto& piece : pieces(set))
        items.push_back(Value::map(
            {{"name", piece->title()}, {"image", piece->picture()}, {"isFound", has(*piece)}, {"isNew", piece->id == newOne}}));
    return items;
}

bool Collected::has(const Piece& piece) const
{
    return _player->inventory.has<Piece>(piece.id);
}

int Collected::numFound(const Spec& set) const
{
    return int(std::ranges::count_if(set.collection, [&](int32_t id) { return _player->inventory.has<Piece>(id); }));
}

bool Collected::isFull(const Spec& set) const
{
    return !set.collection.empty() && numFound(set) == int(set.collection.size());
}

int Collected::numCompleted(const Spec& set) const
{
    return _player->inventory.count<Spec>(set.id);
}

std::string Collected::progress(const Spec& set) const
{
    return std::to_string(numFound(set)) + " / " + std::to_string(set.collection.size());
}

std::vector<Collected::Grant> Collected::grants(int32_t rewardSetSpecId) const
{
    constexpr struct {
        std::string_view kind; // the last part of the server's class name
        const char* picture;
        double (*amount)(const GrantableGeneric&);
    } kinds[] = {
        {"TournamentEntryReward", "Common/TournamentCoin",
            [](const GrantableGeneric& grant) -> double { return grant.quantity; }},
        {"GrantChipReward", "Common/ChipsIconSimplified", [](const GrantableGeneric& grant) { return double(grant.amount); }},
        {"GrantBingoBeanReward", "Gifts/BingoBean", [](const GrantableGeneric& grant) { return double(grant.amount); }},
        {"GrantZoltsReward", "Common/ZoltsIconSimplified", [](const GrantableGeneric& grant) { return double(grant.amount); }},
        {"DrinkReward", "Gifts/Drink_Token", [](const GrantableGeneric& grant) -> double { return grant.quantity; }},
        {"RandomDrinkReward", "Gifts/Drink_Token", [](const GrantableGeneric& grant) -> double { return grant.quantity; }},
        {"SocialSpinReward", "Common/SocialSpinsSymbolsStacked",
            [](const GrantableGeneric& grant) -> double { return grant.quantity; }},
        {"RandomSocialSpinReward", "Common/SocialSpinsSymbolsStacked",
            [](const GrantableGeneric& grant) -> double { return grant.quantity; }},
        {"GrantXPReward", "Common/XPToken", [](const GrantableGeneric& grant) { return double(grant.xp); }},
    };
    std::vector<Grant> grants;
    const auto set = _specs->getSpec<spec::RewardSetSpec>(rewardSetSpecId);
    if (!set)
        return grants;
    for (const auto& each : set->rewards) {
        const std::string_view type = each ? std::string_view(each->_type) : "";
        const auto* kind
            = std::ranges::find(kinds, type.substr(type.rfind('.') + 1), [](const auto& known) { return known.kind; });
        if (kind == std::end(kinds))
            continue;
        const Grant grant{kind->picture, kind->amount(*each)};
        const auto same = std::ranges::find(grants, std::string_view(grant.picture), &Grant::picture);
        if (same == grants.end())
            grants.push_back(grant);
        else
            *same = grant;
    }
    return grants;
}

}

#include "collections/Collected.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"

namespace model {

using namespace dataModel;

std::vector<Value> Collected::items(const Spec& set, int32_t newOne) const
{
    std::vector<Value> items;
    for (const auto& piece : getCollectiblesForCollectionSet(set.id))
        items.push_back(Value::map(
            {{"name", piece->title()}, {"image", piece->imageUrl()}, {"isFound", has(*piece)}, {"isNew", piece->id == newOne}}));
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

#include "collections/Collected.h"
#include "machines/SlotMachineSpec.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "server/StartupData.h"

namespace model {

using namespace dataModel::spec;

std::vector<Ref<const Collected::Spec>> Collected::all() const
{
    std::vector<Ref<const Spec>> sets;
    const auto* startup = _specs->startupData();
    if (!startup)
        return sets;
    for (const auto& machine : startup->slotSpecs.as<SlotMachineSpec>()) {
        const auto set = machine && machine->collectionSpecId > 0 ? _specs->getSpec<Spec>(machine->collectionSpecId) : nullptr;
        if (set && std::ranges::find(sets, set) == sets.end())
            sets.push_back(set);
    }
    std::ranges::stable_sort(sets, {}, [](const auto& set) { return set->sortOrder; });
    return sets;
}

std::vector<Value> Collected::items(const Spec& set, int32_t newOne) const
{
    std::vector<Value> items;
    for (int32_t id : set.collection) {
        if (const auto spec = _specs->getSpec<CollectibleSpec>(id))
            items.push_back(Value::map({{"name", util::i18n::Translation::get("Collectibles", spec->generateKey("name"))},
                {"image", picture(spec->image)}, {"isFound", _player->inventory.has<CollectibleSpec>(id)},
                {"isNew", id == newOne}}));
    }
    return items;
}

int Collected::numFound(const Spec& set) const
{
    return int(std::ranges::count_if(set.collection, [&](int32_t id) { return _player->inventory.has<CollectibleSpec>(id); }));
}

std::string Collected::progress(const Spec& set) const
{
    return std::to_string(numFound(set)) + " / " + std::to_string(set.collection.size());
}

double Collected::reward(const Spec& set) const
{
    double chips = 0;
    if (const auto rewards = _specs->getSpec<RewardSetSpec>(set.initalRewardSpecId)) {
        for (const auto& grant : rewards->rewards)
            chips += grant ? double(grant->amount) : 0;
    }
    return chips;
}

}

#include "collections/CollectionsModel.h"
#include "core/ProcessManager.h"
#include "machines/SlotMachineSpec.h"
#include "records/IGameSpecs.h"
#include "server/StartupData.h"

namespace model {

using dataModel::spec::SlotMachineSpec;

CollectionsModel::Specs CollectionsModel::getCompleteCollectionSpecsStartUpData(
    bool filterHighLimit, double curTime, bool includeBingo) const
{
    Machines machines;
    if (const auto* startup = _specs->startupData())
        machines = startup->slotSpecs.as<SlotMachineSpec>();
    std::erase_if(machines, [](const auto& each) { return !each || each->tournament; });
    auto sets = released(machines, filterHighLimit, curTime);
    std::erase_if(sets, [&](const auto& set) { return set->isBingo && !includeBingo; });
    return sets;
}

CollectionsModel::Specs CollectionsModel::getCompleteCollectionSpecs(bool filterHighLimit, double curTime) const
{
    return released(_specs->getSpecs<SlotMachineSpec>(), filterHighLimit, curTime);
}

CollectionsModel::Specs CollectionsModel::released(const Machines& machines, bool filterHighLimit, double curTime) const
{
    constexpr double soon = 99'999'999; // milliseconds
    const double at = curTime == -1 ? _time->serverNow().milliseconds + soon : curTime;
    std::vector<std::pair<int32_t, Ref<const Spec>>> found;
    for (const auto& set : _specs->getSpecs<Spec>()) {
        const auto machine = std::ranges::find(machines, set->id, [](const auto& each) { return each->collectionSpecId; });
        const SlotMachineSpec* owner = machine == machines.end() ? nullptr : machine->get();
        const bool isReleased = !owner || !owner->releaseDate.isSet() || at >= owner->releaseDate.milliseconds;
        if (isReleased && (!filterHighLimit || set->highlimit))
            found.emplace_back(set->sortOrder || !owner ? set->sortOrder : owner->minLevel(), set);
    }
    std::ranges::stable_sort(found, {}, [](const auto& each) { return each.first; });
    Specs sets;
    for (const auto& [order, set] : found)
        sets.push_back(set);
    return sets;
}

Ref<const CollectionsModel::Spec> CollectionsModel::getCompleteCollectionSpec(int32_t specId) const
{
    return _specs->getSpec<Spec>(specId);
}

CollectionsModel::Pieces CollectionsModel::getCollectiblesForCollectionSet(int32_t collectionId) const
{
    Pieces pieces;
    const auto set = getCompleteCollectionSpec(collectionId);
    if (!set)
        return pieces;
    for (int32_t id : set->collection) {
        if (const auto piece = getCollectibleSpec(id))
            pieces.push_back(piece);
    }
    const bool isForSale = std::ranges::all_of(pieces, [](const auto& piece) { return piece->canBePurchased(); });
    std::ranges::stable_sort(pieces, {}, [isForSale](const auto& piece) {
        const double price = piece->price() > 0 ? piece->price() : std::numeric_limits<double>::infinity();
        return isForSale ? std::tuple(piece->preferredCurrency != "CHIPS", price, piece->id) : std::tuple(false, 0., piece->id);
    });
    return pieces;
}

CollectionsModel::Pieces CollectionsModel::getCollectibleSpecs() const
{
    Pieces pieces = _specs->getSpecs<Piece>();
    std::ranges::stable_sort(pieces, {}, [](const auto& piece) { return piece->id; });
    return pieces;
}

Ref<const CollectionsModel::Piece> CollectionsModel::getCollectibleSpec(int32_t specId) const
{
    return _specs->getSpec<Piece>(specId);
}

}

#pragma once
#include "records/CollectionSpecs.h"
#include "wiring/Inject.h"

namespace dataModel::spec {
struct SlotMachineSpec;
}
namespace processes {
class ProcessManager;
}

namespace model {

class IGameSpecs;

// The collections that players can complete, and their pieces.
class CollectionsModel : public Object {
public:
    using Spec = dataModel::spec::CompleteCollectionSpec;
    using Piece = dataModel::spec::CollectibleSpec;
    using Specs = std::vector<Ref<const Spec>>;
    using Pieces = std::vector<Ref<const Piece>>;

    // In display order, without the collections of machines that aren't released yet. `curTime` is in epoch milliseconds; without
    // it, what comes within a day counts as released.
    Specs getCompleteCollectionSpecsStartUpData(
        bool filterHighLimit = false, double curTime = -1, bool includeBingo = false) const;
    // The same for all machines that have a spec, also those that this player can't find, and with bingo.
    Specs getCompleteCollectionSpecs(bool filterHighLimit = false, double curTime = -1) const;
    Ref<const Spec> getCompleteCollectionSpec(int32_t specId) const;

    Pieces getCollectiblesForCollectionSet(int32_t collectionId) const; // by price; by id if some aren't for sale
    Pieces getCollectibleSpecs() const; // by id
    Ref<const Piece> getCollectibleSpec(int32_t specId) const;

protected:
    Inject<IGameSpecs> _specs;

private:
    using Machines = std::vector<Ref<const dataModel::spec::SlotMachineSpec>>;
    Specs released(const Machines&, bool filterHighLimit, double curTime) const;

    Inject<processes::ProcessManager> _time;
};

}

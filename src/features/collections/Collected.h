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
class PlayerModel;
}

namespace model {

// The player's progress with the collections, prepared for layouts.
class Collected : public Object {
public:
    using Spec = dataModel::spec::CompleteCollectionSpec;
    using Piece = dataModel::spec::CollectibleSpec;

    // In display order, without the collections of machines that aren't released yet.
    std::vector<Ref<const Spec>> all(bool onlyHighLimit = false, bool withBingo = false) const;
    // The same for all machines that have a spec, also those that this player can't find, and with bingo. `at` is in epoch
    // milliseconds; without it, what comes within a day counts as released.
    std::vector<Ref<const Spec>> getCompleteCollectionSpecs(bool onlyHighLimit = false, double at = -1) const;
    std::vector<Ref<const Piece>> pieces(const Spec&) const; // by price; by id if some aren't for sale
    std::vector<Value> items(const Spec&, int32_t newOne = 0) const; // one for each: {name, image, isFound, isNew}

    bool has(const Piece&) const;
    int numFound(const Spec&) const;
    bool isFull(const Spec&) const;
    int numCompleted(const Spec&) const; // how often, also before a restart
    std::string progress(const Spec&) const; // "3 / 12"

    struct Grant {
        const char* picture; // a texture
        double amount;
    };
    std::vector<Grant> grants(int32_t rewardSetSpecId) const;

private:
    using Machines = std::vector<Ref<const dataModel::spec::SlotMachineSpec>>;
    std::vector<Ref<const Spec>> released(const Machines&, double at) const;

    Inject<IGameSpecs> _specs;
    Inject<PlayerModel> _player;
    Inject<processes::ProcessManager> _time;
};

}

#pragma once
#include "records/CollectionSpecs.h"
#include "wiring/Inject.h"

namespace model {
class IGameSpecs;
class PlayerModel;
}

namespace model {

// How far the player has come with the collections of the machines, for the layouts that show them.
class Collected : public Object {
public:
    using Spec = dataModel::spec::CompleteCollectionSpec;
    std::vector<Ref<const Spec>> all() const; // of the machines that there are, in their order
    // One for each collectible: {name, image, isFound, isNew}
    std::vector<Value> items(const Spec&, int32_t newOne = 0) const;
    int numFound(const Spec&) const;
    std::string progress(const Spec&) const; // "3 / 12"
    double reward(const Spec&) const; // chips, for the first time
    static std::string picture(const std::string& file) { return "images2/Collections/" + file; }

private:
    Inject<IGameSpecs> _specs;
    Inject<PlayerModel> _player;
};

}

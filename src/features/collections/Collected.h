#pragma once
#include "collections/CollectionsModel.h"

namespace model {

class PlayerModel;

// The player's progress with the collections, prepared for layouts.
class Collected : public CollectionsModel {
public:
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
    Inject<PlayerModel> _player;
};

}

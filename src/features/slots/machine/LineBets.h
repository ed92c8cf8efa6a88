#pragma once
#include "wiring/Inject.h"
#include <cstdint>
#include <vector>

namespace dataModel::spec {
struct SlotMachineSpec;
}
namespace model {
class ZAZSlotsPlayerModel;
}

namespace mediator {

// What the player puts on each line: one of the bets that his machine takes from him, which depend on his level.
class LineBets {
public:
    explicit LineBets(const dataModel::spec::SlotMachineSpec& machine)
        : _machine(machine)
    {
    }
    const std::vector<int32_t>& all() const; // never empty, the highest last
    int32_t value() const { return all()[index()]; }
    size_t index() const; // also after the list has become shorter
    bool isHighest() const { return index() + 1 == all().size(); }

    void choose(size_t index);
    void chooseDefault(); // the player's own one, else the next higher
    void lower() { choose(index() - (index() > 0)); }
    void raise() { choose(index() + 1); }
    void chooseNext() { choose(isHighest() ? 0 : index() + 1); } // from the last to the first
    void chooseHighest() { choose(all().size() - 1); }
    bool takeLevel(int level); // false: it brings no other bets

private:
    const dataModel::spec::SlotMachineSpec& _machine;
    size_t _index = 0;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

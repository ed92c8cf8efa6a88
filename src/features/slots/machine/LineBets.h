#pragma once
#include "wiring/Inject.h"
#include <cstdint>
#include <vector>

namespace model {
class ZAZSlotsPlayerModel;
}
namespace view {
class SlotMachineView;
}

namespace mediator {

// What the player puts on each of his lines: one of the bets that the machine takes from him, which depend on his level.
class LineBets {
public:
    explicit LineBets(view::SlotMachineView& machine)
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
    void takeLevel(int level); // some bring other bets, which are shown

    int allLines() const; // none where nobody bets
    int lines() const { return _lines; }
    void setLines(int);
    std::vector<std::vector<int32_t>> paylines() const; // those that are played
    double least() const { return double(all().front()) * _lines; }

    void show() const; // on the machine's meters
    void tellChange() const; // the player has chosen another bet

private:
    view::SlotMachineView& _machine;
    size_t _index = 0;
    int _lines = 0, _level = 0;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

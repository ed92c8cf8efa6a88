#pragma once
#include "base/Scope.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"
#include <cstdint>
#include <vector>

namespace model {
class ZAZSlotsPlayerModel;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class SlotMachineView;
}

namespace mediator {

// The bet per line and the number of played lines. Which bets a machine allows depends on the player's level.
class LineBets {
public:
    explicit LineBets(view::SlotMachineView& machine)
        : _machine(machine)
    {
    }
    const std::vector<int32_t>& all() const; // the allowed bets, ascending; never empty
    int32_t value() const { return all()[index()]; }
    size_t index() const; // valid also after the list has become shorter
    bool isHighest() const { return index() + 1 == all().size(); }

    void choose(size_t index);
    void chooseDefault(); // the player's usual bet, or the next higher one
    void lower() { choose(index() - (index() > 0)); }
    void raise() { choose(index() + 1); }
    void chooseNext() { choose(isHighest() ? 0 : index() + 1); } // after the highest bet follows the lowest
    void chooseHighest() { choose(all().size() - 1); }
    bool takeLevel(int level); // if the new level allows other bets, they are used and shown; true: the bet is higher now

    int allLines() const; // 0 at machines without paylines
    int lines() const { return _lines; }
    void setLines(int);
    std::vector<std::vector<int32_t>> paylines() const; // the played lines
    double least() const { return double(all().front()) * _lines; }

    // For tournaments, where the player can't buy chips.
    void tellWhatIsLeft() const; // if the bet can't be paid: offers a lower one, unless everything is lost
    void lowerToBalance(); // first the bet, then the number of lines
    void playAllLines(); // when the next one begins, with new chips
    void killTooBigButton() const;

    void show() const; // updates the machine's meters
    void tellChange() const; // after a choice of the player: also tells the layout

private:
    double balance() const; // what the player can bet on a single line
    bool startTooBigButton() const; // false if the layout has no such button

    view::SlotMachineView& _machine;
    size_t _index = 0;
    int _lines = 0, _level = 0;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _tournamentEnded{"TournamentEndedSignal"};
    Scope _scope;
};

}

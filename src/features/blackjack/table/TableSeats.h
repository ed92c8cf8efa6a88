#pragma once
#include "blackjack/table/TablePart.h"
#include "ui/controls/ZAZImage.h"

namespace ui::controls {

// The picture of a drink beside a player.
class DrinkImage : public ZAZImage {
public:
    const Class* specClass = nullptr;
    int32_t specId = 0, instanceId = 0;
    static void describe(Describe<DrinkImage>&);
};

}

namespace model {
class AnnouncerModel;
class IDrinksModel;
}
namespace mediator {

// The players at the table: picture, chips, place in the tournament and drinks. Free seats can be taken between rounds.
class TableSeats : public TablePart {
public:
    explicit TableSeats(TableViewMediator&);
    void showPlace(int32_t seat, int32_t place); // 0: none
    void showPlaces(int32_t place); // of all seats
    void forgetPlace() { _previousPlace = 0; }

private:
    void setUp() override;
    void tableBuilt() override;

    void add(int32_t seat);
    void remove(int32_t seat);
    void showPlayer(const SeatData&);
    void showChips(int32_t seat, double chips);
    void showDrinks(const SeatData&);
    void placeDrink(ui::controls::DrinkImage&, int number) const;

    void stateChanged(const std::string& state);
    void offerSeats(bool);
    void changeSeat(int32_t seat);

    int32_t _previousPlace = 0;
    Inject<model::ConsoleModel> _console;
    Inject<signals::command::SitAtSeatCommandSignal> _sit;
    InjectOptional<model::AnnouncerModel> _announcer;
    InjectOptional<model::IDrinksModel> _drinks;
};

}

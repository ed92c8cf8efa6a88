#pragma once
#include "blackjack/table/TablePart.h"
#include "games/Chips.h"

namespace mediator {

using games::ChipsOf;
std::vector<ChipsOf> chipsFor(double amount); // from half a chip on

// What lies on the table for one purpose.
struct ChipStack : Object {
    double value = 0;
    std::vector<Ref<display::Image>> chips; // the lowest one first
};

// Bets, and what is won and lost with them. The chips of the hand at full size lie before the player, those of the others beside
// their small cards.
class TableChips : public TablePart {
public:
    explicit TableChips(TableViewMediator&);
    enum Slot { INITIAL_BET, DOUBLE_DOWN, BET_WIN, DOUBLE_WIN, MAX_STACKS }; // of a hand; the lower two are bets

    void clearSeat(int32_t seat);
    void drawSeat(int32_t seat); // as the model has it
    void split(int32_t seat, int32_t hand, int32_t newHand);
    void handChanged(int32_t seat); // another one is at full size
    bool has(int32_t seat, int32_t hand, Slot slot) const { return bool(_seats[size_t(seat)].hands[size_t(hand)][slot]); }

    // From the dealer and to him.
    void win(int32_t seat, int32_t hand, Slot, double amount, Callback<> landed);
    void loseAll(int32_t seat, int32_t hand);

private:
    using Stack = Ref<ChipStack>;
    struct Seat {
        std::array<std::array<Stack, MAX_STACKS>, MAX_HANDS> hands;
        Stack insurance, insurancePayout, tip;
    };

    void setUp() override;
    void betChanged(int32_t seat, int32_t hand);
    void doubled(int32_t seat, int32_t hand);
    void surrendered(int32_t seat);
    void insure(int32_t seat, double amount);
    void resolveInsurance(int32_t seat, double amount);
    void tipDealer(int32_t seat, double amount);

    Stack make(int32_t seat, double amount, display::Container*);
    void add(int32_t seat, int32_t hand, Slot, double amount);
    void remove(int32_t seat, Stack&);
    void removeBets(int32_t seat);
    void lose(int32_t seat, int32_t hand, Stack&);
    void fly(const Stack&, display::Container&, Point end, double step, Callback<> landed);
    void send(int32_t seat, display::Container&, Stack&);

    display::Container* container(int32_t seat, int32_t hand) const;
    Point placeOf(int32_t seat, int32_t hand, Slot) const;
    double scaleOf(int32_t seat, int32_t hand) const;
    double stepOf(int32_t seat, int32_t hand) const;
    static void pile(const ChipStack&, Point bottom, double step, double scale);
    void arrange(int32_t seat);
    Point dealerIn(const display::Container&) const;

    void touched(const display::TouchEvent&, int32_t seat, const ChipStack&);
    const dataModel::settings::ChipSettingsData& places() const;

    std::array<Seat, MAX_SEATS> _seats;
};

}

#pragma once
#include "blackjack/table/TablePart.h"
#include "games/Chips.h"

namespace mediator {

using games::ChipsOf;
struct ChipsUtil {
    static constexpr double denominations[]
        = {0.5, 1, 5, 25, 100, 500, 1000, 5000, 25000, 100000, 500000, 1000000, 5000000, 10000000, 25000000, 100000000};
    static std::vector<ChipsOf> buildStack(double amount) { return games::chipsFor(amount, denominations); }
};

// A stack of chips, for example one bet.
struct ChipStack : Object {
    double value = 0;
    std::vector<Ref<display::Image>> chips; // bottom chip first
};

// Bets and winnings. The chips of a hand at full size are in front of the player, those of small hands beside their cards.
class TableChips : public TablePart {
public:
    explicit TableChips(TableViewMediator&);
    enum Slot { INITIAL_BET, DOUBLE_DOWN, BET_WIN, DOUBLE_WIN, MAX_STACKS }; // the stacks of a hand; the first two are bets

    void clearSeat(int32_t seat);
    void drawSeat(int32_t seat); // as in the model
    void split(int32_t seat, int32_t hand, int32_t newHand);
    void handChanged(int32_t seat); // when another hand gets full size
    bool has(int32_t seat, int32_t hand, Slot slot) const { return bool(_seats[size_t(seat)].hands[size_t(hand)][slot]); }

    // Chips from the dealer and to the dealer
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

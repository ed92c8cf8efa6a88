#pragma once
#include "blackjack/table/TablePart.h"

namespace mediator {

// Where a card lies in its hand.
struct CardPlace {
    double x = 0, y = 0, scale = 1, rotation = 0; // degrees
};
enum class HandKind { Dealers, Played, Resting };
CardPlace placeOfCard(const dataModel::settings::CardSettingsData&, HandKind, int card, int count);
std::string totalsText(const std::vector<int32_t>& values); // "7 / 17"; empty when there is nothing to show

// The cards on the felt, and what they count. Each seat has one hand at full size; those that were split off lie small beside it.
class TableCards : public TablePart {
public:
    explicit TableCards(TableViewMediator&);
    static constexpr const char* FACE_DOWN_CARD_ID = "xx";

    bool isCurrentHand(int32_t seat, int32_t hand) const { return isDrawn(seat) && _seats[size_t(seat)].current == hand; }
    int miniSlot(int32_t seat, int32_t hand) const; // of a hand that lies beside the current one
    display::Container* miniCards(int32_t seat, int32_t hand) const;

    void clearSeat(int32_t seat); // at once
    void drawSeat(int32_t seat); // as the model has it
    void discard(int32_t seat, Callback<> done);
    void revealAll(int32_t seat, int32_t hand, bool isInstant);
    void messUp(int32_t seat, int32_t hand); // it is lost
    void placeCards(int32_t seat, bool isAnimated = false, bool skipLast = false);
    void showActiveHand();

private:
    enum Deck { Normal, Mini };
    struct Seat {
        std::array<std::vector<std::string>, MAX_HANDS> hands; // as they are shown
        int current = 0; // at full size
        Call showingTotal;
    };
    struct Look { // of a card before it moves
        double x, y, scaleX, scaleY, rotation;
        Color color;
    };

    void setUp() override;
    void deal(int32_t seat, int32_t hand, const std::string& card, const Shown&);
    void replace(int32_t seat, int32_t hand, int32_t place, const std::string& card, const Shown&, bool isInstant);
    void split(int32_t seat, int32_t hand, int32_t newHand);
    void checkCard(const Shown&);
    void releaseHand(bool isLost);

    Ref<display::Image> add(int32_t seat, int32_t hand, const std::string& card);
    Ref<display::Texture> textureOf(const std::string& card, Deck) const;
    display::Container* cardsOf(int32_t seat) const { return getFromGroup<display::Container>("cards", seat); }
    display::Container* containerOf(int32_t seat, int32_t hand) const;
    bool isHidden(int32_t seat) const; // from the player, until the hand is over
    void redraw(int32_t seat);
    void place(int32_t seat, display::DisplayObject& card, int number) const;
    void placeMiniCards(int32_t seat);
    void clearMiniCards(int32_t seat);
    static Look look(const display::Image&);

    void animate(const std::string& animation, Value settings, Callback<> done = {});
    void animateDeal(int32_t seat, display::Image&, const std::string& card, const Shown&);
    void animateMove(display::Image&, const Look& before, const std::string& animation, double seconds);

    void valuesChanged(int32_t seat, int32_t hand);
    void showTotal(int32_t seat, const std::vector<int32_t>& values);
    void hideTotal(int32_t seat);
    void placeTotal(int32_t seat) const;
    void showMiniTotal(int32_t seat, int slot, const std::vector<int32_t>& values);

    const dataModel::settings::CardSettingsData& places() const;
    const dataModel::settings::CardAnimationSettings& moves() const;

    std::array<Seat, MAX_SEATS> _seats;
    int32_t _activeSeat = 0; // whose hand is played; 0: nobody's
    Inject<model::ConsoleModel> _console;
};

}

#pragma once
#include "blackjack/table/TablePart.h"

namespace util {
class ErrorManager;
}

namespace mediator {

// The position of a card within its hand.
struct CardPlace {
    double x = 0, y = 0, scale = 1, rotation = 0; // degrees
};
std::string totalsText(const std::vector<int32_t>& values); // "7 / 17"; empty: show nothing

// The cards on the table, and the totals beside them. Each seat has one hand at full size; hands that were split off are small
// and lie beside it.
class TableCards : public TablePart {
public:
    explicit TableCards(TableViewMediator&);
    static constexpr const char* FACE_DOWN_CARD_ID = "xx";

    bool isCurrentHand(int32_t seat, int32_t hand) const { return isDrawn(seat) && _seats[size_t(seat)].current == hand; }
    int miniSlot(int32_t seat, int32_t hand) const; // for a small hand
    display::Container* miniCards(int32_t seat, int32_t hand) const;

    void clearSeat(int32_t seat); // without animation
    void drawSeat(int32_t seat); // as in the model
    void discard(int32_t seat, Callback<> done);
    void revealAll(int32_t seat, int32_t hand, bool isInstant);
    void messUp(int32_t seat, int32_t hand); // for a lost hand
    void placeCards(int32_t seat, bool isAnimated = false, bool skipLast = false);
    void showActiveHand();

private:
    enum Deck { Normal, Mini };
    struct Seat {
        std::array<std::vector<std::string>, MAX_HANDS> hands; // as shown, so some cards are face down
        int current = 0; // the hand at full size
        Call showingTotal;
    };
    struct Look { // a card's appearance before it moves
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
    bool isBesideSmallHands(int32_t seat) const;
    bool isHidden(int32_t seat) const; // whether the cards are face down until the hand is over
    void redraw(int32_t seat);
    CardPlace placeOf(int32_t seat, int number) const;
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
    int32_t _activeSeat = 0; // the seat whose turn it is; 0: none
    Inject<model::ConsoleModel> _console;
    Inject<util::ErrorManager> _errors;
};

}

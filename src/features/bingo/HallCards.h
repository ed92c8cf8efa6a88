#pragma once
#include "bingo/HallPart.h"

namespace display {
class TouchEvent;
}
namespace ui::controls {
class AnimatedDisplayObjectContainer;
}

namespace mediator {

// The player's cards on the table. He marks numbers, before their call too; what the server says of them counts.
class HallCards : public HallPart {
public:
    using HallPart::HallPart;
    using Card = model::BingoRoomModel::Card;

    void build(); // the places for the cards that were bought
    void fill(); // with their numbers
    void clear();
    bool isBuilt() const { return bool(_display); }

    void ballCalled();
    void refresh(); // from the server's state
    void showOverlays();
    void markCalled(); // on all cards
    bool isAnythingMissing() const; // of the called numbers
    void enableClaims();
    void upsellBought();

    double offeredShare() const; // of a line, on the card that is on offer
    void daubAccepted(); // quick ones sound higher and higher

protected:
    void postConstruct() override;

private:
    struct Square {
        ui::controls::AnimatedDisplayObjectContainer* box = nullptr;
        ui::controls::LocLabel* number = nullptr;
        display::DisplayObject *daub = nullptr, *freeDaub = nullptr, *touchQuad = nullptr;
        void play(const std::string& animation) const;
        display::DisplayObject* part(const std::string& name) const;
    };
    struct Place;
    static void offerClaim(const Place&, bool isOpen);
    struct Place {
        display::Container *group = nullptr, *container = nullptr;
        std::vector<Square> squares;
        display::DisplayObject* find(const char* name) const;
        ui::controls::ZAZButton* button(const char* name) const;
    };

    Place* placeOf(const Card&);
    Square* squareOf(const Card&, int square);
    const Card* offered() const; // none: all cards are his
    void tapped(size_t card, int square);
    void mark(const Card&, int square); // called and marked
    void placeSpecials(const Card&, bool isRefresh);
    void claim(int32_t cardNumber);
    void daubRefused(int32_t cardNumber, int32_t number);
    void unmark(Square&);
    void catchUpRefused(); // what it marked

    Ref<display::DisplayObject> _display;
    std::vector<Place> _places;
    std::vector<int> _offeredMarks; // squares
    int _arpeggio = 0;
    Call _arpeggioEnd;
};

}

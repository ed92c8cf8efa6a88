#pragma once
#include "bingo/HallPart.h"

namespace display {
class TouchEvent;
}
namespace ui::controls {
class AnimatedDisplayObjectContainer;
}

namespace mediator {

// The player's cards on the table. Numbers can be marked before they are called; a card wins only with marks that the server
// has accepted.
class HallCards : public HallPart {
public:
    using HallPart::HallPart;
    using Card = model::BingoRoomModel::Card;

    void build(); // creates the controls for the bought cards
    void fill(); // shows the numbers on them
    void clear();
    bool isBuilt() const { return bool(_display); }

    void ballCalled();
    void refresh(); // shows the server's state
    void showOverlays();
    // Marks all called numbers on all cards; on new ones only those that the server has marked, because the others bring
    // something.
    void markCalled(bool isNew = false);
    bool isAnythingMissing(); // a live card lacks the mark of a called number
    void enableClaims();
    void upsellBought();

    double offeredShare() const; // marked fraction of the best pattern on the offered card
    void daubAccepted(); // the daub sound rises with each mark that follows within a few seconds

protected:
    void postConstruct() override;

private:
    struct Square {
        ui::controls::AnimatedDisplayObjectContainer* box = nullptr;
        kit::Label* number = nullptr;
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

    bool addPlace(display::Container& group); // for the next card; false if the layout lacks one of its controls
    void sell(const Place&); // covers the card until the player buys it
    Place* placeOf(const Card&);
    Square* squareOf(const Card&, int square);
    const Card* offered() const; // the card for sale beside the player's own; null if there is none
    void tapped(size_t card, int square);
    void mark(const Card&, int square); // shows the square as called and marked
    void placeSpecials(const Card&, bool isRefresh);
    void claim(int32_t cardNumber);
    void daubRefused(int32_t cardNumber, int32_t number);
    void unmark(Square&);
    void catchUpRefused(); // removes the marks that markCalled() has set

    Ref<display::DisplayObject> _display;
    std::vector<Place> _places;
    std::vector<int> _offeredMarks; // called squares of the offered card
    int _arpeggio = 0;
    Call _arpeggioEnd;
};

}

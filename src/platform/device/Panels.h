#pragma once
#include "base/Bytes.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <string>
#include <vector>

namespace device {

// A card of plain text for the player, as a phone's own dialogs are.
struct Panel {
    std::string title, text = {};
    Bytes picture = {}; // a file
    std::vector<std::string> choices = {}; // a list of which one is taken
    std::vector<std::string> buttons = {}; // Enter presses the first, Escape the last; without any the card goes when it is over
    double lasts = 0; // seconds in which a bar fills; only then the buttons can be pressed, but Escape closes the card

    // Windows of another app.
    std::string app = {}; // its name, on a coloured head
    std::string quote = {}; // what is to be sent
    std::vector<std::string> people = {}; // to whom
    bool choosesPeople = false; // the choices have faces too
};

// Shows one card at a time, the others wait. What they look like is up to whoever draws them.
class Panels : public Scoped {
public:
    enum { Closed = -1 }; // the button when none was pressed

    Panels();

    // Answers once with the button and the choice. When nobody waits for the answer any more the card goes by itself.
    void show(Panel, Callback<int, int> pressed);

    const Panel* shown() const { return _cards.empty() ? nullptr : &_cards.front().panel; }
    double progress() const; // of the bar, 0 to 1
    Signal<> changed; // another card is shown, or none
    void press(int button, int choice = 0);
    void pressEscape(int choice = 0);

private:
    struct Card {
        int number;
        Panel panel;
        Callback<int, int> pressed;
        double shownAt;
    };
    void close(int card, int button, int choice);
    void beginFrame();

    std::deque<Card> _cards;
    int _lastNumber = 0;
};

}

#pragma once
#include "base/Bytes.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <string>
#include <vector>

namespace device {

// A dialog with plain text, like the system dialogs of a phone.
struct Panel {
    std::string title, text = {};
    Bytes picture = {}; // content of a picture file
    std::vector<std::string> choices = {}; // a list from which the player chooses one
    std::vector<std::string> buttons = {}; // Enter presses the first, Escape the last; without any the panel closes after `lasts`
    double lasts = 0; // seconds in which a progress bar fills; the buttons work only afterwards, but Escape closes the panel

    // For panels that look like windows of another app.
    std::string app = {}; // the app's name, shown in a coloured header
    std::string quote = {}; // the text that is to be sent
    std::vector<std::string> people = {}; // the receivers
    bool choosesPeople = false; // the choices are people and shown with faces
};

// Shows one panel at a time, the others wait. DrawnPanels draws them.
class Panels : public Scoped {
public:
    enum { Closed = -1 }; // the button if the panel was closed without one

    Panels();

    // Calls `pressed` once, with the numbers of button and choice. If the callback's scope ends, the panel closes by itself.
    void show(Panel, Callback<int, int> pressed);

    const Panel* shown() const { return _cards.empty() ? nullptr : &_cards.front().panel; }
    double progress() const; // of the bar, 0 to 1
    Signal<> changed; // another panel is shown, or none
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

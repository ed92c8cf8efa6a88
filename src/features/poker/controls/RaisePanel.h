#pragma once
#include "poker/controls/PokerBets.h"
#include "poker/controls/TablePanel.h"

namespace kit {
class ChangeEvent;
}

namespace mediator {

class HudCurtain;

// The panel to choose the amount of a raise: a slider, preset buttons and a text field.
class RaisePanel : public Scoped, public view::ControlGetters<RaisePanel> {
public:
    explicit RaisePanel(view::TablePanel& view)
        : _view(view)
    {
    }
    viewLayout::ViewLayout& layout() const { return _view.layout(); }
    void setUp();
    void open(const util::PokerBets::Round&, double pot);
    void close();
    bool isOpen() const { return _isOpen; }
    bool hasJustOpened() const;
    double amount() const { return _amount; }
    const char* movement() const; // animation for a raise of this amount

    Signal<double> proposed; // the amount has changed
    Signal<> confirmed; // Enter was pressed, or the same preset button twice

private:
    using Range = util::PokerBets::Range;
    void show(bool isShown);
    void placeMarks(double pot);
    double placeOf(double amount) const;
    void showButtons();
    void press(int32_t preset);
    void slide(const kit::ChangeEvent&);
    void type(const kit::ChangeEvent&);
    void enter();
    void take(double amount, bool isTyped = false);
    void showInField();
    void setWriting(bool);

    view::TablePanel& _view;
    util::PokerBets::Round _round;
    Range _range{0, 0};
    double _start = 0, _end = 0; // where the smallest and the largest raise stand along the slider
    double _amount = 0;
    double _openedAt = 0; // seconds
    double _lastKnock = -HUGE_VAL; // the time of the last sound
    int32_t _lastPreset = -1; // the button that set the current amount; -1: none
    bool _isOpen = false;
    Inject<HudCurtain> _hud;
};

}

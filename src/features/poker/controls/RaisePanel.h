#pragma once
#include "poker/controls/PokerBets.h"
#include "view/BaseView.h"

namespace kit {
class ChangeEvent;
}
namespace model {
class ZAZSlotsPlayerModel;
}

namespace mediator {

class HudCurtain;

// Where the player says how much he raises: by a slider, a few usual amounts, or digits.
class RaisePanel : public Scoped, public view::ControlGetters<RaisePanel> {
public:
    explicit RaisePanel(view::BaseView& view)
        : _view(view)
    {
    }
    viewLayout::ViewLayout& layout() const { return _view.layout(); }
    void setUp();
    void open(const util::PokerBets::Round&, double pot);
    void close();
    bool isOpen() const { return _isOpen; }
    double amount() const { return _amount; } // as all parts of the panel show it
    const char* movement() const; // that goes with such a raise

    Signal<double> proposed; // another amount
    Signal<> confirmed; // by Enter, or by the same button twice

private:
    using Range = util::PokerBets::Range;
    void placeMarks(double pot);
    double heightOf(double amount) const;
    void showButtons();
    void press(int32_t preset);
    void slide(const kit::ChangeEvent&);
    void type(const kit::ChangeEvent&);
    void take(double amount, bool isTyped = false);
    void showInField();
    void setWriting(bool);

    view::BaseView& _view;
    util::PokerBets::Round _round;
    Range _range{0, 0};
    double _top = 0, _bottom = 0; // where the largest and the smallest raise lie
    double _amount = 0;
    int32_t _lastPreset = -1; // since the panel has opened
    bool _isOpen = false;
    Inject<HudCurtain> _hud;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

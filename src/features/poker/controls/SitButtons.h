#pragma once
#include "poker/controls/TablePanel.h"
#include <array>

namespace mediator {

// A button over each free seat, while the player has none.
class SitButtons : public Scoped {
public:
    explicit SitButtons(view::TablePanel& view)
        : _view(view)
    {
    }
    void update();

private:
    void place();
    bool isFree(int seat) const;
    FrameClock& clock() override { return _view.clock(); }

    view::TablePanel& _view;
    std::array<Ref<display::DisplayObject>, view::PokerTableView::MAX_SEATS + 1> _buttons; // by seat
    Call _placing, _placed;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

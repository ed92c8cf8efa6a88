#pragma once
#include "poker/controls/TablePanel.h"

namespace kit {
class Button;
class ToggleGroup;
}

namespace mediator {

// The buttons for an action chosen before the player's turn. At most one of the five is selected.
class PreActionButtons : public Scoped {
public:
    explicit PreActionButtons(view::TablePanel& view)
        : _view(view)
    {
    }
    void setUp();
    void show(bool isShown);

private:
    kit::Button* buttonFor(uint32_t action) const;
    void update(int enabled, int selected); // bits of PokerEnums::ACT_; -1: unchanged
    void showPrice();

    view::TablePanel& _view;
    Ref<kit::ToggleGroup> _group;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

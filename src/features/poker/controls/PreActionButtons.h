#pragma once
#include "poker/controls/TablePanel.h"

namespace kit {
class Button;
class ToggleGroup;
}

namespace mediator {

// What the player can choose before his turn: one of five buttons, or none.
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
    void update(int enabled, int selected); // bits of PokerEnums::ACT_; -1: as they are
    void showPrice();

    view::TablePanel& _view;
    Ref<kit::ToggleGroup> _group;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

#pragma once
#include "poker/PokerTableModel.h"
#include "poker/table/PokerTableView.h"
#include "view/BaseViewMediator.h"

namespace view {

// One of the player's panels on the table. The table outlives its panels.
class TablePanel : public BaseView {
public:
    PokerTableView& table;

protected:
    TablePanel(const char* layout, PokerTableView& table)
        : BaseView(layout)
        , table(table)
    {
        _showActivity = false;
    }
};

}

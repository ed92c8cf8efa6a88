#pragma once
#include "poker/PokerTableModel.h"
#include "poker/table/PokerTableView.h"
#include "view/BaseViewMediator.h"

namespace view {

// One of the player's own panels. It lies on the table, which lives longer.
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

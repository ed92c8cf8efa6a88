#include "blackjack/table/TablePart.h"
#include "blackjack/TableViewMediator.h"

namespace mediator {

viewLayout::ViewLayout& TablePart::layout() const
{
    return _table.layout();
}

view::TableView& TablePart::view() const
{
    return _table.view();
}

processes::MiniProcessManager& TablePart::motions() const
{
    return _table.motions();
}

FrameClock& TablePart::clock()
{
    return _table.motions().clock();
}

void TablePart::show(std::string_view group, int32_t seat, bool isShown) const
{
    setShown(getControlFromGroup(group, seat, true), isShown);
}

}

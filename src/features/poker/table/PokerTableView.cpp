#include "poker/table/PokerTableView.h"

namespace view {

PokerTableView::PokerTableView(const dataModel::spec::PokerTableSpec& spec, bool highVisDeck)
    : BaseView(spec.layout.empty() ? "poker/themes/ottersRest.json" : spec.layout)
    , _spec(&spec)
{
    _viewContext.set("highVisDeck", highVisDeck);
}

}

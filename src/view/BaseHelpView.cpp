#include "view/BaseHelpView.h"

namespace view {

HelpPage::HelpPage(const Value& entry)
    : message(entry["message"].textOr(""))
    , controlId(entry["controlId"].textOr(""))
    , showInvisible(entry["showInvisible"].flagOr(true))
    , controlClick(entry["controlClick"].flagOr(false))
{
}

BaseHelpView::BaseHelpView(std::string viewLayoutUrl, std::vector<HelpPage> pages, viewLayout::ViewLayout& callerLayout)
    : BaseView(std::move(viewLayoutUrl))
    , _data(std::move(pages))
    , _callerLayout(&callerLayout)
{
}

}

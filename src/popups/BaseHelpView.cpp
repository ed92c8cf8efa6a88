#include "popups/BaseHelpView.h"

namespace view {

HelpPage::HelpPage(const Value& entry)
    : message(entry["message"].textOr(""))
    , controlId(entry["controlId"].textOr(""))
    , showInvisible(entry["showInvisible"].flagOr(true))
    , controlClick(entry["controlClick"].flagOr(false))
{
}

HelpOverlay::HelpOverlay(std::string viewLayoutUrl, viewLayout::ViewLayout& callerLayout)
    : BaseView(std::move(viewLayoutUrl))
    , _callerLayout(&callerLayout)
{
}

BaseHelpView::BaseHelpView(std::string viewLayoutUrl, std::vector<HelpPage> pages, viewLayout::ViewLayout& callerLayout)
    : HelpOverlay(std::move(viewLayoutUrl), callerLayout)
    , _data(std::move(pages))
{
}

}

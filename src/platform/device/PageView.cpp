#include "device/PageView.h"
#include "device/Script.h"

namespace device {

void PageView::postConstruct()
{
    _pages->views.push_back(this);
}

void PageView::disposing()
{
    if (std::erase(_pages->views, this))
        _pages->changed.dispatch();
    Scoped::disposing();
}

void PageView::setArea(const Rect& area)
{
    _area = area;
    _pages->changed.dispatch();
}

void PageView::load(const std::string& address)
{
    _script->write("page.load", Value::map({{"address", address}}));
    _address = address;
    _pages->changed.dispatch();
}

}

#include "reels/BaseSymbol.h"
#include "display/Painter.h"
#include "reflect/Describe.h"

namespace util {

void BaseSymbol::show(const dataModel::spec::Symbol& symbol, Ref<display::DisplayObject> art)
{
    spec = &symbol;
    setName(symbol.name);
    setPivotX(art->width() / 2);
    setPivotY(art->height() / (2 * std::max(symbol.height, 1)));
    addChild(std::move(art));
}

void BaseSymbol::setFlying(bool isFlying)
{
    if (std::exchange(_isFlying, isFlying) != isFlying)
        changed();
}

void BaseSymbol::paint(display::Painter& painter)
{
    constexpr double apart = 12; // points
    constexpr double wake[] = {0.15, 0.3, 0.55}; // the farthest first
    if (!_isFlying)
        return Container::paint(painter);
    double above = apart * double(std::size(wake));
    for (const double alpha : wake) {
        above -= apart;
        display::Painter::Saved saved(painter);
        painter.place(display::Transform::moved(0, -above));
        painter.fade(alpha);
        Container::paint(painter);
    }
}

void BaseSymbol::describe(Describe<BaseSymbol>& c)
{
    using T = BaseSymbol;
    c.base<Container>();
    c.fields<&T::reelIndex, &T::symbolIndex, &T::rowIndex, &T::symbolSetIndex>();
}

}

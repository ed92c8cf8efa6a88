#include "reels/BaseSymbol.h"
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

void BaseSymbol::describe(Describe<BaseSymbol>& c)
{
    using T = BaseSymbol;
    c.base<Container>();
    c.fields<&T::reelIndex, &T::symbolIndex, &T::rowIndex, &T::symbolSetIndex>();
}

}

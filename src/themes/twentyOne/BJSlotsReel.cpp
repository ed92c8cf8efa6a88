#include "twentyOne/BJSlotsReel.h"
#include "reflect/Describe.h"

namespace util {

SymbolPool::MakeEmpty BJSlotsReel::symbolMaker() const
{
    return []() -> Ref<BaseSymbol> { return make<CardSymbol>(); };
}

void BJSlotsReel::describe(Describe<BJSlotsReel>& c)
{
    c.base<DrumReel>();
}

}

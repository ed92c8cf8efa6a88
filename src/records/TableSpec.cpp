#include "records/TableSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void TableSpec::setTheme(const std::string& name)
{
    _themeName = _theme = name;
    std::erase(_theme, ' ');
}

void TableSpec::describe(Describe<TableSpec>& c)
{
    using T = TableSpec;
    c.base<BaseSpec>();
    c.property<&T::theme, &T::setTheme>();
    c.readOnly<&T::themeName>();
    c.fields<&T::themeId, &T::minLevel, &T::speed, &T::numSeats, &T::highLimit, &T::tournament, &T::currency, &T::minBet,
        &T::maxBet, &T::numberOfDecks, &T::reshufflePercent>();
    c.fields<&T::dealerDeltHoleCard, &T::dealerHitsSoft, &T::dealerHitBelow, &T::maxHandValue, &T::doubleAfterSplit,
        &T::playerDoubleDown, &T::maxSplits, &T::allowSplitAces, &T::allowHitSplitAces, &T::blackjackPayout,
        &T::splitBlackjackPayout, &T::surrender>();
}

}

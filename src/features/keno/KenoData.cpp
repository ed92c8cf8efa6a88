#include "keno/KenoData.h"
#include "reflect/Describe.h"

namespace dataModel {

void spec::KenoSpec::describe(Describe<KenoSpec>& c)
{
    using T = KenoSpec;
    c.base<BaseSpec>();
    c.fields<&T::theme, &T::themeName, &T::themeType, &T::minLevel, &T::minPicks, &T::maxPicks, &T::matchFirstMultiplier,
        &T::matchLastMultiplier, &T::paytable, &T::validLineBetsByLevel>();
}

void KenoDrawResponse::describe(Describe<KenoDrawResponse>& c)
{
    using T = KenoDrawResponse;
    c.base<Response>();
    c.fields<&T::perPickWager, &T::totalWager, &T::prizeAmount, &T::multiplier, &T::newBalance, &T::xp, &T::endingXp,
        &T::drinkData, &T::newDrinks, &T::draws, &T::picks, &T::catches>();
}

}

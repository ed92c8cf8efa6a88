#include "machines/ThemeStates.h"
#include "reflect/Describe.h"

namespace model {

void ThemeStateModel::describe(Describe<ThemeStateModel>& c)
{
    c.fields<&ThemeStateModel::specId, &ThemeStateModel::lastUpdate>();
}

void SlotThemeStateModel::describe(Describe<SlotThemeStateModel>& c)
{
    using T = SlotThemeStateModel;
    c.base<ThemeStateModel>();
    c.fields<&T::progressiveJackpot, &T::pjCachedOneMinute, &T::pjCachedTwoMinute, &T::lastWinnerWinAmount,
        &T::lastWinnerPlayerIdentity, &T::lastWinnerWinTime>();
}

}

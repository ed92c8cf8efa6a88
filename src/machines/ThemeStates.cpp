#include "machines/ThemeStates.h"
#include "reflect/Describe.h"

namespace model {

void ThemeStateModel::describe(Describe<ThemeStateModel>& c)
{
    c.fields<&ThemeStateModel::specId, &ThemeStateModel::lastUpdate>();
}

void JackpotThemeStateModel::describe(Describe<JackpotThemeStateModel>& c)
{
    using T = JackpotThemeStateModel;
    c.base<ThemeStateModel>();
    c.fields<&T::progressiveJackpot, &T::pjCachedOneMinute, &T::pjCachedTwoMinute, &T::lastWinnerWinAmount,
        &T::lastWinnerPlayerIdentity, &T::lastWinnerWinTime>();
}

void SlotThemeStateModel::describe(Describe<SlotThemeStateModel>& c)
{
    c.base<JackpotThemeStateModel>();
}

void VideoPokerThemeStateModel::describe(Describe<VideoPokerThemeStateModel>& c)
{
    c.base<JackpotThemeStateModel>();
}

void PokerThemeStateModel::describe(Describe<PokerThemeStateModel>& c)
{
    c.base<ThemeStateModel>();
    c.field<&PokerThemeStateModel::avgWaitTime>();
}

}

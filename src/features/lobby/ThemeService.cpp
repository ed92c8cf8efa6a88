#include "lobby/ThemeService.h"
#include "server/ServiceHub.h"

namespace service {

void ThemeService::getAllSlotThemeStates()
{
    post("common/getslotthemestates", &ThemeService::slotsArrived);
}

void ThemeService::getSlotThemeState(int32_t specId)
{
    post("common/getslotthemestates", {{"specId", specId}}, &ThemeService::slotsArrived);
}

void ThemeService::getAllVideoPokerThemeStates()
{
    post(videoPokerPath, &ThemeService::videoPokerArrived);
}

void ThemeService::clearStates()
{
    _slots.reset();
    _videoPoker.reset();
}

void ThemeService::slotsArrived(const Value& answer)
{
    read(answer, _slots, slotThemeStatesUpdatedSignal);
}

void ThemeService::videoPokerArrived(const Value& answer)
{
    read(answer, _videoPoker, videoPokerThemeStatesUpdatedSignal);
}

template <class State> void ThemeService::read(const Value& answer, std::optional<States<State>>& states, BaseSignal& updated)
{
    if (!answer.has("themeStates"))
        return;
    if (!states)
        states.emplace();
    for (const Value& each : answer["themeStates"].items()) {
        if (const Ref<State> state = hub->serializer.fromObject<State>(each))
            (*states)[state->specId] = state;
    }
    updated.dispatch();
}

}

#pragma once
#include "machines/ThemeStates.h"
#include "server/BaseService.h"
#include <map>

namespace service {

// Loads the jackpots of all machines for the lobbies.
class ThemeService : public BaseService {
public:
    template <class State> using States = std::map<int32_t, Ref<const State>>; // by spec id

    static constexpr const char* videoPokerPath = "videopoker/getThemeStates";

    void getAllSlotThemeStates();
    void getSlotThemeState(int32_t specId);
    void getAllVideoPokerThemeStates();
    void clearStates();

    // None before the first answer.
    const States<model::SlotThemeStateModel>* slotThemeStateModels() const { return _slots ? &*_slots : nullptr; }
    const States<model::VideoPokerThemeStateModel>* videoPokerThemeStateModels() const
    {
        return _videoPoker ? &*_videoPoker : nullptr;
    }
    BaseSignal slotThemeStatesUpdatedSignal{"ThemeService_slotThemeStatesUpdated"},
        videoPokerThemeStatesUpdatedSignal{"ThemeService_videoPokerThemeStatesUpdated"};

protected:
    void onHttpStatus(int) override { } // no error message, because jackpots may be missing for a while

private:
    void slotsArrived(const Value& answer);
    void videoPokerArrived(const Value& answer);
    template <class State> void read(const Value& answer, std::optional<States<State>>&, BaseSignal& updated);

    std::optional<States<model::SlotThemeStateModel>> _slots;
    std::optional<States<model::VideoPokerThemeStateModel>> _videoPoker;
};

}

#pragma once
#include <cstdint>
#include <string_view>

namespace dataModel::event {

// Something that should not interrupt the player: it waits for a fitting moment, see model::DelayedEventsModel.
class IDelayedEvent {
public:
    virtual ~IDelayedEvent() = default;
    virtual std::string_view delayedEventName() const = 0; // signals of that name show it
    virtual uint32_t delayedEventTypeFlag() const = 0; // the moments at which it may be shown
};

// The moments.
inline constexpr uint32_t FLAG_ONPURCHASE = 1, FLAG_ONREELSSTOP = 2, FLAG_ONTOURNAMENTWIN = 4, FLAG_ONNONTOURNAMENTREELSSTOP = 8,
                          FLAG_ONENTERLOBBY = 16, FLAG_ONNONTOURNAMENTSETTLE = 32, FLAG_ONAWARD = 64, FLAG_VIDEO_POKER = 128,
                          FLAG_BLACKJACK = 256, FLAG_SWITCH_LOBBY = 512;

}

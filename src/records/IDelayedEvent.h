#pragma once
#include <cstdint>
#include <string_view>

namespace dataModel::event {

// A player event that is shown at a suitable moment instead of at once. See model::DelayedEventsModel.
class IDelayedEvent {
public:
    virtual ~IDelayedEvent() = default;
    virtual std::string_view delayedEventName() const = 0; // name of the signal whose listeners show the event
    virtual uint32_t delayedEventTypeFlag() const = 0; // bit set of the moments at which it can be shown
};

// The moments at which delayed events can be shown:
inline constexpr uint32_t FLAG_ONPURCHASE = 1, FLAG_ONREELSSTOP = 2, FLAG_ONTOURNAMENTWIN = 4, FLAG_ONNONTOURNAMENTREELSSTOP = 8,
                          FLAG_ONENTERLOBBY = 16, FLAG_ONNONTOURNAMENTSETTLE = 32, FLAG_ONAWARD = 64, FLAG_VIDEO_POKER = 128,
                          FLAG_BLACKJACK = 256, FLAG_SWITCH_LOBBY = 512;

}

#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "records/DateTimeWindow.h"

namespace dataModel::spec {

// A slot machine.
struct SlotMachineSpec : BaseSpec {
    int32_t minLevel = 0;
    Date releaseDate;
    int32_t mapTickets = 0; // torches that open the way to it on the map
    bool tournament = false; // only tournaments are played at it
    // When it is shown, and when it is played at. None: always; an empty list: never.
    std::optional<std::vector<DateTimeWindow>> whenVisible, whenEnabled;
    bool isVisible() const; // now
    bool isEnabled() const;
    bool lobbyVisible(std::string_view clientVersion) const;

    std::vector<std::vector<int32_t>> paylines; // each one's row on every reel
    Dictionary<int32_t, std::vector<int32_t>> validLineBetsByLevel; // from that level on, the highest last
    int32_t getMaxBet() const; // on a line, at any level
    static void describe(Describe<SlotMachineSpec>&);
};

}

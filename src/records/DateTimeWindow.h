#pragma once
#include "base/Object.h"
#include "base/Value.h"
#include <optional>
#include <vector>

namespace dataModel::spec {

// A repeating period of time in the player's time zone, written in specs as {time: "20:00", dow: "sat", duration: "2h"}.
class DateTimeWindow {
public:
    DateTimeWindow() = default;
    explicit DateTimeWindow(const Value& texts);

    // The period that belongs to a date: it may be running, over or still to come.
    struct Opening {
        Date start, end; // unset: no end
        bool contains(Date date) const
        {
            return start.milliseconds <= date.milliseconds && (!end.isSet() || date.milliseconds <= end.milliseconds);
        }
    };
    Opening openingAt(Date) const;
    bool withinRange(Date date) const { return openingAt(date).contains(date); }

private:
    int _hour = 0, _minute = 0;
    std::optional<int> _day, _month, _weekday; // day and month count from 1, weekdays from Sunday = 0
    std::optional<int> _year;
    std::optional<double> _duration; // milliseconds
};

// A period in which players of a lower level may enter a game.
struct LevelWindow : Record {
    int32_t level = 10;
    std::vector<DateTimeWindow> whenEnabled;
    bool isActive() const; // now
    static void describe(Describe<LevelWindow>&);
};

}

#pragma once
#include "base/Object.h"
#include "base/Value.h"
#include <optional>
#include <vector>

namespace dataModel::spec {

// A time that comes again and again by the player's clock, as specs write it: {time: "20:00", dow: "sat", duration: "2h"}.
class DateTimeWindow {
public:
    DateTimeWindow() = default;
    explicit DateTimeWindow(const Value& texts);

    // The opening that counts at a date: it may lie before or behind it.
    struct Opening {
        Date start, end; // unset: it never ends
        bool contains(Date date) const
        {
            return start.milliseconds <= date.milliseconds && (!end.isSet() || date.milliseconds <= end.milliseconds);
        }
    };
    Opening openingAt(Date) const;
    bool withinRange(Date date) const { return openingAt(date).contains(date); }

private:
    int _hour = 0, _minute = 0;
    std::optional<int> _day, _month, _weekday; // from 1, from 1, from Sunday 0
    std::optional<int> _year;
    std::optional<double> _duration; // milliseconds
};

// For a while players of a lower level may enter.
struct LevelWindow : Record {
    int32_t level = 10;
    std::vector<DateTimeWindow> whenEnabled;
    bool isActive() const; // now
    static void describe(Describe<LevelWindow>&);
};

}

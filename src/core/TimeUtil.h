#pragma once
#include "base/Value.h"

namespace util::TimeUtil {

// The player's clock, for code without a scope: records and plain functions.
Date now();
int zoneMinutes(Date); // local time minus UTC at that moment

// "25:01:01"; without includeHours "1:01", whole hours are left out.
std::string clockFormat(double milliseconds, bool includeHours = true);
// "5 minutes ago", "yesterday at 3:05 pm"; always in English.
std::string getRelativeDate(Date, Date reference, bool capitalize = false);
std::string getRelativeDateFromNow(Date, bool capitalize = false);

// 5 September 2012, local time: earlier than any date that the game stores.
Date longAgo();
int wholeDays(Date from, Date to); // negative if `to` is earlier

constexpr double dayToMsec(double days)
{
    return days * 86400000;
}

}

namespace util {

// A duration in whole milliseconds. Its parts have the sign of the whole: -90 seconds are -1 minute and -30 seconds.
class TimeSpan {
public:
    explicit TimeSpan(double milliseconds)
        : _total(std::floor(milliseconds))
    {
    }
    static TimeSpan fromSeconds(double seconds) { return TimeSpan(seconds * 1000); }
    static TimeSpan fromDays(double days) { return TimeSpan(days * 86400000); }
    static TimeSpan fromDates(Date start, Date end) { return TimeSpan(end.milliseconds - start.milliseconds); }

    int days() const { return part(86400000, 0); }
    int hours() const { return part(3600000, 24); }
    int minutes() const { return part(60000, 60); }
    int seconds() const { return part(1000, 60); }
    int milliseconds() const { return part(1, 1000); }
    double totalSeconds() const { return _total / 1000; }
    double totalMilliseconds() const { return _total; }
    Date add(Date date) const { return {date.milliseconds + _total}; }

private:
    int part(double unit, int ofNext) const;

    double _total;
};

// A period that data give as a text with two dates in milliseconds: "1347000000000-1347100000000".
struct Interval {
    Date from, to; // default: the beginning of today, local time
    Interval();
    explicit Interval(const Value&);
    Value jsonValue() const;
};

}

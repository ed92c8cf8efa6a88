#pragma once
#include "base/Value.h"

namespace util::TimeUtil {

constexpr int SECONDS_PER_MINUTE = 60, SECONDS_PER_HOUR = 3600, SECONDS_PER_DAY = 86400;
// In English, Sunday and January first.
inline constexpr const char* DAYS[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
inline constexpr const char* MONTHS[]
    = {"January", "Feburary", "March", "April", "May", "June", "July", "August", "September", "October", "November", "December"};

// The player's clock, for code without a scope: records and plain functions.
Date now();
inline double epoch()
{
    return now().milliseconds;
}
int zoneMinutes(Date); // local time minus UTC at that moment

// "25:01:01"; without includeHours "1:01", whole hours are left out.
std::string clockFormat(double milliseconds, bool includeHours = true);
// "5 minutes ago", "yesterday at 3:05 pm"; always in English.
std::string getRelativeDate(Date, Date reference, bool capitalize = false);
std::string getRelativeDateFromNow(Date, bool capitalize = false);

// The parts of a date in local time: "05", "AM", 12 for midnight and noon, "Monday", "January".
std::string getMinutesString(Date);
std::string getAMPM(Date);
int getShortHour(Date);
std::string getFullDayName(Date);
std::string getFullMonthName(Date);

// 5 September 2012, local time: earlier than any date that the game stores.
Date longAgo();
int wholeDays(Date from, Date to); // negative if `to` is earlier

constexpr double dayToMsec(double days)
{
    return days * 86400000;
}
constexpr double msecToSec(double milliseconds)
{
    return milliseconds * 0.001;
}
constexpr double msecToMin(double milliseconds)
{
    return msecToSec(milliseconds) / 60;
}
constexpr double msecToHour(double milliseconds)
{
    return msecToSec(milliseconds) / 3600;
}
// From the first date to the second; negative if that is earlier.
inline double timeDeltaMSec(Date from, Date to)
{
    return to.milliseconds - from.milliseconds;
}
inline double timeDeltaSec(Date from, Date to)
{
    return msecToSec(timeDeltaMSec(from, to));
}
inline double timeDeltaMin(Date from, Date to)
{
    return msecToMin(timeDeltaMSec(from, to));
}
inline double timeDeltaHour(Date from, Date to)
{
    return msecToHour(timeDeltaMSec(from, to));
}

}

namespace util::ZAZDateUtil {

Date parseW3CDTF(std::string_view); // as Date::readW3C(), but throws an Error if the text is no date with time and zone

}

namespace util {

// A duration in whole milliseconds. Its parts have the sign of the whole: -90 seconds are -1 minute and -30 seconds.
class TimeSpan {
public:
    static constexpr double MILLISECONDS_IN_DAY = 86400000, MILLISECONDS_IN_HOUR = 3600000, MILLISECONDS_IN_MINUTE = 60000,
                            MILLISECONDS_IN_SECOND = 1000;

    explicit TimeSpan(double milliseconds)
        : _total(std::floor(milliseconds))
    {
    }
    static TimeSpan fromMilliseconds(double milliseconds) { return TimeSpan(milliseconds); }
    static TimeSpan fromSeconds(double seconds) { return TimeSpan(seconds * MILLISECONDS_IN_SECOND); }
    static TimeSpan fromMinutes(double minutes) { return TimeSpan(minutes * MILLISECONDS_IN_MINUTE); }
    static TimeSpan fromHours(double hours) { return TimeSpan(hours * MILLISECONDS_IN_HOUR); }
    static TimeSpan fromDays(double days) { return TimeSpan(days * MILLISECONDS_IN_DAY); }
    static TimeSpan fromDates(Date start, Date end) { return TimeSpan(end.milliseconds - start.milliseconds); }

    int days() const { return part(MILLISECONDS_IN_DAY, 0); }
    int hours() const { return part(MILLISECONDS_IN_HOUR, 24); }
    int minutes() const { return part(MILLISECONDS_IN_MINUTE, 60); }
    int seconds() const { return part(MILLISECONDS_IN_SECOND, 60); }
    int milliseconds() const { return part(1, 1000); }
    double totalDays() const { return _total / MILLISECONDS_IN_DAY; }
    double totalHours() const { return _total / MILLISECONDS_IN_HOUR; }
    double totalMinutes() const { return _total / MILLISECONDS_IN_MINUTE; }
    double totalSeconds() const { return _total / MILLISECONDS_IN_SECOND; }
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

#pragma once
#include "base/Value.h"

namespace util::TimeUtil {

// "25:01:01"; without hours "1:01", and whole hours are dropped.
std::string clockFormat(double milliseconds, bool includeHours = true);
// "5 minutes ago", "yesterday at 3:05 pm"; always in English.
std::string getRelativeDate(Date, Date reference, bool capitalize = false);
std::string getRelativeDateFromNow(Date, bool capitalize = false);

// 5 September 2012, where the player is: before anything that the game has done.
Date longAgo();
int wholeDays(Date from, Date to); // below 0 when the second one is earlier

constexpr double dayToMsec(double days)
{
    return days * 86400000;
}

}

namespace util {

// A time span that data hold as one text: two moments in milliseconds, "1347000000000-1347100000000".
struct Interval {
    Date from, to; // unless given, the beginning of today
    Interval();
    explicit Interval(const Value&);
    Value jsonValue() const;
};

}

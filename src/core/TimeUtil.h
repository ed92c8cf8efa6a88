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

// 5 September 2012, local time: earlier than any date that the game stores.
Date longAgo();
int wholeDays(Date from, Date to); // negative if `to` is earlier

constexpr double dayToMsec(double days)
{
    return days * 86400000;
}

}

namespace util {

// A period that data give as a text with two dates in milliseconds: "1347000000000-1347100000000".
struct Interval {
    Date from, to; // default: the beginning of today, local time
    Interval();
    explicit Interval(const Value&);
    Value jsonValue() const;
};

}

#pragma once
#include <cmath>
#include <limits>
#include <string>
#include <string_view>

// A point in time: milliseconds since 1970 in UTC. NaN means unset.
struct Date {
    double milliseconds = std::numeric_limits<double>::quiet_NaN();

    bool isSet() const { return !std::isnan(milliseconds); }
    // Parts beyond their range carry over (month 13 is the next January), fractions are cut off. Unset if a part is NaN.
    static Date utc(
        double year, double month, double day, double hours = 0, double minutes = 0, double seconds = 0, double milliseconds = 0);
    // "2012-09-05T10:20:30.25-07:00"; unset if the text isn't a date with time and zone.
    static Date readW3C(std::string_view);
    // "2012-09-05T17:20:30.250Z"
    std::string text() const;

    // Unset dates are equal.
    bool operator==(const Date& other) const { return milliseconds == other.milliseconds || (!isSet() && !other.isSet()); }
};

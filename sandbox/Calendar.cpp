#include "Calendar.h"
#include <chrono>
#include <utility>

namespace house {

namespace {

// The Sunday after the first full moon of spring, until 2099.
std::chrono::sys_days easter(std::chrono::year year)
{
    using namespace std::chrono;
    const int moon = 21 + (204 - 11 * (int(year) % 19)) % 30; // 32: the first of April
    const sys_days next = sys_days(year / March / 1) + days(moon - (moon > 48));
    return next + (Sunday - weekday(next));
}

}

Value dated(Value spec, double now)
{
    constexpr double day = 86'400'000; // milliseconds
    for (const char* date : {"releaseDate", "updatedDate"}) {
        if (const Value days = spec[date]["days"]; !days.isNone())
            spec.set(date, std::floor(now + days.toNumber() * day));
    }
    return spec;
}

Season seasonAt(double now)
{
    using namespace std::chrono;
    constexpr days length(2);
    const sys_days today(days(int(std::floor(now / 86'400'000))));
    const auto year = year_month_day(today).year();
    const std::pair<const char*, sys_days> lastDays[] = {{"Valentines", year / February / 14}, {"StPats", year / March / 17},
        {"Easter", easter(year)}, {"CincoMayo", year / May / 5}, {"Mothers", year / May / Sunday[2]}, {"Spring", year / May / 25},
        {"July4", year / July / 4}, {"Summer", year / August / 10}, {"Fall", year / October / 20},
        {"Thanksgiving", year / November / Thursday[4]}, {"Winter", year / December / 28}};
    for (const auto& [theme, last] : lastDays) {
        if (today <= last && today > last - length)
            return {theme, double(milliseconds((last + days(1)).time_since_epoch()).count())};
    }
    return {};
}

}

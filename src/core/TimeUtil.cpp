#include "core/TimeUtil.h"
#include "base/KernelParts.h"
#include "base/Numbers.h"
#include "time/Time.h"
#include <chrono>

namespace util {

namespace {

// A date in the player's time zone.
struct LocalTime {
    explicit LocalTime(Date date)
    {
        const auto total = int64_t(std::floor(date.milliseconds / 60000)) + TimeUtil::zoneMinutes(date);
        minutes = int(floorMod(total, 1440));
        day = std::chrono::sys_days(std::chrono::days((total - minutes) / 1440));
    }
    int minutes; // since midnight
    std::chrono::sys_days day;
};

constexpr const char* days[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
constexpr const char* months[]
    = {"January", "Feburary", "March", "April", "May", "June", "July", "August", "September", "October", "November", "December"};

std::string clockOf(const LocalTime& time)
{
    const int hour = time.minutes / 60, minute = time.minutes % 60;
    return std::to_string(hour % 12 == 0 ? 12 : hour % 12) + (minute < 10 ? ":0" : ":") + std::to_string(minute)
        + (hour < 12 ? " am" : " pm");
}

std::string relativeDate(Date date, double seconds, bool isPast)
{
    const std::string side = isPast ? " ago" : " from now";
    auto whole = [&](double unit) { return std::to_string(int(seconds / unit)); };
    if (seconds < 60)
        return "just now";
    if (seconds < 120)
        return "1 minute" + side;
    if (seconds < 3600)
        return whole(60) + " minutes" + side;
    if (seconds < 7200)
        return "about an hour" + side;
    if (seconds < 86400)
        return whole(3600) + " hours" + side;
    const LocalTime time(date);
    const std::string at = " at " + clockOf(time);
    if (seconds < 2 * 86400)
        return (isPast ? "yesterday" : "tomorrow") + at;
    if (seconds < 3 * 86400)
        return days[std::chrono::weekday(time.day).c_encoding()] + at;
    const std::chrono::year_month_day day(time.day);
    return months[unsigned(day.month()) - 1] + (" " + std::to_string(unsigned(day.day()))) + at;
}

}

std::string TimeUtil::clockFormat(double milliseconds, bool includeHours)
{
    const int64_t total = clampToInt64(std::floor(milliseconds / 1000));
    const int64_t seconds = floorMod(total, 60), minutes = floorMod((total - seconds) / 60, 60);
    const int64_t hours = (total - seconds - minutes * 60) / 3600;
    char text[48];
    int length = includeHours ? std::snprintf(text, sizeof text, "%lld:%02d:%02d", (long long)hours, int(minutes), int(seconds))
                              : std::snprintf(text, sizeof text, "%d:%02d", int(minutes), int(seconds));
    return {text, size_t(length)};
}

std::string TimeUtil::getRelativeDate(Date date, Date reference, bool capitalize)
{
    if (!date.isSet() || !reference.isSet())
        return {};
    const double seconds = (reference.milliseconds - date.milliseconds) / 1000;
    std::string text = relativeDate(date, std::abs(seconds), seconds >= 0);
    if (capitalize && text[0] >= 'a')
        text[0] = char(text[0] - 32);
    return text;
}

Date TimeUtil::now()
{
    return {KernelParts::current().time.epochMilliseconds()};
}

int TimeUtil::zoneMinutes(Date date)
{
    return KernelParts::current().time.zoneMinutes(date);
}

Date TimeUtil::longAgo()
{
    const Date utc = Date::utc(2012, 9, 5);
    return {utc.milliseconds - zoneMinutes(utc) * 60000.0};
}

int TimeUtil::wholeDays(Date from, Date to)
{
    return clampToInt32((to.milliseconds - from.milliseconds) / dayToMsec(1));
}

Interval::Interval()
{
    const Date now = TimeUtil::now();
    from = to = {std::floor(now.milliseconds / 60000) * 60000 - LocalTime(now).minutes * 60000.0};
}

Interval::Interval(const Value& value)
{
    const std::string text = value.toText();
    const size_t between = text.find('-', 1);
    if (text.empty())
        *this = Interval();
    else if (between != text.npos)
        from.milliseconds = readNumber(text.substr(0, between)), to.milliseconds = readNumber(text.substr(between + 1));
}

Value Interval::jsonValue() const
{
    return numberText(from.milliseconds) + "-" + numberText(to.milliseconds);
}

}

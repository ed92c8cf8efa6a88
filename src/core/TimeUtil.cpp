#include "core/TimeUtil.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Numbers.h"
#include "base/Text.h"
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

std::string relativeDate(Date date, double seconds, bool isPast)
{
    using namespace TimeUtil;
    const std::string side = isPast ? " ago" : " from now";
    auto whole = [&](double unit) { return std::to_string(int(seconds / unit)); };
    if (seconds < SECONDS_PER_MINUTE)
        return "just now";
    if (seconds < 2 * SECONDS_PER_MINUTE)
        return "1 minute" + side;
    if (seconds < SECONDS_PER_HOUR)
        return whole(SECONDS_PER_MINUTE) + " minutes" + side;
    if (seconds < 2 * SECONDS_PER_HOUR)
        return "about an hour" + side;
    if (seconds < SECONDS_PER_DAY)
        return whole(SECONDS_PER_HOUR) + " hours" + side;
    const std::string at
        = " at " + std::to_string(getShortHour(date)) + ":" + getMinutesString(date) + " " + lowerCase(getAMPM(date));
    if (seconds < 2 * SECONDS_PER_DAY)
        return (isPast ? "yesterday" : "tomorrow") + at;
    if (seconds < 3 * SECONDS_PER_DAY)
        return getFullDayName(date) + at;
    const std::chrono::year_month_day day(LocalTime(date).day);
    return getFullMonthName(date) + " " + std::to_string(unsigned(day.day())) + at;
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

std::string TimeUtil::getRelativeDateFromNow(Date date, bool capitalize)
{
    return getRelativeDate(date, now(), capitalize);
}

std::string TimeUtil::getMinutesString(Date date)
{
    const std::string minutes = std::to_string(LocalTime(date).minutes % 60);
    return minutes.size() < 2 ? "0" + minutes : minutes;
}

std::string TimeUtil::getAMPM(Date date)
{
    return LocalTime(date).minutes < 12 * 60 ? "AM" : "PM";
}

int TimeUtil::getShortHour(Date date)
{
    const int hour = LocalTime(date).minutes / 60 % 12;
    return hour == 0 ? 12 : hour;
}

std::string TimeUtil::getFullDayName(Date date)
{
    return DAYS[std::chrono::weekday(LocalTime(date).day).c_encoding()];
}

std::string TimeUtil::getFullMonthName(Date date)
{
    return MONTHS[unsigned(std::chrono::year_month_day(LocalTime(date).day).month()) - 1];
}

Date TimeUtil::longAgo()
{
    const Date utc = Date::utc(2012, 9, 5);
    return {utc.milliseconds - zoneMinutes(utc) * 60000.0};
}

int TimeUtil::wholeDays(Date from, Date to)
{
    return clampToInt32(timeDeltaMSec(from, to) / dayToMsec(1));
}

Date ZAZDateUtil::parseW3CDTF(std::string_view text)
{
    const Date date = Date::readW3C(text);
    if (!date.isSet())
        throw Error("Unable to parse the string [" + std::string(text)
            + "] into a date. The internal error was: Error: This date does not conform to W3CDTF.");
    return date;
}

int TimeSpan::part(double unit, int ofNext) const
{
    const double whole = std::trunc(_total / unit);
    return clampToInt32(ofNext ? std::fmod(whole, ofNext) : whole);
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

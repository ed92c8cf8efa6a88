#include "base/Date.h"
#include "base/Numbers.h"
#include <chrono>
#include <cstdio>

namespace {

constexpr double furthest = 8.64e15; // 100 million days before and after 1970
constexpr int64_t cycleYears = 400, cycleDays = 146097; // the calendar repeats every 400 years
constexpr double secondsPerDay = 86400;

// Days from 1970 to the first of a month (0 to 11).
double daysTo(double year, double month)
{
    double cycles = std::floor(year / cycleYears);
    std::chrono::year_month_day day(
        std::chrono::year(int(year - cycles * cycleYears)), std::chrono::month(unsigned(month) + 1), std::chrono::day(1));
    return cycles * cycleDays + double(std::chrono::sys_days(day).time_since_epoch().count());
}

// Removes the text up to the separator and returns it; all of the text if there is no separator.
std::string_view takePiece(std::string_view& text, char separator)
{
    size_t end = text.find(separator);
    std::string_view piece = text.substr(0, end);
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    return piece;
}

double takeNumber(std::string_view& text, char separator)
{
    std::string_view piece = takePiece(text, separator);
    return piece.empty() ? unset : readNumber(piece);
}

}

Date Date::utc(double year, double month, double day, double hours, double minutes, double seconds, double milliseconds)
{
    month = std::trunc(month) - 1;
    year = std::trunc(year) + std::floor(month / 12);
    if (!(std::abs(year) < 1e6))
        return {};
    double days = daysTo(year, floorMod(month, 12.0)) + std::trunc(day) - 1;
    double total = days * secondsPerDay + std::trunc(hours) * 3600 + std::trunc(minutes) * 60 + std::trunc(seconds);
    total = total * 1000 + std::trunc(milliseconds);
    return std::abs(total) <= furthest ? Date{total} : Date{};
}

Date Date::readW3C(std::string_view text)
{
    size_t t = text.find('T');
    if (t == text.npos)
        return {};
    std::string_view day = text.substr(0, t), time = text.substr(t + 1);

    double offset = 0;
    std::string changed;
    if (size_t z = time.find('Z'); z != time.npos) {
        changed = std::string(time).erase(z, 1);
        time = changed;
    } else {
        size_t sign = std::min(time.find('+'), time.find('-'));
        if (sign == time.npos)
            return {};
        changed = time.substr(sign + 1);
        if (changed.size() == 4 && changed.find(':') == changed.npos) // "0200"
            changed.insert(2, ":");
        std::string_view zone = changed;
        offset = takeNumber(zone, ':') * 60;
        offset = (offset + takeNumber(zone, ':')) * (time[sign] == '+' ? 60000 : -60000);
        time = time.substr(0, sign);
    }

    double year = takeNumber(day, '-'), month = takeNumber(day, '-'), date = takeNumber(day, '-');
    double hours = takeNumber(time, ':'), minutes = takeNumber(time, ':'), seconds = 0, milliseconds = 0;
    if (!time.empty()) {
        seconds = takeNumber(time, '.');
        if (!time.empty())
            milliseconds = std::floor(readNumber("0." + std::string(time)) * 1000);
    }
    Date local = utc(year, month, date, hours, minutes, seconds, milliseconds);
    return {local.milliseconds - offset};
}

std::string Date::text() const
{
    if (!(std::abs(milliseconds) <= furthest))
        return "Invalid Date";
    auto total = int64_t(std::floor(milliseconds));
    int64_t ofDay = floorMod(total, 86400000), days = (total - ofDay) / 86400000;
    int64_t inCycle = floorMod(days, cycleDays);
    std::chrono::year_month_day day{std::chrono::sys_days(std::chrono::days(inCycle))};
    int64_t year = int(day.year()) + (days - inCycle) / cycleDays * cycleYears;

    char text[48];
    const char* form = year < 0 || year > 9999 ? "%+07d-%02u-%02uT%02d:%02d:%02d.%03dZ" : "%04d-%02u-%02uT%02d:%02d:%02d.%03dZ";
    int length = std::snprintf(text, sizeof text, form, int(year), unsigned(day.month()), unsigned(day.day()),
        int(ofDay / 3600000), int(ofDay / 60000 % 60), int(ofDay / 1000 % 60), int(ofDay % 1000));
    return {text, size_t(length)};
}

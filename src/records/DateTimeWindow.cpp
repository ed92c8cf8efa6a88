#include "records/DateTimeWindow.h"
#include "core/ProcessManager.h"
#include "core/StringUtil.h"
#include "core/TimeUtil.h"
#include "reflect/Describe.h"
#include <chrono>

namespace dataModel::spec {

namespace {

constexpr double dayLength = 86400000;
constexpr std::string_view months[] = {"jan", "feb", "mar", "apr", "may", "jun", "jul", "aug", "sep", "oct", "nov", "dec"};
constexpr std::string_view weekdays[] = {"sun", "mon", "tue", "wed", "thu", "fri", "sat"};

int wholeNumber(std::string_view text)
{
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

std::vector<int> numbersIn(std::string_view text)
{
    std::vector<int> numbers;
    for (const char *at = text.data(), *end = at + text.size(); at < end;) {
        int number = 0;
        auto read = std::from_chars(at, end, number);
        if (read.ec == std::errc())
            numbers.push_back(std::abs(number));
        at = read.ptr + (read.ptr == at || read.ptr < end);
    }
    return numbers;
}

// Accepts names from both lists. Returns none ("any") for other texts.
std::optional<int> partOfDate(const Value& value, int least, int most)
{
    const std::string text = value.isNone() ? "" : value.toText();
    if (text.empty() || text == "*")
        return {};
    const std::string name = util::StringUtil::lowerCase(std::string_view(text).substr(0, 3));
    if (auto month = std::ranges::find(months, name); month != std::end(months))
        return int(month - months) + 1;
    if (auto day = std::ranges::find(weekdays, name); day != std::end(weekdays))
        return int(day - weekdays);
    const int number = wholeNumber(text);
    return number >= least && number <= most ? std::optional(number) : std::nullopt;
}

std::optional<double> durationOf(const std::string& text)
{
    if (text.empty() || text == "*")
        return {};
    const double number = wholeNumber(std::string_view(text).substr(0, text.size() - 1));
    switch (text.back() | 0x20) {
    case 'h':
        return number * 3600000;
    case 'm':
        return number * 60000;
    case 'd':
        return number * dayLength;
    default:
        return {};
    }
}

// Local dates are calculated as if they were UTC.
double localTime(Date date)
{
    return date.milliseconds + util::TimeUtil::zoneMinutes(date) * 60000.0;
}

Date fromLocalTime(double local)
{
    const Date nearly{local - util::TimeUtil::zoneMinutes({local}) * 60000.0};
    return {local - util::TimeUtil::zoneMinutes(nearly) * 60000.0};
}

}

DateTimeWindow::DateTimeWindow(const Value& texts)
{
    const std::string time = texts["time"].textOr("");
    _hour = wholeNumber(time);
    _minute = time.find(':') == time.npos ? 0 : wholeNumber(std::string_view(time).substr(time.find(':') + 1));
    _day = partOfDate(texts["day"], 1, 31);
    _month = partOfDate(texts["month"], 1, 12);
    _weekday = partOfDate(texts["dow"], 0, 6);
    _duration = durationOf(texts["duration"].textOr(""));
    // "2014-12-24" or "12/24/2014"
    if (std::vector<int> date = numbersIn(texts["date"].textOr("")); date.size() >= 3) {
        if (date[0] <= 12)
            std::rotate(date.begin(), date.begin() + 2, date.begin() + 3);
        _year = date[0];
        _month = date[1];
        _day = date[2];
    }
}

DateTimeWindow::Opening DateTimeWindow::openingAt(Date date) const
{
    using namespace std::chrono;
    const double now = localTime(date), today = std::floor(now / dayLength) * dayLength;
    const sys_days day{days(int(today / dayLength))};
    const year_month_day calendar(day);
    const int month = int(unsigned(calendar.month())), weekday = int(std::chrono::weekday(day).c_encoding());
    const double hour = (_hour * 60 + _minute) * 60000.0;

    // A yearly period that began at the end of last year may still be running.
    const int year = _year.value_or(int(calendar.year()) - (_month.value_or(0) > month));
    double start = Date::utc(year, _month.value_or(month), _day.value_or(int(unsigned(calendar.day())))).milliseconds + hour;
    if (_weekday && *_weekday != weekday) // move to this weekday within the week from Sunday to Saturday
        start = today + (*_weekday - weekday) * dayLength + hour;

    const Date opens = fromLocalTime(start);
    return {opens, _duration ? Date{opens.milliseconds + *_duration} : Date()};
}

bool LevelWindow::isActive() const
{
    const Date now = processes::ProcessManager::instance().serverNow();
    return std::ranges::any_of(whenEnabled, [&](const DateTimeWindow& window) { return window.withinRange(now); });
}

void LevelWindow::describe(Describe<LevelWindow>& c)
{
    c.fields<&LevelWindow::level, &LevelWindow::whenEnabled>();
}

}

#include "time/BootTime.h"
#include "time/Time.h"
#include <cmath>
#include <ctime>

double secondsSinceBoot()
{
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

double SystemTime::now() const
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - _start).count();
}

double SystemTime::epochMilliseconds() const
{
    auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return double(std::chrono::duration_cast<std::chrono::milliseconds>(sinceEpoch).count());
}

int SystemTime::zoneMinutes(Date date) const
{
    double seconds = std::floor(date.milliseconds / 1000);
    std::tm local{};
    if (!(std::abs(seconds) < 1e11)) // thousands of years away, or unset
        return 0;
    auto moment = std::time_t(seconds);
    tzset(); // the player may have travelled since the last call
    return localtime_r(&moment, &local) ? int(local.tm_gmtoff / 60) : 0;
}

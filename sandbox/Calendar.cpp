#include "Calendar.h"

namespace house {

Value dated(Value spec, double now)
{
    constexpr double day = 86'400'000; // milliseconds
    for (const char* date : {"releaseDate", "updatedDate"}) {
        if (const Value days = spec[date]["days"]; !days.isNone())
            spec.set(date, std::floor(now + days.toNumber() * day));
    }
    return spec;
}

}

#include "core/MathUtil.h"
#include "base/KernelParts.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "core/StringUtil.h"

namespace util {

double MathUtil::roundChipsDown(double chips)
{
    double step = 1;
    while (chips >= 1000 && step * 10 <= chips)
        step *= 10;
    return std::isfinite(chips) ? std::floor(chips / step) * step : 0;
}

int64_t MathUtil::roundChipRewardUpToNearest1000(int64_t chips)
{
    return chips < 1000 ? 1000 : chips + floorMod(-chips, 1000);
}

uint32_t MathUtil::aestheticRound(uint32_t value, int digits, Rounding mode)
{
    double step = 1;
    for (double rest = value; rest >= 10; rest /= 10)
        step *= 10;
    for (; digits > 0 && step > 1; --digits)
        step /= 10;
    const double steps = value / step;
    const double rounded = mode == ROUND_CEILING ? std::ceil(steps) : mode == ROUND_UP ? roundHalfUp(steps) : std::floor(steps);
    return uint32_t(std::min(rounded * step, double(UINT32_MAX)));
}

double MathUtil::roundToNearestMultiple(double value, double multiple)
{
    if (multiple == 0)
        return value;
    const double quotient = value / multiple, rest = quotient - std::trunc(quotient);
    return value + (rest < 0.5 ? -rest : 1 - rest) * multiple;
}

int32_t MathUtil::randInt(int32_t least, int32_t most)
{
    return toInt32(KernelParts::current().random.uniform() * (double(most) - least + 1) + least);
}

double MathUtil::randNumber(double least, double most)
{
    return randInt(clampToInt32(least * 1000), clampToInt32(most * 1000)) / 1000.0;
}

uint32_t MathUtil::secureRandomId()
{
    uint32_t id = 0;
    for (uint8_t byte : secureBytes(4))
        id = id << 8 | byte;
    return id;
}

namespace {

constexpr double halfTurn = 3.14159265, turn = 6.28318531;

// A parabola through the sine's zeros and peaks, with one correction step. The angle must be within half a turn of 0.
double sineOfNear(double angle)
{
    const double curve = 1.27323954 * angle - 0.405284735 * angle * std::abs(angle);
    return curve + 0.225 * (curve * std::abs(curve) - curve);
}

double withinOneTurn(double angle)
{
    return std::abs(angle) <= halfTurn ? angle : std::remainder(angle, turn);
}

}

double MathUtil::fastSin(double radians)
{
    return sineOfNear(withinOneTurn(radians));
}

double MathUtil::fastCos(double radians)
{
    const double angle = withinOneTurn(radians) + halfTurn / 2;
    return sineOfNear(angle > halfTurn ? angle - turn : angle);
}

XORShift::XORShift(Random& random)
{
    for (int32_t* word : {&_x, &_y, &_z, &_w})
        *word = int32_t(random.uniform() * INT32_MAX);
}

int32_t XORShift::generate()
{
    const int32_t mixed = _x ^ int32_t(uint32_t(_x) << 11);
    _x = _y;
    _y = _z;
    _z = _w;
    return _w = _w ^ (_w >> 19) ^ mixed ^ (mixed >> 8);
}

std::vector<int> VersionUtil::parseVersion(std::string_view version)
{
    std::vector<int> numbers;
    for (std::string_view piece : StringUtil::split(version, '.'))
        numbers.push_back(toInt32(readNumber(piece)));
    return numbers;
}

int VersionUtil::compare(std::string_view a, std::string_view b)
{
    const std::vector<int> left = parseVersion(a), right = parseVersion(b);
    const auto order = left.size() != right.size() ? left.size() <=> right.size() : left <=> right;
    return order < 0 ? -1 : order > 0;
}

namespace {

double numberAt(const std::vector<std::string_view>& pieces, size_t place)
{
    const std::string_view piece = place < pieces.size() ? pieces[place] : "";
    const std::string_view digits = piece.substr(0, piece.find_first_not_of("0123456789"));
    return digits.empty() ? unset : readNumber(digits);
}

}

std::vector<std::string_view> RuntimeVersionUtil::getVersionData(std::string_view version)
{
    return StringUtil::split(version, ',');
}

std::vector<std::string_view> RuntimeVersionUtil::getPlatformAndVersionData(std::string_view version)
{
    return StringUtil::split(getVersionData(version).front(), ' ');
}

std::string_view RuntimeVersionUtil::getPlatform(std::string_view version)
{
    return getPlatformAndVersionData(version).front();
}

double RuntimeVersionUtil::getMajorVersion(std::string_view version)
{
    return numberAt(getPlatformAndVersionData(version), 1);
}

double RuntimeVersionUtil::getMinorVersion(std::string_view version)
{
    return numberAt(getVersionData(version), 1);
}

double RuntimeVersionUtil::getBuildNumber(std::string_view version)
{
    return numberAt(getVersionData(version), 2);
}

}

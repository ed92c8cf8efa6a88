#include "core/LayoutUtil.h"
#include "base/KernelParts.h"
#include "device/DeviceInfo.h"
#include "wiring/Injector.h"

namespace util {

namespace {

double dotsPerInch = unset;

bool isKeyLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_';
}

// The first key in braces at or after `from`, or an empty text.
std::string_view nextKey(std::string_view text, size_t from)
{
    for (size_t open = text.find('{', from); open != text.npos; open = text.find('{', open + 1)) {
        size_t end = open + 1;
        while (end < text.size() && isKeyLetter(text[end]))
            ++end;
        if (end > open + 1 && end < text.size() && text[end] == '}')
            return text.substr(open, end + 1 - open);
    }
    return {};
}

}

std::string_view LayoutUtil::layout;

double LayoutUtil::deviceDpi()
{
    return isSet(dotsPerInch) ? dotsPerInch : KernelParts::current().injector.get<device::DeviceInfo>().screen.dpi;
}

void LayoutUtil::setDeviceDpi(double dpi)
{
    dotsPerInch = dpi;
}

void LayoutUtil::getDeviceDimensions(Point& point, std::string_view orientation)
{
    const device::Screen& screen = KernelParts::current().injector.get<device::DeviceInfo>().screen;
    const auto [shorter, longer] = std::minmax({double(screen.width), double(screen.height)});
    if (orientation == ORIENT_LANDSCAPE)
        point = {longer, shorter};
    else if (orientation == ORIENT_PORTRAIT)
        point = {shorter, longer};
}

std::string LayoutUtil::contextSubstitution(std::string_view text, const Known& known)
{
    std::string result;
    size_t done = 0;
    for (std::string_view key; !(key = nextKey(text, done)).empty();) {
        const size_t at = size_t(key.data() - text.data());
        const Value& value = known(key);
        result += text.substr(done, at - done);
        result += value.isNone() ? std::string(key) : value.toText();
        done = at + key.size();
    }
    return result += text.substr(done);
}

bool LayoutUtil::hasContextKey(std::string_view text)
{
    return !nextKey(text, 0).empty();
}

std::string_view LayoutUtil::getSimpleTypeName(std::string_view type)
{
    const size_t dot = type.rfind('.');
    return dot == type.npos || dot == 0 ? type : type.substr(dot + 1);
}

std::string LayoutUtil::findPossibleControlIds(std::string_view id, const std::vector<std::string>& known)
{
    const size_t slash = id.rfind('/');
    const std::string_view last = slash == id.npos || slash == 0 ? id : id.substr(slash + 1);
    std::string found;
    for (const std::string& each : known) {
        if (each.find(last) != each.npos)
            found += (found.empty() ? "" : "\n") + each;
    }
    return found;
}

}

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

}

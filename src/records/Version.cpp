#include "records/Version.h"
#include "core/StringUtil.h"
#include <charconv>

namespace dataModel {

Version::Version(const Value& value)
{
    const std::string text = value.toText();
    int32_t* parts[] = {&major, &minor, &patch};
    size_t place = 0;
    for (std::string_view piece : util::StringUtil::split(text, '.')) {
        if (place == std::size(parts))
            break;
        int32_t number = 0;
        auto [end, error] = std::from_chars(piece.data(), piece.data() + piece.size(), number);
        *parts[place++] = error == std::errc() && end == piece.data() + piece.size() ? number : 0;
    }
}

std::string Version::toString() const
{
    return std::to_string(major) + "." + std::to_string(minor) + "." + std::to_string(patch);
}

}

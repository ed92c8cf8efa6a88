#include "server/MobileServerConnection.h"

namespace service {

std::optional<std::string> MobileServerConnection::connection(
    std::string_view prefix, std::string_view environment, std::string_view domain)
{
    static constexpr std::pair<std::string_view, std::string_view> suffixes[] = {{PROD, ""}, {STAGING, "staging"},
        {DEV_BLUE, "devblue"}, {DEV_GREEN, "devgreen"}, {DEV_ORANGE, "devorange"}, {DEV_BLACK, "devblack"}};
    auto found = std::ranges::find(suffixes, environment, [](const auto& each) { return each.first; });
    if (found == std::end(suffixes))
        return {};
    std::string address = "https://";
    return address.append(prefix).append(found->second).append(".").append(domain).append("/");
}

}

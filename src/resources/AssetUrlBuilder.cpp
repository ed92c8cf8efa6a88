#include "resources/AssetUrlBuilder.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Text.h"

namespace resources {

std::string AssetUrlBuilder::assetUrls() const
{
    std::string all;
    for (const std::string& host : _hosts)
        all += (all.empty() ? "" : " ") + host;
    return all;
}

void AssetUrlBuilder::setAssetUrls(std::string_view hosts)
{
    constexpr std::string_view blanks = " \t\r\n"; // a list from the server ends with a line end
    _hosts.clear();
    for (size_t end = 0, begin; (begin = hosts.find_first_not_of(blanks, end)) != hosts.npos;) {
        end = std::min(hosts.find_first_of(blanks, begin), hosts.size());
        _hosts.emplace_back(hosts.substr(begin, end - begin));
    }
}

std::string AssetUrlBuilder::buildUrl(std::string_view path, const Value& params, int retry)
{
    if (_hosts.empty()) {
        log(Level::ERROR, "There is no content host for " + std::string(path));
        return std::string(path);
    }
    std::string query;
    for (const auto& [name, value] : params.entries()) {
        if (const std::string text = value.isNone() ? "" : value.toText(); !text.empty())
            query += (query.empty() ? "?" : "&") + std::string(name) + "=" + text;
    }
    uint32_t& base = _bases[std::string(path)];
    if (const Value& hash = params["hash"]; base == 0 && hash.truth()) {
        const std::string digits = hash.toText().substr(0, 4);
        std::from_chars(digits.data(), digits.data() + digits.size(), base, 16);
    } else if (base == 0) {
        const int32_t signedHash = textHash(path);
        base = signedHash < 0 ? 0u - uint32_t(signedHash) : uint32_t(signedHash);
    }
    return _hosts[(uint64_t(base) + uint64_t(retry)) % _hosts.size()] + std::string(path) + query;
}

}

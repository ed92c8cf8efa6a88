#include "net/Address.h"
#include "base/Text.h"
#include "data/Percent.h"
#include <curl/curl.h>

namespace net {

namespace {

constexpr size_t longestAddress = 8 << 10;

std::string part(CURLU* url, CURLUPart which, unsigned flags = 0)
{
    char* text = nullptr;
    if (curl_url_get(url, which, &text, flags) != CURLUE_OK)
        return {};
    std::string copy = text;
    curl_free(text);
    return copy;
}

// Encodes blanks and non-ASCII characters, which callers may write unencoded.
std::string encoded(std::string_view text)
{
    std::string result;
    for (char c : text) {
        if (c > 0x20 && c < 0x7F)
            result += c;
        else
            appendPercent(result, c);
    }
    return result;
}

}

std::optional<Address> AddressBook::admit(std::string_view text) const
{
    return admit(text, {});
}

std::optional<Address> AddressBook::admit(std::string_view text, const Address& page) const
{
    if (text.size() > longestAddress || std::any_of(text.begin(), text.end(), [](uint8_t c) { return c < 0x20 || c == 0x7F; }))
        return {};
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    constexpr unsigned flags = CURLU_DISALLOW_USER | CURLU_ALLOW_SPACE | CURLU_NON_SUPPORT_SCHEME;
    if (!page.text.empty())
        curl_url_set(url.get(), CURLUPART_URL, page.text.c_str(), 0);
    if (curl_url_set(url.get(), CURLUPART_URL, std::string(text).c_str(), flags) != CURLUE_OK
        || part(url.get(), CURLUPART_SCHEME) != "https")
        return {};
    curl_url_set(url.get(), CURLUPART_FRAGMENT, nullptr, 0);

    Address address;
    address.text = encoded(part(url.get(), CURLUPART_URL));
    address.host = lowerCase(part(url.get(), CURLUPART_HOST));
    if (std::string port = part(url.get(), CURLUPART_PORT, CURLU_NO_DEFAULT_PORT); !port.empty())
        address.host += ":" + port;
    size_t path = address.text.find('/', std::string_view("https://").size());
    if (address.host.empty() || path == address.text.npos)
        return {};
    address.target = address.text.substr(path);
    return address;
}

std::string AddressBook::wire(const Address& address) const
{
    if (!_sandboxPort)
        return address.text;
    return "http://127.0.0.1:" + std::to_string(_sandboxPort) + "/" + address.host + address.target;
}

}

#include "Exchange.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "base/Redact.h"
#include "base/Text.h"
#include "data/Json.h"
#include "data/Percent.h"

namespace house {

namespace {

constexpr std::string_view formType = "application/x-www-form-urlencoded", sessionName = "JSESSIONID=";

bool isSame(std::string_view one, std::string_view other)
{
    return lowerCase(one) == lowerCase(other);
}

std::string_view valueOf(const Headers& headers, std::string_view name)
{
    for (const auto& [key, value] : headers) {
        if (isSame(key, name))
            return value;
    }
    return {};
}

std::string sessionIn(std::string_view cookie)
{
    const size_t at = cookie.find(sessionName);
    if (at == cookie.npos)
        return {};
    cookie.remove_prefix(at + sessionName.size());
    return std::string(cookie.substr(0, cookie.find(';')));
}

bool isNestedWithin(const Value& value, int depth)
{
    return depth >= 0
        && std::ranges::all_of(value.items(), [depth](const Value& each) { return isNestedWithin(each, depth - 1); })
        && std::ranges::all_of(value.entries(), [depth](const auto& each) { return isNestedWithin(each.value, depth - 1); });
}

}

Fields Fields::read(std::string_view encoded)
{
    Fields fields;
    while (!encoded.empty()) {
        const std::string_view pair = encoded.substr(0, encoded.find_first_of("?&;"));
        encoded.remove_prefix(std::min(pair.size() + 1, encoded.size()));
        const size_t equals = std::min(pair.find('='), pair.size());
        if (!pair.empty())
            fields.add(mendUtf8(readFormText(pair.substr(0, equals))),
                mendUtf8(readFormText(pair.substr(std::min(equals + 1, pair.size())))));
    }
    return fields;
}

Value Fields::list(std::string_view name) const
{
    Value list = Value::list();
    for (std::string_view joined = text(name); !joined.empty();) {
        const size_t end = std::min(joined.find(','), joined.size());
        list.add(joined.substr(0, end));
        joined.remove_prefix(std::min(end + 1, joined.size()));
    }
    return list;
}

Value Fields::json(std::string_view name) const
{
    constexpr int deepest = 32; // the file of guests has its own limit, and holds this within other values
    Value value = json::read(text(name));
    if (!isNestedWithin(value, deepest))
        throw DataError("a value is nested too deeply");
    return value;
}

const std::string* Fields::find(std::string_view name) const
{
    for (auto pair = _pairs.rbegin(); pair != _pairs.rend(); ++pair) {
        if (pair->first == name)
            return &pair->second;
    }
    return nullptr;
}

std::string_view Fields::text(std::string_view name) const
{
    const std::string* value = find(name);
    return value ? *value : std::string_view();
}

std::string Fields::text(std::string_view name, size_t most) const
{
    return mendUtf8(text(name).substr(0, most));
}

double Fields::number(std::string_view name, double otherwise) const
{
    const std::string* value = find(name);
    const double number = value && !value->empty() ? readNumber(*value) : otherwise;
    return isSet(number) ? number : otherwise;
}

std::string Fields::shown() const
{
    std::string all;
    for (const auto& [name, value] : _pairs)
        all += (all.empty() ? "" : "&") + name + "=" + value;
    constexpr size_t longest = 10'000; // bytes
    return redact(all).substr(0, longest);
}

Request Request::read(std::string_view method, std::string_view target, const Headers& headers, Bytes body)
{
    Request request{.method = std::string(method), .session = sessionIn(valueOf(headers, "Cookie")), .body = std::move(body)};
    target.remove_prefix(std::min<size_t>(1, target.size()));
    const std::string_view host = target.substr(0, target.find('/'));
    target.remove_prefix(std::min(host.size() + 1, target.size()));

    const size_t end = std::min(target.find_first_of("?&;"), target.size());
    const std::string_view part = host.substr(0, host.find('.'));
    request.path = (part.starts_with("assets") ? "content/"
                           : part == "kits"    ? "kits/"
                                               : "")
        + mendUtf8(readFormText(target.substr(0, end)));
    request.host = mendUtf8(host);
    if (valueOf(headers, "Accept").find("text/html") != std::string_view::npos)
        request.languages = valueOf(headers, "Accept-Language");
    request.query = Fields::read(target.substr(std::min(end + 1, target.size())));
    if (valueOf(headers, "Content-Type").starts_with(formType))
        request.form = Fields::read(request.body.text());
    return request;
}

Headers Reply::headers() const
{
    Headers headers = {{"Content-Type", type}};
    if (!cookie.empty())
        headers.emplace_back("Set-Cookie", std::string(sessionName) + cookie + "; Path=/; HttpOnly");
    return headers;
}

}

#include "server/ServerUrlBuilder.h"
#include "base/Random.h"
#include "net/Address.h"
#include "net/WireText.h"
#include "server/LoginModel.h"

namespace service {

namespace {

net::Form formOf(const Value& map)
{
    net::Form form;
    for (const auto& [name, value] : map.entries())
        form.emplace_back(std::string_view(name), value.toText());
    return form;
}

std::string withQuery(std::string address, const Value& query)
{
    if (query.size() > 0)
        address += (address.find('?') == address.npos ? "?" : "&") + net::formText(formOf(query));
    return address;
}

}

std::string ServerUrlBuilder::buildUrl(std::string_view path, const Value& query) const
{
    return complete(_login->serverUrl + std::string(path), query);
}

std::string ServerUrlBuilder::complete(std::string address, const Value& query) const
{
    if (*_appendSessionId && !_sessionId->empty() && isGameServer(address))
        address += ";jsessionid=" + *_sessionId;
    return withQuery(std::move(address), query);
}

net::HttpRequest ServerUrlBuilder::buildUrlRequest(
    std::string_view path, const Value& params, std::string method, const Value& query) const
{
    net::HttpRequest request{.address = path.starts_with("http") ? complete(std::string(path), query) : buildUrl(path, query),
        .method = std::move(method)};
    if (isGameServer(request.address))
        request.headers.push_back({CLIENT_VERSION_HEADER, *_appVersion});
    if (params.kind() == Value::Kind::Bytes) {
        request.headers.push_back({"Content-Type", "application/binary"});
        request.body = params.bytes();
    } else if (params.isNone()) {
        request.body = formOf(Value::map({{"rnd", _random->uniform()}})); // no cache may answer
    } else {
        request.body = formOf(params);
    }
    addSession(request);
    return request;
}

void ServerUrlBuilder::addSession(net::HttpRequest& request) const
{
    std::erase_if(request.headers, [](const net::Header& header) { return header.name == "Cookie"; });
    if (isGameServer(request.address) && _login->addPlatformCookie() && !_login->sessionId().empty())
        request.headers.push_back({"Cookie", "JSESSIONID=" + _login->sessionId()});
}

bool ServerUrlBuilder::isGameServer(const std::string& address) const
{
    const auto asked = _addresses->admit(address), ours = _addresses->admit(_login->serverUrl);
    return asked && ours && net::AddressBook::sameOrigin(*asked, *ours);
}

}

#include "device/sandbox/KitServer.h"
#include "Kernel.h"
#include "base/Numbers.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"

namespace device {

namespace {

// A purchase must not hang on a silent server.
constexpr double longestSilence = 10;

std::string signatureIn(const net::HttpAnswer& answer)
{
    if (answer.end != net::HttpAnswer::Complete)
        return {};
    try {
        return json::read(answer.body.text())["signature"].textOr("");
    } catch (const DataError&) {
        report(std::current_exception(), "the store's server");
        return {};
    }
}

}

void KitServer::post(const std::string& path, net::Form form, net::HttpEvents events)
{
    if (!_http) {
        Kernel::current().loop.post([end = events.end] { end({.end = net::HttpAnswer::NoConnection}); });
        return;
    }
    std::string address = "https://kits." + _info->application.domain + "/" + path;
    _http->send({.address = address, .method = "POST", .body = std::move(form), .silence = longestSilence}, std::move(events));
}

void KitServer::sign(const std::string& json, Callback<std::string> signature)
{
    post("store/sign", {{"json", json}},
        {.end = bind([signature](const net::HttpAnswer& answer) { signature(signatureIn(answer)); })});
}

void KitServer::reward(const std::string& user, const std::string& currency, double amount)
{
    post("reward", {{"user", user}, {"currency", currency}, {"amount", numberText(amount)}});
}

}

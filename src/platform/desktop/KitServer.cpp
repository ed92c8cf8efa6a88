#include "desktop/KitServer.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "time/MainLoop.h"

namespace device {

namespace {

// Seconds without an answer until a request fails, so that a purchase can't hang.
constexpr double longestSilence = 10;
constexpr double betweenAttempts = 2; // seconds
constexpr int mostAttempts = 3; // to ask for a reward

Value readAnswer(const net::HttpAnswer& answer, const char* whose)
{
    if (answer.end != net::HttpAnswer::Complete)
        return {};
    try {
        return json::read(answer.body.text());
    } catch (const DataError&) {
        report(std::current_exception(), whose);
        return {};
    }
}

std::optional<std::string> signatureIn(const net::HttpAnswer& answer)
{
    const Value signature = readAnswer(answer, "the store's server")["signature"];
    return signature.text().empty() ? std::nullopt : std::optional(signature.toText());
}

}

void KitServer::post(const std::string& path, net::Form form, net::HttpEvents events)
{
    std::string address = "https://kits." + _info->application.domain + "/" + path;
    _http->send({.address = address, .method = "POST", .body = std::move(form), .silence = longestSilence}, std::move(events));
}

void KitServer::sign(const std::string& json, Callback<std::optional<std::string>> signature)
{
    if (!_http)
        return mainLoop().post([signature] { signature(std::string()); });
    post("store/sign", {{"json", json}},
        {.end = bind([signature](const net::HttpAnswer& answer) { signature(signatureIn(answer)); })});
}

void KitServer::reward(const std::string& user, const std::string& currency, double amount, Callback<bool> granted)
{
    if (!_http)
        return mainLoop().post([granted] { granted(true); });
    // The id tells the server that a request is a repetition, if only its answer was lost.
    const std::string id = hash::base64(secureBytes(16));
    ask({{"id", id}, {"user", user}, {"currency", currency}, {"amount", numberText(amount)}}, mostAttempts, std::move(granted));
}

void KitServer::ask(const net::Form& reward, int attempts, Callback<bool> granted)
{
    post("reward", reward, {.end = bind([this, reward, attempts, granted](const net::HttpAnswer& answer) {
        const bool isRefused = answer.end == net::HttpAnswer::BadStatus && answer.status < 500;
        if (answer.end == net::HttpAnswer::Complete || isRefused || attempts == 1)
            granted(answer.end == net::HttpAnswer::Complete);
        else
            later(betweenAttempts, [this, reward, attempts, granted] { ask(reward, attempts - 1, granted); });
    })});
}

void KitServer::letters(const std::string& person, Callback<const Value&> arrived)
{
    if (!_http)
        return mainLoop().post([arrived] { arrived(Value()); });
    post("social/letters", {{"person", person}, {"locale", _info->languages.empty() ? "" : _info->languages[0]}},
        {.end = bind([arrived](const net::HttpAnswer& answer) { arrived(readAnswer(answer, "the social network's server")); })});
}

void KitServer::mail(Callback<const Value&> arrived)
{
    if (_http)
        post("mail", {}, {.end = bind([arrived](const net::HttpAnswer& answer) {
            arrived(readAnswer(answer, "the mail server")["letters"]);
        })});
}

void KitServer::removeLetter(const std::string& person, const std::string& id)
{
    if (_http)
        post("social/remove", {{"person", person}, {"id", id}});
}

}

#pragma once
#include "base/Bytes.h"
#include "base/Value.h"
#include <string>
#include <string_view>
#include <vector>

namespace house {

// Names and values in the order in which they came; of equal names the last counts.
class Fields {
public:
    Fields() = default;
    // "a=1&b=two+words"; what is no UTF-8 is mended.
    static Fields read(std::string_view encoded);

    std::string_view text(std::string_view name) const; // "" when absent
    double number(std::string_view name, double otherwise = 0) const;
    Value list(std::string_view name) const; // "a,b": texts
    bool has(std::string_view name) const { return find(name); }
    void add(std::string name, std::string value) { _pairs.emplace_back(std::move(name), std::move(value)); }
    std::string shown() const; // for people, without secrets

private:
    const std::string* find(std::string_view name) const;
    std::vector<std::pair<std::string, std::string>> _pairs;
};

using Headers = std::vector<std::pair<std::string, std::string>>;

struct Request {
    std::string method, path; // of the content hosts "content/...", of the device's kits "kits/..."
    std::string session; // from the cookie, or empty
    Fields query, form; // kept apart, never merged
    Bytes body;

    // The target is "/host/path?query", as the client writes it when all its servers are this one.
    static Request read(std::string_view method, std::string_view target, const Headers&, Bytes body);
    bool wantsAmf() const { return form.text("responseEncoding") == "application/x-amf"; }
};

struct Reply {
    enum class Ending { Answer, Silence, HangUp };
    int status = 200;
    std::string type = "application/json", cookie = {};
    Bytes body = {};
    double after = 0; // seconds on the house's clock
    double lasts = 0; // from its first byte to its last; one that hangs up does so in the middle
    Ending ending = Ending::Answer;

    Headers headers() const;
};

}

#pragma once
#include "base/Bytes.h"
#include "base/Value.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace house {

// Names and values in the order in which they came; if a name occurs twice, the last value counts.
class Fields {
public:
    Fields() = default;
    // Reads "a=1&b=two+words". Invalid UTF-8 is replaced.
    static Fields read(std::string_view encoded);

    std::string_view text(std::string_view name) const; // "" when absent
    std::string text(std::string_view name, size_t most) const; // at most so many bytes: for what others get
    double number(std::string_view name, double otherwise = 0) const;
    Value list(std::string_view name) const; // "a,b" as a list of texts
    Value json(std::string_view name) const; // throws DataError if it isn't valid, or is nested too deeply to be stored
    bool has(std::string_view name) const { return find(name); }
    void add(std::string name, std::string value) { _pairs.emplace_back(std::move(name), std::move(value)); }
    std::string shown() const; // for the log, without secrets and shortened

private:
    const std::string* find(std::string_view name) const;
    std::vector<std::pair<std::string, std::string>> _pairs;
};

using Headers = std::vector<std::pair<std::string, std::string>>;

struct Request {
    // The path begins with "content/" for files of the content hosts, and "kits/" for requests of the simulated device.
    std::string method, host, path;
    std::string session; // from the cookie, or empty
    std::optional<std::string> languages; // only from browsers: those that the reader prefers, such as "de,en;q=0.7"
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
    double after = 0; // seconds on the server's clock before it is sent
    double lasts = 0; // seconds from its first byte to its last; with HangUp the connection ends halfway
    Ending ending = Ending::Answer;

    Headers headers() const;
};

}

#pragma once
#include "base/Value.h"
#include <string>
#include <vector>

namespace device {

// The sample people with their friendships and requests, asked by path as the social network's servers are:
// {"people": [{"id", "name", "first_name", "email", "picture", "installed", "friend"}], "requests": [{"id", "from", "message",
// "data"}]}. A message may be there in several languages: {"en", "de" ...}. Lists come as {"data": [...]}.
class SocialGraph {
public:
    explicit SocialGraph(Value sample = {});

    const Value& people() const { return _sample["people"]; }
    const Value& person(std::string_view id) const;

    bool hasRequests() const { return _sample.has("requests"); }
    Value letters; // requests that have come since, in the same form

    std::string language = "en"; // in which friends write
    std::string user; // who is logged in; empty: nobody
    std::vector<std::string> permissions; // that the user has granted

    Value answer(std::string_view path, const Value& fields, std::string_view method);

private:
    Value read(std::string_view path, const Value& fields) const;
    const Value& requestOf(std::string_view id) const;
    Value list(std::string_view what, const Value& fields) const;
    Value request(const Value& row) const;

    Value _sample;
    int _posts = 0;
};

Value socialError(std::string message, std::string type, int code);

}

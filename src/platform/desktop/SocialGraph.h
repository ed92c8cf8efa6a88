#pragma once
#include "base/Value.h"
#include <string>
#include <vector>

namespace device {

// Sample people with their friendships and requests, queried by path like the social network's servers. The sample is {"people":
// [{"id", "name", "first_name", "email", "picture", "installed", "friend"}], "requests": [{"id", "from", "message", "data"}]}. A
// message can also be given in several languages: {"en", "de" ...}. Lists are returned as {"data": [...]}.
class SocialGraph {
public:
    explicit SocialGraph(Value sample = {});

    const Value& people() const { return _sample["people"]; }
    const Value& person(std::string_view id) const;

    bool hasRequests() const { return _sample.has("requests"); }
    Value letters; // requests that have arrived since, in the same form

    std::string language = "en"; // of the friends' messages
    std::string user; // id of the person who is logged in; empty if nobody is
    std::vector<std::string> permissions; // granted by the user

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

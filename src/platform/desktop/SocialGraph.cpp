#include "desktop/SocialGraph.h"

namespace device {

namespace {

// What the caller asked for of a person, or the fields that everybody gets.
Value view(const Value& person, const Value& asked, std::string_view usual)
{
    std::string names = asked.textOr(usual);
    Value shown = Value::map({{"id", person["id"]}});
    for (size_t at = 0; at < names.size();) {
        size_t end = std::min(names.find(',', at), names.size());
        std::string name = names.substr(at, end - at);
        if (name == "picture" && person.has(name))
            shown.set(name, Value::map({{"data", Value::map({{"url", person[name]}})}}));
        else if (person.has(name))
            shown.set(name, person[name]);
        at = end + 1;
    }
    return shown;
}

const Value& rowOf(const Value& rows, std::string_view id)
{
    static const Value none;
    for (const Value& row : rows.items()) {
        if (row["id"].text() == id)
            return row;
    }
    return none;
}

Value without(const Value& rows, std::string_view id)
{
    Value left = Value::list();
    for (const Value& row : rows.items()) {
        if (row["id"].text() != id)
            left.add(row);
    }
    return left;
}

}

Value socialError(std::string message, std::string type, int code)
{
    return Value::map({{"error", Value::map({{"message", std::move(message)}, {"type", std::move(type)}, {"code", code}})}});
}

SocialGraph::SocialGraph(Value sample)
    : _sample(std::move(sample))
{
}

const Value& SocialGraph::person(std::string_view id) const
{
    return rowOf(people(), id);
}

const Value& SocialGraph::requestOf(std::string_view id) const
{
    const Value& known = rowOf(_sample["requests"], id);
    return known.isNone() ? rowOf(letters, id) : known;
}

Value SocialGraph::answer(std::string_view path, const Value& fields, std::string_view method)
{
    if (path.starts_with('/'))
        path.remove_prefix(1);
    if (person(user).isNone())
        return socialError("An active access token must be used.", "OAuthException", 2500);
    Value answer;
    if (method == "GET") {
        answer = read(path, fields);
    } else if (method == "POST" && path.starts_with("me/") && (path == "me/photos" || path.find(':') != path.npos)) {
        answer = Value::map({{"id", user + "_" + std::to_string(++_posts)}});
    } else if (method == "DELETE" && !requestOf(path).isNone()) {
        _sample.set("requests", without(_sample["requests"], path));
        letters = without(letters, path);
        answer = Value::map({{"success", true}});
    }
    return answer.isNone() ? socialError("Unsupported request: " + std::string(path), "GraphMethodException", 100) : answer;
}

Value SocialGraph::read(std::string_view path, const Value& fields) const
{
    if (path == "me")
        return view(person(user), fields["fields"], "id,name");
    if (path.starts_with("me/"))
        return list(path.substr(3), fields);
    if (const Value& found = person(path); !found.isNone())
        return view(found, fields["fields"], "id,name");
    const Value& found = requestOf(path);
    return found.isNone() ? Value() : request(found);
}

Value SocialGraph::list(std::string_view what, const Value& fields) const
{
    Value rows = Value::list();
    if (what == "friends" || what == "invitable_friends") {
        bool installed = what == "friends";
        for (const Value& one : people().items()) {
            if (one["id"].text() != user && one["friend"].truth() && one["installed"].truth() == installed)
                rows.add(view(one, fields["fields"], "id,name,picture"));
        }
    } else if (what == "apprequests") {
        for (const Value* requests : {&_sample["requests"], &letters}) {
            for (const Value& row : requests->items())
                rows.add(request(row));
        }
    } else if (what == "permissions") {
        for (const std::string& name : permissions)
            rows.add(Value::map({{"permission", name}, {"status", "granted"}}));
    } else {
        return {};
    }
    return Value::map({{"data", rows}});
}

// The sample names its sender by id only.
Value SocialGraph::request(const Value& row) const
{
    Value shown = row;
    if (const Value& message = row["message"]; message.kind() == Value::Kind::Map)
        shown.set("message", message[message.has(language) ? language : "en"]);
    if (const Value& sender = person(row["from"].text()); !sender.isNone())
        shown.set("from", Value::map({{"id", sender["id"]}, {"name", sender["name"]}}));
    shown.set("to", Value::map({{"id", user}, {"name", person(user)["name"]}}));
    return shown;
}

}

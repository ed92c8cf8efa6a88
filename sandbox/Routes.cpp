#include "Routes.h"
#include "Casino.h"

namespace house {

Value OpenTurn::fail(std::string_view message, Value code) const
{
    const std::string said = casino.shelf().said(message, known ? known->locale : "");
    Value answer = Value::map({{"status", "FAIL"}, {"message", said}});
    if (!code.isNone())
        answer.set("code", std::move(code));
    return answer;
}

void Routes::post(std::string path, std::function<Answer(Turn&)> answer)
{
    _routes[std::move(path)] = {[answer = std::move(answer)](OpenTurn& open) {
                                    Turn turn(open);
                                    Answer given = answer(turn);
                                    open.after = turn.after;
                                    return given;
                                },
        false};
}

void Routes::open(std::string path, Open answer)
{
    _routes[std::move(path)] = {std::move(answer), true};
}

void Routes::quiet(std::initializer_list<const char*> paths)
{
    for (const char* path : paths)
        post(path, [](Turn&) { return Value::map(); });
}

const Routes::Route* Routes::find(const Request& request) const
{
    auto route = _routes.find(request.path);
    if (const size_t slash = request.path.find('/'); route == _routes.end() && slash != request.path.npos)
        route = _routes.find(request.path.substr(0, slash + 1)); // "async/" answers all paths that begin with it
    return route != _routes.end() && (route->second.isOpen || request.method == "POST") ? &route->second : nullptr;
}

std::optional<Value> pay(Turn& turn, const Value& spec, std::string_view currency, double share)
{
    const double price = std::trunc(std::trunc(spec["purchaseOptions"][currency].numberOr(0)) * share);
    double* purse = turn.guest.purse(currency);
    if (spec.isNone() || !purse || !(price > 0))
        return turn.fail("{UI.refused_now}");
    if (*purse < price)
        return turn.fail("{UI.refused_price}");
    *purse -= price;
    return std::nullopt;
}

std::string_view chatLine(const Turn& turn)
{
    constexpr size_t longest = 800; // bytes: 200 characters of any script
    std::string_view line = turn.request.form.text("message");
    line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
    line = line.substr(0, line.find_last_not_of(' ') + 1);
    return line.size() > longest ? std::string_view() : line;
}

}

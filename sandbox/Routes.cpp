#include "Routes.h"

namespace house {

Value OpenTurn::fail(std::string_view message, Value code) const
{
    Value answer = Value::map({{"status", "FAIL"}, {"message", message}});
    if (!code.isNone())
        answer.set("code", std::move(code));
    return answer;
}

void Routes::post(std::string path, std::function<Answer(Turn&)> answer)
{
    _routes[std::move(path)] = {[answer = std::move(answer)](OpenTurn& open) {
                                    Turn turn(open);
                                    return answer(turn);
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
    const auto route = _routes.find(request.path);
    return route != _routes.end() && (route->second.isOpen || request.method == "POST") ? &route->second : nullptr;
}

}

#include "net/scripted/ScriptedTransport.h"
#include "Kernel.h"

namespace net {

ScriptedTransport::ScriptedTransport(Kernel& kernel)
    : _time(kernel.time)
{
    kernel.loop.on(MainLoop::Input, _scope.bind(*this, &ScriptedTransport::beginFrame));
}

void ScriptedTransport::answerWith(std::function<WireAnswer(const WireRequest&)> answerer)
{
    _answerer = std::move(answerer);
}

void ScriptedTransport::answer(std::string path, WireAnswer answer)
{
    _answers.insert_or_assign(std::move(path), std::move(answer));
}

void ScriptedTransport::never(std::string path)
{
    answer(std::move(path), {.after = INFINITY});
}

void ScriptedTransport::start(int call, WireRequest request)
{
    _requests.push_back(std::move(request));
    WireAnswer answer = answerTo(WireRequest(_requests.back()));
    if (answer.after > 0)
        _due.push_back({call, _time.now() + answer.after, std::move(answer.answer)});
    else
        tell(call, std::move(answer.answer));
}

void ScriptedTransport::close(int call)
{
    std::erase_if(_due, [&](const Due& due) { return due.call == call; });
}

WireAnswer ScriptedTransport::answerTo(const WireRequest& request) const
{
    std::string_view target = request.address.target;
    if (auto found = _answers.find(target.substr(0, target.find('?'))); found != _answers.end())
        return found->second;
    return _answerer ? _answerer(request) : WireAnswer{{.status = 404}};
}

void ScriptedTransport::tell(int call, HttpAnswer answer)
{
    if (answer.end == HttpAnswer::Complete && !answer.status)
        answer.status = 200;
    if (answer.status) {
        answered(call, answer.status, answer.headers);
        if (!answer.body.isEmpty())
            loaded(call, answer.body.size(), answer.body.size());
    }
    answer.bytesLoaded = answer.body.size();
    ended(call, std::move(answer));
}

void ScriptedTransport::beginFrame()
{
    auto isDue = [&](const Due& due) { return due.at <= _time.now() + timeSlack; };
    std::ranges::stable_sort(_due, {}, &Due::at);
    auto end = std::ranges::find_if_not(_due, isDue);
    for (auto due = _due.begin(); due != end; ++due)
        tell(due->call, std::move(due->answer));
    _due.erase(_due.begin(), end);
}

}

#include "net/scripted/ScriptedTransport.h"
#include "Kernel.h"

namespace net {

namespace {

// The share of the body that arrives: a broken connection ends in the middle.
double partOf(const HttpAnswer& answer)
{
    return answer.end == HttpAnswer::Complete ? 1 : 0.5;
}

}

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
    if (answer.after > 0 || answer.lasts > 0)
        _due.push_back(
            {call, _time.now() + answer.after + answer.lasts * partOf(answer.answer), std::move(answer.answer), answer.lasts});
    else
        tell(call, std::move(answer.answer));
}

void ScriptedTransport::close(int call)
{
    std::erase_if(_due, [&](const Due& due) {
        if (due.call == call && due.inflow)
            due.inflow->end();
        return due.call == call;
    });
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

void ScriptedTransport::flow(Due& due)
{
    const Bytes& body = due.answer.body;
    const double most = partOf(due.answer), part = most - (due.at - timeSlack - _time.now()) / due.lasts;
    if (part < 0 || body.isEmpty())
        return;
    if (!due.inflow) {
        due.inflow = std::make_shared<Inflow>(body.size());
        answered(due.call, 200, due.answer.headers, due.inflow);
    }
    const size_t come = due.inflow->come(), next = size_t(double(body.size()) * std::min(part, most));
    if (next > come)
        due.inflow->add(std::span(body.data() + come, next - come));
    loaded(due.call, due.inflow->come(), body.size());
}

void ScriptedTransport::beginFrame()
{
    auto isDue = [&](const Due& due) { return due.at <= _time.now() + timeSlack; };
    std::ranges::stable_sort(_due, {}, &Due::at);
    auto end = std::ranges::find_if_not(_due, isDue);
    for (Due& due : _due) {
        if (due.lasts > 0)
            flow(due);
    }
    for (auto due = _due.begin(); due != end; ++due) {
        if (!due->inflow) {
            tell(due->call, std::move(due->answer));
            continue;
        }
        due->inflow->end();
        ended(due->call,
            {.end = due->answer.end,
                .errorText = due->answer.errorText,
                .body = Bytes(due->inflow, {due->inflow->data(), due->inflow->come()}),
                .bytesLoaded = due->inflow->come()});
    }
    _due.erase(_due.begin(), end);
}

}

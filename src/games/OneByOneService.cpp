#include "games/OneByOneService.h"
#include "core/ConsoleModel.h"
#include "games/BaseGameModel.h"

namespace service {

OneByOneService::OneByOneService(const char* name, const char* poll)
    : _name(name)
    , _poll(poll)
{
    repeatsRequests = true;
}

bool OneByOneService::isBusy() const
{
    return halt || (isProcessing() && !isAnswering() && getCurrentRequestBase() != _poll);
}

bool OneByOneService::isPollDue() const
{
    constexpr double longPoll = 30; // seconds
    return !isBusy() && (!isProcessing() || currentRequestLoadTime() > longPoll) && secondsToRepeat(_poll) == 0;
}

void OneByOneService::makeWay(int kind)
{
    if (kind == 0 && isWaitingToRepeat())
        abort();
}

void OneByOneService::ask(int kind, Question question)
{
    makeWay(kind);
    if (!isBusy())
        return send(std::move(question));
    _console->logDebug(std::string(question.path) + " waits for " + getCurrentRequestBase());
    if (!question.isPaid)
        _waiting.erase(kind);
    _waiting.emplace(kind, std::move(question));
}

void OneByOneService::send(Question question, Terms terms)
{
    _asked = question;
    complete(question);
    _watch.cancel();
    post(
        question.path, question.fields,
        [this, path = question.path, visit = _visit](const Value& answer, const dataModel::Response& response) {
            _watch.cancel();
            answered(path, answer, response, visit != _visit);
            sendNext();
        },
        std::move(terms));
    watch();
}

void OneByOneService::sendNext()
{
    if (!_waiting.empty())
        makeWay(_waiting.begin()->first);
    if (_waiting.empty() || isBusy() || retryPending())
        return;
    const Question next = _waiting.begin()->second;
    _waiting.erase(_waiting.begin());
    send(next);
}

// Repeating is safe: the server executes a request only once.
void OneByOneService::watch()
{
    if (!isProcessing() || !isWatched(getCurrentRequestBase()))
        return;
    _watch = timeout(MAX_ACTION_REQUEST_TIME + int(1000 * secondsToRepeat(getCurrentRequestBase())), [this] {
        _console->logDebug(std::string("last ") + _name + " action timedout");
        tryRetry();
        watch();
    });
}

void OneByOneService::askAgain(const model::BaseGameModel& table)
{
    retry({{"rev", table.revision}, {"srev", table.lastSocialEventTime.milliseconds}});
    watch();
}

void OneByOneService::abort()
{
    _watch.cancel();
    BasePlayerService::abort();
}

void OneByOneService::start()
{
    BasePlayerService::start();
    later(0, &OneByOneService::sendNext); // not at once: a player who is led back to the lobby now has no table for them
}

}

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
    return halt || _again.isPending() || (isProcessing() && !isAnswering() && getCurrentRequestBase() != _poll);
}

bool OneByOneService::isPollDue() const
{
    constexpr double longPoll = 30; // seconds
    return !isBusy() && (!isProcessing() || currentRequestLoadTime() > longPoll);
}

void OneByOneService::ask(int kind, Question question)
{
    if (!isBusy())
        return send(std::move(question));
    _console->logDebug(std::string(question.path) + " waits for " + getCurrentRequestBase());
    _waiting[kind] = std::move(question);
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
            if (response.status != dataModel::Response::RETRY_STATUS)
                _retries = 0;
            answered(path, answer, response, visit != _visit);
            sendNext();
        },
        std::move(terms));
    watch();
}

void OneByOneService::sendNext()
{
    if (_waiting.empty() || isBusy() || retryPending())
        return;
    const Question next = _waiting.begin()->second;
    _waiting.erase(_waiting.begin());
    send(next);
}

// The server does a thing once, however often it hears of it.
void OneByOneService::watch()
{
    if (!isProcessing() || !isWatched(getCurrentRequestBase()))
        return;
    _watch = timeout(MAX_ACTION_REQUEST_TIME, [this] {
        _console->logDebug(std::string("last ") + _name + " action timedout");
        tryRetry();
        watch();
    });
}

bool OneByOneService::askAgain(const model::BaseGameModel& table)
{
    constexpr int quickRetries = 5;
    constexpr double betweenRetries = 0.5; // seconds
    const Fields changes{{"rev", table.revision}, {"srev", table.lastSocialEventTime.milliseconds}};
    if (++_retries <= quickRetries) {
        retry(changes);
        return true;
    }
    tryRetry(); // it stays the current one meanwhile
    _again = later(betweenRetries, [this, changes] { retry(changes); });
    return false;
}

void OneByOneService::stopRepeating()
{
    _watch.cancel();
    _again.cancel();
}

void OneByOneService::abort()
{
    stopRepeating();
    BasePlayerService::abort();
}

void OneByOneService::start()
{
    BasePlayerService::start();
    sendNext();
}

}

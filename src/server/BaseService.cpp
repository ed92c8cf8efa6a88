#include "server/BaseService.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "core/PreloaderProgressTracker.h"
#include "device/LifeCycle.h"
#include "doors/Accounts.h"
#include "server/ServerUrlBuilder.h"
#include "server/ServiceHub.h"
#include "wiring/Injector.h"
#include <algorithm>
#include <cmath>

namespace service {

using dataModel::Response;

namespace {

constexpr int untilRetry = 2000; // milliseconds
constexpr int SERVICE_UNAVAILABLE = 503, UNAUTHORIZED = 401;

std::string quoted(const std::string& text)
{
    return "\"" + text + "\"";
}

std::string secondsText(double seconds)
{
    return numberText(std::round(seconds * 1000) / 1000);
}

// The server may have executed a repeated request at its first attempt or only now, so the answers to requests sent in between
// may show chips without its effect. Ask for the whole player record to be sure.
void askForRecord()
{
    if (auto* players = KernelParts::current().injector.find<IPlayerService>())
        players->forceUpdatePlayerData();
}

}

void BaseService::postConstruct()
{
    hub->add(*this);
}

// What services ask about their request

std::string BaseService::currentRequest() const
{
    const auto& request = _requests.current();
    return request ? request->path : std::string();
}

std::string BaseService::getCurrentRequestBase() const
{
    const std::string path = currentRequest();
    return path.substr(0, path.find('?'));
}

double BaseService::currentRequestLoadTime() const
{
    const auto& request = _requests.current();
    return request ? now() - request->startedAt : 0;
}

bool BaseService::isPolling() const
{
    const auto& request = _requests.current();
    return request && request->terms.patience > Terms().patience;
}

bool BaseService::retryPending() const
{
    return isIn(Request::Waiting) || (isIn(Request::Loading) && _requests.current()->isAgain);
}

// Sending

void BaseService::send(std::string method, std::string path, Fields fields, Answered answered, Terms terms)
{
    if (halt)
        return;
    const auto request = std::make_shared<Request>(
        Request{std::move(method), std::move(path), std::move(fields.value), std::move(answered), std::move(terms)});
    if (queuesRequests && _requests.current())
        _requests.add(request);
    else
        begin(request);
}

void BaseService::sendNext()
{
    if (halt || _isPaused || _requests.current())
        return;
    if (const auto next = _requests.next(hub->session()))
        begin(next);
}

void BaseService::begin(const std::shared_ptr<Request>& request)
{
    _requests.makeCurrent(request);
    if (request->http) // it has failed before
        return reload();
    request->session = hub->session();
    build(*request);
    load();
}

void BaseService::build(Request& request)
{
    Value& fields = request.fields;
    if (fields.kind() != Value::Kind::Bytes) {
        if (fields.size() == 0)
            fields = Value::map({{"dummy", 999}});
        if (repeatsRequests)
            fields.set("rrid", hub->getNextRrid());
    }
    request.http = _urls->buildUrlRequest(request.path, fields, request.method, request.terms.query.value);
}

void BaseService::load()
{
    if (halt)
        return;
    const auto request = _requests.current();
    request->startedAt = now();
    request->state = _isPaused ? Request::Waiting : Request::Loading;
    if (_isPaused)
        return;
    // the server repeats its first answer to a request with an rrid, so the order stays
    if (!request->order || !request->isExecutedOnce())
        request->order = ++hub->order.lastRequest;
    const int patience = request->errorRetries ? Terms().patience : request->terms.patience;
    request->next = later(patience / 1000., &BaseService::timedOut); // a device that sleeps hasn't waited
    if (!request->terms.isQuiet) {
        const std::string count = request->errorRetries ? " (" + std::to_string(request->errorRetries) + ")" : "";
        log(Level::DEBUG, "[urlRequest" + count + "] " + request->http->address);
    }
    const auto hear = [this, request, attempt = ++_attempts](const net::HttpAnswer& answer) {
        if (!_life || _life->isActive())
            ended(request, attempt, answer);
        else
            _life->whenActive(bind([=, this] { ended(request, attempt, answer); }));
    };
    _urls->addSession(*request->http); // it may have been renewed
    request->transfer.close(); // the same answer comes once more
    request->transfer = _transfer = _http->send(*request->http, {.end = bind(hear)});
}

// Answers

// An answer counts if nothing was sent since, or if its request is carried through. Of all others only the player's events count:
// a friend's letter, for example, is sent only once.
void BaseService::ended(const std::shared_ptr<Request>& request, int attempt, const net::HttpAnswer& answer)
{
    if (attempt != _attempts && !request->terms.isCarriedThrough)
        return hub->hearEvents(*request, answer);
    request->next.cancel();
    request->state = Request::Answering;
    const std::string& userId = request->session.userId;
    if (userId.empty() || userId == hub->userId()) { // also if the request was aborted
        try {
            handle(*request, answer);
        } catch (...) { // an exception must not block the service
            report(std::current_exception(), "the end of " + request->path);
        }
    } else
        log(Level::DEBUG, "The answer of " + request->path + " belongs to a former login");
    if (isCurrent(*request) && request->state == Request::Answering)
        return forget();
    if (answer.end != net::HttpAnswer::Complete)
        _requests.repeatLater(request);
    sendNext();
}

void BaseService::handle(Request& request, const net::HttpAnswer& answer)
{
    onHttpResponseStatus(answer.headers);
    if (answer.end == net::HttpAnswer::Complete)
        return read(request, answer);
    if (isCurrent(request) && answer.status >= 400)
        onHttpStatus(answer.status);
    if (isCurrent(request) && !request.terms.mayFail)
        onLoadError(answer);
}

void BaseService::read(Request& request, const net::HttpAnswer& answer)
{
    model::PreloaderProgressTracker::instance().addBytesLoaded(double(answer.bytesLoaded));
    hub->order.lastAnswered = std::max(hub->order.lastAnswered, request.order);
    if (!request.terms.isQuiet) {
        log(Level::DEBUG,
            "[internalLoadComplete] '" + request.path + "' " + secondsText(now() - request.startedAt) + "("
                + std::to_string(answer.bytesLoaded) + "b)");
    }
    if (request.terms.isRaw)
        return tell(request, answer.body, *make<Response>());
    Value content;
    const Ref<const Response> response = hub->read(*this, request, answer, content);
    if (!response) {
        onUnreadableAnswer();
        if (isCurrent(request))
            tryRetry();
        return;
    }
    if (request.isAgain && response->isOk())
        log(Level::DEBUG, "[Successfully retried]");
    const std::string& contextId = request.session.contextId;
    const bool isElsewhere = response->status == Response::FAIL_STATUS && !response->contextId.empty() && !contextId.empty()
        && response->contextId != contextId;
    if (!isElsewhere) // otherwise it was refused because the game was opened elsewhere, and one message says that
        tell(request, content, *response);
    if (contextId == hub->contextId) // otherwise a login or logout has changed the context meanwhile
        hub->checkContext(*this, request.path, *response);
}

void BaseService::tell(Request& request, const Value& answer, const Response& response)
{
    hub->order.answering = request.order;
    countRefusals(request.path, response);
    try {
        request.answered(answer, response);
        const bool isAct = !request.terms.isQuiet && !request.terms.mayFail && request.isExecutedOnce();
        if (isAct && response.status == Response::FAIL_STATUS && request.state == Request::Answering) // it isn't repeated
            onRefusal(request.path, response);
    } catch (...) {
        report(std::current_exception(), "the answer to " + request.path);
    }
    hub->order.answering.reset();
    if (request.isAgain && request.order < hub->order.lastRequest && request.isExecutedOnce())
        askForRecord();
}

Ref<Object> BaseService::typedAs(const Value& answer, const Class& type) const
{
    Ref<Object> typed = hub->serializer.fromObject(answer, type);
    return typed ? typed : type.make();
}

// Failures. Here the current request is repeated; RequestQueue repeats those that were replaced.

void BaseService::onLoadError(const net::HttpAnswer& answer)
{
    log(Level::ERROR,
        "BaseService load error: request " + quoted(currentRequest()) + ", " + std::to_string(answer.status) + ", "
            + answer.errorText);
    tryRetry();
}

void BaseService::onHttpStatus(int status)
{
    const std::string what = status == SERVICE_UNAVAILABLE ? "'Service Unavailable' "
        : status == UNAUTHORIZED                           ? "'Unauthorized' "
                                                           : "HTTP Status: " + std::to_string(status) + " ";
    log(Level::DEBUG, "[urlResponse] " + what + currentRequest() + " " + secondsText(currentRequestLoadTime()));
    if (status == SERVICE_UNAVAILABLE) {
        // optional requests fail silently, and a loading screen would hide the popup
        if (!_requests.current()->terms.mayFail && !hub->isCovered())
            hub->showNow({"{UI.BaseService_7}", "{UI.BaseService_6}", "", "{UI.BaseService_10}", hub->reloadClient.get(), true});
    } else if (status == UNAUTHORIZED) {
        if (!hub->processingUnauthorized())
            hub->renewSession();
        if (!hub->arePaused()) // otherwise the game goes on
            hub->stopActions();
    }
}

void BaseService::timedOut()
{
    const auto& request = _requests.current();
    if (request->terms.mayFail) {
        request->transfer.close();
        return forget();
    }
    // A phone that changes its network loses the answers that are under way. If a later request was answered, the line isn't
    // quiet: ask once more, because the player may be in the middle of a hand. A login or logout is left to the player.
    const bool isInSession = !hub->contextId.empty() && request->session.contextId == hub->contextId;
    const bool isAnswerLost = isInSession && hub->order.lastAnswered > request->order;
    if (isAnswerLost && !request->isAgain && !hub->isCovered()) {
        request->transfer.close();
        return tryRetry();
    }
    giveUp("{UI.BaseService_5}", "{UI.BaseService_6}", false);
}

void BaseService::tryRetry()
{
    const auto& request = _requests.current();
    if (!request || request->terms.mayFail)
        return;
    log(Level::ERROR,
        "BaseService tryRetry: request " + quoted(request->path) + " retryCount:" + std::to_string(request->errorRetries));
    if (request->errorRetries >= maxErrorRetries)
        return giveUp("{UI.BaseService_7}", "{UI.BaseService_8}", true);
    request->state = Request::Waiting;
    request->next = timeout(untilRetry, &BaseService::reload);
}

void BaseService::reload()
{
    const auto& request = _requests.current();
    if (!request)
        return;
    ++request->errorRetries;
    request->isAgain = true;
    load();
}

void BaseService::retry(const Fields& changes)
{
    const auto& request = _requests.current();
    if (!request)
        return;
    for (const auto& [name, value] : changes.value.entries())
        request->fields.set(name, value);
    build(*request);
    log(Level::DEBUG,
        "BaseService: Retry " + request->path + " Revision: " + request->fields["rev"].toText()
            + " hasRRID:" + (request->isExecutedOnce() ? "true" : "false"));
    request->order = 0; // counts as a new request
    request->errorRetries = 0;
    request->isAgain = true;
    request->state = Request::Waiting;
    request->next = timeout(int(1000 * secondsToRepeat(request->path)), &BaseService::load);
}

void BaseService::giveUp(const char* title, const char* message, bool useKes)
{
    const std::string path = currentRequest();
    if (hub->isCovered()) {
        stop(); // tells a login that it has ended without an answer
        hub->reloadClient->dispatch();
        return;
    }
    hub->show({title, message, path, "{UI.BaseService_13}", hub->reloadClient.get(), useKes});
    hub->stopActions();
    hub->arePaused() ? hub->stopAllServices() : stop(); // nobody can stay in a game that has stopped
}

// Refusals

void BaseService::onRefusal(const std::string&, const Response& response)
{
    hub->show({"{UI.BaseService_11}", response.message.empty() ? "{UI.BaseService_8}" : response.message, "", "{UI.generic_ok}"});
}

void BaseService::countRefusals(const std::string& path, const Response& response)
{
    if (response.status == Response::FAIL_STATUS || response.status == Response::RETRY_STATUS)
        _refusals[path] = {refusals(path) + 1, now()};
    else
        _refusals.erase(path);
}

int BaseService::refusals(std::string_view path) const
{
    const auto found = _refusals.find(path);
    return found == _refusals.end() ? 0 : found->second.times;
}

double BaseService::secondsToRepeat(std::string_view path) const
{
    constexpr double first = 0.25, longest = 5; // seconds
    const auto found = _refusals.find(path);
    if (found == _refusals.end())
        return 0;
    return std::max(0., found->second.last + std::min(longest, first * std::exp2(found->second.times - 1)) - now());
}

// The end of requests

void BaseService::stop()
{
    halt = true;
    abort();
}

void BaseService::pause()
{
    _isPaused = true;
    if (const auto& request = _requests.current())
        request->next.cancel();
}

void BaseService::start()
{
    halt = false;
    const bool wasPaused = std::exchange(_isPaused, false);
    const auto& request = _requests.current();
    if (!request)
        return sendNext();
    if (wasPaused && !hub->isSameSession())
        return abort(); // sends the next one
    if (!wasPaused || request->state == Request::Answering)
        return;
    // The server may have executed it already, so that only the answer is missing.
    request->isAgain = request->order > 0;
    load();
}

void BaseService::abort()
{
    log(Level::DEBUG,
        "Service abort for: " + std::string(exactClass().simpleName()) + " ["
            + (_requests.current() ? currentRequest() : "No Current Request") + "]");
    forget();
}

void BaseService::forget()
{
    const auto request = _requests.endCurrent();
    if (request && !request->terms.isQuiet)
        log(Level::DEBUG, "RESETTING CURRENT REQUEST " + request->path);
    sendNext();
}

}

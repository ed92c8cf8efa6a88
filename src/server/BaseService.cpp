#include "server/BaseService.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "core/ErrorManager.h"
#include "core/PreloaderProgressTracker.h"
#include "data/Amf.h"
#include "data/Json.h"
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
constexpr const char* REPEATABLE_REQUEST_ID = "rrid";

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

bool isAmf(const net::HttpAnswer& answer)
{
    return net::valueOf(answer.headers, "Content-Type") == BaseService::AMF;
}

Value contentOf(const net::HttpAnswer& answer) // throws DataError
{
    ByteReader reader(answer.body);
    return isAmf(answer) ? amf::read(reader) : json::read(answer.body.text());
}

std::string* find(net::HttpRequest& request, std::string_view field)
{
    auto form = std::get_if<net::Form>(&request.body);
    if (!form)
        return nullptr;
    auto found = std::ranges::find(*form, field, [](const auto& each) { return std::string_view(each.first); });
    return found == form->end() ? nullptr : &found->second;
}

}

// A request from its first attempt until its answer is handled. Retries use the same object.
struct BaseService::Request {
    std::string path;
    Terms terms;
    Answered answered;
    net::HttpRequest http;
    std::string userId, contextId; // who was logged in when it was sent

    enum State { Loading, Answering, Waiting } state = Loading; // Waiting: for the next attempt
    int errorRetries = 0;
    bool isAgain = false; // it was sent before
    bool isReplaced = false; // by the next request
    double order = 0; // see AnswerOrder
    double startedAt = 0;
    Call next = {}; // the timeout of this attempt, or the start of the next one
};

void BaseService::postConstruct()
{
    hub->add(*this);
}

std::string BaseService::currentRequest() const
{
    return _request ? _request->path : std::string();
}

std::string BaseService::getCurrentRequestBase() const
{
    const std::string path = currentRequest();
    return path.substr(0, path.find('?'));
}

double BaseService::currentRequestLoadTime() const
{
    return _request ? now() - _request->startedAt : 0;
}

bool BaseService::isPolling() const
{
    return _request && _request->terms.patience > Terms().patience;
}

Ref<Object> BaseService::typedAs(const Value& answer, const Class& type) const
{
    Ref<Object> typed = hub->serializer.fromObject(answer, type);
    return typed ? typed : type.make();
}

void BaseService::send(std::string method, std::string path, Fields fields, Answered answered, Terms terms)
{
    if (halt)
        return;
    if (_request && queuesRequests) {
        _queue.insert(
            terms.goesFirst ? _queue.begin() : _queue.end(), [=, this] { send(method, path, fields, answered, terms); });
        return;
    }
    if (_request && _request->state != Request::Answering && !_request->terms.isQuiet && !_request->terms.mayFail
        && !_request->terms.isCarriedThrough && !_request->terms.mayBeReplaced)
        log(Level::DEBUG, "Dropping " + _request->path + " for " + path);
    if (_request) {
        _request->next.cancel();
        _request->isReplaced = true;
        if (_request->state == Request::Waiting)
            repeatLater(_request);
    }

    Value& values = fields.value;
    if (values.kind() != Value::Kind::Bytes) {
        if (values.size() == 0)
            values = Value::map({{"dummy", 999}});
        if (repeatsRequests)
            values.set(REPEATABLE_REQUEST_ID, hub->getNextRrid());
    }
    net::HttpRequest http = _urls->buildUrlRequest(path, values, method, terms.query.value);
    const int patience = terms.patience;
    _request = std::make_shared<Request>(
        Request{std::move(path), std::move(terms), std::move(answered), std::move(http), hub->userId(), hub->contextId});
    if (_request->terms.mayBeReplaced)
        _newest[_request->path] = _request.get();
    load(_request, patience);
}

void BaseService::load(const std::shared_ptr<Request>& request, int patience)
{
    if (halt)
        return;
    request->state = Request::Loading;
    request->startedAt = now();
    // the server repeats its first answer to a request with an rrid, so the order stays
    if (!request->order || !find(request->http, REPEATABLE_REQUEST_ID))
        request->order = ++hub->order.lastRequest;
    request->next = later(patience / 1000., &BaseService::timedOut); // a device that sleeps hasn't waited
    if (!request->terms.isQuiet) {
        const std::string count = request->errorRetries ? " (" + std::to_string(request->errorRetries) + ")" : "";
        log(Level::DEBUG, "[urlRequest" + count + "] " + request->http.address);
    }
    if (!std::exchange(_isCarriedThrough, request->terms.isCarriedThrough)) {
        if (request->isAgain) { // the same answer comes once more
            _transfer.close();
            _replaced.close();
        }
        _replaced = _transfer;
    }
    _transfer = _http->send(request->http, {.end = bind([this, request, load = ++_loads](const net::HttpAnswer& answer) {
        const auto hear = [this, request, load, answer] {
            if (load == _loads || request->terms.isCarriedThrough)
                ended(request, answer);
            else
                hearEvents(*request, answer);
        };
        if (!_life || _life->isActive())
            hear();
        else
            _life->whenActive(bind(hear));
    })});
}

// Nobody waits for this answer any more, but it may have brought a friend's letter, which the server sends only once.
void BaseService::hearEvents(const Request& request, const net::HttpAnswer& answer)
{
    if (answer.end != net::HttpAnswer::Complete || request.terms.isRaw || request.userId != hub->userId())
        return;
    try {
        Value content = contentOf(answer);
        hub->processPlayerEvents(content);
    } catch (const DataError&) {
        log(Level::DEBUG, "The replaced answer of " + request.path + " is unreadable");
    }
}

// The request may have been aborted meanwhile. Its answer is still handled, unless another player has logged in.
void BaseService::ended(const std::shared_ptr<Request>& request, const net::HttpAnswer& answer)
{
    request->next.cancel();
    request->state = Request::Answering;
    if (request->userId.empty() || request->userId == hub->userId()) {
        try {
            handle(*request, answer);
        } catch (...) { // an exception must not block the service
            report(std::current_exception(), "the end of " + request->path);
        }
    } else
        log(Level::DEBUG, "The answer of " + request->path + " belongs to a former login");
    if (_request == request && request->state == Request::Answering)
        forget();
    else if (request->isReplaced && answer.end != net::HttpAnswer::Complete)
        repeatLater(request);
}

// An act of the player must not get lost only because another request was sent before its failure. Its turn comes after that one.
void BaseService::repeatLater(const std::shared_ptr<Request>& request)
{
    if (!request->terms.isCarriedThrough || request->terms.mayFail || !find(request->http, REPEATABLE_REQUEST_ID))
        return;
    _queue.push_back([this, request] {
        const bool hasSessionEnded = request->userId != hub->userId() || request->contextId != hub->contextId;
        // The player has changed the same setting again.
        const bool isOutdated = request->terms.mayBeReplaced && _newest[request->path] != request.get();
        if (hasSessionEnded || isOutdated)
            return sendNext();
        request->isReplaced = false;
        _request = request;
        reload();
    });
    if (!_request)
        sendNext();
}

void BaseService::handle(Request& request, const net::HttpAnswer& answer)
{
    onHttpResponseStatus(answer.headers);
    if (answer.end == net::HttpAnswer::Complete)
        return read(request, answer);
    if (_request.get() == &request && answer.status >= 400)
        onHttpStatus(answer.status);
    if (_request.get() == &request && !request.terms.mayFail)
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
    Value content = answer.body;
    Ref<const Response> response;
    if (!request.terms.isRaw) {
        const bool isBinary = isAmf(answer);
        try {
            content = contentOf(answer);
            if (!request.terms.isQuiet)
                hub->keepQuery(request.path, answer.bytesLoaded, isBinary ? Bytes() : answer.body);
            response = hub->readEnvelope(std::string(exactClass().simpleName()) + " [" + request.path + "]", content);
        } catch (const DataError& error) {
            reportUnreadable(request, answer, error, isBinary);
            onUnreadableAnswer();
            if (_request.get() == &request && !request.terms.mayFail)
                tryRetry();
            return;
        }
        if (request.isAgain && response->isOk())
            log(Level::DEBUG, "[Successfully retried]");
    } else {
        response = make<Response>();
    }
    const std::string path = request.path; // the function may send the next request
    if (response->status == Response::FAIL_STATUS && !response->contextId.empty() && !request.contextId.empty()
        && response->contextId != request.contextId) {
        // It was refused because the game was opened elsewhere. One message says that, if this client hasn't logged in again.
        if (request.contextId == hub->contextId)
            hub->checkContext(*this, path, *response);
        return;
    }
    hub->order.answering = request.order;
    countRefusals(path, *response);
    try {
        request.answered(content, *response);
        const bool isAct = !request.terms.isQuiet && !request.terms.mayFail && find(request.http, REPEATABLE_REQUEST_ID);
        if (isAct && response->status == Response::FAIL_STATUS && request.state == Request::Answering) // it isn't repeated
            onRefusal(path, *response);
    } catch (...) {
        report(std::current_exception(), "the answer to " + path);
    }
    hub->order.answering.reset();
    if (request.isAgain && request.order < hub->order.lastRequest && find(request.http, REPEATABLE_REQUEST_ID))
        askForRecord();
    if (request.contextId == hub->contextId) // otherwise a login or logout has changed the context meanwhile
        hub->checkContext(*this, path, *response);
}

void BaseService::reportUnreadable(const Request& request, const net::HttpAnswer& answer, const DataError& error, bool isAmf)
{
    Value details
        = Value::map({{"service", exactClass().simpleName()}, {"request", request.path}, {"bytes_loaded", answer.bytesLoaded}});
    if (auto syntax = dynamic_cast<const JsonError*>(&error)) {
        details.set("error_message", syntax->message());
        details.set("line", syntax->line());
        details.set("location", syntax->position());
    }
    hub->errors->reportClientError({.name = error.name(),
        .message = error.message() + (isAmf ? " AMF parse error" : " JSON parse error"),
        .stackTrace = error.trace(),
        .details = std::move(details)});
}

void BaseService::onHttpStatus(int status)
{
    const std::string what = status == SERVICE_UNAVAILABLE ? "'Service Unavailable' "
        : status == UNAUTHORIZED                           ? "'Unauthorized' "
                                                           : "HTTP Status: " + std::to_string(status) + " ";
    log(Level::DEBUG, "[urlResponse] " + what + currentRequest() + " " + secondsText(currentRequestLoadTime()));
    if (status == SERVICE_UNAVAILABLE) {
        // optional requests fail silently, and a loading screen would hide the popup
        if (!_request->terms.mayFail && !hub->isCovered())
            hub->showNow({"{UI.BaseService_7}", "{UI.BaseService_6}", "", "{UI.BaseService_10}", hub->reloadClient.get(), true});
    } else if (status == UNAUTHORIZED) {
        hub->stopActions();
        unauthorized();
    }
}

// The login that follows stops all services, so there is usually nothing left to send again.
void BaseService::unauthorized()
{
    if (hub->processingUnauthorized())
        return;
    listenOnce(*hub->reauthSuccess, [this, refused = _request] {
        if (_request == refused) // another request may have replaced it
            reload();
    });
    hub->logInAgain();
}

void BaseService::onLoadError(const net::HttpAnswer& answer)
{
    log(Level::ERROR,
        "BaseService load error: request " + quoted(currentRequest()) + ", " + std::to_string(answer.status) + ", "
            + answer.errorText);
    tryRetry();
}

void BaseService::tryRetry()
{
    if (!_request || _request->terms.mayFail)
        return;
    log(Level::ERROR,
        "BaseService tryRetry: request " + quoted(_request->path) + " retryCount:" + std::to_string(_request->errorRetries));
    if (_request->errorRetries >= maxErrorRetries)
        return giveUp("{UI.BaseService_7}", "{UI.BaseService_8}", true);
    _request->state = Request::Waiting;
    _request->next = timeout(untilRetry, &BaseService::reload);
}

void BaseService::reload()
{
    if (!_request)
        return;
    ++_request->errorRetries;
    _request->isAgain = true;
    load(_request, Terms().patience);
}

void BaseService::retry(const Fields& changes)
{
    if (!_request)
        return;
    for (const auto& [name, value] : changes.value.entries()) {
        if (std::string* field = find(_request->http, name))
            *field = value.toText();
        else if (auto form = std::get_if<net::Form>(&_request->http.body))
            form->emplace_back(name, value.toText());
    }
    std::string* rrid = find(_request->http, REPEATABLE_REQUEST_ID);
    if (rrid)
        *rrid = numberText(hub->getNextRrid());
    const std::string* revision = find(_request->http, "rev");
    log(Level::DEBUG,
        "BaseService: Retry " + _request->path + " Revision: " + (revision ? *revision : "undefined")
            + " hasRRID:" + (rrid ? "true" : "false"));
    _request->order = 0; // counts as a new request
    _request->errorRetries = 0;
    _request->isAgain = true;
    _request->state = Request::Waiting;
    _request->next = timeout(int(1000 * secondsToRepeat(_request->path)), [this] { load(_request, _request->terms.patience); });
}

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

bool BaseService::isWaitingToRepeat() const
{
    return _request && _request->state == Request::Waiting;
}

bool BaseService::retryPending() const
{
    return _request && (_request->state == Request::Waiting || (_request->isAgain && _request->state == Request::Loading));
}

bool BaseService::isAnswering() const
{
    return _request && _request->state == Request::Answering;
}

void BaseService::timedOut()
{
    if (_request->terms.mayFail) {
        _transfer.close();
        return forget();
    }
    // A phone that changes its network loses the answers that are under way. If a later request was answered, the line isn't
    // quiet: ask once more, because the player may be in the middle of a hand. A login or logout is left to him.
    const bool isInSession = !hub->contextId.empty() && _request->contextId == hub->contextId;
    const bool isAnswerLost = isInSession && hub->order.lastAnswered > _request->order;
    if (isAnswerLost && !_request->isAgain && !hub->isCovered()) {
        _transfer.close();
        return tryRetry();
    }
    giveUp("{UI.BaseService_5}", "{UI.BaseService_6}", false);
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
    stop();
}

void BaseService::stop()
{
    halt = true;
    abort();
}

void BaseService::start()
{
    halt = false;
    if (!_request)
        sendNext();
}

void BaseService::dropQueue()
{
    _queue.clear();
}

void BaseService::abort()
{
    log(Level::DEBUG,
        "Service abort for: " + std::string(exactClass().simpleName()) + " [" + (_request ? _request->path : "No Current Request")
            + "]");
    forget();
}

void BaseService::forget()
{
    if (auto request = std::exchange(_request, nullptr)) {
        request->next.cancel();
        if (!request->terms.isQuiet)
            log(Level::DEBUG, "RESETTING CURRENT REQUEST " + request->path);
    }
    sendNext();
}

void BaseService::sendNext()
{
    if (halt || _queue.empty())
        return;
    auto next = std::move(_queue.front());
    _queue.pop_front();
    next();
}

}

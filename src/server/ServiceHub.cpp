#include "server/ServiceHub.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Redact.h"
#include "core/ErrorManager.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "device/Browser.h"
#include "records/MessagePopupContent.h"
#include "server/BaseService.h"
#include "server/IsInteractive.h"
#include "server/LoginModel.h"
#include "server/PlayerEventModel.h"
#include "server/ServerUrlBuilder.h"
#include "server/VersionModel.h"
#include "texts/Translation.h"

namespace service {

using dataModel::Response;

namespace {

bool isAmf(const net::HttpAnswer& answer)
{
    return net::valueOf(answer.headers, "Content-Type") == BaseService::AMF;
}

Value contentOf(const net::HttpAnswer& answer) // throws DataError
{
    ByteReader reader(answer.body);
    return isAmf(answer) ? amf::read(reader) : json::read(answer.body.text());
}

}

ServiceHub::ServiceHub()
    : _lastRrid(std::floor(epochNow()))
{
    serializer.defaultPackages = {"dataModel", "dataModel.event", "dataModel.event.playerEvents", "dataModel.event.socialEvents",
        "dataModel.quest.condition"};
}

void ServiceHub::postConstruct()
{
    listenOnce(*_initialData, [this] {
        _hasInitialData = true;
        if (auto notice = std::exchange(_waitingNotice, nullptr))
            showNow(*notice);
    });
    listen(_login->onLogout, [this] {
        for (const auto& service : _services) {
            if (service)
                service->dropQueue();
        }
    });
}

void ServiceHub::add(BaseService& service)
{
    if (_arePaused)
        service.pause();
    else
        service.halt = _areStopped || _isUnauthorized;
    _services.push_back(&service);
}

void ServiceHub::stopAllServices()
{
    _areStopped = true;
    _arePaused = false;
    for (size_t i = 0; i < _services.size(); ++i) {
        if (BaseService* service = _services[i].get())
            service->stop();
    }
}

void ServiceHub::pauseAllServices()
{
    if (!std::exchange(_arePaused, true))
        _pausedContext = contextId;
    for (const auto& service : _services) {
        if (service)
            service->pause();
    }
}

void ServiceHub::startAllServices()
{
    _isSameSession = std::exchange(_arePaused, false) && contextId == _pausedContext;
    _isUnauthorized = _areStopped = _isGameStopped = _isSuspensionShown = false;
    for (size_t i = 0; i < _services.size(); ++i) { // whoever hears that a request has ended may need a new service
        if (BaseService* service = _services[i].get())
            service->start();
    }
}

void ServiceHub::renewSession()
{
    _isUnauthorized = true;
    reloadClient->dispatch();
}

void ServiceHub::keepQuery(const std::string& request, size_t bytes, const Bytes& answer)
{
    _queries.push_front({request, bytes, answer});
    if (_queries.size() > mostQueries)
        _queries.pop_back();
}

std::string ServiceHub::getRecentQueries() const
{
    std::string text;
    for (const Query& query : _queries) {
        text += query.request + " [" + std::to_string(query.bytes) + "]\n";
        text += query.answer.isEmpty() ? "AMF" : std::string(query.answer.text());
        text += "\n\n";
    }
    for (size_t i = _queries.size(); i < mostQueries; ++i)
        text += "null [0]\nnull\n\n";
    return redact(text);
}

int ServiceHub::getLongestWaitTime() const
{
    double longest = 0;
    for (const auto& service : _services) {
        if (service && !service->isPolling())
            longest = std::max(longest, service->currentRequestLoadTime());
    }
    return int(longest * 1000);
}

Ref<const Response> ServiceHub::read(
    const BaseService& service, const Request& request, const net::HttpAnswer& answer, Value& content)
{
    const std::string name(service.exactClass().simpleName());
    try {
        content = contentOf(answer);
        if (!request.terms.isQuiet)
            keepQuery(request.path, answer.bytesLoaded, isAmf(answer) ? Bytes() : answer.body);
        return readEnvelope(name + " [" + request.path + "]", content);
    } catch (const DataError& error) {
        Value details = Value::map({{"service", name}, {"request", request.path}, {"bytes_loaded", answer.bytesLoaded}});
        if (auto syntax = dynamic_cast<const JsonError*>(&error)) {
            details.set("error_message", syntax->message());
            details.set("line", syntax->line());
            details.set("location", syntax->position());
        }
        errors->reportClientError({.name = error.name(),
            .message = error.message() + (isAmf(answer) ? " AMF parse error" : " JSON parse error"),
            .stackTrace = error.trace(),
            .details = std::move(details)});
        return nullptr;
    }
}

void ServiceHub::hearEvents(const Request& request, const net::HttpAnswer& answer)
{
    if (answer.end != net::HttpAnswer::Complete || request.terms.isRaw || request.session.userId != userId())
        return;
    try {
        Value content = contentOf(answer);
        processPlayerEvents(content);
    } catch (const DataError&) {
        log(Level::DEBUG, "The replaced answer of " + request.path + " is unreadable");
    }
}

Ref<const Response> ServiceHub::readEnvelope(const std::string& request, Value& answer)
{
    Ref<const Response> response = serializer.fromObject<Response>(answer);
    if (!response)
        return make<Response>();
    answer.remove("playerEvents");
    try {
        _playerEvents->processPlayerEvents(response->playerEvents);
        hearEnvelope(request, answer, *response);
    } catch (...) { // the caller must get the answer in any case
        report(std::current_exception(), "the envelope of " + request);
    }
    return response;
}

void ServiceHub::processPlayerEvents(Value& answer)
{
    Value events = Value::map({{"playerEvents", answer["playerEvents"]}});
    if (auto read = serializer.fromObject<Response>(events))
        _playerEvents->processPlayerEvents(read->playerEvents);
    if (answer.kind() == Value::Kind::Map)
        answer.remove("playerEvents");
}

void ServiceHub::hearEnvelope(const std::string& request, const Value& answer, const Response& response)
{
    const std::string& status = response.status;
    if (!status.empty() && status != Response::OK_STATUS && status != Response::UNCHANGED_STATUS) {
        const Value& revision = answer["game"]["revision"];
        log(status == Response::FAIL_STATUS ? Level::ERROR : Level::WARNING,
            status + " status returned by " + request + (revision.truth() ? " Revision: " + revision.toText() : "")
                + (response.message.empty() ? "" : " Message:" + response.message));
    }
    if (!response.systemNotice.empty() && response.systemNotice != _systemNotice) {
        _systemNotice = response.systemNotice;
        log(Level::WARNING, "[SYSTEM NOTICE] " + _systemNotice);
    }
    if (response.banned)
        showSuspension(request);
    if (response.sessionVersion)
        _versions->setSessionVersion(*response.sessionVersion);
}

void ServiceHub::showSuspension(const std::string& request)
{
    log(Level::WARNING, "Server returned a 'Player is Banned' response. " + request);
    if (!std::exchange(_isSuspensionShown, true) && _browser)
        _browser->open(_urls->buildUrl("accountSuspended.jsp"));
}

void ServiceHub::checkContext(BaseService& service, const std::string& request, const Response& response)
{
    if (_arePaused) // the new login will end the game on the other device
        return;
    if (_login->userId.empty() || contextId.empty() || response.contextId.empty() || response.contextId == contextId)
        return;
    stopActions();
    service.abort();
    show({"{UI.reopened_title}", "{UI.TableService_1}", "", "{UI.reopened_button}", _logout.get()});
    errors->reportClientError({.name = "Reopened", .message = "Reopened", .details = Value::map({{"request", request}})});
    stopAllServices();
    _gameInteractive->dispatch();
}

void ServiceHub::stopActions()
{
    _isGameStopped = true;
    stopProcessingActions->dispatch();
}

bool ServiceHub::isCovered() const
{
    return _isInteractive->isCovered();
}

const std::string& ServiceHub::userId() const
{
    return _login->userId;
}

Session ServiceHub::session() const
{
    return {userId(), contextId};
}

void ServiceHub::show(const Notice& notice)
{
    if (_hasInitialData)
        return showNow(notice);
    errors->reportClientError({.name = "BaseService error",
        .message = "BaseService error before layout data is ready",
        .details = Value::map({{"content_title", notice.title}, {"content_message", notice.message}})});
    _waitingNotice = std::make_unique<Notice>(notice);
}

void ServiceHub::showNow(const Notice& notice)
{
    using util::i18n::Translation;
    const std::string title = Translation(notice.title).get(), message = Translation(notice.message).get({notice.argument});
    std::erase(_shownNotices, nullptr);
    for (const auto& shown : _shownNotices) { // don't repeat a message, or show a second one whose button does the same
        if (notice.pressed ? shown->buttonSignal == notice.pressed : shown->message == message && shown->title == title)
            return;
    }
    _shownNotices.emplace_back(_displayMessagePopup->tell({.title = title,
        .message = message,
        .button = notice.button,
        .useKes = notice.useKes,
        .next = notice.pressed,
        .persist = bool(notice.pressed)})); // must stay when another screen opens, because its button is the only way to continue
}

}

#include "resources/resourceTypes/BaseResource.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "core/IStatsController.h"
#include "core/NamedError.h"
#include "core/PreloaderProgressTracker.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "reflect/Class.h"
#include "resources/Hosts.h"
#include "resources/IResourceCache.h"

namespace resources::resourceTypes {

namespace {

constexpr int mostRetries = 2;
constexpr double gap = 2, longGap = 10; // seconds; the network may be away for a moment, or for longer
constexpr int longLoad = 5; // seconds
constexpr size_t mostReported = 4096; // limit for the content of a broken file in reports, in bytes

// The file name without path and endings. The path may be in the query: "d41d8.webp?orig=images2/Common.webp"
std::string shortName(std::string_view url)
{
    if (size_t slash = url.rfind('/'); slash != url.npos && slash > 0)
        url.remove_prefix(slash + 1);
    for (char ending : {'.', '?'}) {
        if (size_t at = url.find(ending); at != url.npos && at > 0)
            url = url.substr(0, at);
    }
    return std::string(url);
}

std::string fileName(std::string_view url)
{
    url.remove_prefix(url.rfind('/') + 1);
    size_t query = url.find('?');
    return std::string(url.substr(0, query > 0 ? query : url.npos));
}

Value detailsOf(std::exception_ptr error)
{
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        return known.details();
    } catch (...) {
        return {};
    }
}

// Replaces all characters that names of statistics can't contain.
std::string label(std::string text)
{
    for (char& each : text) {
        if (!std::isalnum(uint8_t(each)) && each != '-')
            each = '_';
    }
    return text;
}

}

void BaseResource::prepare(std::string id, Value given)
{
    _id = std::move(id);
    properties = std::move(given);
}

void BaseResource::startLoading(std::vector<std::string> urls, std::vector<std::string> retryUrls, net::Priority priority)
{
    _urls = std::move(urls);
    _retryUrls = std::move(retryUrls);
    _name = shortName(_urls[0]);
    _isUrgent = priority == net::Priority::Normal;
    _queue->add(&makeLoad(), priority);
}

void BaseResource::reload()
{
    _isLoaded = false;
    if (fromBundle())
        loadFromBundle();
    else
        _queue->add(&makeLoad());
}

// Also for resources that are still loading or have failed: the files replace the download.
void BaseResource::unpack(std::vector<std::string> urls, Contents files)
{
    dropLoad();
    _isLoaded = _didFail = false;
    _packed = std::move(files);
    _urls = std::move(urls);
    _name = shortName(_urls[0]);
    loadFromBundle();
}

void BaseResource::loadFromBundle()
{
    try {
        initContent(_packed);
    } catch (const Error&) {
        refuse(std::current_exception());
    }
}

net::Load& BaseResource::makeLoad()
{
    dropLoad();
    _load = make<net::Load>(_urls);
    listen(_load->completed, &BaseResource::arrived);
    listen(_load->failed, [this] { fail(_load->failedAddress(), _load->errorText()); });
    watch(*_load);
    return *_load;
}

void BaseResource::dropLoad()
{
    if (_load)
        _load->dispose();
    _load = nullptr;
}

void BaseResource::arrived()
{
    if (_retries > 0) {
        log(Level::MESSAGE,
            "BaseResource:logRetrySuccess - " + printedName() + ": Retry Load Succeeded " + std::to_string(_retries)
                + " on URL \"" + label(shown(_urls[0])) + "\"");
        count("retry_success", _urls[0]);
    }
    model::PreloaderProgressTracker::instance().addBytesLoaded(double(_load->bytesLoaded()));
    log(Level::TRACE, printedName() + " loadTime: " + numberText(_load->seconds()));
    for (const std::string& url : _urls)
        log(Level::TRACE, "  --" + shown(url));
    try {
        initContent(Contents(_load->contents()));
    } catch (const Error&) {
        refuse(std::current_exception());
    }
}

void BaseResource::confirmLoaded()
{
    if (_load && _load->seconds() >= longLoad)
        _stats->event({"Load", "long", fileName(_urls[0])}, uint32_t(_load->seconds()) * 1000);
    if (_load && isKept()) {
        for (size_t i = 0; i < _urls.size(); ++i)
            _cache->cacheResource(_urls[i], download(i));
    }
    dropLoad();
    _isLoaded = true;
    onLoadComplete.dispatch(*this);
}

void BaseResource::confirmBegun()
{
    _isLoaded = true;
    onLoadComplete.dispatch(*this);
}

void BaseResource::refusePage()
{
    fail(_load->addresses()[0], "Received unexpected HTML data ");
}

void BaseResource::refuse(std::exception_ptr error)
{
    const std::string url = _urls.back(), message = messageOf(error);
    const int status = _load ? _load->httpStatus() : 0;
    const Bytes content = download(_urls.size() - 1);
    log(Level::WARNING, "processLoadComplete initContent " + printedName() + " " + shown(url) + " " + message);
    if (fail(url, message))
        return;
    log(Level::WARNING, "Base Resource Init Failed. " + shown(url));
    const Value details = Value::map({{"resource", printedName()}, {"url", shown(url)}, {"httpStatus", status},
        {"content", mendUtf8(content.text().substr(0, mostReported))}, {"error", detailsOf(error)}});
    report(util::namedError("Base Resource Init Failed", details), printedName());
}

// True if there is another attempt, or a replacement for the resource.
bool BaseResource::fail(const std::string& url, const std::string& errorText)
{
    if (_retries < mostRetries && !fromBundle()) {
        ++_retries;
        log(Level::MESSAGE,
            "BaseResource:logRetry - " + printedName() + ": Retry Load " + std::to_string(_retries) + " on URL \""
                + label(shown(url)) + "\"");
        count("retry", url);
        if (!_retryUrls.empty() && _retryUrls[0] != _urls[0]) {
            log(Level::WARNING,
                "WARNING: Switching resource to load from failure case: " + shown(_urls[0]) + " " + shown(_retryUrls[0]));
            _urls = _retryUrls;
        }
        const int status = _load ? _load->httpStatus() : 0;
        const bool isRefused = status >= 400 && status < 500; // the host doesn't have it
        const bool isGap = _load && _load->state() == net::LoadState::Failed && !isRefused && !hostOf(url).empty();
        net::Load& load = makeLoad();
        load.bypassCaches = _retries == mostRetries;
        if (isGap)
            later(_retries < mostRetries ? gap : longGap, [next = Weak(&load)] {
                if (next && !next->isDisposed())
                    next->start();
            });
        else
            load.start();
        return true;
    }
    log(Level::ERROR, "BaseResource:logError - " + printedName() + ": " + errorText + " on URL \"" + shown(url) + "\"");
    const std::string host = hostOf(url);
    count("error", url, host.empty() ? "unknown" : isWithin(host, _device->application.domain) ? "zaz" : "external");
    if (_retries > 0)
        count("retry_fail", url);
    dropLoad();
    _didFail = true;
    onLoadFailed.dispatch(*this);
    return makeUpForFailure();
}

void BaseResource::count(const char* action, const std::string& url, std::string qualifier) const
{
    const double seconds = _load ? _load->seconds() : 0;
    _stats->event({"Load", action, label(shown(url)), std::move(qualifier)}, toUint32(seconds * 1000));
}

std::string BaseResource::printedName() const
{
    return exactClass().printedName();
}

// Hides the queries of other servers, because addresses of players' pictures contain keys there.
std::string BaseResource::shown(const std::string& url) const
{
    const std::string host = hostOf(url);
    return host.empty() || isWithin(host, _device->application.domain) ? url : url.substr(0, url.find_first_of("?#"));
}

Bytes BaseResource::download(size_t place) const
{
    return _load && place < _load->contents().size() ? _load->contents()[place] : Bytes();
}

Value BaseResource::readJson(const Bytes& text) const
{
    std::string why = "none";
    int line = -1;
    try {
        if (Value value = json::read(text.text()); !value.isNone())
            return value;
    } catch (const JsonError& error) {
        why = error.message();
        line = error.line();
    }
    throw DataError("JSON Resource Syntax Error",
        Value::map({{"service", printedName()}, {"url", shown(_urls.back())}, {"request", shown(_urls.back())},
            {"bytes_loaded", text.size()}, {"error_message", why}, {"line", line},
            {"data", mendUtf8(text.text().substr(0, mostReported))}, {"data_null", text.size() == 0 ? "true" : "false"},
            {"data_length", text.size()}}));
}

void BaseResource::disposing()
{
    dropLoad();
    _packed.clear();
    Scoped::disposing();
}

}

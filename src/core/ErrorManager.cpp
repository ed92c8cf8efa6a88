#include "core/ErrorManager.h"
#include "Kernel.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Redact.h"
#include "base/Text.h"
#include "core/ConsoleModel.h"
#include "core/IStatsController.h"
#include "display/Texture.h"
#include "net/Http.h"

namespace util {

namespace {

// The number after "Error #", or 0.
int errorCode(std::string_view text)
{
    constexpr std::string_view mark = "Error #";
    int code = 0;
    for (size_t at = text.find(mark); at != text.npos && code == 0; at = text.find(mark, at + 1))
        std::from_chars(text.data() + at + mark.size(), text.data() + text.size(), code);
    return std::max(code, 0);
}

std::string hexadecimal(int32_t hash)
{
    char text[16];
    auto end = std::to_chars(text, text + sizeof text, int64_t(hash), 16).ptr;
    return {text, end};
}

ClientError readError(std::exception_ptr error, std::string_view where)
{
    const std::string place(where);
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        Value details = known.details();
        details.set("where", place);
        const std::string name = details["errorname"].textOr(known.name());
        return {name, known.message(), known.trace(), std::move(details)};
    } catch (const std::exception& other) {
        return {"Error", other.what(), place};
    } catch (...) {
        return {"Error", "No message", place};
    }
}

bool needsNewContext(std::exception_ptr error)
{
    try {
        std::rethrow_exception(error);
    } catch (const display::GpuError& gpu) {
        return gpu.code() == display::GpuError::BufferFailed;
    } catch (...) {
        return false;
    }
}

}

void ErrorManager::catchErrors()
{
    auto& reporter = _kernel->reporter;
    reporter = [weak = Weak(this), before = reporter](std::exception_ptr error, std::string_view where) {
        if (weak)
            weak->reportError(error, where);
        if (before)
            before(error, where);
    };
}

void ErrorManager::reportError(std::exception_ptr error, std::string_view where)
{
    const ClientError described = readError(error, where);
    log(Level::ERROR, "Uncaught error " + described.name + " | " + described.message);
    reportClientError(described);
    if (renewContext && needsNewContext(error))
        renewContext();
}

std::string ErrorManager::getConsoleTrace(const model::ConsoleModel& console, int maxLines)
{
    std::string trace;
    const auto& history = console.consoleHistory();
    for (auto line = history.rbegin(); line != history.rend() && line - history.rbegin() <= maxLines; ++line)
        trace += (trace.empty() ? "" : "\n") + line->text;
    return trace;
}

void ErrorManager::reportClientError(const ClientError& error)
{
    const int32_t hash = textHash(error.stackTrace);
    const int code = errorCode(error.name) ? errorCode(error.name) : errorCode(error.message);
    const bool isNew = error.forceLog || (hash != 0 && !_reported.contains(hash));
    if (!reportURL.empty() && isNew) {
        _reported.insert(hash);
        send(error, hexadecimal(hash), code);
    } else if (!reportURL.empty() && stats) {
        stats->event({"Error", "client_trace", hexadecimal(hash)}, uint32_t(code));
    }
    // logged last, so that the report doesn't contain this line
    log(Level::DEBUG, "Client error: " + error.name + " " + error.message);
}

void ErrorManager::send(const ClientError& error, const std::string& traceCode, int code)
{
    Value fields = Value::map({{"trace_code", traceCode}, {"errorname", error.name},
        {"message", error.message.empty() ? error.name : error.message}, {"code", code}, {"stacktrace", error.stackTrace},
        {"consoletrace", getConsoleTrace(*_console, error.consoleLines)}, {"device", device}});
    auto add = [&](const Value& more) {
        for (const auto& [name, value] : more.entries())
            fields.set(name, value);
    };
    if (gameFields)
        add(gameFields());
    add(error.details);

    net::Form form;
    for (const auto& [name, value] : fields.entries()) {
        const std::string key = std::string(std::string_view(name)) + "=";
        form.emplace_back(std::string_view(name), redact(key + value.toText()).substr(key.size()));
    }
    _http->send({.address = reportURL, .method = "POST", .body = std::move(form)});
}

}

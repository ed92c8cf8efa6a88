#include "base/Redact.h"
#include "device/MemoryWatch.h"
#include "device/NativeLog.h"
#include "device/Script.h"
#include "device/Vibration.h"
#include <cstdio>
#include <fstream>
#include <malloc.h>
#include <unistd.h>

namespace device {

void Vibration::vibrate(int milliseconds)
{
    _script->write("vibrate", Value::map({{"milliseconds", milliseconds}}));
}

void NativeLog::write(std::string_view text)
{
    std::string line = redact(text);
    std::replace_if(
        line.begin(), line.end(), [](char c) { return uint8_t(c) < 0x20; }, ' ');
    if (isPrinted)
        std::fprintf(stderr, "%s\n", line.c_str());
    _script->write("log", Value::map({{"text", line}}));
}

namespace {

constexpr double lookEvery = 10, warnEvery = 60; // seconds
constexpr uint64_t littleMemory = 200 << 20, muchMemory = 32 << 20;

std::optional<uint64_t> availableMemory()
{
    std::ifstream facts("/proc/meminfo");
    for (std::string name, unit; facts >> name;) {
        uint64_t kilobytes = 0;
        if (name == "MemAvailable:" && facts >> kilobytes)
            return kilobytes * 1024;
        std::getline(facts, unit);
    }
    return {};
}

}

uint64_t MemoryWatch::heldMemory()
{
    uint64_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * uint64_t(sysconf(_SC_PAGESIZE));
}

void MemoryWatch::start()
{
    if (std::exchange(_isStarted, true))
        return;
    listen(_script->raised, [this](const std::string& event, const Value& fields) {
        if (event == "memory.low")
            low.dispatch(uint64_t(fields["bytes"].numberOr(littleMemory / 2)));
    });
    every(lookEvery, &MemoryWatch::look);
}

// Memory that was needed to load a screen stays with the process until malloc_trim() returns it.
void MemoryWatch::giveBackUnused()
{
    const uint64_t held = heldMemory();
    if (held < _needed + muchMemory) {
        _needed = std::min(_needed, held);
        return;
    }
    malloc_trim(0);
    _needed = heldMemory();
}

void MemoryWatch::look()
{
    double now = this->now();
    std::optional<uint64_t> bytes = availableMemory();
    if (bytes && *bytes < littleMemory && (!_warnedAt || now - *_warnedAt >= warnEvery)) {
        _warnedAt = now;
        low.dispatch(*bytes);
    }
    giveBackUnused();
}

}

#include "net/Loads.h"
#include "base/KernelParts.h"
#include "device/Files.h"
#include "net/Http.h"
#include "time/MainLoop.h"
#include "wiring/Injector.h"

namespace net {

namespace {

constexpr double longestSilence = 30; // seconds
constexpr size_t loadsAtOnce = 8; // for each host and priority

struct LocalFile {
    device::Place place;
    std::string_view path;
};

std::optional<LocalFile> localFile(std::string_view address)
{
    using enum device::Place;
    for (auto [beginning, place] : {std::pair("app:/", App), std::pair("cache:/", Cache), std::pair("data:/", Data)}) {
        if (address.starts_with(beginning))
            return LocalFile{place, address.substr(strlen(beginning))};
    }
    return {};
}

std::string hostOf(std::string_view address)
{
    size_t begin = address.find("://");
    if (begin == address.npos)
        return {};
    address.remove_prefix(begin + 3);
    return std::string(address.substr(0, address.find_first_of("/?#")));
}

}

Load::Load(std::vector<std::string> addresses)
    : _addresses(std::move(addresses))
{
    if (_addresses.empty())
        throw std::logic_error("a load without a file");
}

void Load::start()
{
    cancel();
    begin();
}

void Load::cancel()
{
    if (_state == LoadState::Loading || _queue)
        stop(LoadState::Waiting);
}

void Load::disposing()
{
    cancel();
    Scoped::disposing();
}

// Clearing the scope also closes the running requests.
void Load::forget()
{
    scope().clear();
    _contents.clear();
    _coming = nullptr;
    _progress.clear();
    _state = LoadState::Waiting;
}

void Load::begin()
{
    _contents.assign(_addresses.size(), {});
    _progress.assign(_addresses.size(), {});
    _coming = nullptr;
    _missing = _addresses.size();
    _httpStatus = 0;
    _failedAddress.clear();
    _errorText.clear();
    _startedAt = now();
    _state = LoadState::Loading;
    for (size_t place = 0; place < _addresses.size(); ++place)
        ask(place);
}

void Load::ask(size_t place)
{
    Injector& injector = KernelParts::current().injector;
    if (std::optional<LocalFile> file = localFile(_addresses[place])) {
        auto read = bind([this, place](std::optional<Bytes> content) {
            content ? arrived(place, std::move(*content)) : fail(place, "No such file");
        });
        return mainLoop().work(injector.get<device::Files>().reader(file->place, file->path), read);
    }
    HttpEvents events;
    events.status = bind([this](int status) { _httpStatus = status; });
    events.headers = bind([this](const std::vector<Header>& headers) { answered.dispatch(_httpStatus, headers); });
    if (place == 0)
        events.body = bind([this](const std::shared_ptr<const Inflow>& inflow) { _coming = inflow; });
    events.progress = bind([this, place](uint64_t loaded, uint64_t total) {
        _progress[place] = {loaded, total};
        progressed.dispatch();
    });
    events.end = bind([this, place](const HttpAnswer& answer) {
        answer.end == HttpAnswer::Complete ? arrived(place, answer.body) : fail(place, answer.errorText);
    });
    injector.get<HttpClient>().send(
        {.address = _addresses[place], .bypassCaches = bypassCaches, .silence = longestSilence}, std::move(events));
}

void Load::arrived(size_t place, Bytes content)
{
    _progress[place] = {content.size(), content.size()};
    _contents[place] = std::move(content);
    if (--_missing > 0)
        return;
    stop(LoadState::Complete);
    completed.dispatch();
}

void Load::fail(size_t place, std::string text)
{
    _failedAddress = _addresses[place];
    _errorText = std::move(text);
    stop(LoadState::Failed);
    failed.dispatch();
}

void Load::stop(LoadState state)
{
    if (_state == LoadState::Loading)
        _seconds = now() - _startedAt;
    _state = state;
    scope().clear();
    if (LoadQueue* queue = _queue.get()) {
        _queue = nullptr;
        queue->leave(*this);
    }
}

uint64_t Load::bytesLoaded() const
{
    uint64_t sum = 0;
    for (const Progress& file : _progress)
        sum += file.loaded;
    return sum;
}

uint64_t Load::bytesTotal() const
{
    uint64_t sum = 0;
    for (const Progress& file : _progress)
        sum += std::max(file.loaded, file.total);
    return sum;
}

double Load::seconds() const
{
    return _state == LoadState::Loading ? now() - _startedAt : _seconds;
}

void LoadQueue::add(Ref<Load> load, Priority priority)
{
    load->cancel();
    load->forget();
    if (isEmpty())
        _bytesDone = 0;
    load->_queue = this;
    Lines& lines = priority == Priority::Normal ? _normal : _low;
    lines[hostOf(load->addresses()[0])].waiting.push_back(load);
    if (priority == Priority::Normal) {
        stopLowOnes();
        startWaiting(_normal);
    }
    comeNextFrame();
}

void LoadQueue::leave(Load& load)
{
    Ref<Load> kept = &load;
    if (load.state() == LoadState::Complete)
        _bytesDone += load.bytesLoaded();
    for (Lines* lines : {&_normal, &_low}) {
        for (auto& [host, line] : *lines) {
            std::erase(line.waiting, kept);
            std::erase(line.running, kept);
        }
    }
    startWaiting(_normal);
    comeNextFrame();
}

// Low loads begin in the next frame, so that all normal loads of this frame go first.
void LoadQueue::comeNextFrame()
{
    if (std::exchange(_isComing, true))
        return;
    Callback<> come = bind([this] {
        _isComing = false;
        if (std::ranges::none_of(_normal, [](const auto& entry) { return !entry.second.waiting.empty(); }))
            startWaiting(_low);
    });
    mainLoop().post([come] { come(); });
}

void LoadQueue::startWaiting(Lines& lines)
{
    for (auto& [host, line] : lines) {
        while (line.running.size() < loadsAtOnce && !line.waiting.empty()) {
            line.running.push_back(std::move(line.waiting.front()));
            line.waiting.pop_front();
            line.running.back()->begin();
        }
    }
}

void LoadQueue::stopLowOnes()
{
    for (auto& [host, line] : _low) {
        for (const Ref<Load>& load : line.running)
            load->forget();
        line.waiting.insert(line.waiting.begin(), line.running.begin(), line.running.end());
        line.running.clear();
    }
}

bool LoadQueue::isEmpty() const
{
    auto isEmpty = [](const auto& entry) { return entry.second.waiting.empty() && entry.second.running.empty(); };
    return std::ranges::all_of(_normal, isEmpty) && std::ranges::all_of(_low, isEmpty);
}

template <class F> uint64_t LoadQueue::sum(F bytesOf) const
{
    uint64_t sum = _bytesDone;
    for (const Lines* lines : {&_normal, &_low}) {
        for (const auto& [host, line] : *lines) {
            for (const Ref<Load>& load : line.running)
                sum += bytesOf(*load);
        }
    }
    return sum;
}

uint64_t LoadQueue::bytesLoaded() const
{
    return sum([](const Load& load) { return load.bytesLoaded(); });
}

uint64_t LoadQueue::bytesTotal() const
{
    return sum([](const Load& load) { return load.bytesTotal(); });
}

}

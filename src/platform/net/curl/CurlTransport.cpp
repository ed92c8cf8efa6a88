#include "net/curl/CurlTransport.h"
#include "net/curl/Handle.h"
#include <atomic>
#include <thread>

namespace net {

namespace {

constexpr long bytesAtOnce = 64 << 10;
constexpr int longestSleep = 60'000; // milliseconds; whatever comes earlier wakes the thread

HttpAnswer::End endOf(CURLcode result)
{
    switch (result) {
    case CURLE_OK:
        return HttpAnswer::Complete;
    case CURLE_COULDNT_RESOLVE_PROXY:
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
    case CURLE_OPERATION_TIMEDOUT:
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_PEER_FAILED_VERIFICATION:
        return HttpAnswer::NoConnection;
    default:
        return HttpAnswer::Broken;
    }
}

class CurlTransport final : public Transport {
public:
    explicit CurlTransport(const AddressBook&);
    ~CurlTransport() override;

    void start(int call, WireRequest) override;
    void close(int call) override;
    bool isSending() const override { return _unsent > 0; }

private:
    class Transfer;

    void run();
    bool takeOrders();
    void begin(std::unique_ptr<Transfer>);
    void end(int call, bool isFinished, CURLcode = CURLE_OK);

    const AddressBook& _addresses;
    std::atomic<int> _unsent = 0;

    std::mutex _mutex;
    std::vector<std::unique_ptr<Transfer>> _new; // these three are guarded by the mutex
    std::vector<int> _closed;
    bool _isEnding = false;

    // Only used by the thread.
    CURLM* const _multi;
    std::map<int, std::unique_ptr<Transfer>> _transfers;
    std::vector<Handle> _idle; // a used handle starts faster than a new one
    std::thread _thread;
};

class CurlTransport::Transfer {
public:
    Transfer(CurlTransport& transport, int call, WireRequest request, std::string wire)
        : call(call)
        , _transport(transport)
        , _request(std::move(request))
        , _wire(std::move(wire))
        , _isUnsent(_request.method == "POST")
    {
        _transport._unsent += _isUnsent;
    }
    ~Transfer()
    {
        _transport._unsent -= _isUnsent;
        if (_inflow)
            _inflow->end();
    }

    void prepare(Handle);
    void noteSent();
    HttpAnswer answer(CURLcode);

    const int call;
    Handle handle;

private:
    void addHeaders();
    size_t hearHeader(std::string_view line);
    size_t hearBody(std::span<const uint8_t>);

    CurlTransport& _transport;
    const WireRequest _request;
    const std::string _wire;
    std::unique_ptr<curl_slist, FreeCurl> _headers;
    std::shared_ptr<Inflow> _inflow; // if the size is known; otherwise _body is used
    std::vector<uint8_t> _body;
    curl_off_t _total = 0;
    bool _isUnsent;
    bool _hasHead = false;
    bool _isTooLarge = false;
};

void CurlTransport::Transfer::prepare(Handle fresh)
{
    handle = std::move(fresh);
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
    setServer(curl, _wire);
    curl_easy_setopt(curl, CURLOPT_BUFFERSIZE, bytesAtOnce);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(curl, CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    addHeaders();
    if (_request.method == "POST") {
        curl_easy_setopt(curl, CURLOPT_POST, 1L);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_request.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, _request.body.isEmpty() ? "" : _request.body.text().data());
    }

    curl_write_callback header = [](char* data, size_t, size_t count, void* transfer) {
        return static_cast<Transfer*>(transfer)->hearHeader({data, count});
    };
    curl_write_callback body = [](char* data, size_t, size_t count, void* transfer) {
        return static_cast<Transfer*>(transfer)->hearBody({reinterpret_cast<uint8_t*>(data), count});
    };
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, header);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, body);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
}

void CurlTransport::Transfer::addHeaders()
{
    auto add = [this](const std::string& line) { _headers.reset(curl_slist_append(_headers.release(), line.c_str())); };
    for (const Header& header : _request.headers)
        add(header.value.empty() ? header.name + ";" : header.name + ": " + header.value);
    // Suppress headers that curl would add by itself.
    add("Expect:");
    if (valueOf(_request.headers, "Content-Type").empty())
        add("Content-Type:");
    curl_easy_setopt(handle.get(), CURLOPT_HTTPHEADER, _headers.get());
}

size_t CurlTransport::Transfer::hearHeader(std::string_view line)
{
    long status = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
    const bool isEnd = line == "\r\n" || line == "\n";
    if (!isEnd || status < 200 || std::exchange(_hasHead, true))
        return line.size();

    std::vector<Header> headers;
    for (curl_header* at = nullptr; (at = curl_easy_nextheader(handle.get(), CURLH_HEADER, -1, at));)
        headers.push_back({at->name, at->value});
    if (valueOf(headers, "Content-Encoding").empty())
        curl_easy_getinfo(handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &_total);
    _total = std::max<curl_off_t>(_total, 0);
    if (_total > 0 && uint64_t(_total) <= _request.maxBytes)
        _inflow = std::make_shared<Inflow>(size_t(_total));
    _transport.answered(call, int(status), std::move(headers), _inflow);
    return line.size();
}

size_t CurlTransport::Transfer::hearBody(std::span<const uint8_t> bytes)
{
    if (_inflow) {
        _inflow->add(bytes);
        _transport.loaded(call, _inflow->come(), _total);
        return bytes.size();
    }
    _body.insert(_body.end(), bytes.begin(), bytes.end());
    _transport.loaded(call, _body.size(), _total);
    _isTooLarge = _body.size() > _request.maxBytes;
    return _isTooLarge ? 0 : bytes.size();
}

void CurlTransport::Transfer::noteSent()
{
    long requestBytes = 0;
    curl_off_t bodyBytes = 0;
    if (!_isUnsent)
        return;
    curl_easy_getinfo(handle.get(), CURLINFO_REQUEST_SIZE, &requestBytes);
    curl_easy_getinfo(handle.get(), CURLINFO_SIZE_UPLOAD_T, &bodyBytes);
    if (requestBytes > 0 && size_t(bodyBytes) >= _request.body.size()) {
        _isUnsent = false;
        --_transport._unsent;
    }
}

HttpAnswer CurlTransport::Transfer::answer(CURLcode result)
{
    if (_isTooLarge)
        result = CURLE_OK; // HttpClient recognises it by its size
    HttpAnswer answer{endOf(result)};
    if (result != CURLE_OK)
        answer.errorText = curl_easy_strerror(result);
    answer.body = _inflow ? Bytes(_inflow, {_inflow->data(), _inflow->come()}) : Bytes(std::move(_body));
    answer.bytesLoaded = answer.body.size();
    return answer;
}

CurlTransport::CurlTransport(const AddressBook& addresses)
    : _addresses(addresses)
    , _multi(curl_multi_init())
    , _thread([this] { run(); })
{
}

CurlTransport::~CurlTransport()
{
    {
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    curl_multi_wakeup(_multi);
    _thread.join();
    while (!_transfers.empty())
        end(_transfers.begin()->first, false);
    _idle.clear();
    curl_multi_cleanup(_multi);
}

void CurlTransport::start(int call, WireRequest request)
{
    std::string wire = _addresses.wire(request.address);
    auto transfer = std::make_unique<Transfer>(*this, call, std::move(request), std::move(wire));
    {
        std::lock_guard lock(_mutex);
        _new.push_back(std::move(transfer));
    }
    curl_multi_wakeup(_multi);
}

void CurlTransport::close(int call)
{
    {
        std::lock_guard lock(_mutex);
        _closed.push_back(call);
    }
    curl_multi_wakeup(_multi);
}

void CurlTransport::run()
{
    ignoreHangUps();
    while (takeOrders()) {
        int count = 0;
        curl_multi_perform(_multi, &count);
        while (CURLMsg* message = curl_multi_info_read(_multi, &count)) {
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            end(transfer->call, true, message->data.result);
        }
        if (_unsent > 0) {
            for (auto& [call, transfer] : _transfers)
                transfer->noteSent();
        }
        curl_multi_poll(_multi, nullptr, 0, longestSleep, nullptr);
    }
}

bool CurlTransport::takeOrders()
{
    std::vector<std::unique_ptr<Transfer>> begun;
    std::vector<int> closed;
    {
        std::lock_guard lock(_mutex);
        if (_isEnding)
            return false;
        begun.swap(_new);
        closed.swap(_closed);
    }
    for (auto& transfer : begun)
        begin(std::move(transfer));
    for (int call : closed)
        end(call, false);
    return true;
}

void CurlTransport::begin(std::unique_ptr<Transfer> transfer)
{
    Handle handle;
    if (_idle.empty()) {
        handle.reset(curl_easy_init());
    } else {
        handle = std::move(_idle.back());
        _idle.pop_back();
    }
    transfer->prepare(std::move(handle));
    curl_multi_add_handle(_multi, transfer->handle.get());
    _transfers[transfer->call] = std::move(transfer);
}

void CurlTransport::end(int call, bool isFinished, CURLcode result)
{
    auto found = _transfers.find(call);
    if (found == _transfers.end())
        return;
    auto transfer = std::move(found->second);
    _transfers.erase(found);
    curl_multi_remove_handle(_multi, transfer->handle.get());
    if (isFinished)
        ended(call, transfer->answer(result));
    curl_easy_reset(transfer->handle.get());
    _idle.push_back(std::move(transfer->handle));
}

}

std::unique_ptr<Transport> makeCurlTransport(const AddressBook& addresses)
{
    return std::make_unique<CurlTransport>(addresses);
}

}

#include "net/Http.h"
#include "net/curl/CurlTransport.h"
#include "support/TestKernel.h"
#include <benchmark/benchmark.h>
#include <curl/curl.h>
#include <httplib.h>
#include <thread>

// Benchmarks and their baselines; the limit stands beside each.

namespace {

// Answers with as many bytes as the path's last number.
class Server : public httplib::Server {
public:
    Server()
    {
        set_tcp_nodelay(true);
        set_keep_alive_max_count(1'000'000'000);
        set_keep_alive_timeout(1);
        Get(".*/(\\d+)", [this](const httplib::Request& request, httplib::Response& response) {
            response.set_content_provider(std::stoul(request.matches[1]), "application/octet-stream",
                [this](size_t at, size_t size, httplib::DataSink& sink) { return sink.write(_content.data() + at, size); });
        });
        port = bind_to_any_port("127.0.0.1");
        _thread = std::thread([this] { listen_after_bind(); });
    }
    ~Server()
    {
        stop();
        _thread.join();
    }
    int port;

private:
    const std::string _content = std::string(32 << 20, 'x');
    std::thread _thread;
};

void HttpBare(benchmark::State& state)
{
    Server server;
    CURL* curl = curl_easy_init();
    const std::string address
        = "http://127.0.0.1:" + std::to_string(server.port) + "/game.example/" + std::to_string(state.range());
    curl_easy_setopt(curl, CURLOPT_URL, address.c_str());
    curl_write_callback keep = [](char* data, size_t, size_t count, void* body) {
        static_cast<std::string*>(body)->append(data, count);
        return count;
    };
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, keep);
    for (auto _ : state) {
        std::string body;
        body.reserve(state.range());
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
        if (curl_easy_perform(curl) != CURLE_OK || body.size() != size_t(state.range()))
            state.SkipWithError("no answer");
    }
    curl_easy_cleanup(curl);
}

void Http(benchmark::State& state)
{
    Server server;
    TestKernel kernel;
    kernel.injector.singleton<net::AddressBook>();
    net::AddressBook& addresses = kernel.injector.get<net::AddressBook>();
    addresses.useSandbox(server.port);
    Ref<net::HttpClient> http = kernel.injector.make<net::HttpClient>(net::makeCurlTransport(addresses));
    Scope scope;
    const std::string address = "https://game.example/" + std::to_string(state.range());
    for (auto _ : state) {
        size_t loaded = 0;
        net::HttpCall call = http->send(
            {.address = address}, {.end = scope.bind([&](const net::HttpAnswer& answer) { loaded = answer.body.size(); })});
        while (call.isRunning()) {
            kernel.loop.frame();
            std::this_thread::yield(); // the game sleeps between frames and leaves the core to other threads
        }
        if (loaded != size_t(state.range()))
            state.SkipWithError("no answer");
    }
    http->dispose();
}

BENCHMARK(HttpBare)->Arg(1 << 10)->UseRealTime();
BENCHMARK(Http)->Arg(1 << 10)->UseRealTime(); // at most 2.5 times HttpBare
BENCHMARK(HttpBare)->Arg(32 << 20)->UseRealTime();
BENCHMARK(Http)->Arg(32 << 20)->UseRealTime(); // at most 1.3 times

}

BENCHMARK_MAIN();

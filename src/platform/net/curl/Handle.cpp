#include "net/curl/Handle.h"
#include <csignal>

namespace net {

namespace {
constexpr long secondsToConnect = 15;
}

void setServer(CURL* curl, const std::string& wire)
{
    curl_easy_setopt(curl, CURLOPT_URL, wire.c_str());
    if (wire.starts_with("https:"))
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "https");
    else
        curl_easy_setopt(curl, CURLOPT_NOPROXY, "*"); // the sandbox is on this machine
    curl_easy_setopt(curl, CURLOPT_SSLVERSION, long(CURL_SSLVERSION_TLSv1_2));
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, secondsToConnect);
    curl_easy_setopt(curl, CURLOPT_TCP_KEEPALIVE, 1L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // don't wait for a name server that doesn't answer
}

void ignoreHangUps()
{
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

}

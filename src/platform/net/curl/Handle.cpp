#include "net/curl/Handle.h"
#include <csignal>
#include <netinet/tcp.h>
#include <sys/socket.h>

namespace net {

namespace {

constexpr long secondsToConnect = 15;

// A device that changes its network isn't told that its connections are dead: requests would wait on them for a minute or more.
int noticeDeath(void*, curl_socket_t socket, curlsocktype)
{
    constexpr unsigned longestSilence = 10'000; // milliseconds in which nothing is acknowledged, not even a question
    setsockopt(socket, SOL_TCP, TCP_USER_TIMEOUT, &longestSilence, sizeof longestSilence);
    return CURL_SOCKOPT_OK;
}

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
    curl_easy_setopt(curl, CURLOPT_TCP_KEEPIDLE, 5L);
    curl_easy_setopt(curl, CURLOPT_TCP_KEEPINTVL, 1L); // asks several times, because a single question may get lost
    curl_easy_setopt(curl, CURLOPT_SOCKOPTFUNCTION, noticeDeath);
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

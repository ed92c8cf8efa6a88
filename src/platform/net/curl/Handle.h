#pragma once
#include <curl/curl.h>
#include <memory>
#include <string>

// Settings that all connections share.
namespace net {

struct FreeCurl {
    void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};
struct FreeMulti {
    void operator()(CURLM* multi) const { curl_multi_cleanup(multi); }
};
using Handle = std::unique_ptr<CURL, FreeCurl>;

void setServer(CURL*, const std::string& wire); // sets the address and the rules for a safe connection
void ignoreHangUps(); // blocks SIGPIPE for the calling thread: a closed connection must not end the game

}

#pragma once
#include <curl/curl.h>
#include <memory>
#include <string>

// What all connections of the game have in common.
namespace net {

struct FreeCurl {
    void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};
struct FreeMulti {
    void operator()(CURLM* multi) const { curl_multi_cleanup(multi); }
};
using Handle = std::unique_ptr<CURL, FreeCurl>;

void setServer(CURL*, const std::string& wire); // where it leads, and how safely
void ignoreHangUps(); // a server that hangs up is no reason to end the game; for the thread that calls it

}

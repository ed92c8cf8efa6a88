#pragma once
#include "base/Bytes.h"
#include "net/Loads.h"
#include <optional>

namespace resources {

// Loads complete addresses in advance and keeps their content until the game ends. They are no assets: neither lists nor the
// device's cache know them.
class URLPreloader : public Object {
public:
    static void loadUrl(const std::string& url); // once; a failed load can be started again
    static std::optional<Bytes> getResult(const std::string& url);
    static bool isPending(const std::string& url);

private:
    static const net::Load* find(const std::string& url);

    std::map<std::string, Ref<net::Load>> _loads;
};

}

#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include "records/Version.h"
#include <vector>

namespace dataModel {

// "SLOTS:FACEBOOK": a product and the network that its players come from.
struct AppId {
    std::string product, network;
    void init(std::string_view); // ignores a text without ":"
};

// One earlier login of a player.
struct Login : Record {
    Version clientVersion, serverVersion;
    std::string platform, networkUserId, ipAddress;
    std::string flashInfo; // device data that the client had sent: "OS=Android%2013&R=1280x720&..."
    Date time;
    void setAppId(const std::string& text) { _appId.init(text); }

    // Readable descriptions; empty if the client had sent nothing.
    std::string os() const; // "iOS 9.3.2 - iPhone 6s"
    std::string resolution() const; // "1280x720 160 DPI"
    std::string version() const; // version of the client's runtime
    std::string network() const { return _appId.network.empty() ? "FACEBOOK" : _appId.network; }
    static void describe(Describe<Login>&);

private:
    std::string said(std::string_view key) const;
    AppId _appId;
};

struct LoginHistory : Record {
    std::vector<Ref<const Login>> firsts, lasts;
    static void describe(Describe<LoginHistory>&);
};

// A user's account in one product.
struct ProductData : Record {
    std::string kesId;
    static void describe(Describe<ProductData>&);
};

struct IOSDeviceTypes {
    static std::string_view IOSDevice(std::string_view code); // "iPhone8,1" -> "iPhone 6s"; empty if unknown
};

}

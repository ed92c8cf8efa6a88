#pragma once
#include "device/Forward.h"
#include "device/StartOptions.h"

namespace device {

struct ApplicationInfo {
    std::string name, version;
    std::string label; // the version that the store shows
    std::string id, description;
    std::string domain; // of all the game's servers
    std::string icon; // a picture below app:/
};

// Facts about the device. They are read at the start and never change.
struct DeviceInfo : Record {
    DeviceInfo(const StartOptions&, Files&);

    Screen screen;
    std::string language; // two letters, or "zh-CN" and "zh-TW"; "xu" if unknown: then use the first of `languages`
    std::vector<std::string> languages;
    std::string system, runtime; // "Linux 6.1", "Desktop 1.0"
    std::string capabilities; // "OS=Linux%206.1&R=1280x720&DP=160&V=Desktop%201.0"
    std::string buildProperties; // empty on a desktop
    ApplicationInfo application; // from app:/application.json
    std::string identifier; // 32 hexadecimal digits that tell this device from all others
    bool isNewInstall = false; // true for the whole first run
};

}

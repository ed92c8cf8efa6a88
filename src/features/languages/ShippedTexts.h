#pragma once
#include "wiring/Inject.h"

namespace device {
class Files;
struct DeviceInfo;
}
namespace model {
class IEncryptedStorage;
}
namespace util::i18n {
class I18NManager;
}

namespace service {

// The texts that come with the game: there before any answer of the server, and without one.
class ShippedTexts : public Object {
public:
    void speakAsDevice(); // or as the player has chosen on it
    void speak(); // the current language, or the chosen one

private:
    Inject<util::i18n::I18NManager> _texts;
    Inject<device::Files> _files;
    Inject<device::DeviceInfo> _device;
    Inject<model::IEncryptedStorage> _storage;
    InjectOptional<std::string> _localize{"localize"}; // of the configuration
};

}

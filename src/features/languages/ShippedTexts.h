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

// The texts that are installed with the game. They are available before the server has answered, and without a server.
class ShippedTexts : public Object {
public:
    void speakAsDevice(); // in the language of the device, or in the one that the player has chosen
    void speak(); // loads the texts of the current or the chosen language

private:
    Inject<util::i18n::I18NManager> _texts;
    Inject<device::Files> _files;
    Inject<device::DeviceInfo> _device;
    Inject<model::IEncryptedStorage> _storage;
    InjectOptional<std::string> _localize{"localize"}; // from the configuration
};

}

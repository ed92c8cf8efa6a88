#pragma once
#include "wiring/Signal.h"

namespace service {

// Loads the lists of the game's files.
class IAssetManifestService {
public:
    virtual ~IAssetManifestService() = default;
    // Dispatches "AssetManifestLoadedSignal" and then "TextureManifestLoadedSignal".
    virtual void loadAssetManifest() = 0;
    // Loads the hashes of the files in some folders, such as those of a slot machine: "Aztecs|SlotThemes/Common/|Progressive/".
    // Set mayFail if the game can continue without an answer, because the files are already on the device.
    virtual void loadAssetHashesByFilter(const std::string& filter, bool mayFail = false) = 0;
    // A text that changes when one of the files whose paths contain the word has changed, according to the last answer.
    virtual std::string versionOf(std::string_view word) const = 0;
    Signal<const std::string&> hashesByFilterLoadedSignal{"hashesByFilterLoadedSignal"};
};

}

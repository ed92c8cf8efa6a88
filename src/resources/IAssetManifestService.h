#pragma once
#include "wiring/Signal.h"

namespace service {

// Brings the lists that tell where the game's files are.
class IAssetManifestService {
public:
    virtual ~IAssetManifestService() = default;
    // Ends with "AssetManifestLoadedSignal", then "TextureManifestLoadedSignal".
    virtual void loadAssetManifest() = 0;
    // The files of some folders, as a slot machine needs them: "Aztecs|SlotThemes/Common/|Progressive/"
    virtual void loadAssetHashesByFilter(const std::string& filter) = 0;
    Signal<const std::string&> hashesByFilterLoadedSignal{"hashesByFilterLoadedSignal"};
};

}

#pragma once
#include "wiring/Signal.h"

namespace service {

// Brings the lists that tell where the game's files are.
class IAssetManifestService {
public:
    virtual ~IAssetManifestService() = default;
    // Ends with "AssetManifestLoadedSignal", then "TextureManifestLoadedSignal".
    virtual void loadAssetManifest() = 0;
    // The files of some folders, as a slot machine needs them: "Aztecs|SlotThemes/Common/|Progressive/". Who has them already
    // may do without an answer.
    virtual void loadAssetHashesByFilter(const std::string& filter, bool mayFail = false) = 0;
    // Of those whose paths contain the word, as the last answer tells of them: another one when any of them has changed.
    virtual std::string versionOf(std::string_view word) const = 0;
    Signal<const std::string&> hashesByFilterLoadedSignal{"hashesByFilterLoadedSignal"};
};

}

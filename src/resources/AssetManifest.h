#pragma once
#include "base/Dictionary.h"
#include "base/Value.h"
#include <functional>

namespace resources {

// The list of the game's files: which ones exist, the hash of each one's content, and which atlas contains which pictures.
class AssetManifest {
public:
    // Replaces the list. Takes {"images2/Common.webp": "d41d8"}, or a text with a line of hash, tab and path for each file.
    void setAssetManifest(const Value& hashes);
    void addAssetManifestEntries(std::string_view lines);
    void addAssetManifestDict(const Dictionary<std::string, std::string>& hashes);
    bool isReady() const { return _isReady; }
    // true for all paths until there is a list
    bool assetExists(std::string_view path) const { return !_isReady || _hashes.has(path); }
    std::string_view hash(std::string_view path) const; // empty if there is none

    // The variant of a file for this device: in the folder of the device's art, or in another image format.
    std::string getLayoutSpecificUrl(std::string_view path) const;
    static std::string adapted(std::string_view path, const std::function<bool(std::string_view)>& exists);

    // The atlas that contains the pictures of each folder: {"Common": "Common"}
    void initializeTextureManifest(const Value& atlases);
    std::string getAtlasByTextureId(std::string_view textureId) const; // "Common" for "Common/Arrow"; empty if there is none
    // Also for pictures in nested folders. Throws std::logic_error before initializeTextureManifest(). With stripLastPath false,
    // the id is the name of an atlas already.
    std::string getAtlasName(std::string_view textureId, bool stripLastPath = true) const;
    static std::string_view getTextureName(std::string_view textureId); // "Arrow" for "Common/Arrow"; empty without a folder

private:
    Dictionary<std::string, std::string> _hashes;
    bool _isReady = false;
    Value _atlases;
};

}

#pragma once
#include "base/Dictionary.h"
#include "base/Value.h"
#include <functional>

namespace resources {

// Which files there are, under which hash each is fetched, and which atlas holds which pictures.
class AssetManifest {
public:
    // By path: {"images2/Common.webp": "d41d8"}, or a text with such a line for each: the hash, a tab, the path.
    void setAssetManifest(const Value& hashes);
    void addAssetManifestEntries(std::string_view lines);
    void addAssetManifestDict(const Dictionary<std::string, std::string>& hashes);
    bool isReady() const { return _isReady; }
    bool assetExists(std::string_view path) const { return !_isReady || _hashes.has(path); } // before the first list: all do
    std::string_view hash(std::string_view path) const; // empty without one

    // The path of the file that stands for this one on the device: in the folder of its art, or in another format.
    std::string getLayoutSpecificUrl(std::string_view path) const;
    static std::string adapted(std::string_view path, const std::function<bool(std::string_view)>& exists);

    // {"Common": "Common"}: the pictures of a folder and the atlas that holds them.
    void initializeTextureManifest(const Value& atlases);
    std::string getAtlasByTextureId(std::string_view textureId) const; // "Common" for "Common/Arrow"; empty without one
    // Of a picture that may lie in nested folders; without a list, std::logic_error.
    std::string getAtlasName(std::string_view textureId) const;

private:
    Dictionary<std::string, std::string> _hashes;
    bool _isReady = false;
    Value _atlases;
};

}

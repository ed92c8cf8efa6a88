#include "resources/AssetManifest.h"
#include "core/LayoutUtil.h"
#include <stdexcept>

namespace resources {

namespace {

constexpr std::string_view imageEndings[] = {".atf", ".png", ".jpg", ".jxr", ".webp"};

// Replaces the first image ending in a path.
std::string withEnding(std::string_view path, std::string_view ending)
{
    size_t first = path.npos, length = 0;
    for (std::string_view each : imageEndings) {
        if (size_t at = path.find(each); at < first && each != ending) {
            first = at;
            length = each.size();
        }
    }
    std::string changed(path);
    return first == path.npos ? changed : changed.replace(first, length, ending);
}

}

void AssetManifest::setAssetManifest(const Value& hashes)
{
    _hashes.clear();
    _isReady = true;
    if (hashes.kind() == Value::Kind::Text)
        return addAssetManifestEntries(hashes.text());
    for (const auto& [path, hash] : hashes.entries())
        _hashes[path] = hash.textOr("");
}

void AssetManifest::addAssetManifestEntries(std::string_view lines)
{
    while (!lines.empty()) {
        const std::string_view line = lines.substr(0, lines.find('\n'));
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        if (line.empty())
            continue;
        const size_t tab = line.find('\t');
        _hashes[tab == line.npos ? line : line.substr(tab + 1)] = tab == line.npos ? "" : line.substr(0, tab);
        _isReady = true;
    }
}

void AssetManifest::addAssetManifestDict(const Dictionary<std::string, std::string>& hashes)
{
    for (const auto& [path, hash] : hashes)
        _hashes[path] = hash;
    _isReady |= !hashes.isEmpty();
}

std::string_view AssetManifest::hash(std::string_view path) const
{
    const std::string* found = _hashes.find(path);
    return found ? *found : std::string_view();
}

std::string AssetManifest::getLayoutSpecificUrl(std::string_view path) const
{
    return adapted(path, [this](std::string_view each) { return assetExists(each); });
}

std::string AssetManifest::adapted(std::string_view path, const std::function<bool(std::string_view)>& exists)
{
    const std::string asked(path), folder(util::LayoutUtil::layout);
    std::vector<std::string> candidates{folder + asked};
    if (std::ranges::any_of(imageEndings, [&](std::string_view ending) { return path.find(ending) != path.npos; })) {
        const std::string webp = withEnding(path, ".webp"), jxr = withEnding(path, ".jxr");
        candidates = {folder + webp, folder + jxr, folder + asked, webp, jxr, asked};
    }
    auto found = std::ranges::find_if(candidates, exists);
    return found == candidates.end() ? asked : *found;
}

void AssetManifest::initializeTextureManifest(const Value& atlases)
{
    _atlases = atlases;
}

std::string AssetManifest::getAtlasByTextureId(std::string_view textureId) const
{
    const size_t slash = textureId.find('/');
    return slash == textureId.npos ? std::string() : _atlases[textureId.substr(0, slash)].textOr("");
}

std::string_view AssetManifest::getTextureName(std::string_view textureId)
{
    const size_t slash = textureId.find('/');
    return slash == textureId.npos ? std::string_view() : textureId.substr(slash + 1);
}

std::string AssetManifest::getAtlasName(std::string_view textureId, bool stripLastPath) const
{
    if (textureId.empty())
        return {};
    if (_atlases.isNone())
        throw std::logic_error("_textureManifest was null.");
    if (!stripLastPath)
        return std::string(textureId);
    const size_t slash = textureId.rfind('/');
    const std::string_view folder = textureId.substr(0, slash == textureId.npos ? 0 : slash);
    if (folder.empty() || _atlases.has(folder))
        return _atlases[folder].textOr("");
    return folder.find('/') == folder.npos ? std::string() : std::string(folder);
}

}

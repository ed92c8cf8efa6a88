#include "viewLayout/BundleArt.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "reflect/Registry.h"
#include "resources/resourceTypes/BitmapFontResource.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "viewLayout/PreparedLayout.h"

namespace viewLayout {

using namespace resources::resourceTypes;

namespace {

// The last two parts of an id name the picture in its atlas: "Slots/Aztecs/Reel" is "Aztecs/Reel".
std::string_view nameInAtlas(std::string_view id)
{
    const size_t last = id.rfind('/');
    const size_t before = last == id.npos || last == 0 ? id.npos : id.rfind('/', last - 1);
    return before == id.npos ? id : id.substr(before + 1);
}

}

void BundleArt::add(const TextureReference& reference, bool isDeferrable)
{
    const std::string& text = reference.text;
    const resources::LoadOptions options{.deferrable = isDeferrable};
    if (reference.kind == TextureReference::Font) {
        resources::LoadOptions ofFont = options;
        if (!reference.useTextureScale.isNone())
            ofFont.properties = Value::map({{"useTextureScale", reference.useTextureScale}});
        _bundle->addBitmapFont(text, text, ofFont);
        return;
    }
    if (text.find('.', 1) != text.npos) {
        _bundle->addResource<TextureResource>(text, text, options);
        return;
    }
    std::string atlas;
    if (reference.kind == TextureReference::Texture)
        atlas = resources::ResourceManager::instance().manifest.getAtlasName(text);
    else if (text.find('/', 1) != text.npos)
        atlas = text;
    if (!atlas.empty())
        _bundle->addTextureAtlas(atlas, {}, options);
}

void BundleArt::addAsset(const std::string& name, const Value& asset, bool isDeferrable)
{
    const std::string url = asset["url"].textOr(""), type = asset["type"].textOr("");
    const resources::LoadOptions options{
        .priority = asset["priority"] == "priority_low" ? net::Priority::Low : net::Priority::Normal,
        .decorate = asset.has("decorate") ? asset["decorate"].truth() : true,
        .ttl = asset["ttl"].numberOr(-1),
        .properties = asset["properties"],
        .deferrable = isDeferrable,
    };
    if (asset["asset"] == "textureAtlas") {
        _bundle->addTextureAtlas(name, url, options);
        return;
    }
    const Class* named = KernelParts::current().classes.find<BaseResource>(type);
    if (!named)
        throw DataError("The asset \"" + name + "\" has an unknown type \"" + type + "\"");
    _bundle->add(name, url, *named, options);
}

Ref<display::Texture> BundleArt::texture(std::string_view id, Rect& grid) const
{
    if (auto* picture = _bundle->getResource(id)) {
        auto* single = dynamic_cast<TextureResource*>(picture);
        return single && single->isLoaded() ? single->texture() : nullptr;
    }
    const std::string_view name = nameInAtlas(id);
    for (const auto& [key, held] : _bundle->getResources()) {
        auto* resource = dynamic_cast<TextureAtlasResource*>(held.get());
        const display::TextureAtlas* atlas = resource ? resource->textureAtlas().get() : nullptr;
        Ref<display::Texture> found = atlas ? atlas->texture(name) : nullptr;
        if (!found)
            continue;
        grid = atlas->scale9(name).value_or(Rect());
        return found;
    }
    return nullptr;
}

Ref<display::TextureAtlas> BundleArt::atlas(std::string_view id) const
{
    if (auto* named = _bundle->getResource<TextureAtlasResource>(id))
        return named->textureAtlas();
    return _bundle->getTextureAtlas(id);
}

Ref<Object> BundleArt::font(std::string_view name) const
{
    auto* resource = _bundle->getResource<BitmapFontResource>(name);
    return resource && resource->isLoaded() ? Ref<Object>(resource->bitmapFont()) : nullptr;
}

}

#include "resources/ResourceBundle.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "core/Dependency.h"
#include "resources/resourceTypes/BitmapFontResource.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "time/FrameClock.h"

namespace resources {

using resourceTypes::BaseResource;
using resourceTypes::BitmapFontResource;
using resourceTypes::TextureAtlasResource;

namespace {

// The addresses of a picture, such as "images2/Common.webp", and of the description beside it.
Urls pictureUrls(const std::string& name, std::string imageUrl, const char* description)
{
    if (imageUrl.empty())
        imageUrl = name.starts_with(ResourceBundle::DEFAULT_IMAGE_DIR) ? name : ResourceBundle::DEFAULT_IMAGE_DIR + name;
    if (imageUrl.find('.') == std::string::npos)
        imageUrl += ResourceBundle::DEFAULT_IMAGE_EXTENSION;
    size_t letters = imageUrl.size();
    while (letters > 0 && std::isalpha(uint8_t(imageUrl[letters - 1])))
        --letters;
    const bool hasEnding = letters > 0 && letters < imageUrl.size();
    return {imageUrl, imageUrl.substr(0, hasEnding ? letters - 1 : imageUrl.size()) + description};
}

}

void ResourceBundle::add(
    std::string name, const Urls& urls, const Class& type, LoadOptions options, Heard onLoaded, Heard onFailed)
{
    if (!urls.isBlank() && std::ranges::find(_items, name, &Item::name) == _items.end())
        _items.push_back({std::move(name), urls, &type, std::move(options), std::move(onLoaded), std::move(onFailed)});
}

void ResourceBundle::addTextureAtlas(std::string name, std::string imageUrl, LoadOptions options, Heard onLoaded, Heard onFailed)
{
    const Urls urls = pictureUrls(name, std::move(imageUrl), ".json");
    addResource<TextureAtlasResource>(std::move(name), urls, std::move(options), std::move(onLoaded), std::move(onFailed));
}

void ResourceBundle::addBitmapFont(std::string name, std::string imageUrl, LoadOptions options, Heard onLoaded, Heard onFailed)
{
    const Urls urls = pictureUrls(name, std::move(imageUrl), ".fnt");
    addResource<BitmapFontResource>(std::move(name), urls, std::move(options), std::move(onLoaded), std::move(onFailed));
}

void ResourceBundle::removeResource(std::string_view name)
{
    std::erase_if(_items, [&](const Item& item) { return item.name == name; });
}

void ResourceBundle::addDependency(Dependency& dependency)
{
    _dependencies.push_back(&dependency);
    if (_missing > 0)
        await(dependency);
}

void ResourceBundle::insertResourceItem(std::string name, ResourceRef<BaseResource> resource)
{
    if (_resources.has(name))
        throw std::logic_error("Duplicate resource name in bundle: " + name);
    _resources[name] = std::move(resource);
}

void ResourceBundle::load(Callback<> onLoaded, Heard onDeferredLoaded, Callback<> onFailed)
{
    unload();
    _onLoaded = std::move(onLoaded);
    _onDeferredLoaded = std::move(onDeferredLoaded);
    _onFailed = std::move(onFailed);
    _missing = 1; // for the timer below, so that nothing ends within this call
    clock().after(0, _waiting.bind([this] { settle(); }));
    _report = timeout(30000, [this] { traceBundleItems(); });

    for (Dependency* dependency : _dependencies)
        await(*dependency);
    // Two passes: files that the view waits for are requested first. If one of them has failed, there will be no view.
    for (bool isDeferrable : {false, true}) {
        for (const Item& item : std::vector(_items)) {
            if (item.options.deferrable != isDeferrable)
                continue;
            request(item);
            if (!isDeferrable && getResource(item.name)->didFail())
                return;
        }
    }
}

void ResourceBundle::request(const Item& item)
{
    const bool isDeferrable = item.options.deferrable;
    _missing += !isDeferrable;
    auto loaded = [this, isDeferrable, tell = item.onLoaded](BaseResource& resource) {
        tell(resource);
        isDeferrable ? _onDeferredLoaded(resource) : settle();
    };
    auto failed = [this, isDeferrable, tell = item.onFailed](BaseResource& resource) {
        tell(resource);
        if (!isDeferrable)
            fail();
    };
    _resources[item.name]
        = ResourceRef<BaseResource>(ResourceManager::instance().load(item.urls, *item.type, item.options, loaded, failed));
}

void ResourceBundle::await(Dependency& dependency)
{
    if (dependency.isReady())
        return;
    const auto object = dynamic_cast<const Object*>(&dependency);
    log(Level::DEBUG, "Waiting on dependency: " + (object ? classSimpleName(*object) : "unknown"));
    ++_missing;
    dependency.onReady().addOnce(_waiting.bind([this] { settle(); }));
}

void ResourceBundle::settle()
{
    if (--_missing > 0)
        return;
    _report.cancel();
    _waiting.clear();
    std::exchange(_onLoaded, {})();
}

void ResourceBundle::fail()
{
    _missing = 0;
    _report.cancel();
    _waiting.clear();
    _onLoaded = {};
    std::exchange(_onFailed, {})();
}

void ResourceBundle::unload()
{
    _missing = 0;
    _report.cancel();
    _waiting.clear();
    _onLoaded = {};
    _onFailed = {};
    _onDeferredLoaded = {};
    _resources.clear();
}

void ResourceBundle::disposing()
{
    unload();
    Scoped::disposing();
}

void ResourceBundle::traceBundleItems() const
{
    std::string names;
    for (const auto& [name, resource] : _resources) {
        if (resource && !resource->isLoaded())
            names += name + ", ";
    }
    if (!names.empty())
        log(Level::WARNING, "Still waiting for following resources: " + names);
}

BaseResource* ResourceBundle::getResource(std::string_view name) const
{
    const auto* resource = _resources.find(name);
    return resource ? resource->get() : nullptr;
}

Ref<display::TextureAtlas> ResourceBundle::getTextureAtlas(std::string_view textureId) const
{
    const auto resource = getResource<TextureAtlasResource>(ResourceManager::instance().manifest.getAtlasName(textureId));
    return resource ? resource->textureAtlas() : nullptr;
}

Ref<display::Texture> ResourceBundle::getTextureFromAtlas(std::string_view textureId) const
{
    const Ref<display::TextureAtlas> atlas = getTextureAtlas(textureId);
    return atlas ? atlas->texture(textureId) : nullptr;
}

std::optional<Color> ResourceBundle::getColor(std::string_view textureId) const
{
    for (const auto& [name, resource] : _resources) {
        const auto atlas = dynamic_cast<TextureAtlasResource*>(resource.get());
        if (!atlas || !atlas->textureAtlas())
            continue;
        if (const std::optional<std::string> color = atlas->textureAtlas()->color(textureId); color && !color->empty())
            return Color(toUint32(readNumber(*color)));
    }
    return {};
}

}

#include "resources/ResourceManager.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "reflect/Class.h"
#include "resources/DataBundle.h"
#include "resources/Hosts.h"
#include "resources/IResourceCache.h"
#include "resources/IUrlBuilder.h"
#include "resources/resourceTypes/DataBundleResource.h"
#include "time/FrameClock.h"
#include "wiring/Injector.h"

namespace resources {

using resourceTypes::BaseResource;
using resourceTypes::DataBundleResource;

namespace {

bool has(std::string_view text, std::string_view part)
{
    return text.find(part) != text.npos;
}

// The game's own pictures are the same in any format, so the ending is removed. Other addresses stay unchanged, because two
// pictures of another server may differ only in that.
std::string folded(std::string url, bool isPicture)
{
    if (url.starts_with("http"))
        return url;
    std::ranges::transform(url, url.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    size_t first = url.npos, length = 0;
    for (std::string_view ending : {".jxr", ".webp", ".png", ".jpeg", ".jpg"}) {
        if (size_t at = url.find(ending); at < first) {
            first = at;
            length = ending.size();
        }
    }
    return isPicture && first != url.npos ? url.erase(first, length) : url;
}

std::string createResourceId(const Urls& urls, const Class& type)
{
    std::string id = folded(urls.url0, true) + ":";
    if (!urls.url1.empty())
        id += folded(urls.url1, false) + ":";
    return id + type.printedName();
}

std::string secure(const std::string& url)
{
    constexpr std::string_view plain = "http:";
    return url.starts_with(plain) ? "https:" + url.substr(plain.size()) : url;
}

// The paths of the requested files in a bundle. Empty if one of them is missing.
std::vector<std::string> entriesOf(const Urls& urls, const DataBundle& bundle)
{
    std::vector<std::string> entries;
    for (const std::string& url : {urls.url0, urls.url1}) {
        if (url.empty())
            continue;
        entries.push_back(AssetManifest::adapted(url, [&](std::string_view path) { return bundle.hasEntry(path); }));
        if (!bundle.hasEntry(entries.back()))
            return {};
    }
    return entries;
}

}

ResourceManager& ResourceManager::instance()
{
    return KernelParts::current().injector.get<ResourceManager>();
}

std::unique_ptr<Claim> ResourceManager::load(
    const Urls& urls, const Class& type, const LoadOptions& options, Heard onLoaded, Heard onFailed)
{
    if (urls.isBlank())
        return nullptr;
    const std::string id = createResourceId(urls, type);
    Ref<BaseResource> resource;
    if (auto known = _resources.find(id); known != _resources.end()) {
        resource = known->second;
        if (!options.properties.isNone())
            resource->properties = options.properties;
        if (resource->fromBundle() && !resource->isLoaded() && !resource->didFail())
            resource->loadFromBundle(); // it was freed by dump()
    } else if (resource = findInBundles(id, urls, type, options.properties); !resource) {
        resource = add(id, type, options.properties);
        if (options.decorate && _awaitsManifest) {
            _waiting.push_back([this, waiting = Weak(resource.get()), urls, options] {
                if (waiting && !waiting->fromBundle())
                    start(*waiting, urls, options);
            });
        } else
            start(*resource, urls, options);
    }
    auto claim = std::make_unique<Claim>(*this, resource, options.ttl);
    tell(*claim, std::move(onLoaded), std::move(onFailed));
    return claim;
}

void ResourceManager::start(BaseResource& resource, const Urls& urls, const LoadOptions& options)
{
    std::vector<std::string> first, retry;
    for (const std::string& url : {secure(urls.url0), secure(urls.url1)}) {
        if (!url.empty())
            locate(url, options.decorate, first, retry);
    }
    resource.startLoading(std::move(first), std::move(retry), options.priority);
}

void ResourceManager::manifestArrived()
{
    _awaitsManifest = false;
    for (const auto& start : std::exchange(_waiting, {}))
        start();
}

Ref<BaseResource> ResourceManager::add(const std::string& id, const Class& type, const Value& properties)
{
    Ref<BaseResource> resource = dynamic_cast<BaseResource*>(type.make().get());
    if (!resource)
        throw std::logic_error(type.name() + " is no resource");
    _injector->fill(*resource);
    resource->prepare(id, properties);
    _resources[id] = resource;
    if (auto bundle = dynamic_cast<DataBundleResource*>(resource.get()))
        _bundles.push_back(bundle);
    return resource;
}

// Callbacks are never called before the request returns. After onLoaded, onFailed isn't called any more, even if the resource
// fails when it is loaded again.
void ResourceManager::tell(const Claim& claim, Heard onLoaded, Heard onFailed)
{
    BaseResource& resource = *claim.resource;
    if (resource.didFail() || resource.isLoaded()) {
        if (Heard& heard = resource.didFail() ? onFailed : onLoaded)
            clock().after(0, claim.scope.bind([&resource, heard = std::move(heard)] { heard(resource); }));
        return;
    }
    Connection failure;
    if (onFailed)
        failure = resource.onLoadFailed.addOnce(claim.scope.bind(std::move(onFailed)));
    resource.onLoadComplete.addOnce(claim.scope.bind([failure, onLoaded = std::move(onLoaded)](BaseResource& loaded) mutable {
        failure.disconnect();
        if (onLoaded)
            onLoaded(loaded);
    }));
}

void ResourceManager::locate(
    const std::string& url, bool isDecorated, std::vector<std::string>& first, std::vector<std::string>& retry)
{
    if (!isDecorated)
        return first.push_back(checkCacheForUndecoratedUrl(url));
    const std::string remote = decorateUrl(url, true);
    std::string local = decorateUrl(url);
    const std::string_view hashed = hashedName(remote);
    if (local.starts_with("cache:/") && !hashed.empty() && hashed != local.substr(local.rfind('/') + 1))
        local = remote;
    first.push_back(std::move(local));
    retry.push_back(remote);
}

std::string ResourceManager::checkCacheForUndecoratedUrl(const std::string& url)
{
    constexpr std::string_view original = "orig=";
    const size_t at = url.find(original);
    if (at == url.npos)
        return url;
    const std::string path = url.substr(at + original.size());
    const std::string_view name = hashedName(url);
    const bool isHere = _cache->hasResource(path, name.substr(0, name.rfind('.')));
    count(isHere, url);
    return isHere ? _cache->decorateUrl(path) : url;
}

std::string ResourceManager::decorateUrl(const std::string& url, bool useCdn)
{
    if (has(url, "?hash=") || has(url, "?orig="))
        return url;
    const std::string path = manifest.getLayoutSpecificUrl(url);
    const bool isHere = _cache->hasResource(path, manifest.hash(path)) && !useCdn;
    count(isHere, path);
    return isHere ? _cache->decorateUrl(path) : getFinalUrl(path);
}

std::string ResourceManager::getFinalUrl(const std::string& path) const
{
    const std::string hash(manifest.hash(path));
    if (hash.empty())
        return _urls->buildUrl(path, Value::map({{"hash", *_buildStamp}}));
    const size_t dot = path.rfind('.');
    return _urls->buildUrl(hash + path.substr(dot == path.npos ? 0 : dot), Value::map({{"orig", path}}));
}

void ResourceManager::count(bool isHit, const std::string& label) const
{
    _stats->event({"Load", isHit ? "resource_cache_hit" : "resource_cache_miss", label});
}

Ref<BaseResource> ResourceManager::findInBundles(
    const std::string& id, const Urls& urls, const Class& type, const Value& properties)
{
    for (DataBundleResource* bundle : _bundles) {
        if (!bundle->isLoaded())
            continue;
        if (std::vector<std::string> entries = entriesOf(urls, *bundle->dataBundle()); !entries.empty())
            return unpack(*bundle, std::move(entries), add(id, type, properties));
    }
    return nullptr;
}

Ref<BaseResource> ResourceManager::unpack(
    DataBundleResource& bundle, std::vector<std::string> entries, Ref<BaseResource> resource)
{
    std::erase(bundle._children, resource.get());
    bundle._children.push_back(resource.get());
    std::vector<Bytes> files;
    for (const std::string& entry : entries)
        files.push_back(bundle.dataBundle()->getEntry(entry));
    resource->unpack(std::move(entries), std::move(files));
    return resource;
}

BaseResource* ResourceManager::find(const Urls& urls, const Class& type) const
{
    auto known = _resources.find(createResourceId(urls, type));
    return known == _resources.end() ? nullptr : known->second.get();
}

std::unique_ptr<Claim> ResourceManager::embed(const Urls& urls, const Class& type, std::vector<Bytes> files)
{
    if (urls.isBlank())
        return nullptr;
    Ref<BaseResource> resource = find(urls, type);
    if (!resource)
        resource = add(createResourceId(urls, type), type, {});
    std::vector<std::string> names{urls.url0};
    if (!urls.url1.empty())
        names.push_back(urls.url1);
    resource->unpack(std::move(names), std::move(files));
    return load(urls, type, {});
}

ResourceRef<BaseResource> ResourceManager::addResourceFromDataBundle(
    DataBundleResource& bundle, const Urls& urls, const Class& type)
{
    const Ref<BaseResource> resource = find(urls, type);
    if (bundle.dataBundle() && !(resource && resource->isLoaded() && !resource->didFail())) {
        if (std::vector<std::string> entries = entriesOf(urls, *bundle.dataBundle()); !entries.empty())
            unpack(bundle, std::move(entries), resource ? resource : add(createResourceId(urls, type), type, {}));
    }
    return ResourceRef<BaseResource>(load(urls, type, {}));
}

void ResourceManager::release(BaseResource& resource, double ttl)
{
    if (--resource._referenceCount > 0 || resource.isDisposed())
        return;
    if (ttl < 0)
        ttl = defaultTTL;
    if (resource.fromBundle() || ttl <= 0)
        return disposeResource(resource);
    resource._ttlTimer = later(ttl, [this, &resource] { disposeResource(resource); });
}

void ResourceManager::disposeResource(BaseResource& resource)
{
    for (DataBundleResource* bundle : _bundles)
        std::erase(bundle->_children, &resource);
    std::erase(_bundles, &resource);
    const Ref<BaseResource> last = &resource;
    _resources.erase(resource.id());
    resource.dispose();
}

void ResourceManager::unload(const Urls& urls, const Class& type)
{
    const std::string id = createResourceId(urls, type);
    auto kept = std::ranges::find(_kept, id, [](const auto& claim) { return claim->resource->id(); });
    if (kept == _kept.end())
        return log(Level::ERROR, "Unable to find resource to unload: " + id);
    const std::unique_ptr<Claim> claim = std::move(*kept);
    _kept.erase(kept);
}

void ResourceManager::reportProgress()
{
    onProgress.dispatch(double(_queue->bytesLoaded()), double(_queue->bytesTotal()));
}

std::string ResourceManager::profile() const
{
    std::string lines;
    for (const auto& [id, resource] : _resources)
        lines += id + " - " + std::to_string(resource->referenceCount()) + "\n";
    return lines;
}

void ResourceManager::unloadAllResourcesNow()
{
    _kept.clear();
    _bundles.clear();
    for (const auto& [id, resource] : std::exchange(_resources, {})) {
        resource->_ttlTimer.cancel();
        resource->dispose();
    }
}

void ResourceManager::disposing()
{
    unloadAllResourcesNow();
    Scoped::disposing();
}

}

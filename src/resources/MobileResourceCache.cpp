#include "resources/MobileResourceCache.h"
#include "base/Log.h"
#include "device/DeviceInfo.h"
#include "device/Files.h"
#include "resources/Hosts.h"

namespace resources {

namespace {

constexpr std::string_view root = "cachedAssets", downloaded = "cache:/cachedAssets/", shipped = "app:/assets/";

std::string_view nameOf(std::string_view path)
{
    return path.substr(path.rfind('/') + 1);
}

}

void MobileResourceCache::initialize()
{
    if (std::exchange(_isReady, true))
        return;
    using enum device::Place;
    const Bytes list = _files->read(App, "shipped.txt").value_or(Bytes());
    for (std::string_view lines = list.text(); !lines.empty();) {
        const std::string_view path = lines.substr(0, lines.find('\n'));
        lines.remove_prefix(std::min(path.size() + 1, lines.size()));
        if (device::Files::cleanPath(path))
            _places[path] = std::string(shipped) + std::string(path);
    }
    for (const std::string& file : _files->list(Cache, root)) {
        const std::string_view folder = std::string_view(file).substr(0, file.rfind('/'));
        if (folder.size() > root.size() && !hashedName(file + "?").empty())
            _places[folder.substr(root.size() + 1)] = "cache:/" + file;
    }
}

bool MobileResourceCache::hasResource(std::string_view path, std::string_view hash)
{
    initialize();
    const std::string* place = _places.find(path);
    if (place && !hash.empty() && place->starts_with(downloaded)) {
        const std::string_view name = nameOf(*place);
        if (name.substr(0, name.rfind('.')) != hash) {
            _places.remove(path);
            return false;
        }
    }
    return place;
}

std::string MobileResourceCache::decorateUrl(std::string_view path)
{
    const std::string* place = _places.find(path);
    return place ? *place : std::string(path);
}

void MobileResourceCache::cacheResource(std::string_view url, const Bytes& content)
{
    initialize();
    constexpr std::string_view original = "orig=";
    const size_t at = url.find(original);
    if (!url.starts_with("https://") || at == url.npos || !isWithin(hostOf(url), _device->application.domain))
        return;
    const std::optional<std::string> path = device::Files::cleanPath(url.substr(at + original.size()));
    const std::string name(hashedName(url));
    if (!path || name.find_first_not_of('.') == name.npos)
        return log(Level::ERROR, "ERROR: trying to write cached file for " + std::string(url));
    _places.remove(*path);
    const std::string folder = std::string(root) + "/" + *path;
    for (const std::string& older : _files->list(device::Place::Cache, folder)) {
        if (older == folder + "/" + std::string(nameOf(older)))
            _files->remove(device::Place::Cache, older);
    }
    if (_files->write(device::Place::Cache, folder + "/" + name, content))
        _places[*path] = std::string(downloaded) + *path + "/" + name;
    else
        log(Level::ERROR, "ERROR: trying to write cached file for " + std::string(url));
}

std::string_view MobileResourceCache::defaultRootCacheLocation() const
{
    return root;
}

void MobileResourceCache::clearCache()
{
    initialize();
    _files->remove(device::Place::Cache, root);
    _places.clear();
}

}

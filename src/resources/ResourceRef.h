#pragma once
#include "base/Object.h"
#include "base/Scope.h"
#include "resources/Forward.h"
#include <memory>

namespace resources {

// A request for a resource. It keeps the resource loaded, and cancels its callbacks when it ends.
class Claim {
public:
    Claim(ResourceManager&, Ref<resourceTypes::BaseResource>, double ttl);
    ~Claim();
    static void keep(std::unique_ptr<Claim>);

    const Ref<resourceTypes::BaseResource> resource;
    const double ttl;
    const Scope scope;

private:
    const Weak<ResourceManager> _manager;
};

// A reference to a resource in use. Its end releases the resource and cancels the callbacks of the request.
template <class T> class ResourceRef {
public:
    ResourceRef() = default;
    explicit ResourceRef(std::unique_ptr<Claim> claim)
        : _claim(std::move(claim))
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> ResourceRef(ResourceRef<U>&& other)
        : _claim(other.leak())
    {
    }

    T* get() const { return _claim ? static_cast<T*>(_claim->resource.get()) : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return bool(_claim); }

    void reset() { _claim = nullptr; }
    void keep() { Claim::keep(leak()); } // the resource stays until ResourceManager::unloadResource
    std::unique_ptr<Claim> leak() { return std::move(_claim); }

private:
    std::unique_ptr<Claim> _claim;
};

}

#pragma once
#include "display/TextureAtlas.h"
#include "resources/ResourceManager.h"

namespace resources {

class Dependency;

// The files that a view needs, each with a name. The view can appear as soon as all files that aren't deferrable are loaded and
// all dependencies are ready; the other files may arrive later. After unload(), the bundle can be loaded again.
class ResourceBundle : public Scoped {
public:
    static constexpr const char *DEFAULT_IMAGE_DIR = "images2/", *DEFAULT_IMAGE_EXTENSION = ".webp";
    using Heard = Callback<resourceTypes::BaseResource&>;

    // Ignored if the name is already in use or the address is blank.
    template <class T>
    void addResource(std::string name, const Urls& urls, LoadOptions options = {}, Heard onLoaded = {}, Heard onFailed = {})
    {
        add(std::move(name), urls, classOf<T>(), std::move(options), std::move(onLoaded), std::move(onFailed));
    }
    void add(std::string name, const Urls&, const Class& type, LoadOptions = {}, Heard onLoaded = {}, Heard onFailed = {});
    // For a picture and the description with the same file name.
    void addTextureAtlas(std::string name, std::string imageUrl = {}, LoadOptions = {}, Heard onLoaded = {}, Heard onFailed = {});
    void addBitmapFont(std::string name, std::string imageUrl = {}, LoadOptions = {}, Heard onLoaded = {}, Heard onFailed = {});
    void removeResource(std::string_view name);
    void addDependency(Dependency&);
    // Adds a resource that the view has loaded itself. Throws std::logic_error if the name is in use.
    void insertResourceItem(std::string name, ResourceRef<resourceTypes::BaseResource>);

    // onLoaded is called after the callbacks of the single files, and never before load() has returned.
    void load(Callback<> onLoaded, Heard onDeferredLoaded = {}, Callback<> onFailed = {});
    void unload(); // releases all resources, also inserted ones, and drops all callbacks

    struct Item {
        std::string name;
        Urls urls;
        const Class* type;
        LoadOptions options;
        Heard onLoaded, onFailed;
    };
    const std::vector<Item>& resourceBundleItems() const { return _items; } // in the order in which they were added
    using Resources = Dictionary<std::string, ResourceRef<resourceTypes::BaseResource>>;
    const Resources& getResources() const { return _resources; } // all requested ones, by name
    resourceTypes::BaseResource* getResource(std::string_view name) const;
    template <class T> T* getResource(std::string_view name) const { return dynamic_cast<T*>(getResource(name)); }

    // For the id of a picture, such as "Common/Arrow". Only atlases that are already loaded are searched.
    Ref<display::TextureAtlas> getTextureAtlas(std::string_view textureId) const;
    Ref<display::Texture> getTextureFromAtlas(std::string_view textureId) const;
    std::optional<Color> getColor(std::string_view textureId) const; // from the first atlas that defines it

protected:
    void disposing() override;

private:
    void request(const Item&);
    void await(Dependency&);
    void settle(); // one of the files or dependencies that the view waits for is ready
    void fail();
    void traceBundleItems() const;

    std::vector<Item> _items;
    std::vector<Dependency*> _dependencies;
    Resources _resources;

    // State while loading.
    int _missing = 0;
    Callback<> _onLoaded, _onFailed;
    Heard _onDeferredLoaded;
    Scope _waiting;
    Call _report;
};

}

#pragma once
#include "display/TextureAtlas.h"
#include "resources/ResourceManager.h"

namespace resources {

class Dependency;

// The files that one view needs, by the names that it gives them. The view shows as soon as all are there that are not
// deferrable, and all that it depends on is ready; the others may come later. It can be loaded again after it was unloaded.
class ResourceBundle : public Scoped {
public:
    static constexpr const char *DEFAULT_IMAGE_DIR = "images2/", *DEFAULT_IMAGE_EXTENSION = ".webp";
    using Heard = Callback<resourceTypes::BaseResource&>;

    // The first one of a name counts. Without an address nothing is added.
    template <class T>
    void addResource(std::string name, const Urls& urls, LoadOptions options = {}, Heard onLoaded = {}, Heard onFailed = {})
    {
        add(std::move(name), urls, classOf<T>(), std::move(options), std::move(onLoaded), std::move(onFailed));
    }
    void add(std::string name, const Urls&, const Class& type, LoadOptions = {}, Heard onLoaded = {}, Heard onFailed = {});
    // A picture of that name with its description beside it.
    void addTextureAtlas(std::string name, std::string imageUrl = {}, LoadOptions = {}, Heard onLoaded = {}, Heard onFailed = {});
    void addBitmapFont(std::string name, std::string imageUrl = {}, LoadOptions = {}, Heard onLoaded = {}, Heard onFailed = {});
    void removeResource(std::string_view name);
    void addDependency(Dependency&);
    // One that the view has made itself; std::logic_error for a name that is taken.
    void insertResourceItem(std::string name, ResourceRef<resourceTypes::BaseResource>);

    // The last to hear of the whole: after the callbacks of its files, and never inside the call.
    void load(Callback<> onLoaded, Heard onDeferredLoaded = {}, Callback<> onFailed = {});
    void unload(); // releases exactly what it has asked for, and forgets who waits

    struct Item {
        std::string name;
        Urls urls;
        const Class* type;
        LoadOptions options;
        Heard onLoaded, onFailed;
    };
    const std::vector<Item>& resourceBundleItems() const { return _items; } // in order of adding
    using Resources = Dictionary<std::string, ResourceRef<resourceTypes::BaseResource>>;
    const Resources& getResources() const { return _resources; } // what was asked for, by name
    resourceTypes::BaseResource* getResource(std::string_view name) const;
    template <class T> T* getResource(std::string_view name) const { return dynamic_cast<T*>(getResource(name)); }

    // By the id of a picture ("Common/Arrow"), as far as they are there.
    Ref<display::TextureAtlas> getTextureAtlas(std::string_view textureId) const;
    std::optional<Color> getColor(std::string_view textureId) const; // of whichever atlas knows it

protected:
    void disposing() override;

private:
    void request(const Item&);
    void await(Dependency&);
    void settle(); // one of those that the view waits for
    void fail();
    void traceBundleItems() const;

    std::vector<Item> _items;
    std::vector<Dependency*> _dependencies;
    Resources _resources;

    // While it loads.
    int _missing = 0;
    Callback<> _onLoaded, _onFailed;
    Heard _onDeferredLoaded;
    Scope _waiting;
    Call _report;
};

}

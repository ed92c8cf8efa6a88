#pragma once
#include "records/BaseSpec.h"
#include "reflect/Class.h"
#include "wiring/Signal.h"
#include <vector>

namespace dataModel {
struct StartupData;
}
namespace dataModel::spec {
struct GameSettings;
}

namespace model {

// Access to all specs, by class and id:
//
//     Inject<IGameSpecs> specs;
//     if (auto level = specs->getSpec<LevelSpec>(12)) ...
class IGameSpecs {
public:
    using BaseSpec = dataModel::spec::BaseSpec;
    virtual ~IGameSpecs() = default;

    // Null if it doesn't exist or needs a newer client. Specs are parsed when they are first asked for.
    template <class T> Ref<const T> getSpec(int32_t id)
    {
        auto spec = getSpec(Class::of<T>().simpleName(), id);
        return dynamic_cast<const T*>(spec.get());
    }
    virtual Ref<const BaseSpec> getSpec(std::string_view type, int32_t id) = 0; // "LevelSpec"
    // All of a class, in the server's order.
    template <class T> std::vector<Ref<const T>> getSpecs()
    {
        std::vector<Ref<const T>> found;
        for (const auto& spec : getSpecs(Class::of<T>().simpleName())) {
            if (auto one = dynamic_cast<const T*>(spec.get()))
                found.push_back(one);
        }
        return found;
    }
    virtual std::vector<Ref<const BaseSpec>> getSpecs(std::string_view type) = 0;

    virtual bool isReady() const = 0; // the server's specs are loaded
    virtual const dataModel::spec::GameSettings& settings() = 0; // defaults until the server's settings are loaded

    // Adds specs that didn't come with the server's list.
    virtual void addSpec(Ref<const BaseSpec>) = 0;
    virtual void removeSpec(const BaseSpec&) = 0;

    // Settings that the server can change during the game. A value of another type reads as 0.
    virtual int32_t getLiveConfigInt(std::string_view key, int32_t fallback) const = 0;
    virtual double getLiveConfigNumber(std::string_view key, double fallback) const = 0;
    virtual const Value& getLiveConfigDictionary() const = 0; // undefined before the start-up data are loaded

    virtual const dataModel::StartupData* startupData() const = 0; // null before it is loaded
    virtual bool hasTournamentSpecs() const = 0;
    virtual void setHasTournamentSpecs() = 0; // until the next start-up data
    virtual bool allowFeedPublish() const = 0;
    virtual bool allowOpenGraphPublish() const = 0;
    Signal<const dataModel::StartupData&> startupDataStored; // dispatched after each load
};

}

#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "reflect/Class.h"
#include <vector>

namespace dataModel::spec {
struct SlotMachineSpec;
}

namespace dataModel {

// A list of specs that is parsed when it is first used.
class SpecList {
public:
    SpecList() = default;
    explicit SpecList(const Value& list)
        : _source(list)
    {
    }
    template <class T> std::vector<Ref<const T>> as() const // only specs of this class or derived ones
    {
        read(Class::of<T>());
        std::vector<Ref<const T>> found;
        for (const auto& spec : _specs) {
            if (auto one = dynamic_cast<const T*>(spec.get()))
                found.push_back(one);
        }
        return found;
    }
    bool isEmpty() const { return _specs.empty() && _source.size() == 0; }

private:
    void read(const Class&) const;

    mutable Value _source; // empty after read()
    mutable std::vector<Ref<const spec::BaseSpec>> _specs;
};

// Data that the client needs before all specs.
struct StartupData : Record {
    SpecList slotSpecs, bjSlotSpecs, slotsMapSpecs; // the available machines and maps
    Ref<const spec::SlotMachineSpec> machine(int32_t specId) const; // searches both kinds of machines
    bool isTournamentsEnabled = false;
    bool allowFeedPublish = true, allowOpenGraphPublish = true; // whether the game may post on the social network
    Value liveConfigData;
    Dictionary<std::string, std::string> extraAssetHashes; // by file path, for the asset manifest
    static void describe(Describe<StartupData>&);
};

}

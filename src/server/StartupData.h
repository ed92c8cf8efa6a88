#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "reflect/Class.h"
#include <vector>

namespace dataModel::spec {
struct SlotMachineSpec;
}

namespace dataModel {

// Specs that stay as they came until somebody asks for them.
class SpecList {
public:
    SpecList() = default;
    explicit SpecList(const Value& list)
        : _source(list)
    {
    }
    template <class T> std::vector<Ref<const T>> as() const // those that are, or name, a T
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

    mutable Value _source; // none once it is read
    mutable std::vector<Ref<const spec::BaseSpec>> _specs;
};

// What the client must know before all other specs.
struct StartupData : Record {
    SpecList slotSpecs, bjSlotSpecs, slotsMapSpecs; // the machines and maps on offer
    Ref<const spec::SlotMachineSpec> machine(int32_t specId) const; // of either kind
    bool isTournamentsEnabled = false;
    bool allowFeedPublish = true, allowOpenGraphPublish = true; // at the social network
    Value liveConfigData;
    Dictionary<std::string, std::string> extraAssetHashes; // by path, for the asset manifest
    static void describe(Describe<StartupData>&);
};

}

#pragma once
#include "base/Dictionary.h"
#include "base/Value.h"
#include "records/SpecReference.h"
#include "reflect/Class.h"

namespace dataModel {

// Countable items of a player, by class and id of their spec: inventory.count<MapTicketSpec>(1).
class Inventory {
public:
    using Counts = Dictionary<int32_t, int32_t>; // by id

    Inventory() = default;
    explicit Inventory(const Value& json); // {"MapTicketSpec": {"12": 3}}; unknown classes are ignored
    Value jsonValue() const;

    void addSpec(std::string_view type, int32_t id, int32_t amount = 1);
    void removeSpec(std::string_view type, int32_t id, int32_t count = 1); // does nothing if there are fewer than `count`
    void removeAll(std::string_view type, int32_t id);
    int32_t count(std::string_view type, int32_t id) const;
    bool has(std::string_view type, int32_t id) const { return count(type, id) > 0; }
    const Dictionary<std::string, Counts>& getAllContents() const { return _contents; } // by the spec's simple name

    template <class Spec> int32_t count(int32_t id) const { return count(Class::of<Spec>().simpleName(), id); }
    template <class Spec> bool has(int32_t id) const { return count<Spec>(id) > 0; }

private:
    Dictionary<std::string, Counts> _contents;
};

// An item with a state of its own, such as a drink that is half empty.
struct InventoryInstance : Record {
    int32_t id = 0;
    static void describe(Describe<InventoryInstance>&);
};

// All items of one kind that have a state.
struct StatefulInventoryEntry : Record {
    Ref<const spec::SpecReference> specReference;
    Dictionary<std::string, Ref<InventoryInstance>> instances; // by instance id
    bool isOf(const Class& specClass, int32_t specId) const; // -1: any
    static void describe(Describe<StatefulInventoryEntry>&);
};

// Refers to one InventoryInstance. PlayerModel::lookup() finds it.
struct StatefulInventoryReference : spec::SpecReference {
    StatefulInventoryReference() = default;
    StatefulInventoryReference(const Class* specClass, int32_t specId, int32_t instanceId);
    int32_t instanceId = 0;
    static void describe(Describe<StatefulInventoryReference>&);
};

}

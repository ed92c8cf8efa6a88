#include "records/Inventory.h"
#include "base/KernelParts.h"
#include "records/BaseSpec.h"
#include "reflect/Describe.h"
#include "reflect/Registry.h"

namespace dataModel {

Inventory::Inventory(const Value& json)
{
    for (const auto& [type, things] : json.entries()) {
        if (!KernelParts::current().classes.find<spec::BaseSpec>(type, "dataModel.spec"))
            continue;
        Counts& counts = _contents[type];
        for (const auto& [id, count] : things.entries())
            counts[toInt32(readNumber(id))] = count.toInt32();
    }
}

Value Inventory::jsonValue() const
{
    Value json = Value::map();
    for (const auto& [type, counts] : _contents) {
        Value things = Value::map();
        for (const auto& [id, count] : counts)
            things.set(std::to_string(id), count);
        json.set(type, std::move(things));
    }
    return json;
}

void Inventory::addSpec(std::string_view type, int32_t id, int32_t amount)
{
    int32_t& count = _contents[type][id];
    count = clampToInt32(double(count) + amount);
}

void Inventory::removeSpec(std::string_view type, int32_t id, int32_t count)
{
    Counts* counts = _contents.find(type);
    if (int32_t* there = counts ? counts->find(id) : nullptr; there && *there >= count)
        *there = clampToInt32(double(*there) - count);
}

void Inventory::removeAll(std::string_view type, int32_t id)
{
    if (Counts* counts = _contents.find(type))
        counts->remove(id);
}

int32_t Inventory::count(std::string_view type, int32_t id) const
{
    const Counts* counts = _contents.find(type);
    const int32_t* count = counts ? counts->find(id) : nullptr;
    return count ? *count : 0;
}

bool StatefulInventoryEntry::isOf(const Class& specClass, int32_t specId) const
{
    return specReference && specReference->specClass == &specClass && (specId == -1 || specReference->specId == specId);
}

StatefulInventoryReference::StatefulInventoryReference(const Class* specClass, int32_t specId, int32_t instanceId)
    : instanceId(instanceId)
{
    this->specClass = specClass;
    this->specId = specId;
}

void InventoryInstance::describe(Describe<InventoryInstance>& c)
{
    c.field<&InventoryInstance::id>();
}

void StatefulInventoryEntry::describe(Describe<StatefulInventoryEntry>& c)
{
    c.field<&StatefulInventoryEntry::specReference>();
    c.field<&StatefulInventoryEntry::instances>().family("dataModel");
}

void StatefulInventoryReference::describe(Describe<StatefulInventoryReference>& c)
{
    c.base<spec::SpecReference>();
    c.field<&StatefulInventoryReference::instanceId>();
}

}

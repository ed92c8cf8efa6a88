#include "server/StartupData.h"
#include "base/KernelParts.h"
#include "machines/SlotMachineSpec.h"
#include "reflect/Describe.h"
#include "server/ServiceHub.h"
#include "wiring/Injector.h"

namespace dataModel {

void SpecList::read(const Class& type) const
{
    const Value source = std::exchange(_source, {});
    auto& serializer = KernelParts::current().injector.get<service::ServiceHub>().serializer;
    for (const Value& each : source.items()) {
        if (Ref<Object> spec = serializer.fromObject(each, type))
            _specs.push_back(static_cast<spec::BaseSpec*>(spec.get()));
    }
}

Ref<const spec::SlotMachineSpec> StartupData::machine(int32_t specId) const
{
    for (const SpecList* list : {&slotSpecs, &bjSlotSpecs}) {
        for (const auto& machine : list->as<spec::SlotMachineSpec>()) {
            if (machine->id == specId)
                return machine;
        }
    }
    return nullptr;
}

void StartupData::describe(Describe<StartupData>& c)
{
    using T = StartupData;
    c.fields<&T::slotSpecs, &T::bjSlotSpecs, &T::slotsMapSpecs, &T::isTournamentsEnabled, &T::allowFeedPublish,
        &T::allowOpenGraphPublish, &T::liveConfigData, &T::extraAssetHashes>();
}

}

#include "Kernel.h"
#include "base/Log.h"
#include "records/IGameSpecs.h"
#include "slots/PlaySlotsCommand.h"
#include "underTheLighthouse/UnderTheLighthouse.h"

namespace {

using dataModel::spec::DungeonSlotMachineSpec;

Ref<const DungeonSlotMachineSpec> cellarsOf(const dataModel::spec::SlotMachineSpec& machine, model::IGameSpecs& specs)
{
    if (const auto cellars = specs.getSpec<DungeonSlotMachineSpec>(machine.id))
        return cellars;
    log(Level::ERROR, machine.theme() + " has no cellars");
    auto none = make<DungeonSlotMachineSpec>();
    none->setTheme(machine.theme());
    none->setWindowWidth(1);
    return none;
}

}

namespace features {

// Two specs share one id: the lobby's SlotMachineSpec, and the DungeonSlotMachineSpec with the cellars.
void installUnderTheLighthouse(Kernel& k)
{
    k.classes.add<util::DungeonReels>();
    auto makeView = [&injector = k.injector](const auto& machine, bool skipSplash) -> Ref<view::BaseView> {
        return make<view::DungeonSlotsView>(*cellarsOf(machine, injector.get<model::IGameSpecs>()), skipSplash);
    };
    k.injector.value(view::MakeSlotMachineView(makeView), "view.slots.DungeonSlotsView");
    k.mediators.map<view::DungeonSlotsView, mediator::DungeonSlotsMediator>();
}

}

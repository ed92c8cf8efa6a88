#include "Kernel.h"
#include "base/Log.h"
#include "dungeonSlots/UnderTheLighthouse.h"
#include "records/IGameSpecs.h"
#include "slots/PlaySlotsCommand.h"

namespace features {

// Its record says how one comes there; what is there stands in another one with the same id.
void installDungeonSlots(Kernel& k)
{
    k.classes.add<util::DungeonReels>();
    k.injector.value(view::MakeSlotMachineView([&injector = k.injector](
                                                   const auto& machine, bool skipSplash) -> Ref<view::BaseView> {
        const auto cellars = injector.get<model::IGameSpecs>().getSpec<dataModel::spec::DungeonSlotMachineSpec>(machine.id);
        return make<view::DungeonSlotsView>(cellars ? *cellars : *make<dataModel::spec::DungeonSlotMachineSpec>(), skipSplash);
    }),
        "view.slots.DungeonSlotsView");
    k.mediators.map<view::DungeonSlotsView, mediator::DungeonSlotsMediator>();
}

}

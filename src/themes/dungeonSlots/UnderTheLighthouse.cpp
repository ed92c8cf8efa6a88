#include "dungeonSlots/UnderTheLighthouse.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "wiring/Injector.h"

namespace view {

using dataModel::spec::DungeonMap;

namespace {

struct CellarControls : SlotsControls { // one is there at once
    using SlotsControls::SlotsControls;
    void doIntro(Callback<> complete) override { complete(); }
};

}

DungeonSlotsView::DungeonSlotsView(const Cellars& cellars, bool skipSplash)
    : SlotsWindow(cellars, "slots/dungeonSlotsLayout.json", skipSplash)
{
}

Ref<SlotsControls> DungeonSlotsView::makeControls()
{
    return _injector->make<CellarControls>(*this);
}

void DungeonSlotsView::layoutComplete()
{
    if (!layout().getDataModel<util::DungeonReels>("reelEngine"))
        return layoutFailed();
    SlotsWindow::layoutComplete();
    dungeonReels().setDungeon(makeMap());
}

DungeonMap DungeonSlotsView::makeMap()
{
    DungeonMap map;
    map.buildMap(dungeonSpec(), random());
    return map;
}

void DungeonSlotsView::setDungeon(DungeonMap map)
{
    spin();
    dungeonReels().dungeonEnter(std::move(map));
}

}

namespace mediator {

void DungeonSlotsMediator::stop(bool quickly)
{
    if (quickly)
        view().dungeonReels().hurry();
}

}

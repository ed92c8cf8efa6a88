#include "underTheLighthouse/UnderTheLighthouse.h"

namespace view {

using dataModel::spec::DungeonMap;

DungeonSlotsView::DungeonSlotsView(const Cellars& cellars, bool skipSplash)
    : SlotsWindow(cellars, "slots/dungeonSlotsLayout.json", skipSplash)
{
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

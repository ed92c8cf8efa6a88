#pragma once
#include "slots/classic/SlotsWindowMediator.h"
#include "underTheLighthouse/DungeonReels.h"

namespace view {

// A machine without bets: each spin shows a new random map of cellars.
class DungeonSlotsView : public SlotsWindow {
public:
    using Cellars = dataModel::spec::DungeonSlotMachineSpec;
    DungeonSlotsView(const Cellars&, bool skipSplash);
    const Cellars& dungeonSpec() const { return static_cast<const Cellars&>(spec()); }
    util::DungeonReels& dungeonReels() const { return static_cast<util::DungeonReels&>(reelEngine()); }

    void setDungeon(dataModel::spec::DungeonMap); // the old map falls out, the new one falls in
    dataModel::spec::DungeonMap makeMap();

private:
    void layoutComplete() override;
};

}

namespace mediator {

class DungeonSlotsMediator : public SlotsWindowMediator {
public:
    view::DungeonSlotsView& view() const { return static_cast<view::DungeonSlotsView&>(SlotsWindowMediator::view()); }
    bool isPlayedForChips() const override { return false; }
    void spin() override { view().setDungeon(view().makeMap()); }
    void stop(bool quickly) override;

private:
    void doIntro() override { endIntro(false); } // the first map is shown at once, without an intro
};

}

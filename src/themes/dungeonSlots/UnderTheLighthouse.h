#pragma once
#include "dungeonSlots/DungeonReels.h"
#include "slots/classic/SlotsWindowMediator.h"

namespace view {

// A stroll: each press leads into other cellars. Nobody bets there.
class DungeonSlotsView : public SlotsWindow {
public:
    using Cellars = dataModel::spec::DungeonSlotMachineSpec;
    DungeonSlotsView(const Cellars&, bool skipSplash);
    const Cellars& dungeonSpec() const { return static_cast<const Cellars&>(spec()); }
    util::DungeonReels& dungeonReels() const { return static_cast<util::DungeonReels&>(reelEngine()); }

    void setDungeon(dataModel::spec::DungeonMap); // the old one falls out, and this one in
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
    void doIntro() override { endIntro(false); } // one is there at once
};

}

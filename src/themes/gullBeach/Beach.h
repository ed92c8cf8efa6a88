#pragma once
#include "gullBeach/Gulls.h"
#include "machines/SlotsOutcome.h"
#include "slots/classic/BonusScreen.h"
#include "slots/classic/SlotsWindow.h"

namespace view {

// The view of a machine on a beach with gulls and clouds of sand; it can't be played. While the reels turn, the symbols have
// other pictures.
class DuvodizeZavorivView : public SlotsWindow {
public:
    DuvodizeZavorivView(const SlotMachineSpec&, bool skipSplash);
    void spin() override;

private:
    void layoutComplete() override;
    void removeFromStage() override;
    Ref<WinDisplay> makeWinDisplay() override;
    void startSandStorm();

    Ref<DuvodizeZavorivBuzzards> _buzzards;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"};
};

// The view of its bonus game: bottles on the sand.
class DuvodizeZavorivBonusGameView : public BonusScreen {
public:
    explicit DuvodizeZavorivBonusGameView(const data::betable::SlotsOutcome&);
    const Ref<const data::betable::SlotsOutcome> outcome;
    display::DisplayObject* background() const { return _background; }
    display::DisplayObject* bonusItemsContainer() const { return _bonusItemsContainer; }
    const Ref<processes::MiniProcessManager>& localProcessManager() const { return _localProcessManager; }

private:
    void registerResources(resources::ResourceBundle&) override;
    void addedToStage() override;
    void layoutComplete() override;
    void removeFromStage() override;

    display::DisplayObject *_background = nullptr, *_bonusItemsContainer = nullptr;
    Ref<processes::MiniProcessManager> _localProcessManager;
    Ref<DuvodizeZavorivBuzzards> _buzzards;
    Inject<processes::ProcessManager> _processes;
};

}

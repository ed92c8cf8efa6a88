#pragma once
#include "view/BaseView.h"
#include <deque>

namespace dataModel::spec {
struct CollectibleSpec;
struct SlotMachineSpec;
}
namespace model {
class Collected;
class IGameSpecs;
}

namespace view {

class PopupManager;
class SlotMachineView;

// A machine may tell a story through its collection: each piece opens one more chapter. This lies over the machine for the whole
// visit, and is seen while it tells. The layout has an animation for each step, "Story_3" or "Story_3_0" and so on, and the
// bundle "StorySlots" its text.
class CollectionStoryView : public BaseView {
public:
    CollectionStoryView(const std::string& layout, SlotMachineView& machine);

    // The chapter for as many pieces as the player has now. It follows on what is still being told.
    void initStoryAndPlay(const dataModel::spec::SlotMachineSpec&, int32_t collectible = 0);
    void closeStory();
    void playSlotAnimation(const std::string& animation, const std::string& target); // by the story's animations: behind them
    Signal<> storyAnimationComplete, incrementThemeMusicSignal; // at the end, and at the beginning of each step
    static void describe(Describe<CollectionStoryView>&);

private:
    void addedToStage() override;
    void layoutComplete() override;
    void removeFromStage() override;
    void startStep();
    void endStep();
    void finish();
    void show(const char* control, bool isShown);

    const Weak<SlotMachineView> _machine;
    std::string _theme;
    std::deque<std::string> _steps;
    std::deque<Ref<const dataModel::spec::CollectibleSpec>> _found;
    bool _isPlaying = false;
    Call _next;
    Ref<processes::MiniProcessManager> _clock;

    Inject<model::Collected> _collected;
    Inject<model::IGameSpecs> _specs;
    Inject<PopupManager> _popups;
    Inject<processes::ProcessManager> _processes;
    InjectOptional<sounds::ISoundManager> _commonSounds;
};

}

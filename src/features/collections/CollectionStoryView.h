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

// Tells the story of a machine, one chapter for each piece of its collection. The view lies over the machine during the whole
// visit, and is visible while a chapter plays. The layout has an animation for each step, "Story_3" or "Story_3_0" and so on, and
// the bundle "StorySlots" the texts.
class CollectionStoryView : public BaseView {
public:
    CollectionStoryView(const std::string& layout, SlotMachineView& machine);

    // Plays the chapter for the current number of pieces, after those that are still playing.
    void initStoryAndPlay(const dataModel::spec::SlotMachineSpec&, int32_t collectible = 0);
    void closeStory();
    // Called by the layout: an animation of the machine, behind the story. `vars` replace the animation's settings.
    void playSlotAnimation(const std::string& animation, const std::string& target, const Value& vars);
    Signal<> storyAnimationComplete, incrementThemeMusicSignal; // at the end, and at the start of each step
    static void describe(Describe<CollectionStoryView>&);

private:
    void addedToStage() override;
    void layoutComplete() override;
    void removeFromStage() override;
    void startStep();
    void endStep();
    void finish();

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
};

}

#pragma once
#include "collections/Collected.h"
#include "slots/machine/MachinePart.h"

namespace model {
class DelayedEventsModel;
class ExperimentModel;
}

namespace signals {
struct BetableSlotsBetResponseSignal;
}
namespace view {
class CollectionStoryView;
}

namespace mediator {

// What a machine shows of its collection: how far the player is, what may come with the next spin, and what a spin has found,
// before it counts what the spin has won. Some machines tell a story of it.
class CollectionsAtMachine : public MachinePart {
public:
    explicit CollectionsAtMachine(SlotMachineMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override;
    bool showsBeforeWin() override;
    void greatWinShows(bool isShown) override;
    void rests() override;

private:
    void disposing() override;
    bool isUnlocked() const;
    void showProgress();
    void openTray(int32_t found);
    void showLate();

    void foresee(const dataModel::GrantableGeneric*);
    void showForeseen();
    void hideForeseen();
    void play(const char* animation) const;

    void makeStory();
    void tellStory();
    void endStory();
    void progressStory();

    Ref<const model::Collected::Spec> _set; // none where there is nothing to collect
    int32_t _found = 0; // by this spin
    int32_t _foreseen = 0;
    bool _isFoundLate = false; // a great win goes before
    bool _isForeseenShown = false, _isStoryDue = false;
    Ref<view::CollectionStoryView> _story;
    Callback<> _storyOver; // while it is told

    Inject<model::Collected> _collected;
    Inject<model::DelayedEventsModel> _events;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    InjectOptional<sounds::ISoundManager> _commonSounds;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _obtained{"ObtainedCollectible"}, _completed{"ObtainedCollection"}, _reelsStopped{"SlotsReelsStopped"},
        _progressStory{"ProgressStorySignal"};
};

}

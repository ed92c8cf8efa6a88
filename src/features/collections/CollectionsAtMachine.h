#pragma once
#include "collections/Collected.h"
#include "doors/Celebrations.h"
#include "slots/machine/MachinePart.h"

namespace model {
class DelayedEventsModel;
}

namespace signals {
struct BetableSlotsBetResponseSignal;
}
namespace view {
class CollectionStoryView;
class PopupManager;
}

namespace mediator {

// The collection of a slot machine: shows the progress, the piece that the next spin may bring, and a found piece when its spin's
// win has been seen. Some machines tell a story before the win.
class CollectionsAtMachine : public MachinePart {
public:
    explicit CollectionsAtMachine(SlotMachineMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override;
    std::optional<int32_t> showsBeforeWin() override;
    void greatWinShows(bool isShown) override;
    void rests() override;

private:
    void disposing() override;
    void showProgress();
    void openTray(int32_t found);
    void showLate();

    void setUpOwnTray();
    void fillOwnTray(int32_t found);
    void openOwnTray(int32_t found);

    void foresee(const dataModel::GrantableGeneric*);
    void showForeseen();
    void hideForeseen();
    void showIcon(int32_t collectible);
    void play(const char* animation) const;

    void makeStory();
    void tellStory();
    void endStory();
    void progressStory();

    Ref<const model::Collected::Spec> _set; // null: nothing to collect here
    int32_t _album = 0; // the collection with which the album opens: this one, or another that the machine names
    int32_t _found = 0; // the piece found by this spin; 0: none
    int32_t _foreseen = 0;
    view::Stage _foundLate; // held while the win goes before, so that a completed collection waits for its last piece
    bool _isForeseenShown = false, _isStoryDue = false;
    bool _hasOwnTray = false, _isOwnTrayOpen = false; // within the machine
    Call _winSeen;
    Weak<display::DisplayObject> _tray; // above the machine, not within it
    Ref<view::CollectionStoryView> _story;
    Callback<> _storyOver; // set while the story is told; continues the game

    Inject<model::Collected> _collected;
    Inject<model::DelayedEventsModel> _events;
    Inject<model::IGameSpecs> _specs;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::ICelebrations> _celebrations;
    Inject<service::ISlotsService> _service;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _obtained{"ObtainedCollectible"}, _completed{"ObtainedCollection"}, _reelsStopped{"SlotsReelsStopped"},
        _progressStory{"ProgressStorySignal"}, _albumClosed{"CollectionDialogView_resetProgressSignal"};
};

}

#pragma once
#include "popups/GenericFloaterData.h"
#include "view/BaseView.h"

class Injector;

namespace display {
class TouchEvent;
}
namespace model {
class GenericFloaterModel;
class IGameSpecs;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace service {
class IViralService;
class StatsController;
}

namespace ui::controls {
class ZAZParticleSystem;
}

namespace view {

class BaseHelpView;
class PopupManager;
class ViewLayerManager;

using MakeFloaterDialog
    = std::function<Ref<display::DisplayObject>(Ref<dataModel::GenericFloaterData>)>; // "FloaterPopupDialogView"

// The layer in which floaters drift across the lobby and the games.
class GenericFloaterView : public BaseView {
public:
    static constexpr const char* NAME = "GenericFloaterView";
    GenericFloaterView()
        : BaseView("genericFloaterViewLayout.json")
    {
        setName(NAME);
        _showActivity = false;
    }
};

// A floater: a star that brings a reward or a friend's request. If the player ignores it, the reward goes to the inbox. A tap
// opens its dialog, or pays a bounty during a tournament.
class GenericFloater : public BaseView {
public:
    explicit GenericFloater(Ref<dataModel::GenericFloaterData>);
    void fakeTouch(); // the reward was taken elsewhere: the star flies off without opening
    void makeWay(); // the game continues: the star flies off at once, its reward goes to the inbox

protected:
    void viewLoaded(resources::ResourceBundle&) override;
    void layoutComplete() override;
    void removeFromStage() override;

private:
    bool opensAtOnce() const;
    bool isFromFriend() const;
    void showHelp();
    void playerTouches(const display::TouchEvent&);
    void catchIt();
    void coverItsPlace();
    void stopDrifting();
    void flyOff(Callback<> arrived);
    void takeToInbox();
    void open();
    std::optional<double> bounty() const; // in tournament chips; 0: no bounty in this machine; unset: not in a running tournament
    void payBounty(double amount);
    void leave();

    Ref<Animation> play(const char* tween, const char* animation, const char* control, Callback<> done = {});
    void playSound(const char* id);
    ui::controls::ZAZParticleSystem* trail() const;

    const Ref<dataModel::GenericFloaterData> _data;
    Weak<BaseHelpView> _help;
    Ref<display::DisplayObject> _cover; // where it was caught
    bool _isHelpOpening = false; // and makes everything else leave now
    bool _hasOpened = false; // the dialog now reports the end of the floater
    bool _isTooLate = false; // the game has gone on while the dialog loaded
    Inject<Injector> _injector;
    Inject<ViewLayerManager> _layers;
    Inject<PopupManager> _popups;
    Inject<model::GenericFloaterModel> _floaters;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::ExperimentModel> _tags;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
    InjectOptional<service::IViralService> _viral;
    Inject<service::StatsController> _counters;
    Inject<sounds::ISoundManager> _allSounds;
};

}

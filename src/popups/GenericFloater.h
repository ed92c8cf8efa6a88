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

// Where floaters drift by while the lobby runs.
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

// One of them. Left alone it takes its reward to the inbox; touched it flies off and opens, or pays a bounty in a tournament.
class GenericFloater : public BaseView {
public:
    explicit GenericFloater(Ref<dataModel::GenericFloaterData>);
    void fakeTouch(); // its reward was taken elsewhere: it only flies off
    void makeWay(); // the game goes on: it takes its reward to the inbox at once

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
    void stopDrifting();
    void flyOff(Callback<> arrived);
    void takeToInbox();
    void open();
    std::optional<double> bounty() const; // in tournament chips; none where there are none to win
    void payBounty(double amount);
    void leave();

    Ref<Animation> play(const char* tween, const char* animation, const char* control, Callback<> done = {});
    void playSound(const char* id);
    ui::controls::ZAZParticleSystem* trail() const;

    const Ref<dataModel::GenericFloaterData> _data;
    Weak<BaseHelpView> _help;
    bool _hasOpened = false; // the dialog tells the end
    bool _isTooLate = false; // the game has gone on while it loaded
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
    InjectOptional<service::StatsController> _counters;
    InjectOptional<sounds::ISoundManager> _allSounds;
};

}

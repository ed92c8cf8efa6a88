#pragma once
#include "machines/SlotMachineSpec.h"
#include "view/BaseView.h"
#include "wiring/Command.h"

namespace model {
class ConsoleModel;
class IGameSpecs;
class IMasterControlProgram;
class LoginModel;
class ProgressTrackerModel;
class SlotsBankModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class GameSpecService;
class IPlayerService;
class IAssetManifestService;
class ILayoutDataService;
class ISlotsService;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace util {
class SlotsUtil;
}
namespace view {
class SlotsSplashView;
class ViewLayerManager;
}

class Injector;

namespace view {

// The view of a machine, registered under the name by which specs call its class: "view.slots.SlotsTemplateView".
using MakeSlotMachineView = std::function<Ref<BaseView>(const dataModel::spec::SlotMachineSpec&, bool skipSplash)>;

}

namespace command {

// The versions of what is here of each machine, by its id.
struct MachineVersions {
    std::map<int32_t, std::string> kept;
};

// From a lobby to a seat at a machine: fetches what the client does not have yet of its spec, layouts and art, or what the server
// has changed since the last visit, covers the wait with the machine's splash, builds its view behind that, and sits down. It
// always ends, at the latest with a message and the way back.
class PlaySlotsCommand : public Command {
public:
    void execute(int32_t specId) { open(specId, false); }

protected:
    void open(int32_t specId, bool skipSplash, int32_t nextSpecId = 0); // a machine whose data come along; 0: none
    virtual void sit();

    int32_t _specId = 0, _nextSpecId = 0;
    Inject<service::ISlotsService> _slots;

private:
    void fetch();
    void revisit();
    void hashesArrived();
    std::string versionOf(const dataModel::spec::SlotMachineSpec&) const;
    void logFetched(const char* step, const std::string& what) const; // of a tournament
    bool isFor(std::string_view filter) const; // it names this machine's theme
    void fetched();
    void leaveLast();
    void showSplash();
    void showView();
    void giveUp(const std::string& why);
    void gameReloaded(); // because something would not come, or the player's session ended

    Ref<const dataModel::spec::SlotMachineSpec> _machine; // with all its details, once it is there
    std::string _theme, _splashLayout;
    std::vector<int32_t> _fetched; // machines whose data are on their way
    bool _skipsSplash = false, _hasLayouts = false, _hasHashes = false, _hasLeftLast = false, _isReloaded = false;
    Ref<view::SlotsSplashView> _splash;
    Ref<view::BaseView> _view;
    Call _patience, _hashesDue;

    Inject<Injector> _injector;
    Inject<MachineVersions> _versions;
    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _store;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ILayoutDataModel> _layoutData;
    Inject<model::LoginModel> _login;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::GameSpecService> _specs;
    Inject<service::IAssetManifestService> _manifest;
    Inject<service::ILayoutDataService> _layouts;
    Inject<sounds::SoundManager> _sounds;
    InjectOptional<service::IPlayerService> _players;
    Inject<util::SlotsUtil> _machines;
    Inject<view::ViewLayerManager> _layers;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"}, _hideLoading{"HideLoadingViewSignal"},
        _stopActions{"StopProcessingActions"}, _returnToLobby{"ForceReturnToLobbySignal"}, _reload{"ReloadClientSignal"},
        _lobbyEntered{"InitializeLobbySignal"};
};

// Next to a friend, without a splash.
class SlotsSitWithFriendCommand : public PlaySlotsCommand {
public:
    void execute(const std::string& friendId, int32_t specId);

private:
    void sit() override;
    std::string _friendId;
};

}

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
class ServiceHub;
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

// Creates the view of a machine. The injector has one under each class name that specs use, like "view.slots.SlotsTemplateView".
using MakeSlotMachineView = std::function<Ref<BaseView>(const dataModel::spec::SlotMachineSpec&, bool skipSplash)>;

}

namespace command {

// For each machine, by id, the version of its data that this client has loaded.
struct MachineVersions {
    std::map<int32_t, std::string> kept;
};

// Opens a machine: loads its spec, layouts and art if they are missing or the server has newer ones, shows the machine's splash
// meanwhile, creates the machine's view behind it, and takes a seat. If this fails or takes too long, the player sees a message
// and returns to the lobby.
class PlaySlotsCommand : public Command {
public:
    void execute(int32_t specId) { open(specId, false); }

protected:
    // nextSpecId: only for tournaments; the machine of the next one, whose data is loaded too. 0: unknown.
    void open(int32_t specId, bool skipSplash, std::optional<int32_t> nextSpecId = {});
    virtual void sit();

    int32_t _specId = 0;
    std::optional<int32_t> _nextSpecId;
    Inject<service::ISlotsService> _slots;

private:
    void waitOn(); // gives up if nothing more arrives for a long time
    void fetch();
    void revisit();
    void hashesArrived();
    std::string versionOf(const dataModel::spec::SlotMachineSpec&) const;
    void logFetched(const char* step, const std::string& what) const; // only for tournaments
    bool isFor(std::string_view filter) const; // the filter contains this machine's theme
    void fetched();
    void leaveLast();
    void showSplash();
    void showView();
    void giveUp(const std::string& why, const char* message = "BaseService_6"); // "The server did not answer in time."
    void gameReloaded(); // the whole game reloads, because files are missing or the session has ended

    Ref<const dataModel::spec::SlotMachineSpec> _machine; // the complete spec; null until it is loaded
    std::string _theme, _splashLayout;
    std::vector<int32_t> _fetched; // ids of the machines whose data is being loaded
    enum Phase { Loading, Showing, Reloading } _phase = Loading; // Showing: the machine's view is created
    bool _skipsSplash = false, _hasLayouts = false, _hasHashes = false;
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
    Inject<service::ServiceHub> _hub;
    Inject<sounds::ISoundManager> _sounds;
    InjectOptional<service::IPlayerService> _players;
    Inject<util::SlotsUtil> _machines;
    Inject<view::ViewLayerManager> _layers;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"}, _hideLoading{"HideLoadingViewSignal"},
        _stopActions{"StopProcessingActions"}, _returnToLobby{"ForceReturnToLobbySignal"}, _reload{"ReloadClientSignal"},
        _lobbyEntered{"InitializeLobbySignal"}, _machineChosen{"SlotMachineChosenSignal"};
};

// Takes a seat beside a friend. No splash is shown.
class SlotsSitWithFriendCommand : public PlaySlotsCommand {
public:
    void execute(const std::string& friendId, int32_t specId);

private:
    void sit() override;
    std::string _friendId;
};

}

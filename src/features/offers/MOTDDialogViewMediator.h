#pragma once
#include "doors/ActivityIndicatorSignal.h"
#include "doors/Slots.h"
#include "offers/MOTD.h"
#include "view/BaseDialog2ViewMediator.h"

namespace device {
class Browser;
}
namespace model {
class IMasterControlProgram;
class MOTDModel;
}
namespace service {
class IPlayerService;
}
namespace games {
class Travel;
}
namespace util {
class SlotsUtil;
}

namespace mediator {

// Shows the messages of the day, one on each page. Load the MOTDModel first, and open this dialog only if it has messages. Tells
// the server which messages the player has seen.
class MOTDDialogViewMediator : public BaseDialog2ViewMediator {
    void viewLoaded() override;
    void registerListeners() override;
    void onCloseClick() override;

    void showPage(int page);
    void showPicture(const std::string& url);
    void showWaiting(bool);
    void onDialogRemoveFromStage() override { showWaiting(false); }
    void showButton(const dataModel::spec::MOTD&);
    int32_t playableMachine(const dataModel::spec::MOTD&) const; // 0: none
    void turn(int pages);
    void select(int page, bool isSelected);
    void follow();

    std::vector<Ref<const dataModel::spec::MOTD>> _messages; // a copy, because the model may be loaded again
    std::vector<uint32_t> _seen; // ids, in the order in which they were shown
    int _page = 0;
    Call _slow; // while a picture is loading
    bool _isWaiting = false;
    int32_t _machine = 0; // the machine that the button of this page opens

    Inject<model::MOTDModel> _model;
    Inject<signals::ActivityIndicatorSignal> _activityIndicator;
    Inject<games::Travel> _travel;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<util::SlotsUtil> _machines;
    Inject<device::Browser> _browser;
    Inject<service::IPlayerService> _players;
    Inject<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
    Inject<sounds::SoundManager> _sounds;
};

}

#pragma once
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
namespace util {
class SlotsUtil;
}

namespace mediator {

// The messages of the day, a page for each. Load the model first, and open this only when it has any. The server is told which the
// player has seen.
class MOTDDialogViewMediator : public BaseDialog2ViewMediator {
    void viewLoaded() override;
    void registerListeners() override;
    void onCloseClick() override;

    void showPage(int page);
    void showButton(const dataModel::spec::MOTD&);
    int32_t playableMachine(const dataModel::spec::MOTD&) const; // 0: none
    void turn(int pages);
    void select(int page, bool isSelected);
    void follow();

    std::vector<Ref<const dataModel::spec::MOTD>> _messages; // as they were when it opened
    std::vector<uint32_t> _seen; // ids, in the order in which they were first shown
    int _page = 0;
    int32_t _machine = 0; // that this page leads to

    Inject<model::MOTDModel> _model;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<util::SlotsUtil> _machines;
    Inject<device::Browser> _browser;
    Inject<service::IPlayerService> _players;
    Inject<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
    InjectOptional<sounds::SoundManager> _sounds;
};

}

#pragma once
#include "help/HelpView.h"
#include "view/BaseDialog2ViewMediator.h"

namespace dataModel::spec {
struct HelpMenuSettings;
}
namespace model {
class IGameSpecs;
}
namespace signals {
struct DisplayBrowserViewSignal;
}

namespace mediator {

class HelpViewMediator : public DialogMediatorOf<view::HelpView> {
    void viewLoaded() override;
    void open(const std::string& url);
    std::string filled(std::string url) const; // with what the page may know of the player

    Inject<model::IGameSpecs> _specs;
    Inject<signals::DisplayBrowserViewSignal> _showPage;
    InjectOptional<std::string> _appStoreVersion{"appStoreVersion"};
};

}

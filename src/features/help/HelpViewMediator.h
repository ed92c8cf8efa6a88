#pragma once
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

namespace view {
class PopupManager;
}

namespace mediator {

// The help menu.
class HelpViewMediator : public BaseDialog2ViewMediator {
    void viewLoaded() override;
    void show(int32_t page);
    void open(const std::string& url);
    std::string filled(std::string url) const; // replaces the placeholders in the url by the player's values

    Inject<model::IGameSpecs> _specs;
    Inject<view::PopupManager> _popups;
    Inject<signals::DisplayBrowserViewSignal> _showPage;
    InjectOptional<std::string> _appVersion{"appVersion"}, _storeVersion{"appStoreVersion"};
};

}

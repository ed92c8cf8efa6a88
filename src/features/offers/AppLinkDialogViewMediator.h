#pragma once
#include "offers/AppLinkDialogView.h"
#include "view/BaseDialog2ViewMediator.h"

namespace model {
class IDrinksModel;
class ISlotsBankModel;
}
namespace service {
class IViralService;
}

namespace mediator {

class AppLinkDialogViewMediator : public DialogMediatorOf<view::AppLinkDialogView> {
    void registerListeners() override;
    void layoutComplete() override;
    void showDrink(const dataModel::GrantableGeneric&);
    void show(const char* textureId, const char* text, const Value& number);
    void accept();
    void claim();

    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<model::ISlotsBankModel> _slotsBank;
    Inject<service::IViralService> _viral;
    Inject<BaseSignal> _refreshLobby{"RefreshLobbyData"};
};

}

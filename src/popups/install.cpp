#include "Kernel.h"
#include "doors/MakeView.h"
#include "popups/BaseHelpViewMediator.h"
#include "popups/GenericFloaterModel.h"
#include "popups/GenericFloaterViewMediator.h"
#include "popups/GenericToasterModel.h"
#include "popups/GenericToasterViewMediator.h"
#include "popups/MessagePopupDialogViewMediator.h"
#include "popups/PopupCommands.h"
#include "view/PopupManager.h"

namespace features {

void installPopups(Kernel& k)
{
    using namespace view;
    k.injector.singleton<ViewLayerManager>();
    k.injector.singleton<PopupManager>();
    k.injector.singleton<BaseSignal>("PopupClosedSignal");

    k.injector.singleton<model::GenericToasterModel>();
    k.injector.singleton<model::GenericFloaterModel>();

    using namespace command::popup;
    k.classes.add<dataModel::PlayerMessage>();
    k.commands.map<signals::DisplayMessagePopupSignal, DisplayMessagePopupCommand>();
    k.commands.map<signals::DisplayMessagePopupOnLayerSignal, DisplayMessagePopupOnLayerCommand>();
    k.commands.map<signals::DisplayMessagePopupOnParentSignal, DisplayMessagePopupOnParentCommand>();
    k.commands.map<BaseSignal, ClearAllPopupsCommand>("ClearAllPopupsSignal");

    k.mediators.map<MessagePopupDialogView, mediator::MessagePopupDialogViewMediator>();
    k.injector.value(MakeView([] { return make<GenericToasterView>(); }), GenericToasterView::NAME);
    k.mediators.map<GenericToasterView, mediator::GenericToasterViewMediator>();
    k.injector.value(MakeView([] { return make<GenericFloaterView>(); }), GenericFloaterView::NAME);
    k.mediators.map<GenericFloaterView, mediator::GenericFloaterViewMediator>();
    k.mediators.map<BaseHelpView, mediator::BaseHelpViewMediator>();
    k.injector.value(mediator::MakeHelpView([](const std::vector<Value>& steps, viewLayout::ViewLayout& layout) {
        return make<BaseHelpView>("baseHelpLayout.json", std::vector<HelpPage>(steps.begin(), steps.end()), layout);
    }),
        "helpView");
}

}

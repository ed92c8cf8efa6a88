#include "Kernel.h"
#include "command/popup/DisplayBrowserViewCommand.h"
#include "dataModel/spec/HelpMenuSettings.h"
#include "mediator/BaseHelp2ViewMediator.h"
#include "mediator/BrowserViewMediator.h"
#include "mediator/ConfirmFullscreenDialogViewMediator.h"
#include "mediator/HelpViewMediator.h"
#include "mediator/ImageViewerMediator.h"
#include "mediator/KeyboardShortcutsViewMediator.h"
#include "mediator/ShowHelpViewMediator.h"
#include "signals/DisplayBrowserViewSignal.h"
#include "view/BrowserView.h"
#include "view/ConfirmFullscreenDialogView.h"
#include "view/Forward.h"
#include "view/KeyboardShortcutsView.h"
#include "view/Makers.h"

void view::installDialogs(Kernel& k)
{
    k.classes.add<dataModel::spec::HelpMenuSettings, dataModel::spec::HelpMenuEntry>();
    k.commands.map<signals::DisplayBrowserViewSignal, command::popup::DisplayBrowserViewCommand>();
    k.mediators.map<BrowserView, mediator::BrowserViewMediator>();

    k.mediators.map<HelpView, mediator::HelpViewMediator>();
    k.injector.value(MakeView([] { return make<HelpView>(); }), "HelpView");
    k.mediators.map<ShowHelpView, mediator::ShowHelpViewMediator>();
    k.mediators.map<BaseHelp2View, mediator::BaseHelp2ViewMediator>();

    k.mediators.map<KeyboardShortcutsView, mediator::KeyboardShortcutsViewMediator>();
    k.mediators.map<ConfirmFullscreenDialogView, mediator::ConfirmFullscreenDialogViewMediator>();
    k.mediators.map<ImageViewerView, mediator::ImageViewerMediator>();
}

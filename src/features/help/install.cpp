#include "Kernel.h"
#include "doors/Help.h"
#include "doors/MakeView.h"
#include "help/BaseHelp2ViewMediator.h"
#include "help/BrowserView.h"
#include "help/BrowserViewMediator.h"
#include "help/ConfirmFullscreenDialogView.h"
#include "help/ConfirmFullscreenDialogViewMediator.h"
#include "help/DisplayBrowserViewCommand.h"
#include "help/HelpMenuSettings.h"
#include "help/HelpViewMediator.h"
#include "help/ImageViewerMediator.h"
#include "help/KeyboardShortcutsView.h"
#include "help/KeyboardShortcutsViewMediator.h"
#include "help/ShowHelpViewMediator.h"

namespace features {

void installHelp(Kernel& k)
{
    using namespace view;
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

}

#include "Kernel.h"
#include "device/Window.h"
#include "doors/Help.h"
#include "help/BaseHelp2ViewMediator.h"
#include "help/BrowserView.h"
#include "help/BrowserViewMediator.h"
#include "help/DisplayBrowserViewCommand.h"
#include "help/HelpMenuSettings.h"
#include "help/HelpViewMediator.h"
#include "help/ImageViewerMediator.h"
#include "help/ShowHelpViewMediator.h"
#include "player/PlayerModel.h"
#include "texts/Translation.h"
#include "view/offerDialog.h"

namespace {

using util::i18n::Translation;

// One help page with three hints.
class GameHelp : public mediator::BaseDialog2ViewMediator { };

// Lists the keyboard shortcuts at a table. The one for bots is only for players who have bought something.
class KeyboardShortcuts : public mediator::BaseDialog2ViewMediator {
    void layoutComplete() override
    {
        for (const char* id : {"bots_label", "bots_key"})
            setShown(id, player && player->buyer);
    }
};

// Asks before the game enters or leaves the full-screen mode.
class ConfirmFullscreen : public mediator::BaseDialog2ViewMediator {
    void viewLoaded() override
    {
        const bool isFull = _window->isFullScreen();
        write("title", Translation::get("UI", isFull ? "ConfirmFullscreenTitle2" : "ConfirmFullscreenTitle1"));
        write("subtitle", Translation::get("UI", isFull ? "ConfirmFullscreenSubtitle2" : "ConfirmFullscreenSubtitle1"));
    }
    void registerListeners() override
    {
        addButtonListeners("yesButton", [this] {
            _window->setFullScreen(!_window->isFullScreen());
            onCloseClick();
        });
        addButtonListeners("noButton", &ConfirmFullscreen::onCloseClick);
    }

    Inject<device::Window> _window;
};

}

namespace features {

void installHelp(Kernel& k)
{
    using namespace view;
    k.classes.add<dataModel::spec::HelpMenuSettings, dataModel::spec::HelpMenuEntry>();
    k.commands.map<signals::DisplayBrowserViewSignal, command::popup::DisplayBrowserViewCommand>();
    k.mediators.map<BrowserView, mediator::BrowserViewMediator>();

    offerDialog<mediator::HelpViewMediator>(k, "HelpView", "helpViewLayout.json");
    offerDialog<GameHelp>(k, "HelpPageView", "helpPageLayout.json");
    k.mediators.map<ShowHelpView, mediator::ShowHelpViewMediator>();
    k.mediators.map<BaseHelp2View, mediator::BaseHelp2ViewMediator>();

    offerDialog<KeyboardShortcuts>(k, "KeyboardShortcutsView", "keyboardShortcutsViewLayout.json");
    offerDialog<ConfirmFullscreen>(k, "ConfirmFullscreenDialogView", "confirmFullscreenDialogViewLayout.json");
    k.mediators.map<ImageViewerView, mediator::ImageViewerMediator>();
    k.injector.value(MakeImageView([](const std::string& url) {
        auto viewer = make<ImageViewerView>();
        viewer->SetImageFromURL(url);
        return viewer;
    }),
        "ImageViewerView");
}

}

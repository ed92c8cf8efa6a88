#include "help/DisplayBrowserViewCommand.h"
#include "base/Log.h"
#include "help/BrowserView.h"
#include "net/Address.h"
#include "view/PopupManager.h"

namespace command::popup {

void DisplayBrowserViewCommand::execute(const std::string& url)
{
    if (url.empty() || _addresses->admit(url))
        _popups->addPopup(make<view::BrowserView>(url), {.queueable = false, .persist = true});
    else
        log(Level::WARNING, "Not shown, no address of the web: " + url);
}

}

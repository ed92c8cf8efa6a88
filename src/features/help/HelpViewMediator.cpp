#include "help/HelpViewMediator.h"
#include "doors/Help.h"
#include "help/HelpMenuSettings.h"
#include "kit/Label.h"
#include "net/WireText.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "texts/Translation.h"
#include "view/PopupManager.h"

namespace mediator {

namespace {

constexpr size_t MAX_HELP_ENTRIES = 12;

}

void HelpViewMediator::viewLoaded()
{
    const auto settings = _specs->getSpec<dataModel::spec::HelpMenuSettings>(1);
    const size_t count = settings ? std::min(settings->helpEntries.size(), MAX_HELP_ENTRIES) : 0;
    setContextValue("entries", int(count)); // the layout gives more space to a few entries
    for (size_t i = 0; i < count; ++i) {
        const auto& entry = settings->helpEntries[i];
        display::DisplayObject* slot = getControlFromGroup("helpEntry", int(i));
        if (!entry || !slot)
            continue;
        write(getLabelFromGroup("linkText", int(i)), util::i18n::Translation(entry->label).get());
        slot->setVisible(true);
        view().whenTouched(slot, bind([this, entry] { entry->page > 0 ? show(entry->page) : open(entry->url); }));
    }
}

// Opens above the list, so that the player returns to it.
void HelpViewMediator::show(int32_t page)
{
    _popups->open("HelpPageView", {.queueable = false});
    view::BaseView* shown = _popups->find("HelpPageView");
    if (!shown)
        return;
    shown->setContextValue("page", page);
    shown->setContextText("playerNumber", filled("%KESID%"));
    shown->setContextText("gameVersion", *_appVersion);
}

void HelpViewMediator::open(const std::string& url)
{
    _showPage->dispatch(filled(url));
    onCloseClick();
}

std::string HelpViewMediator::filled(std::string url) const
{
    const std::pair<std::string_view, std::string> values[] = {
        {"%NAME%", player && !player->name().empty() ? player->name() : "guest"},
        {"%KESID%", player && !player->playerId.empty() ? player->playerId : "0"},
        {"%ISBUYER%", player && player->buyer ? "true" : "false"},
        {"%VERSION%", *_storeVersion},
    };
    for (const auto& [placeholder, value] : values) {
        if (const size_t at = url.find(placeholder); at != url.npos)
            url.replace(at, placeholder.size(), net::formText({{"", value}}).substr(1));
    }
    return url;
}

}

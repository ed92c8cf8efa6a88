#include "hud/ConcurrentsViewMediator.h"
#include "kit/ListSource.h"
#include "machines/SlotMachineSpec.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "server/LoginModel.h"
#include "server/StartupData.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/controls/ZAZTiledList.h"
#include "view/PopupManager.h"

namespace mediator {

using dataModel::Concurrents;
using display::EventType;

void ConcurrentsViewMediator::registerListeners()
{
    listen(_player->concurrentsUpdatedSignal, &ConcurrentsViewMediator::redraw);
    addFilter("onlineOnlyButton", &ConcurrentsViewMediator::_onlineOnly);
    addFilter("friendsOnlyButton", &ConcurrentsViewMediator::_friendsOnly);
    listenToSearchBox();
    addButtonListeners(
        "myFriendsButton", [this] { _popups->open(_login->snSupportsFriends() ? "GenericView" : "FacebookRequiredDialogView"); });
}

void ConcurrentsViewMediator::addFilter(const char* id, bool ConcurrentsViewMediator::*flag)
{
    auto* button = getButton(id);
    if (!button)
        return;
    listen(*button, EventType::Triggered, [this, button, flag] {
        this->*flag = !(this->*flag);
        button->setSelected(this->*flag);
        choose();
    });
}

// The search box

void ConcurrentsViewMediator::listenToSearchBox()
{
    auto* box = getTextInput("searchBoxTextInput");
    if (!box)
        return;
    listen(*box, EventType::FocusIn, [this, box] {
        if (!std::exchange(_isSearching, true))
            box->setText(""); // removes the prompt
    });
    listen(*box, EventType::Change, [this, box] {
        _searchText = _isSearching ? box->text() : "";
        choose();
    });
    listen(*box, EventType::FocusOut, [this, box] { _isSearching = !box->text().empty(); });
}

bool ConcurrentsViewMediator::matches(const dataModel::GameMembership& player) const
{
    const int32_t game = player.gameSpecId > 0 ? toInt32(player.gameSpecId) : 0;
    if (_searchText == "slots") {
        const dataModel::StartupData* startup = _specs->startupData();
        return game > 0 && startup && startup->machine(game);
    }
    if (_searchText == "blackjack")
        return game > 0 && _specs->getSpec("TableSpec", game);
    if (_searchText == "videopoker")
        return game > 0 && _specs->getSpec("VideoPokerSpec", game);
    return player.isCalled(_searchText);
}

// The list

void ConcurrentsViewMediator::choose()
{
    redraw();
    if (auto* list = getTiledRowsList("profileList"))
        list->scrollList(0, 0, true);
}

void ConcurrentsViewMediator::redraw()
{
    auto* list = getTiledRowsList("profileList");
    Concurrents* all = _player->concurrents();
    if (!list || !all)
        return;
    struct Group {
        Concurrents::Players Concurrents::*players;
        bool isOnline, isOfNetwork;
    };
    constexpr Group groups[] = {{&Concurrents::onlineFriends, true, true}, {&Concurrents::onlineInGameFriends, true, false},
        {&Concurrents::offlineFriends, false, true}, {&Concurrents::offlineInGameFriends, false, false},
        {&Concurrents::concurrents, true, false}};
    std::vector<Value> shown;
    for (const Group& group : groups) {
        for (const Ref<dataModel::GameMembership>& player : all->*group.players) {
            if (!player)
                continue;
            player->_online = group.isOnline;
            const bool isWanted = (!_friendsOnly || group.isOfNetwork) && (!_onlineOnly || group.isOnline);
            if (isWanted && (_searchText.empty() || matches(*player)))
                shown.emplace_back(player);
        }
    }
    view().setContextValue("isEmpty", shown.empty());
    list->setDataProvider(make<kit::ListCollection>(std::move(shown)));
    list->invalidate();
}

}

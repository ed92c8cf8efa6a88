#include "map/MapCompany.h"
#include "doors/Map.h"
#include "map/MapJourney.h"
#include "map/SlotsMapSpec.h"
#include "player/PlayerModel.h"
#include "records/FriendRequests.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ProfilePic.h"
#include "view/PopupManager.h"

namespace mediator {

MapCompany::MapCompany(view::LobbyMapSlotsView& view, const MapScroll& scroll, const MapJourney& journey)
    : WaysToFriends(view, scroll)
    , _view(view)
    , _scroll(scroll)
    , _journey(journey)
{
}

void MapCompany::postConstruct()
{
    WaysToFriends::postConstruct();
    for (int32_t i = 0; i < _view.getControlGroupLength("socialButton"); ++i)
        listen(*_view.getControlFromGroup("socialButton", i), display::EventType::Triggered, [this, i] { onSocialItemClick(i); });
    for (const char* group : {"torchHolderGroup", "mapLock"}) {
        for (int i = 0; i < _view.getControlGroupLength(group); ++i)
            onTouch(_view.getControlFromGroup(group, i), [this, i] { closedTouched.dispatch(i); });
    }
}

// Other players

void MapCompany::setUp(const dataModel::spec::SlotsMapSpec& spec)
{
    _spec = &spec;
    auto population = make<dataModel::MapPopulation>();
    population->mapSpecId = _view.mapSpecId();
    population->pointsPerSpec = spec.mapProgressCheckpoints;
    population->mapTicketSpecId = spec.mapTicketSpecId;
    _player->mapPopulations[_view.mapSpecId()] = population;
    listenOnce(*_populationUpdated, &MapCompany::populationUpdated);
    if (_friends)
        _friends->getMapPopulation(_view.mapSpecId());
}

void MapCompany::populationUpdated()
{
    const auto* population = _player->mapPopulations.find(_view.mapSpecId());
    if (!population)
        return;
    for (size_t machine = 0; machine < _spec->machineSpecIds.size(); ++machine) {
        const auto* points = (*population)->players().find(_spec->machineSpecIds[machine]);
        if (!points)
            continue;
        for (const auto& [point, players] : *points) {
            const int castle = int(machine) * (_spec->mapProgressCheckpoints + 1) + point;
            auto* group = point >= 0 ? _view.getFromGroup<display::Container>("socialContainer", castle, true) : nullptr;
            for (size_t i = 0; group && i < std::min(players.size(), size_t((*population)->playersPerPoint)); ++i) {
                auto* slot = dynamic_cast<ui::controls::ProfilePicBase*>(group->childByName("friendSlot" + std::to_string(i)));
                if (!slot)
                    break;
                group->setVisible(true);
                slot->setPlayerId(players[i]);
                slot->setVisible(true);
            }
        }
    }
}

// Only one group of players is open at a time.
void MapCompany::onSocialItemClick(int32_t index)
{
    if (_scroll.isMoving())
        return;
    const int32_t before = std::exchange(_openItem, index == _openItem ? none : index);
    play(before, "close");
    play(_openItem, "open");
}

void MapCompany::play(int32_t item, const char* animation) const
{
    const auto* button = item == none ? nullptr : _view.getControlFromGroup("socialButton", item);
    for (auto* around = button ? button->parent() : nullptr; around; around = around->parent()) {
        if (auto* container = dynamic_cast<ui::controls::AnimatedDisplayObjectContainer*>(around))
            return (void)container->play(animation, true);
    }
}

// Gifts and requests

void MapCompany::askForTorches()
{
    if (_spec && !canAsk())
        _popups->open<view::MakeMapTicketPurchaseView>("MapTicketPurchaseView", {.queueable = false}, _spec->mapTicketSpecId);
    else
        showSendReceiveView("receive");
}

void MapCompany::showSendReceiveView(const char* tab)
{
    constexpr int32_t torchRequest = 24;
    auto dialog = make<dataModel::SendAndReceiveContainerData>();
    dialog->layoutName = "lobbyMapSlotsSendAndReceiveContainerLayout.json";
    dialog->viral = dialog->requestViral = "requestMapTicket";
    dialog->requestViralId = torchRequest;
    dialog->startingTab = tab;
    if (_spec && _journey.needsTorches())
        dialog->mapTicketSpecId = _spec->mapTicketSpecId;
    dialog->askButtonLabel = "{UI.torches_request}";
    open(dialog);
}

}

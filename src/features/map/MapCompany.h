#pragma once
#include "map/LobbyMapSlotsView.h"
#include "map/WaysToFriends.h"

namespace dataModel::spec {
struct SlotsMapSpec;
}
namespace model {
class PlayerModel;
}

namespace mediator {

class MapJourney;

// The other players on the map, and the dialogs for gifts and requests.
class MapCompany : public WaysToFriends {
public:
    MapCompany(view::LobbyMapSlotsView&, const MapScroll&, const MapJourney&);
    void setUp(const dataModel::spec::SlotsMapSpec&); // also loads the other players
    Signal<int> closedTouched; // index of the harbour whose lock or torches were tapped
    void askForTorches(); // asks friends for torches; sells them if the player's network has no friends

private:
    void postConstruct() override;
    void populationUpdated();
    void onSocialItemClick(int32_t index);
    void play(int32_t item, const char* animation) const;
    void giveGifts() override { showSendReceiveView("send"); }
    void showSendReceiveView(const char* tab);

    static constexpr int32_t none = -1;
    view::LobbyMapSlotsView& _view;
    const MapScroll& _scroll;
    const MapJourney& _journey;
    Ref<const dataModel::spec::SlotsMapSpec> _spec;
    int32_t _openItem = none;

    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::IFriendService> _friends;
    Inject<BaseSignal> _populationUpdated{"MapPopulationUpdatedSignal"};
};

}

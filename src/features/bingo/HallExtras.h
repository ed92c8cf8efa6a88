#pragma once
#include "bingo/HallCards.h"

namespace model {
class ExperimentModel;
}

namespace mediator {

// What helps beside one's luck: the powerup meter, the card on offer, all marks at once, and three reels.
class HallExtras : public HallPart {
public:
    HallExtras(view::BingoTemplateView& view, HallCards& cards)
        : HallPart(view)
        , _cards(cards)
    {
    }
    void registerListeners();

    void showInventory();
    void showPowerup(); // on the meter
    void refreshMeter();
    void emptyMeter();
    void showUpsellPrice();

private:
    void usePowerup();
    void coolDown();
    void catchUp();
    void turnReels();
    void stopReels();

    HallCards& _cards;
    bool _isCooling = false; // the meter; its button comes back slowly
    Inject<model::ExperimentModel> _experiments;
    Inject<service::IPlayerService> _players;
    Inject<BaseSignal> _miniGame{"BingoMiniGameSignal"}, _powerupBought{"BingoPowerupSignal"};
};

}

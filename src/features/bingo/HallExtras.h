#pragma once
#include "bingo/HallCards.h"

namespace model {
class ExperimentModel;
}

namespace mediator {

// Everything around the cards that can be bought or used: powerups, the offered card, marking all called numbers, and the mini
// game with three reels.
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
    bool _isCooling = false; // the powerup button is fading in again after its use
    Inject<model::ExperimentModel> _experiments;
    Inject<service::IPlayerService> _players;
    Inject<BaseSignal> _miniGame{"BingoMiniGameSignal"}, _powerupBought{"BingoPowerupSignal"};
};

}

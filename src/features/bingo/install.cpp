#include "Kernel.h"
#include "bingo/BingoPollService.h"
#include "bingo/BingoTemplateMediator.h"
#include "records/GameType.h"

namespace features {

void installBingoDialogs(Kernel&);
void installBingoLobby(Kernel&);

void installBingo(Kernel& k)
{
    using enums::GameType;
    using namespace dataModel::action::bingo;
    using namespace dataModel::bingo;
    using namespace dataModel::spec;
    k.classes.add<BallCall, BingoCall, BingoStateChange, CardsBought>();
    k.classes.add<Bingo, BingoPlayer, BingoBot, BingoRoomData, BingoCard, BingoPlayerState>();
    k.classes
        .add<BingoLobbyResponse, BingoRoomResponse, BuyCardsResponse, PowerupCheatResponse, BingoResponse, BuyUpsellCardResponse,
            ConsumePowerupResponse, DaubResponse, CatchUpResponse, BuyPowerupResponse, BingoMiniGameResponse>();
    k.classes.add<BingoLocationSpec, BingoPowerupPackageSpec, BingoPowerup, FreeDaub, FreeXPSquare, FreeChipSquare,
        FreeDoubleDaub, CollectionSquare, HoneyPotSquare, DaubDynamite, InstantBingo>();
    for (const char* signal : {"BingoTimerUpdateSignal", "BingoMatchCompleteSignal", "BingoBuyCompleteSignal",
             "BingoBuyUpsellSignal", "BingoDaubbedSignal", "BingoRefreshCardsSignal", "BingoPowerupSignal", "BingoMiniGameSignal",
             "BingoCardCompleteSignal", "BingoCardFailedSignal", "BingoDaubExpiredSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.singleton<model::BingoRoomModel>();
    k.injector.bind<model::BaseGameModel, model::BingoRoomModel>(GameType::BINGO);
    k.injector.singleton<service::BingoPollService>();
    k.injector.singleton<service::BingoService>();
    k.injector.bind<service::IBingoService, service::BingoService>();
    k.injector.bind<service::IBingoCheats, service::BingoService>();
    k.injector.bind<service::ILeavableGame, service::BingoService>(GameType::BINGO);
    k.mediators.map<view::BingoTemplateView, mediator::BingoTemplateMediator>();
    installBingoDialogs(k);
    installBingoLobby(k);
}

}

#include "Kernel.h"
#include "animations/AnimationUtil.h"
#include "doors/Map.h"
#include "doors/Sharing.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyGridView2.h"
#include "lobby/LobbyMachines.h"
#include "lobby/LobbyUtil.h"
#include "lobby/LobbyViewMediator.h"
#include "records/GameType.h"
#include "server/ExperimentModel.h"
#include "sounds/ISoundManager.h"
#include "time/Tween.h"
#include "ui/controls/ZAZImage.h"
#include "view/BaseViewMediator.h"
#include "view/OfferedViews.h"
#include "wiring/Injector.h"

namespace {

using enums::GameType;

// The buttons of the top lobby.
const struct Door {
    const char *button, *figure;
    const std::string& game;
} doors[] = {{"mapButton", "mapSpine", GameType::MAPSLOTS}, {"slotsButton", "slotsSpine", GameType::SLOTS},
    {"blackjackButton", "blackjackSpine", GameType::BLACKJACK}, {"videoPokerButton", "videoPokerSpine", GameType::VIDEOPOKER},
    {"pokerButton", "pokerSpine", GameType::POKER}, {"bingoButton", "bingoSpine", GameType::BINGO},
    {"kenoButton", "kenoSpine", GameType::KENO}};

class LobbyMainViewMediator : public mediator::ViewMediatorOf<view::LobbyMainView> {
    void onAddedToStage() override { view().setAlpha(0); }

    void registerListeners() override
    {
        for (const Door& door : doors) {
            if (isOpen(door))
                view().whenTouched(getControl(door.button), bind([this, game = door.game] { enter(game); }));
        }
    }

    void layoutComplete() override
    {
        localProcessManager().tweens.add("fadeIn", Tween::to(view(), 1, {{"alpha", 1}}));
        if (_viral)
            _viral->claimOpenGraphRewards();
        for (const Door& door : doors)
            animations::AnimationUtil::animate(getControl(door.figure), isOpen(door) ? "enable" : "disable");
        hangPosters();
    }

    // The posters on the house of the slot machines: first what is new, then what the player can play now.
    void hangPosters()
    {
        if (!util::LobbyUtil::isOffered(*_games, *_experiments, GameType::SLOTS))
            return;
        _posters = _machines->tiles();
        std::erase_if(_posters, [](const auto& tile) { return tile->comingSoon || (tile->locked && !tile->newRelease); });
        std::ranges::stable_partition(_posters, [](const auto& tile) { return tile->newRelease; });
        if (!_posters.empty())
            showPoster(0);
    }

    void showPoster(size_t index)
    {
        constexpr double shown = 4; // seconds
        auto* poster = getZAZImage("poster", true);
        if (!poster)
            return;
        const auto& tile = *_posters[index];
        poster->setImageUrl(""); // otherwise the same picture wouldn't be loaded again, and stay hidden
        poster->setImageUrl(tile.lobbyIcon, bind([this, poster, index, isNew = tile.newRelease] {
            setShownIfThere("posterTag", isNew);
            fade(*poster, 1, {});
            _nextPoster = later(shown, [this, poster, index] {
                fade(*poster, 0, bind([this, index](Animation&) { showPoster((index + 1) % _posters.size()); }));
            });
        }));
    }

    void fade(ui::controls::ZAZImage& poster, double alpha, Callback<Animation&> done)
    {
        localProcessManager().tweens.add("poster", Tween::to(poster, 0.4, {{"alpha", alpha}}, {.onComplete = std::move(done)}));
    }

    void enter(const std::string& game)
    {
        if (_mcp->currentState() != model::MasterControlProgram::STATE_TOP_LOBBY)
            return; // another finger has opened another door
        _sounds->playSoundFromList(sounds::clickSound);
        if (isOnMap(game))
            _displayMap->dispatch(util::LobbyUtil::getMapSpecId(*_games));
        else
            _mcp->setState(util::LobbyUtil::getLobbyState(game));
    }

    // If a build only has slot machines on a map, the slots button also opens the map.
    bool isOnMap(const std::string& game) const
    {
        return game == GameType::MAPSLOTS
            || (game == GameType::SLOTS && !util::LobbyUtil::isOffered(*_games, *_experiments, game));
    }

    bool isOpen(const Door& door) const
    {
        if (isOnMap(door.game))
            return util::LobbyUtil::getMapSpecId(*_games) > 0 && _displayMap->hasListeners();
        const std::string state = util::LobbyUtil::getLobbyState(door.game);
        return util::LobbyUtil::isOffered(*_games, *_experiments, door.game)
            // Without a lobby the player couldn't come back.
            && _injector->has<view::MakeView>(mediator::LobbyViewMediator::lobbyOf(state));
    }

    std::vector<Ref<dataModel::LobbyButtonData2>> _posters;
    Call _nextPoster;

    Inject<Injector> _injector;
    Inject<model::LobbyMachines> _machines;
    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<sounds::ISoundManager> _sounds;
    Inject<signals::command::DisplayMapLobbyCommandSignal> _displayMap;
    InjectOptional<service::IViralService> _viral;
};

}

void features::installGameChooser(Kernel& k)
{
    k.injector.singleton<model::LobbyMachines>();
    k.injector.value(view::MakeView([] { return make<view::LobbyMainView>(); }), view::LobbyMainView::OFFERED);
    k.mediators.map<view::LobbyMainView, LobbyMainViewMediator>();
}

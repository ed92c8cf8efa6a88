#include "doors/Unlocks.h"
#include "Kernel.h"
#include "doors/Accounts.h"
#include "doors/Blackjack.h"
#include "doors/Slots.h"
#include "doors/Store.h"
#include "games/BaseGameModel.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsLobbyModel.h"
#include "games/SlotsUtil.h"
#include "games/Travel.h"
#include "kit/Button.h"
#include "lobby/ILobbyService.h"
#include "lobby/LobbyUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/IGameSpecs.h"
#include "server/StartupData.h"
#include "ui/controls/LocLabel.h"
#include "view/offerDialog.h"
#include "wiring/Command.h"

namespace {

using dataModel::GenericToasterData;
using dataModel::spec::SlotMachineSpec;
using model::MasterControlProgram;
using Machines = std::vector<Ref<const SlotMachineSpec>>;

// Offers to unlock a slot machine before its level, for the premium currency.
class UnlockThemeView : public view::DialogFor<class UnlockThemeViewMediator> {
public:
    UnlockThemeView(const std::string& name, int32_t themeId, bool highLimit, const std::string& icon)
        : DialogFor("UnlockThemeView", "unlockThemeDialogViewLayout.json")
        , themeId(themeId)
        , highLimit(highLimit)
    {
        _viewContext.set("themeLogoName", icon);
        _viewContext.set("themeName", name);
        _viewContext.set("highLimit", highLimit);
    }
    const int32_t themeId;
    const bool highLimit;
};

class UnlockThemeViewMediator : public mediator::DialogMediatorOf<UnlockThemeView> {
    void registerListeners() override
    {
        addButtonListeners("unlockButton", [this] { unlock(); });
        if (auto* cost = getLocLabel("costAmount"))
            cost->setData({_player->getThemeUnlockPrice()});
    }
    void unlock()
    {
        if (_player->zolts >= _player->getThemeUnlockPrice())
            _lobby->unlockTheme(view().themeId);
        else
            _insufficientFunds->dispatch("ZOL_TS");
        closeDialog();
    }

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ILobbyService> _lobby;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
};

// Tells the player which slot machines the new level has unlocked. The toaster appears after some more play, and can lead to
// the machine.
class CheckUnlockedCommand : public Command {
public:
    void execute()
    {
        stay();
        if (const auto* startup = _specs->startupData()) {
            for (const auto& machine : startup->slotSpecs.as<SlotMachineSpec>()) {
                if (!machine || !isInReach(*machine) || !_machines->isAvailable(*machine))
                    continue;
                const auto tile = _machines->buildSlotsLobbyButtonData(*machine, {}); // a featured machine opens earlier
                if (!tile->comingSoon)
                    _unlocked[tile->minLevel].push_back(machine);
            }
        }
        _baseXp = _player->xp();
        listen(_player->onXpChanged, &CheckUnlockedCommand::xpChanged);
    }

private:
    // Machines on the map need a map in this build, all others the lobby of the slot machines.
    bool isInReach(const SlotMachineSpec& machine) const
    {
        return machine.mapSlot ? util::LobbyUtil::getMapSpecId(*_games) >= 0
                               : std::ranges::find(*_games, "slots") != _games->end();
    }

    static constexpr double LAG_XP_AMOUNT = 10;

    void xpChanged()
    {
        if (_player->xp() <= _baseXp + LAG_XP_AMOUNT)
            return;
        ignore(_player->onXpChanged);
        const auto opened = _unlocked.find(_player->level());
        if (opened == _unlocked.end() || (_table && _table->isTutorialTable()) || !showToaster(opened->second))
            finish();
    }

    bool showToaster(Machines machines)
    {
        std::erase_if(machines, [this](const auto& machine) { return _player->isSpecUnlocked(machine->id); });
        if (machines.empty())
            return false;
        const SlotMachineSpec& first = *machines[0];
        if (_bank && _bank->spec && _bank->spec->id == first.id) // the player is at this machine
            return false;
        const auto bets = util::SlotsUtil::getValidLineBetsByLevel(_player->level(), first);
        if (!bets.empty() && _player->chips < double(bets[0]) * first.paylineCount)
            return false;

        const bool isAtCards = _mcp->currentState().find("blackjack") != std::string::npos;
        using util::i18n::Translation;
        GenericToasterData toaster{
            .viewLayoutUrl = isAtCards ? "slotsUnlockToasterLayoutBJ.json" : "slotsUnlockToasterLayout.json",
            .ttl = GenericToasterData::LONG_TTL,
            .icons = {{.controlId = "slotsImage", .iconUrl = _pictures->getLobbyIconUrl(first)}},
            .labels = {{.controlId = "titleLabel", .translation = Translation("{UI.slots_unlock_toaster_title}")},
                {.controlId = "descriptionLabel",
                    .translation
                    = Translation(machines.size() == 1 ? "{UI.slots_unlock_toaster_desc_1}" : "{UI.slots_unlock_toaster_desc_2}"),
                    .params = {first.name.source(), double(machines.size() - 1)}}}};
        if (!isAtCards)
            toaster.buttons
                = {{.controlId = "playNowButton", .callback = bind([this, machine = machines[0]] { playNow(*machine); })}};
        toaster.onHideCallback = bind([this] {
            if (!_isOnTheWay)
                finish();
        });
        _toasters->queueToaster(std::move(toaster));
        return true;
    }

    void playNow(const SlotMachineSpec& machine)
    {
        constexpr double longestWay = 60; // seconds
        _isOnTheWay = true;
        later(longestWay, &CheckUnlockedCommand::finish); // in case the player stays in the present game
        const auto play = [this, id = machine.id] {
            _playSlots->dispatch(id);
            _players->updatePlayerData();
            finish();
        };
        _travel->go(machine.mapSlot ? MasterControlProgram::STATE_MAP_SLOTS_GAME : MasterControlProgram::STATE_SLOTS_GAME,
            bind(play), games::Travel::Covered);
    }

    std::map<int32_t, Machines> _unlocked; // by the level that opens them
    double _baseXp = 0;
    bool _isOnTheWay = false; // to the new machine

    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<games::Travel> _travel;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SlotsLobbyModel> _pictures;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _players;
    Inject<util::SlotsUtil> _machines;
    InjectOptional<model::BaseGameModel> _bank{"SLOTS"};
    InjectOptional<model::ITableModel> _table;
    Inject<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
};

}

namespace features {

void installUnlocks(Kernel& k)
{
    k.injector.singleton<BaseSignal>("CheckUnlockedGames");
    k.injector.singleton<signals::DisplayInsufficientFundsSignal>();
    k.commands.map<BaseSignal, CheckUnlockedCommand>("CheckUnlockedGames");
    k.mediators.map<UnlockThemeView, UnlockThemeViewMediator>();
    k.injector.value(
        view::MakeUnlockThemeView([](const std::string& name, int32_t themeId, bool highLimit, const std::string& icon) {
            return make<UnlockThemeView>(name, themeId, highLimit, icon);
        }),
        "UnlockThemeView");
}

}

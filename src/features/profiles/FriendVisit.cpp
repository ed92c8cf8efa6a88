#include "profiles/FriendVisit.h"
#include "base/Text.h"
#include "doors/Accounts.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "games/Travel.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "records/TableSpec.h"
#include "reflect/PropertyRef.h"
#include "server/ExperimentModel.h"
#include "sounds/ISoundManager.h"
#include "texts/Translation.h"

namespace model {

namespace {

constexpr int32_t hiddenSpec = 4000; // a machine that only players of an experiment may see

std::string ui(const char* key, std::initializer_list<Value> arguments = {})
{
    return util::i18n::Translation::get("UI", key, arguments);
}

// The translated name of a hold'em table or bingo hall, for example of "NetLoft" or "Ferry Hall".
std::string nameOf(const std::string& code)
{
    using util::i18n::Translation;
    std::string hall = code;
    std::ranges::transform(hall, hall.begin(), [](char c) { return c == ' ' ? '_' : lowerCase(c); });
    const auto name = Translation::forceGet("Poker", "theme_" + code);
    return name ? *name : Translation::forceGet("Bingo", hall).value_or(spacedName(code));
}

}

std::string spacedName(std::string_view codeName)
{
    if (codeName.find(' ') != codeName.npos) // it is a display name already
        return std::string(codeName);
    std::string spaced;
    for (const char c : codeName) {
        const bool isLetter = spaced.empty() && c >= 'a' && c <= 'z';
        if (!spaced.empty() && ((c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9')))
            spaced += ' ';
        spaced += isLetter ? char(c - 'a' + 'A') : c;
    }
    return spaced;
}

// Places

FriendVisit::Place FriendVisit::placeOf(double gameSpecId, double gameId) const
{
    const int32_t id = gameSpecId > 0 ? toInt32(gameSpecId) : 0;
    const bool isHidden = id == hiddenSpec && !_experiments->has(enums::ActiveExperiments::AMBER_REEF_ON);
    const Place lobby{.text = ui("profile_in_lobby")};
    if (id <= 0 || isHidden)
        return lobby;
    if (const auto machine = _machines->getStartupDataSlotsSpec(id)) {
        const std::string name = machine->name.isEmpty() ? spacedName(machine->getThemeName()) : machine->name.get();
        const auto tile = _machines->buildSlotsLobbyButtonData(*machine, {});
        return {.kind = Place::Machine,
            .specId = id,
            .gameId = gameId,
            .name = name,
            .text = machine->tournament ? ui("profile_slots_tournament") : ui("profile_now_playing", {name}),
            .isTournament = machine->tournament,
            .isOnMap = machine->mapSlot,
            .isLocked = !machine->tournament && tile->locked && !tile->featuredGame}; // beside a friend, any level will do
    }
    for (const auto& [kind, type, playing, inTournament] :
        {std::tuple{Place::Table, "TableSpec", "profile_now_playing_bj", "profile_bj_tournament"},
            {Place::PokerTable, "PokerTableSpec", "profile_now_playing_poker", "profile_poker_tournament"},
            {Place::PokerTable, "PokerTournamentTableSpec", "profile_now_playing_poker", "profile_poker_tournament"},
            {Place::None, "BingoLocationSpec", "profile_now_playing", "profile_now_playing"}}) {
        const auto table = _specs->getSpec(type, id);
        if (!table)
            continue;
        const bool isTournament = PropertyRef(table->exactClass(), "tournament").get(*table).truth()
            || type == std::string_view("PokerTournamentTableSpec");
        const auto room = dynamic_cast<const dataModel::spec::TableSpec*>(table.get());
        const auto theme = room ? _specs->getSpec<dataModel::spec::Theme>(int32_t(room->themeId)) : nullptr;
        const std::string code = PropertyRef(table->exactClass(), "theme").get(*table).textOr("");
        const std::string name = theme && !theme->name().empty() ? theme->name() : nameOf(code);
        return {.kind = kind,
            .specId = id,
            .gameId = gameId,
            .name = name,
            .text = ui(isTournament ? inTournament : playing, {name}),
            .isTournament = isTournament,
            .isLocked = room && room->minLevel > _player->level()
                && std::ranges::find(_player->unlockedThemes, int32_t(room->themeId)) == _player->unlockedThemes.end()};
    }
    return lobby;
}

bool FriendVisit::isInHouse(const Place& place) const
{
    const char* game = place.kind == Place::Machine ? "slots" : place.kind == Place::Table ? "blackjack" : "poker";
    return place.kind != Place::None && std::ranges::any_of(*_games, [&](const std::string& each) {
        return place.isOnMap ? each.starts_with("map:") : each == game;
    });
}

bool FriendVisit::isOffered(const Place& place) const
{
    if (place.isOnMap || !isInHouse(place))
        return false;
    if (place.kind == Place::PokerTable)
        return bool(_watchPoker);
    if (place.isTournament) // at blackjack each player has a separate one; at a machine it has an id while others can enter it
        return place.kind == Place::Machine && place.gameId > 0 && _machineTournament;
    return place.kind == Place::Machine ? bool(_sitAtMachine) : _sitAtTable && _sitAtTable->hasListeners();
}

bool FriendVisit::isOpen(const Place& place) const
{
    const auto& own = _player->inGame;
    const bool isAtSameTable = own && int32_t(own->gameSpecId) == place.specId
        && (!(place.gameId > 0) || double(own->gameId) == place.gameId); // a room has several tables
    return isOffered(place) && !place.isLocked && (_mcp->isCurrentStateLobby() || !isAtSameTable);
}

// Joining

const char* FriendVisit::stateOf(const Place& place)
{
    return place.kind == Place::PokerTable ? MasterControlProgram::STATE_POKER_LOBBY // from there the player watches the table
        : place.kind == Place::Table       ? MasterControlProgram::STATE_BLACKJACK_GAME
        : place.isOnMap                    ? MasterControlProgram::STATE_MAP_SLOTS_GAME
                                           : MasterControlProgram::STATE_SLOTS_GAME;
}

void FriendVisit::join(const Place& place, const std::string& userId)
{
    if (place.isTournament && place.kind != Place::PokerTable)
        return _machineTournament->dispatch(userId);
    const auto sit = [this, place, userId] {
        if (place.kind != Place::Table)
            _sounds->stopMusic();
        if (place.kind == Place::Table)
            _sitAtTable->dispatch(userId, place.specId);
        else if (place.kind == Place::PokerTable)
            _watchPoker->dispatch(place.gameId, place.specId);
        else
            _sitAtMachine->dispatch(userId, place.specId);
        _players->updatePlayerData();
    };
    _travel->go(stateOf(place), bind(sit), place.kind == Place::Table ? games::Travel::Covered : games::Travel::Direct);
}

void FriendVisit::play(const Place& place)
{
    _travel->go(stateOf(place), bind([this, place] {
        if (place.kind == Place::Machine)
            _playSlots->dispatch(place.specId);
        else if (const auto room = _specs->getSpec<dataModel::spec::TableSpec>(place.specId))
            _playAtTable->dispatch(room->themeName()); // place.name is in the player's language
        else
            _displayLobby->dispatch(); // of hold'em, to choose a table there
    }));
}

}

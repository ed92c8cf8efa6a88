#pragma once
#include "device/Forward.h"
#include "games/IMasterControlProgram.h"
#include "games/ZAZState.h"
#include "wiring/CommandMap.h"

namespace view {
class SharedContext;
}

namespace model {

class ConsoleModel;

// The states and their transitions come from app:/states/application.json.
class MasterControlProgram : public Scoped, public IMasterControlProgram {
public:
    static constexpr const char *STATE_TOP_LOBBY = "top_lobby", *STATE_SLOTS_LOBBY = "slots_lobby",
                                *STATE_SLOTS_GAME = "slots_game", *STATE_SLOTS_TOURNAMENT = "slots_tournament",
                                *STATE_SLOTS_PLAYER_LEAVE = "slots_player_leave",
                                *STATE_SLOTS_SERVER_LEAVE = "slots_server_leave";
    static constexpr const char *STATE_MAP_SLOTS_LOBBY = "map_slots_lobby", *STATE_MAP_SLOTS_GAME = "map_slots_game",
                                *STATE_MAP_SLOTS_PLAYER_LEAVE = "map_slots_player_leave",
                                *STATE_MAP_SLOTS_SERVER_LEAVE = "map_slots_server_leave";
    static constexpr const char *STATE_BLACKJACK_LOBBY = "blackjack_lobby", *STATE_BLACKJACK_TUTORIAL = "blackjack_tutorial",
                                *STATE_BLACKJACK_TUTORIAL_CONFIRM = "blackjack_tutorial_confirm",
                                *STATE_BLACKJACK_GAME = "blackjack_game", *STATE_BLACKJACK_TOURNAMENT = "blackjack_tournament",
                                *STATE_BLACKJACK_PLAYER_LEAVE = "blackjack_player_leave",
                                *STATE_BLACKJACK_SERVER_LEAVE = "blackjack_server_leave";
    static constexpr const char *STATE_POKER_LOBBY = "poker_lobby", *STATE_POKER_TABLE_LOBBY = "poker_table_lobby",
                                *STATE_POKER_SNG_LOBBY = "poker_sng_lobby", *STATE_POKER_GAME = "poker_game",
                                *STATE_POKER_TOURNAMENT_LOBBY = "poker_tournament_lobby",
                                *STATE_POKER_TOURNAMENT = "poker_tournament", *STATE_POKER_PLAYER_LEAVE = "poker_player_leave",
                                *STATE_POKER_SERVER_LEAVE = "poker_server_leave";
    static constexpr const char *STATE_VIDEOPOKER_LOBBY = "pokervideo_lobby", *STATE_VIDEOPOKER_GAME = "pokervideo_game",
                                *STATE_VIDEOPOKER_PLAYER_LEAVE = "pokervideo_player_leave";
    static constexpr const char *STATE_BINGO_LOBBY = "bingo_lobby", *STATE_BINGO_GAME = "bingo_game",
                                *STATE_BINGO_PLAYER_LEAVE = "bingo_player_leave",
                                *STATE_BINGO_SERVER_LEAVE = "bingo_server_leave";
    static constexpr const char *STATE_KENO_LOBBY = "keno_lobby", *STATE_KENO_GAME = "keno_game",
                                *STATE_KENO_PLAYER_LEAVE = "keno_player_leave";
    static constexpr const char* ACTION_BACK = "back";

    void reset() override;
    const std::string& currentState() const override { return _machine->current().name(); }
    const std::string& previousState() const override { return _previous; }
    void setState(std::string_view state) override;
    void executeAction(std::string_view action) override { changeState(action, "executeAction()"); }
    bool travelTo(std::string_view state) override;
    util::statemachine::ZAZState* getStateByName(std::string_view name) const override { return _machine->getState(name); }
    Signal<const Value&>* getStateEnteredSignalByName(std::string_view) const override;
    Signal<const Value&>* getStateTearDownSignalByName(std::string_view) const override;

protected:
    void postConstruct() override;

private:
    void changeState(std::string_view action, const char* caller);
    void openRoads();
    void tellViews();

    Value _definition;
    std::string _previous;
    Ref<util::statemachine::ZAZStateMachine> _machine;

    Inject<device::Files> _files;
    Inject<ConsoleModel> _console;
    Inject<Injector> _injector;
    Inject<CommandMap> _commands;
    Inject<view::SharedContext> _shared;
};

}

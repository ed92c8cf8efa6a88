#include "Kernel.h"
#include "blackjack/TableModel.h"
#include "blackjack/TableService.h"
#include "core/ConsoleModel.h"
#include "sounds/SoundManager.h"
#include "wiring/Command.h"

// The commands that send the player's decisions to the server.
namespace command {

namespace {

using dataModel::TableData;
using model::TableModel;

class BetCommand : public Command {
public:
    void execute(double amount)
    {
        if (_table->state() != TableData::BET_STATE)
            return _console->logWarning("BetCommand recieved but table not in BET state.");
        _service->bet(amount);
        _table->setState(TableData::IDLE_STATE);
    }

private:
    Inject<model::ConsoleModel> _console;
    Inject<TableModel> _table;
    Inject<service::TableService> _service;
};

class InsuranceCommand : public Command {
public:
    void execute(bool accept)
    {
        _service->insurance(accept);
        _table->setState(TableData::IDLE_STATE);
    }

private:
    Inject<TableModel> _table;
    Inject<service::TableService> _service;
};

template <const char* const* button> class PlayCommand : public Command {
public:
    void execute() { _service->play(*button); }

private:
    Inject<service::TableService> _service;
};
using HitCommand = PlayCommand<&TableModel::HIT_BUTTON>;
using StandCommand = PlayCommand<&TableModel::STAND_BUTTON>;
using DoubleDownCommand = PlayCommand<&TableModel::DOUBLE_DOWN_BUTTON>;
using SplitCommand = PlayCommand<&TableModel::SPLIT_BUTTON>;
using SurrenderCommand = PlayCommand<&TableModel::SURRENDER_BUTTON>;

class TipDealerCommand : public Command {
public:
    void execute()
    {
        _sounds->playSoundFromCollection("singleChipSounds", "game");
        _service->tipDealer();
    }

private:
    Inject<service::TableService> _service;
    Inject<sounds::SoundManager> _sounds;
};

}

}

namespace features {

void installPlayerCommands(Kernel& k)
{
    using namespace command;
    using namespace signals::command;
    k.commands.map<BetCommandSignal, BetCommand>();
    k.commands.map<InsuranceCommandSignal, InsuranceCommand>();
    using SitAtSeatCommand = CallCommand<&service::TableService::sitAtSeat>;
    using GetTableCommand = CallCommand<&service::TableService::getTable>;
    k.commands.map<SitAtSeatCommandSignal, SitAtSeatCommand>();
    k.commands.map<BaseSignal, TipDealerCommand>(TableModel::TIP_DEALER_BUTTON);
    k.commands.map<BaseSignal, GetTableCommand>("GetTableCommandSignal");
    k.commands.map<BaseSignal, HitCommand>(TableModel::HIT_BUTTON);
    k.commands.map<BaseSignal, StandCommand>(TableModel::STAND_BUTTON);
    k.commands.map<BaseSignal, DoubleDownCommand>(TableModel::DOUBLE_DOWN_BUTTON);
    k.commands.map<BaseSignal, SplitCommand>(TableModel::SPLIT_BUTTON);
    k.commands.map<BaseSignal, SurrenderCommand>(TableModel::SURRENDER_BUTTON);
}

}

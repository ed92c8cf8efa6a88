#include "developer/Cheats.h"
#include "base/Log.h"
#include "base/Random.h"
#include "games/IMasterControlProgram.h"
#include "machines/SlotMachineSpec.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"

namespace service {

void CheatService::setReels(const std::string& code)
{
    log(Level::DEBUG, "Setting Reels: " + code);
    post("slots/setReels", {{"symbols", code}},
        [](const Value& answer) {
            if (answer["status"].textOr("") == dataModel::Response::FAIL_STATUS)
                log(Level::WARNING, "The server sets no reels: " + answer["message"].textOr(""));
        },
        {.mayFail = true});
}

Ref<const dataModel::spec::SlotMachineSpec> SlotCheats::machine() const
{
    if (!_mcp->isCurrentStateSlots() || !_player->inGame)
        return nullptr;
    return _specs->getSpec<dataModel::spec::SlotMachineSpec>(int32_t(_player->inGame->gameSpecId));
}

void SlotCheats::pickOneOf(const Rows& rows)
{
    auto any = [this](const auto& list) { return list[size_t(_random->uniform() * double(list.size()))]; };
    if (rows.empty())
        return;
    const auto row = any(rows);
    if (row->when && !row->when->counts.empty() && !row->when->symbols.empty())
        _service->setReels(std::to_string(any(row->when->counts)) + "x" + any(row->when->symbols));
}

void SlotCheats::freeSpins()
{
    Rows rows;
    if (const auto machine = this->machine())
        std::ranges::copy_if(machine->paytable, std::back_inserter(rows),
            [](const Rows::value_type& row) { return row->contains<dataModel::slots::FreeSpinPayout>(); });
    pickOneOf(rows);
}

void SlotCheats::bonusGame()
{
    Rows rows;
    if (const auto machine = this->machine())
        std::ranges::copy_if(machine->paytable, std::back_inserter(rows),
            [](const Rows::value_type& row) { return row->contains<dataModel::slots::Bonus>(); });
    pickOneOf(rows);
}

// Chooses the smallest win that is high enough, or the highest one that exists.
void SlotCheats::win(int32_t multiplier)
{
    const auto machine = this->machine();
    if (!machine)
        return;
    double best = 0;
    std::string code;
    for (const auto& row : machine->paytable) {
        if (!row->payouts.empty() || !row->when || row->when->symbols.empty())
            continue;
        for (size_t i = 0; i < std::min(row->pay.size(), row->when->counts.size()); ++i) {
            const double pay = row->pay[i];
            const bool isBetter = best < multiplier ? pay > best : pay >= multiplier && pay < best;
            if (!isBetter)
                continue;
            best = pay;
            const auto& symbols = row->when->symbols;
            code = std::to_string(row->when->counts[i]) + "x" + symbols[size_t(_random->uniform() * double(symbols.size()))];
        }
    }
    if (!code.empty())
        _service->setReels(code);
}

}

namespace {

class CheatsViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        addButtonListeners("freeSpins", [this] {
            _cheats->freeSpins();
            closeDialog();
        });
        addButtonListeners("bonusGame", [this] {
            _cheats->bonusGame();
            closeDialog();
        });
    }

    Inject<service::SlotCheats> _cheats;
};

}

namespace features {

void installCheats(Kernel& k)
{
    k.injector.singleton<service::CheatService>();
    k.injector.singleton<service::SlotCheats>();
    view::offerDialog<CheatsViewMediator>(k, "CheatsView", "cheatsViewLayout.json");
}

}

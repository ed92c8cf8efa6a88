#include "core/ConsoleModel.h"
#include "display/Touch.h"
#include "doors/Profiles.h"
#include "kit/ListSource.h"
#include "machines/SlotMachineSpec.h"
#include "player/PlayerModel.h"
#include "profiles/PlayerProfileResponse.h"
#include "profiles/ProfileContainerView.h"
#include "profiles/StatsService.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "records/VIPSpec.h"
#include "reflect/Describe.h"
#include "server/StartupData.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/offerDialog.h"

namespace {

using service::StatsService;

// Who has won most in the last hour, and whom the jackpots have found.
class LeaderBoardDialog : public mediator::BaseDialog2ViewMediator {
    static constexpr size_t numPlaces = 6;

    void registerListeners() override
    {
        addButtonListeners("slotsTabButtonInactive", [this] { ask("SLOTS"); });
        addButtonListeners("jackpotTabButtonInactive", [this] { ask(StatsService::JACKPOTS); });
        listen(_stats->boardChanged, [this] { show(); });
        show();
    }
    void ask(const std::string& board)
    {
        playSound("UI_Global_Click_Default");
        if (board == StatsService::JACKPOTS)
            _stats->getJackpotWinners();
        else
            _stats->getMovers(board);
    }
    void show()
    {
        const std::string& game = _stats->gameType();
        const bool isJackpots = game == StatsService::JACKPOTS;
        setContextValue("board", game);
        view().setContextText("title",
            util::i18n::Translation::get("UI",
                isJackpots            ? "leaderBoard_Title_Jackpot"
                    : game == "SLOTS" ? "leaderBoard_Title_Slots"
                                      : "leaderBoard_Title"));
        view().setContextText("gain", util::LocUtil::numberWithGrouping(std::max(0., _stats->board().myChipGain)));
        std::vector<Value> rows = isJackpots ? wins() : movers();
        rows.resize(std::min(rows.size(), numPlaces));
        setContextValue("isEmpty", rows.empty());
        if (auto* list = getTiledRowsList("placeList"))
            list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
    }

    static Value row(size_t place, const dataModel::PlayerIdentity* player, double amount)
    {
        Value row = Value::map({{"place", int(place) + 1}, {"name", player ? player->abbreviatedName() : "Unknown"},
            {"amount", util::LocUtil::numberToCurrency(amount, false, false, 9, 1)}});
        row.set("userId", player ? player->userId : std::string());
        row.set("image", player ? player->imageUrl : std::string());
        return row;
    }
    std::vector<Value> movers() const
    {
        std::vector<Value> rows;
        if (const auto& board = _stats->board().movers) {
            for (const auto& mover : board->players) {
                rows.push_back(row(rows.size(), mover.get(), mover->chips));
                if (const auto tier = _specs->getSpec<dataModel::spec::VIPSpec>(mover->vipSpecId))
                    rows.back().set("badge", "Vip/PC_Icon_" + tier->friendlyName);
            }
        }
        return rows;
    }
    std::vector<Value> wins() const
    {
        std::vector<Value> rows;
        const auto* startup = _specs->startupData();
        for (const auto& win : _stats->jackpotWins()) {
            rows.push_back(row(rows.size(), win->sender.get(), win->amount));
            const auto machine = startup && win->specId ? startup->machine(win->specId->specId) : nullptr;
            if (machine)
                rows.back().set("where", machine->getThemeName());
            else if (win->specId)
                model::ConsoleModel::instance().logError(
                    "Failed to load the theme:" + std::to_string(win->specId->specId) + " for leaderboards");
        }
        return rows;
    }

    Inject<StatsService> _stats;
    Inject<model::IGameSpecs> _specs;
};

}

namespace ui::listItemRenderer {

// One place. A tap opens the profile of whoever has it.
class LeaderBoardListItemRenderer : public BaseListItemRenderer {
public:
    LeaderBoardListItemRenderer()
        : BaseListItemRenderer("leaderBoardListItemLayout.json")
    {
    }
    static void describe(Describe<LeaderBoardListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }

private:
    void addedToStage() override
    {
        listen(*this, display::EventType::Triggered, [this] { _stats->getPlayerProfile(data()["userId"].toText()); });
    }
    Inject<service::IStatsService> _stats;
};

}

void view::offerLeaderboard(Kernel& k)
{
    k.classes.add<ui::listItemRenderer::LeaderBoardListItemRenderer>();
    offerDialog<LeaderBoardDialog>(k, "LeaderBoardDialogView", "leaderBoardDialogViewLayout.json");
}

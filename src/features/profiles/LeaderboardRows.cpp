#include "core/ConsoleModel.h"
#include "display/Touch.h"
#include "games/SlotsLobbyModel.h"
#include "machines/SlotMachineSpec.h"
#include "player/PlayerModel.h"
#include "profiles/PlayerProfileResponse.h"
#include "profiles/ProfileContainerView.h"
#include "profiles/StatsService.h"
#include "records/IGameSpecs.h"
#include "records/VIPSpec.h"
#include "reflect/Describe.h"
#include "reflect/Registry.h"
#include "server/LoginModel.h"
#include "server/StartupData.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZImage.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace ui::listItemRenderer {

using dataModel::PlayerIdentity;

// One place on the leaderboard. A tap opens the player's profile.
class LeaderBoardListItemRenderer : public BaseListItemRenderer {
public:
    using BaseListItemRenderer::BaseListItemRenderer;
    static void describe(Describe<LeaderBoardListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }

protected:
    void addedToStage() override
    {
        listen(*this, display::EventType::Triggered, [this] { _profiles->getPlayerProfile(_userId); });
        listen(*this, display::EventType::Touch, [this](const display::TouchEvent& event) {
            setShownIfThere("profileIcon", event.touch(this) || model::LoginModel::isTouch());
        });
    }
    void show(const PlayerIdentity* player, double amount)
    {
        _userId = player ? player->userId : "";
        write("moverName", player ? player->abbreviatedName() : "Unknown");
        if (auto* label = getLocLabel("amountLabel"))
            label->setData({amount});
        if (auto* picture = getZAZImage("profileImage")) {
            picture->setImageUrl({}); // remove the picture of the previous player in this row
            if (player && player->hasImageUrl())
                picture->setImageUrl(player->imageUrl);
        }
    }
    void showPlace(int place) { writeIfThere("placeLabel", std::to_string(place)); }
    void skin(const char* id, const std::string& texture)
    {
        if (hasControl(id))
            layout().skinControl(id, texture);
    }

    Inject<model::IGameSpecs> _specs;

private:
    std::string _userId;
    Inject<service::IStatsService> _profiles;
};

// Highest winnings

class BaseLeaderBoardListItemRenderer : public LeaderBoardListItemRenderer {
public:
    using LeaderBoardListItemRenderer::LeaderBoardListItemRenderer;
    static void describe(Describe<BaseLeaderBoardListItemRenderer>& c) { c.base<LeaderBoardListItemRenderer>(); }

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        const auto mover = data.as<const dataModel::Mover>();
        if (!mover)
            return;
        show(mover.get(), mover->chips);
        if (const auto tier = _specs->getSpec<dataModel::spec::VIPSpec>(mover->vipSpecId))
            skin("pcLevelIcon", "Vip/PC_Icon_" + tier->friendlyName);
        const std::string suit = mover->getHouseSuit();
        skin("houseIcon", "MysteryChestPopup/" + model::PlayerModel::getHouseName(suit));
        writeIfThere("houseSuitName", model::PlayerModel::getFriendlyHouseSuit(suit));
        showRank();
    }
    virtual void showRank() = 0;
};

class Top3ListItemRenderer : public BaseLeaderBoardListItemRenderer {
public:
    Top3ListItemRenderer()
        : BaseLeaderBoardListItemRenderer("top3ListItemLayout.json")
    {
    }
    static void describe(Describe<Top3ListItemRenderer>& c) { c.base<BaseLeaderBoardListItemRenderer>(); }

private:
    void showRank() override
    {
        skin("trophyImage",
            index() == 0       ? "Leaderboard/trophygold"
                : index() == 1 ? "Leaderboard/trophysilver"
                               : "Leaderboard/trophybronze");
    }
};

class Remaining3ListItemRenderer : public BaseLeaderBoardListItemRenderer {
public:
    Remaining3ListItemRenderer()
        : BaseLeaderBoardListItemRenderer("remaining3ListItemLayout.json")
    {
    }
    static void describe(Describe<Remaining3ListItemRenderer>& c) { c.base<BaseLeaderBoardListItemRenderer>(); }

private:
    void showRank() override { showPlace(index() + 4); }
};

// Jackpots, with the machine that paid them.

class BaseJackpotLeaderBoardListItemRenderer : public LeaderBoardListItemRenderer {
public:
    explicit BaseJackpotLeaderBoardListItemRenderer(int firstPlace)
        : LeaderBoardListItemRenderer("jackpotTop3ListItemLayout.json")
        , _firstPlace(firstPlace)
    {
    }
    static void describe(Describe<BaseJackpotLeaderBoardListItemRenderer>& c) { c.base<LeaderBoardListItemRenderer>(); }

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        const auto win = data.as<const dataModel::event::playerEvents::JackpotWin>();
        if (!win)
            return;
        show(win->sender.get(), win->amount);
        showPlace(index() + _firstPlace);
        skin("trophyImage", "Leaderboard/trophy");
        const auto* startup = _specs->startupData();
        const auto machine = startup && win->specId ? startup->machine(win->specId->specId) : nullptr;
        if (win->specId && !machine)
            _console->logError("Failed to load the theme:" + std::to_string(win->specId->specId) + " for leaderboards");
        if (auto* picture = getZAZImage("themeImage", true))
            picture->setImageUrl(machine ? model::SlotsLobbyModel::staticIcon(machine->theme()) : "");
    }

private:
    const int _firstPlace;
    Inject<model::ConsoleModel> _console;
};

class JackpotTop3ListItemRenderer : public BaseJackpotLeaderBoardListItemRenderer {
public:
    JackpotTop3ListItemRenderer()
        : BaseJackpotLeaderBoardListItemRenderer(1)
    {
    }
    static void describe(Describe<JackpotTop3ListItemRenderer>& c) { c.base<BaseJackpotLeaderBoardListItemRenderer>(); }
};

class JackpotRemaining3ListItemRenderer : public BaseJackpotLeaderBoardListItemRenderer {
public:
    JackpotRemaining3ListItemRenderer()
        : BaseJackpotLeaderBoardListItemRenderer(4)
    {
    }
    static void describe(Describe<JackpotRemaining3ListItemRenderer>& c) { c.base<BaseJackpotLeaderBoardListItemRenderer>(); }
};

}

void view::offerLeaderboardRows(Registry& classes)
{
    using namespace ui::listItemRenderer;
    classes
        .add<Top3ListItemRenderer, Remaining3ListItemRenderer, JackpotTop3ListItemRenderer, JackpotRemaining3ListItemRenderer>();
}

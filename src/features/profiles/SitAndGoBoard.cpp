#include "profiles/SitAndGoBoard.h"
#include "Kernel.h"
#include "records/BaseSpec.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace service {

void LeaderboardsService::getLeaderboards(const std::string& playerId, int32_t specId)
{
    post("common/leaderboards", {{"playerId", playerId}, {"specId", specId}}, &LeaderboardsService::arrived);
}

}

namespace ui::listItemRenderer {

// A tournament in the list of leaderboards: a postcard, dimmed unless it is selected.
class LeaderboardListItemRenderer : public BaseListItemRenderer {
public:
    LeaderboardListItemRenderer()
        : BaseListItemRenderer("leaderboardListItemLayout.json")
    {
    }
    static void describe(Describe<LeaderboardListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }

private:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        const auto spec = data.as<const dataModel::spec::BaseSpec>();
        const Field* theme = spec ? spec->exactClass().field("theme") : nullptr;
        if (theme)
            layout().skinControl("postcardImage", "Frontend/Postcard_" + theme->get(*spec).toText());
        drawPostcard();
    }
    void drawSelectionChange(resources::ResourceBundle&) override { drawPostcard(); }
    void drawPostcard()
    {
        constexpr double dim = 0.4;
        if (auto* postcard = getControl("postcardImage"))
            postcard->setAlpha(isSelected() ? 1 : dim);
    }
};

class LeaderboardRankingListItemRenderer : public BaseListItemRenderer {
public:
    LeaderboardRankingListItemRenderer()
        : BaseListItemRenderer("leaderboardRankingListItemLayout.json")
    {
    }
    static void describe(Describe<LeaderboardRankingListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }

private:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        const auto place = data.as<const dataModel::PlayerRanking>();
        if (!place)
            return;
        const char* medals[] = {"firstPlaceRanking", "secondPlaceRanking", "thirdPlaceRanking"};
        setShown("containerQuad", place->ranking % 2 == 0);
        for (int medal = 0; medal < int(std::size(medals)); ++medal)
            setShown(medals[medal], place->ranking == medal);
        setShown("playerRanking", place->ranking < 0 || place->ranking >= int(std::size(medals)));
        showPlayer(place->playerSummary);
        write("playerRanking", std::to_string(place->ranking + 1));
        if (auto* label = getLocLabel("sngPointsLabel"))
            label->setData({place->theme});
        if (auto* amount = getLocLabel("sngPointsAmount"))
            amount->setData({place->scoreOrRank});
    }
    void showPlayer(const Ref<const dataModel::PlayerSummary>& player)
    {
        constexpr double scale = 0.45;
        write("playerName", player ? player->fullName() : "");
        auto* place = getControl<display::Container>("playerProfile");
        if (!place)
            return;
        if (!_picture || _picture->parent() != place) {
            _picture = make<controls::ProfilePic>("poker/pokerStyles/PokerProfilePicLayout.json");
            _picture->circularMask = true;
            _picture->setScaleX(scale);
            _picture->setScaleY(scale);
            place->addChild(_picture);
        }
        _picture->setPlayerId(player);
        _picture->setVisible(bool(player));
    }

    Ref<controls::ProfilePic> _picture;
};

}

void view::offerSitAndGoBoard(Kernel& k)
{
    using namespace ui::listItemRenderer;
    k.classes.add<dataModel::LeaderboardsResponse, dataModel::PlayerRanking>();
    k.classes.add<LeaderboardListItemRenderer, LeaderboardRankingListItemRenderer>();
    k.injector.bind<service::ILeaderboardsService, service::LeaderboardsService>();
}

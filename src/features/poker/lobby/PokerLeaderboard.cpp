#include "doors/Profiles.h"
#include "kit/ChangeEvent.h"
#include "kit/ListSource.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/lobby/Tournaments.h"
#include "reflect/Describe.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"

namespace view {

using display::EventType;

PokerLeaderboardView::PokerLeaderboardView()
    : BaseView("poker/frontend/pokerLeaderboardViewLayout.json")
{
    _showActivity = false;
}

void PokerLeaderboardView::layoutComplete()
{
    for (const auto& [id, direction] : {std::pair("leftPageButton", -1), std::pair("rightPageButton", 1)})
        listen(getButton(id), EventType::Triggered, [this, way = direction] { step(way); });
    if (auto* postcards = getList("postcardList")) {
        postcards->setSelectedIndex(0);
        listen(*postcards, EventType::ScrollComplete, &PokerLeaderboardView::showButtons);
        listen(*postcards, EventType::Change, [this](const kit::ChangeEvent& event) {
            if (event.byPlayer)
                selected();
        });
    }
}

void PokerLeaderboardView::updateTournamentSpecs(const Tournaments& tournaments)
{
    _tournaments = tournaments;
    std::vector<Value> rows;
    for (const auto& each : _tournaments)
        rows.emplace_back(each);
    if (auto* postcards = getList("postcardList")) {
        postcards->setDataProvider(make<kit::ListCollection>(std::move(rows)));
        postcards->setSelectedIndex(0);
    }
    showButtons();
}

void PokerLeaderboardView::updateLeaderboardRankings(const dataModel::LeaderboardsResponse& answer)
{
    std::vector<Value> rows;
    for (size_t i = 0; i < answer.topHundred.size(); ++i) {
        const auto& place = answer.topHundred[i];
        if (!place)
            continue;
        const auto before = i > 0 ? answer.topHundred[i - 1] : nullptr; // players with equal points share the better rank
        place->ranking = before && before->scoreOrRank == place->scoreOrRank ? before->ranking : int32_t(i);
        place->theme = _title;
        rows.emplace_back(place);
    }
    if (auto* list = getList("leaderboardList")) {
        list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
        list->scrollList(0, 0, true);
    }
}

void PokerLeaderboardView::updateSelectedIndex(int index)
{
    auto* postcards = getList("postcardList");
    if (!postcards || index < 0 || index >= int(_tournaments.size()))
        return;
    for (int at = std::max(0, postcards->selectedIndex()); at != index; at += at < index ? 1 : -1)
        at < index ? postcards->pageForward() : postcards->pageBack();
    postcards->setSelectedIndex(index);
    selected();
}

void PokerLeaderboardView::step(int direction)
{
    if (const auto* postcards = getList("postcardList"))
        updateSelectedIndex(std::clamp(postcards->selectedIndex() + direction, 0, std::max(0, int(_tournaments.size()) - 1)));
}

void PokerLeaderboardView::selected()
{
    showButtons();
    const auto spec = getList("postcardList")->selectedItem().as<const Tournament>();
    if (spec)
        _boards->getLeaderboards(_own->playerId, spec->id);
}

void PokerLeaderboardView::showButtons()
{
    auto* postcards = getList("postcardList");
    const int index = postcards ? postcards->selectedIndex() : -1;
    if (auto* left = getButton("leftPageButton"))
        left->setEnabled(index > 0 || (postcards && postcards->horizontalScrollPosition() > 0));
    if (auto* right = getButton("rightPageButton"))
        right->setEnabled(index >= 0 && index + 1 < int(_tournaments.size()));
    if (index < 0 || index >= int(_tournaments.size()))
        return;
    _title = mediator::titleOf(_tournaments[size_t(index)]->theme);
    if (auto* label = getLocLabel("titleLabel"))
        label->setData({_title});
}

void PokerLeaderboardView::describe(Describe<PokerLeaderboardView>& c)
{
    c.base<BaseView>();
}

}

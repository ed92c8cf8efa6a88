#include "kit/ListSource.h"
#include "profiles/PlayerProfileResponse.h"
#include "profiles/ProfileContainerView.h"
#include "profiles/StatsService.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "view/offerDialog.h"

namespace {

using service::StatsService;
using util::i18n::Translation;

// The leaderboard: the highest winnings of the last hour, and the latest jackpots.
class LeaderBoardDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    struct Tab {
        const char *id, *board;
    };
    static constexpr Tab tabs[] = {{"blackjackTabButton", "BLACKJACK"}, {"slotsTabButton", "SLOTS"},
        {"jackpotTabButton", StatsService::JACKPOT_LEADERBOARD}};
    static constexpr size_t numFirst = 3, numPlaces = 6;

    void registerListeners() override
    {
        setContextValue("hasBlackjack", std::ranges::find(*_games, "blackjack") != _games->end());
        for (const Tab& tab : tabs)
            listen(getButton(std::string(tab.id) + "Inactive", true), display::EventType::Triggered,
                [this, board = tab.board] { ask(board); });
        listen(_profiles->boardChanged, [this] { show(); });
        show();
    }
    void onDialogRemoveFromStage() override { _profiles->forgetBoard(); }

    void ask(const std::string& board)
    {
        if (board == StatsService::JACKPOT_LEADERBOARD)
            _profiles->getJackpotWinners();
        else
            _profiles->getMovers(board);
    }

    void show()
    {
        const std::string& game = _profiles->gameType();
        const bool isJackpots = game == StatsService::JACKPOT_LEADERBOARD, isSlots = game == "SLOTS",
                   isBlackjack = game == "BLACKJACK" || game == "ALL";
        for (const Tab& tab : tabs) {
            const bool isActive = tab.board == game || (isBlackjack && tab.board == std::string_view("BLACKJACK"));
            for (const auto& [ending, isShown] : {std::pair{"Active", isActive}, {"Inactive", !isActive}})
                setShownIfThere(std::string(tab.id) + ending, isShown);
        }
        if (isJackpots || isSlots || isBlackjack) { // other games keep the last title and banner
            const std::string picture = std::string("Leaderboard/LeaderboardDecor_")
                + (isJackpots     ? "Jackpot"
                        : isSlots ? "Slots"
                                  : "BJ");
            for (const char* banner : {"bannerImage", "bannerImage2"})
                layout().skinControl(banner, picture);
            const std::string title = std::string("{UI.leaderBoard_Title")
                + (isJackpots     ? "_Jackpot}"
                        : isSlots ? "_Slots}"
                                  : "}");
            if (auto* label = getLocLabel("leaderBoardTitle"))
                label->setTranslation(Translation(title));
        }
        const double won = isJackpots ? unset : _profiles->board().myChipGain; // unknown in games that count none
        if (auto* gain = getLocLabel("myChipGain")) {
            if (isSet(won)) {
                gain->setTranslation(Translation(isSlots ? "{UI.leaderBoard_YouWon_Slots}" : "{UI.leaderBoard_YouWon}"));
                gain->setData({std::max(0., won)});
            }
            gain->setVisible(isSet(won));
        }
        setShown("youWonGroup", isSet(won));

        std::vector<Value> places;
        if (isJackpots)
            places.assign(_profiles->jackpotWins().begin(), _profiles->jackpotWins().end());
        else if (const auto& movers = _profiles->board().movers)
            places.assign(movers->players.begin(), movers->players.end());
        places.resize(std::min(places.size(), numPlaces));
        setContextValue("isEmpty", places.empty());
        const auto middle = places.begin() + ptrdiff_t(std::min(places.size(), numFirst));
        fill("top3List", isJackpots ? "JackpotTop3ListItemRenderer" : "Top3ListItemRenderer", {places.begin(), middle});
        fill("remaining3List", isJackpots ? "JackpotRemaining3ListItemRenderer" : "Remaining3ListItemRenderer",
            {middle, places.end()});
    }
    void fill(const char* id, const char* row, std::vector<Value> places)
    {
        auto* list = getList(id);
        if (!list)
            return;
        list->setItemRendererTypeName(std::string("ui.listItemRenderer.") + row);
        list->setDataProvider(make<kit::ListCollection>(std::move(places)));
    }

    Inject<StatsService> _profiles;
    Inject<std::vector<std::string>> _games{"availableGames"};
};

}

void view::offerLeaderboard(Kernel& k)
{
    offerLeaderboardRows(k.classes);
    offerDialog<LeaderBoardDialogViewMediator>(k, "LeaderBoardDialogView", "leaderBoardDialogViewLayout.json");
}

#include "videoPoker/VideoPokerData.h"
#include "reflect/Describe.h"

namespace dataModel {

void spec::VideoPokerPaytableEntry::describe(Describe<VideoPokerPaytableEntry>& c)
{
    using T = VideoPokerPaytableEntry;
    c.fields<&T::id, &T::hand, &T::pay, &T::desc>();
}

void spec::VideoPokerSpec::describe(Describe<VideoPokerSpec>& c)
{
    using T = VideoPokerSpec;
    c.base<BaseSpec>();
    c.fields<&T::theme, &T::themeName, &T::themeType, &T::minLevel, &T::jokerCount, &T::deucesWild, &T::paytable,
        &T::bigWinThreshold, &T::payoutFrameLayout, &T::bigWinFeedId, &T::currency, &T::progressiveContributionRatio,
        &T::progressiveInitialAmount, &T::validLineBetsByLevel>();
}

void DealResponse::describe(Describe<DealResponse>& c)
{
    using T = DealResponse;
    c.base<Response>();
    c.fields<&T::hand, &T::balance, &T::tutorial, &T::themeState, &T::drinkData>();
}

void DrawResponse::describe(Describe<DrawResponse>& c)
{
    using T = DrawResponse;
    c.base<Response>();
    c.fields<&T::hand, &T::matchedHand, &T::dealtHand, &T::winningPayline, &T::prizeAmount, &T::newBalance,
        &T::progressiveJackpotAmount, &T::xp, &T::endingXp, &T::giftOpportunity, &T::ogRewardSignedData, &T::bigWin,
        &T::themeState, &T::anticipateAt, &T::drinkData, &T::ended, &T::specId, &T::wager, &T::originalBalance, &T::currency,
        &T::description>();
}

}

#pragma once
#include "bingo/BingoData.h"
#include "view/BaseDialog2View.h"

namespace view {

// Shows the prizes of a round, one after the other.
class BingoRoundResultsView : public BaseDialog2View {
public:
    BingoRoundResultsView(Ref<const dataModel::spec::BingoLocationSpec> spec, Ref<const dataModel::bingo::BingoPlayerState> state)
        : BaseDialog2View("bingoRoundResultsLayout.json")
        , spec(std::move(spec))
        , rewards(state->roundResults)
        , collectibles(state->collectiblesAwarded)
        , cards(state->cards)
        , gameId(state->gameId)
    {
    }
    const Ref<const dataModel::spec::BingoLocationSpec> spec;
    const Dictionary<std::string, double> rewards;
    const Value collectibles;
    const std::vector<Ref<dataModel::bingo::BingoCard>> cards;
    const int32_t gameId;
};

}

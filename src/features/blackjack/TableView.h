#pragma once
#include "records/TableSpec.h"
#include "view/BaseView.h"

namespace view {

// The blackjack table, as its layout has it: with the cards of its room, or with those that are easier to read.
class TableView : public BaseView {
public:
    explicit TableView(const dataModel::spec::TableSpec&, bool highVisDeck = false);
    const dataModel::spec::TableSpec& spec() const { return *_spec; }
    const bool hasHighVisDeck; // always on phones
    void setTournamentTime(double milliseconds); // until it begins; the clock hides at the end

private:
    void layoutComplete() override;
    const Ref<const dataModel::spec::TableSpec> _spec;
};

}

#pragma once
#include "records/TableSpec.h"
#include "view/BaseView.h"

namespace view {

// The view of a blackjack table. Its cards have the style of the table's theme, or a more readable one.
class TableView : public BaseView {
public:
    explicit TableView(const dataModel::spec::TableSpec&, bool highVisDeck = false);
    const dataModel::spec::TableSpec& spec() const { return *_spec; }
    const bool hasHighVisDeck; // always true on phones
    void setTournamentTime(double milliseconds); // until the tournament starts; 0 hides the clock

private:
    void layoutComplete() override;
    const Ref<const dataModel::spec::TableSpec> _spec;
};

}

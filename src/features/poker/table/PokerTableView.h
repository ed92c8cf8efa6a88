#pragma once
#include "poker/PokerSpecs.h"
#include "view/BaseView.h"

namespace view {

// The hold'em table as one sees it from the chair.
class PokerTableView : public BaseView {
public:
    PokerTableView(const dataModel::spec::PokerTableSpec&, bool highVisDeck);
    Signal<> pokerTableViewChildLoadedSignal; // all its parts are there

private:
    Ref<const dataModel::spec::PokerTableSpec> _spec;
};

}

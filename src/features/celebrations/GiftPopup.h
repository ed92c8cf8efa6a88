#pragma once
#include "records/GiftOffer.h"

namespace model {
class IDrinksModel;
}

namespace view {

class BaseView;

// In the frame of a win: what the player may give to friends, and to whom. False when there is nothing to give, or no place for
// it.
bool showGiftPopup(const BaseView& frame, const dataModel::social::GiftOffer*, const model::IDrinksModel*);
void hideGiftPopup(const BaseView& frame);

}

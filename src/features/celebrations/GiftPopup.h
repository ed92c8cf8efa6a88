#pragma once
#include "records/GiftOffer.h"

namespace model {
class IDrinksModel;
}

namespace view {

class BaseView;

// Shows in the frame of a win which gift the player may send to which friends. False if there is no gift, or no popup in the
// layout.
bool showGiftPopup(const BaseView& frame, const dataModel::social::GiftOffer*, const model::IDrinksModel*);
void hideGiftPopup(const BaseView& frame);

}

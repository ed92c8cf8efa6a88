#include "slots/family/FamilyPayoutFrame.h"

namespace view {

void FamilyPayoutFrame::hide(Callback<> gone)
{
    PayoutFrame::hide(std::move(gone));
    _machine.payoutFrameHides();
}

void FamilyPayoutFrame::tell(const Win& win)
{
    PayoutFrame::tell(win);
    const bool isSum = !win.isBig || win.kind == FreeSpins, hasPictures = isSum && _machine._traits.titlesWithPictures;
    _view.setShownIfThere("payoutTitleTextfields", !hasPictures);
    _view.setShownIfThere("payoutTitleImages", hasPictures);
    if (!isSum)
        return;
    setText("payoutCongratsText", "{Slots.payout_total_bonus}");
    setText("payoutYouWonText", "{Slots.payout_won}");
}

}

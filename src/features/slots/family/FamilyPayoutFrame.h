#pragma once
#include "slots/classic/PayoutFrame.h"
#include "slots/family/FamilySlotsView.h"

namespace view {

// The payout frame of the family's machines, with its own titles for the total of free spins and for small wins.
class FamilyPayoutFrame : public PayoutFrame {
public:
    explicit FamilyPayoutFrame(FamilySlotsView& machine)
        : PayoutFrame(machine)
        , _machine(machine)
    {
    }

protected:
    void hide(Callback<> gone) override;
    FamilySlotsView& _machine;

private:
    void tell(const Win&) override;
    std::string payoutAmountFormatter(double amount) const override { return numberText(std::trunc(amount)); }
};

}

#include "store/PurchaseResponse.h"
#include "reflect/Describe.h"

namespace dataModel {

void PurchaseResponse::describe(Describe<PurchaseResponse>& c)
{
    using T = PurchaseResponse;
    c.base<Response>();
    c.fields<&T::productsPurchased, &T::transactionsCompleted, &T::failedTransactions, &T::newChipBalance, &T::newZoltsBalance>();
}

void PurchaseFreeResponse::describe(Describe<PurchaseFreeResponse>& c)
{
    using T = PurchaseFreeResponse;
    c.base<Response>();
    c.fields<&T::currencies, &T::buyNGetMFreeCounter>();
}

}

#include "records/DrinkSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void DrinkSpec::describe(Describe<DrinkSpec>& c)
{
    c.base<CurrencyPurchasableSpec>();
    c.fields<&DrinkSpec::maxActionCount>();
}

}

#include "betable/Account.h"
#include "reflect/Describe.h"

namespace data::betable {

void GetAccount::describe(Describe<GetAccount>& c)
{
    using T = GetAccount;
    c.fields<&T::id, &T::first_name, &T::last_name>();
}

void WalletEntry::describe(Describe<WalletEntry>& c)
{
    using T = WalletEntry;
    c.fields<&T::balance, &T::currency, &T::economy>();
}

void GetWallet::describe(Describe<GetWallet>& c)
{
    using T = GetWallet;
    c.fields<&T::real, &T::sandbox>();
}

}

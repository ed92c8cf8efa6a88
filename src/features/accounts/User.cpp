#include "accounts/User.h"
#include "core/Serialization.h"
#include "reflect/Describe.h"

namespace dataModel {

std::string User::product() const
{
    for (const auto& [name, account] : products) {
        if (account && account->kesId == id)
            return name;
    }
    return {};
}

Ref<User> User::create(const Value& data)
{
    auto user = make<User>();
    util::Serialization(util::Serialization::Lenient).copyFields(data.has("user") ? data["user"] : data, *user);
    return user;
}

void PlayerEmail::describe(Describe<PlayerEmail>& c)
{
    using T = PlayerEmail;
    c.fields<&T::network, &T::emailAddress, &T::badEmailAddress, &T::optedOut>();
}

void User::describe(Describe<User>& c)
{
    using T = User;
    c.fields<&T::id, &T::fullName, &T::firstName, &T::middleName, &T::lastName, &T::profilePic, &T::customProfilePic,
        &T::lastLogin, &T::logins, &T::created, &T::emails, &T::networkMemberships, &T::lastNetworkUserId, &T::lastNetworkRefresh,
        &T::buyerAppIds, &T::lastProductPurchaseByAppId, &T::bannedUntil, &T::bannedReason, &T::locale, &T::timeZoneOffset,
        &T::roles, &T::products, &T::appAssociations>();
}

}

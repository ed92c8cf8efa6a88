#include "accounts/User.h"
#include "core/Serialization.h"
#include "reflect/Describe.h"

namespace dataModel {

bool User::hasRole(std::string_view role) const
{
    return std::ranges::find(roles, role) != roles.end();
}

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

std::vector<Ref<User>> User::createList(const Value& list)
{
    std::vector<Ref<User>> users;
    for (const Value& each : list.items()) {
        Ref<User> user = create(each);
        if (std::ranges::none_of(users, [&](const Ref<User>& known) { return known->id == user->id; }))
            users.push_back(std::move(user));
    }
    return users;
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

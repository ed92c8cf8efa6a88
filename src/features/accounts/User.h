#pragma once
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "base/Value.h"
#include "records/Login.h"

namespace dataModel {

struct PlayerEmail : Record {
    std::string network, emailAddress;
    Date badEmailAddress, optedOut;
    static void describe(Describe<PlayerEmail>&);
};

// The account behind a player.
struct User : Record {
    static constexpr const char *CUSTOMER_SUPPORT = "CUSTOMER_SUPPORT", *ADMIN = "ADMIN"; // roles

    std::string id, fullName, firstName, middleName, lastName, profilePic, locale;
    bool customProfilePic = false;
    Date created;
    Ref<const Login> lastLogin;
    Ref<const LoginHistory> logins;
    std::vector<Ref<const PlayerEmail>> emails;
    Value networkMemberships;
    std::string lastNetworkUserId;
    Date lastNetworkRefresh;
    std::vector<std::string> buyerAppIds, roles;
    Value lastProductPurchaseByAppId;
    Date bannedUntil;
    std::string bannedReason;
    double timeZoneOffset = unset;
    Dictionary<std::string, Ref<const ProductData>> products;
    Value appAssociations; // campaigns for these are left out

    Date lastLoginDate() const { return lastLogin ? lastLogin->time : Date(); }
    std::string lastNetwork() const { return lastLogin ? lastLogin->network() : std::string(); }
    bool hasRole(std::string_view) const;
    std::string product() const; // the one in which this is the account; empty when there is none

    static Ref<User> create(const Value& data); // bare or as {"user": ...}
    static std::vector<Ref<User>> createList(const Value& list); // each id once
    static void describe(Describe<User>&);
};

}

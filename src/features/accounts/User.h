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
    Value appAssociations; // the user's other games; they aren't promoted

    Date lastLoginDate() const { return lastLogin ? lastLogin->time : Date(); }
    std::string lastNetwork() const { return lastLogin ? lastLogin->network() : std::string(); }
    bool hasRole(std::string_view) const;
    std::string product() const; // the product whose account this is; empty: none

    static Ref<User> create(const Value& data); // data: the user, or {"user": ...}
    static std::vector<Ref<User>> createList(const Value& list); // without duplicate ids
    static void describe(Describe<User>&);
};

}

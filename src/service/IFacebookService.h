#pragma once
#include "base/Value.h"
#include "display/Bitmap.h"
#include <string>

namespace service {

// The player's login at the social network. It ends in "fb_login_success" or "fb_login_fail".
class IFacebookService {
public:
    virtual ~IFacebookService() = default;
    virtual bool isLoggedIn() const = 0; // also while the user's data load
    virtual std::string accessToken() const = 0; // empty: nobody is logged in there
    virtual std::string userId() const = 0; // there; empty until the user's data are loaded
    virtual void login() = 0;
    virtual void logout() = 0;
    virtual void loadFriends() = 0; // ends in "fb_friends_loaded"
    virtual const Value& friends() const = 0; // as the network lists them; none before they are loaded
};

// Makes a picture the player's own.
class IProfilePicUpload {
public:
    virtual ~IProfilePicUpload() = default;
    virtual void uploadProfilePic(const display::Bitmap&) = 0;
};

}

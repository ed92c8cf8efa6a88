#include "service/InvitableFriends.h"

namespace service {

namespace {

// A list of {permission, status}, bare or as "data"; older answers are a map of flags.
bool grants(const Value& answer, std::string_view permission)
{
    const Value& list = answer.kind() == Value::Kind::List ? answer : answer["data"];
    if (list.kind() == Value::Kind::Map)
        return list[permission].truth();
    for (const Value& each : list.items()) {
        if (each["permission"].text() == permission)
            return each["status"].text() == "granted";
    }
    return false;
}

}

void InvitableFriends::checkPermission(Callback<bool> done)
{
    _network->api("/me/permissions", bind([done](const Value& answer) { done(grants(answer, "user_friends")); }));
}

void InvitableFriends::load(Done done)
{
    checkPermission(bind([this, done](bool isGranted) {
        if (isGranted)
            return loadAllowed(done);
        // He may log in and refuse all the same.
        _network->loginWithReadPermissions({"user_friends"}, bind([this, done](bool isLoggedIn) {
            if (!isLoggedIn)
                return done(false, {});
            checkPermission(bind([this, done](bool isGrantedNow) { isGrantedNow ? loadAllowed(done) : done(false, {}); }));
        }));
    }));
}

void InvitableFriends::loadAllowed(Done done)
{
    _network->loadInvitableFriends(std::move(done));
}

}

#pragma once
#include "base/Value.h"
#include "wiring/Scoped.h"
#include <string>

namespace device {

// The social network's kit in the page around a game that runs in a browser. Each question is answered once, later: what failed
// with {"error": ...}, a dialog that was closed with none. Lists come as they are.
class SocialPage : public Scoped {
public:
    using Answered = Callback<const Value&>;
    virtual void initialise(const std::string& application, const Value& options, Answered login) = 0; // {"accessToken"}
    virtual void login(const Value& options, Answered) = 0; // {"scope": "email,user_friends"}
    virtual void graph(const std::string& path, const Value& fields, const std::string& method, Answered) = 0;
    virtual void dialog(const std::string& name, const Value& content, Answered) = 0;
};

}

#pragma once
#include "base/Value.h"
#include "wiring/Scoped.h"
#include <string>

namespace device {

// The social network's script in the web page around a game that runs in a browser. Each call is answered once, later: failures
// with {"error": ...}, closed dialogs with an empty value. Lists come without "data" around them.
class SocialPage : public Scoped {
public:
    using Answered = Callback<const Value&>;
    // Answers {"accessToken", "signedRequest"}.
    virtual void initialise(const std::string& application, const Value& options, Answered login) = 0;
    virtual void login(const Value& options, Answered) = 0; // options: {"scope": "email,user_friends"}
    virtual void graph(const std::string& path, const Value& fields, const std::string& method, Answered) = 0;
    virtual void batch(const Value& requests, Answered) = 0;
    virtual void dialog(const std::string& name, const Value& content, Answered) = 0;
};

}

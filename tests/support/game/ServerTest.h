#pragma once
#include "net/scripted/ScriptedTransport.h"
#include "records/MessagePopupContent.h"
#include "server/LoginModel.h"
#include "support/TestDevice.h"

// A kernel with the parts that services need, and a game server whose answers the test sets.
class ServerTest : public TestDevice {
protected:
    ServerTest();

    static net::WireAnswer says(std::string_view json, double after = 0);
    static net::WireAnswer fails(int status, double after = 0)
    {
        return {{.end = net::HttpAnswer::BadStatus, .status = status}, after};
    }
    std::vector<std::string> asked() const; // "/path?query form" of each request, in order
    int count(std::string_view signal); // dispatches of a named signal; counting starts with the first call

    net::ScriptedTransport* server;
    std::vector<Ref<dataModel::MessagePopupContent>> popups;

private:
    std::map<std::string, int, std::less<>> _counts;
    Scope _scope;
};

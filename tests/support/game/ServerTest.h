#pragma once
#include "net/scripted/ScriptedTransport.h"
#include "records/MessagePopupContent.h"
#include "server/LoginModel.h"
#include "support/TestDevice.h"

// A kernel with all that services stand on, and a game server that says what the test wants.
class ServerTest : public TestDevice {
protected:
    ServerTest();

    static net::WireAnswer says(std::string_view json, double after = 0);
    static net::WireAnswer fails(int status, double after = 0)
    {
        return {{.end = net::HttpAnswer::BadStatus, .status = status}, after};
    }
    std::vector<std::string> asked() const; // "/path?query form" of each request, in order
    int count(std::string_view signal); // dispatches of a named signal since the first time this was asked

    net::ScriptedTransport* server;
    std::vector<Ref<dataModel::MessagePopupContent>> popups;

private:
    std::map<std::string, int, std::less<>> _counts;
    Scope _scope;
};

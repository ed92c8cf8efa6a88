#pragma once
#include "player/BasePlayerService.h"
#include <map>

namespace model {
class BaseGameModel;
class ConsoleModel;
}

namespace service {

// Base of services that send the player's actions at a table, one request at a time. An action interrupts a running poll. While
// another action is running, new ones wait; of each kind only the newest is kept, and all that are paid.
class OneByOneService : public BasePlayerService {
public:
    static constexpr int MAX_ACTION_REQUEST_TIME = 10'000; // milliseconds until a watched request is sent again
    void start() override;
    void abort() override;

protected:
    struct Question {
        const char* path = "";
        Value fields;
        bool isPaid = false; // no newer one takes its place while it waits
    };

    OneByOneService(const char* name, const char* poll); // name: for the log; poll: path of the regular request for news

    // Sends the request, or lets it wait for the running one. Waiting requests are sent in the order of their kinds. Kind 0 is
    // for leaving: it cancels a request that is waiting to be repeated.
    void ask(int kind, Question);
    void send(Question, Terms = {}); // at once, without checking for a running request
    void sendNext();
    bool isBusy() const;
    bool isPollDue() const;

    void askAgain(const model::BaseGameModel&); // call it from answered() if the server wasn't ready: repeats the request

    virtual void complete(Question&) const = 0; // called just before sending, to add the latest fields
    // True: the request is repeated if no answer comes within MAX_ACTION_REQUEST_TIME.
    virtual bool isWatched(std::string_view path) const = 0;
    virtual void answered(const char* path, const Value& answer, const dataModel::Response&, bool isLate) = 0;

    void onRefusal(const std::string&, const dataModel::Response&) override { } // answered() tells it

    Question _asked; // the last request
    std::multimap<int, Question> _waiting; // by kind
    int _visit = 0; // number of the current visit to a table; answers to requests of earlier visits are late
    Inject<model::ConsoleModel> _console;

private:
    void watch(); // starts the timeout for the running request, if isWatched()
    void makeWay(int kind);

    const char *_name, *_poll;
    Call _watch;
};

}

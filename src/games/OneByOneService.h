#pragma once
#include "player/BasePlayerService.h"
#include <map>

namespace model {
class BaseGameModel;
class ConsoleModel;
}

namespace service {

// Carries to a table what the player wants there, one thing at a time. Polls make way for all others; what he wants meanwhile
// waits for its turn, of each kind the newest.
class OneByOneService : public BasePlayerService {
public:
    static constexpr int MAX_ACTION_REQUEST_TIME = 10'000; // milliseconds until a watched request is sent again
    void start() override;
    void abort() override;

protected:
    struct Question {
        const char* path = "";
        Value fields;
    };

    OneByOneService(const char* name, const char* poll); // the name is for the log

    // Kinds go out in their order. The first one is for leaving: it doesn't wait for what is repeated.
    void ask(int kind, Question);
    void send(Question, Terms = {}); // without waiting
    void sendNext();
    bool isBusy() const;
    bool isPollDue() const;

    void askAgain(const model::BaseGameModel&); // for answers: the server was not ready
    void stopRepeating();

    virtual void complete(Question&) const = 0; // just before it goes out
    virtual bool isWatched(std::string_view path) const = 0;
    virtual void answered(const char* path, const Value& answer, const dataModel::Response&, bool isLate) = 0;

    Question _asked; // last
    std::map<int, Question> _waiting;
    int _visit = 0; // what was asked at another one is answered late
    Inject<model::ConsoleModel> _console;

private:
    void watch(); // the request that is under way, if it is of those
    void makeWay(int kind);

    const char *_name, *_poll;
    Call _watch;
};

}

#pragma once
#include "net/Transport.h"

class Kernel;
class Time;

namespace net {

// An answer of a server in a test. Times are in seconds of the kernel's clock; infinity means never.
struct WireAnswer {
    HttpAnswer answer = {};
    double after = 0;
    double lasts = 0; // from the first byte of the body to the last
};

// A network without sockets, for tests: a function answers all requests.
class ScriptedTransport : public Transport {
public:
    explicit ScriptedTransport(Kernel&);

    void answerWith(std::function<WireAnswer(const WireRequest&)>); // without a function all answers are 404
    // For one path of any host ("/common/stats"). These answers come before the function.
    void answer(std::string path, WireAnswer);
    void never(std::string path);
    const std::vector<WireRequest>& requests() const { return _requests; }

    void start(int call, WireRequest) override;
    void close(int call) override;

private:
    struct Due {
        int call;
        double at;
        HttpAnswer answer;
        double lasts = 0;
        std::shared_ptr<Inflow> inflow = {}; // set when the body has begun
    };
    void flow(Due&);
    WireAnswer answerTo(const WireRequest&) const;
    void tell(int call, HttpAnswer);
    void beginFrame();

    const Time& _time;
    std::function<WireAnswer(const WireRequest&)> _answerer;
    std::map<std::string, WireAnswer, std::less<>> _answers;
    std::vector<WireRequest> _requests;
    std::vector<Due> _due;
    Scope _scope;
};

}

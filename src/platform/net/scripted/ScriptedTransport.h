#pragma once
#include "net/Transport.h"

class Kernel;
class Time;

namespace net {

// What a server of a test says, and when: seconds on the kernel's clock, infinity for never.
struct WireAnswer {
    HttpAnswer answer = {};
    double after = 0;
    double lasts = 0; // from the first byte of the body to the last
};

// A network without sockets: one function answers everything that is asked.
class ScriptedTransport : public Transport {
public:
    explicit ScriptedTransport(Kernel&);

    void answerWith(std::function<WireAnswer(const WireRequest&)>); // without one all is 404
    // For one path of any host ("/common/stats"); these go before the function.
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
        std::shared_ptr<Inflow> inflow = {}; // once it comes
    };
    void flow(Due&);
    WireAnswer answerTo(const WireRequest&) const;
    void tell(int call, HttpAnswer);
    void beginFrame();

    const Time& _time;
    std::function<WireAnswer(const WireRequest&)> _answerer;
    std::map<std::string, WireAnswer, std::less<>> _answers;
    std::vector<WireRequest> _requests;
    std::vector<Due> _due; // in order of asking
    Scope _scope;
};

}

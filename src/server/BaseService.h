#pragma once
#include "server/RequestQueue.h"
#include "wiring/Inject.h"

namespace device {
class LifeCycle;
}

namespace service {

class ServerUrlBuilder;
class ServiceHub;

// Base class of services that send requests to the game server. A request names the function that receives the answer:
//
//     void bet(double wager) { post("slots/dospin", {{"wager", wager}}, &SlotsService::spun); }
//     void spun(const SpinResponse& answer);
//
// The function may take the class of records into which the answer is converted, or the plain answer (const Value&) and its
// envelope (const dataModel::Response&). It is called for every status of the answer, unless the game was opened elsewhere. A
// service has one request at a time; a new one replaces it or waits for its turn, see RequestQueue. Failed requests are repeated
// every two seconds; if all attempts fail, the player is asked to reload the game. State shared by all services is in ServiceHub.
class BaseService : public Scoped {
public:
    static constexpr const char* AMF = "application/x-amf"; // value of the field "responseEncoding" that asks for a binary answer

    bool isProcessing() const { return _requests.current() != nullptr; }
    std::string currentRequest() const; // its path; empty if there is none
    std::string getCurrentRequestBase() const; // the path without its query
    double currentRequestLoadTime() const; // seconds since it was last sent
    bool isPolling() const; // the server may answer its request late
    bool isAnswerDue() const { return _transfer.isRunning(); } // a transfer is still running, even if its request was aborted

    // What becomes of               the current request    waiting ones    new ones
    //     abort()                   is forgotten           are sent        are sent
    //     stop(), until start()     is forgotten           stay            are dropped
    //     pause(), until start()    goes on then           stay            wait
    // A forgotten request isn't repeated, but if its answer still arrives, it is handled.
    virtual void abort();
    void stop();
    void pause(); // while the login is renewed during a game, for which it is as if the line were slow
    virtual void start();
    bool halt = false; // it is stopped
    void dropQueue() { _requests.clear(); } // after a logout
    int maxErrorRetries = 10;

protected:
    template <class F> void post(std::string path, Fields fields, F answered, Terms terms = {})
    {
        send("POST", std::move(path), std::move(fields), answering(answered), std::move(terms));
    }
    template <class F> void post(std::string path, F answered, Terms terms = {})
    {
        post(std::move(path), {}, answered, std::move(terms));
    }
    void post(std::string path, Fields fields = {}, Terms terms = {}) // for requests of which only the envelope matters
    {
        send("POST", std::move(path), std::move(fields), {}, std::move(terms));
    }
    template <class F> void get(std::string path, Fields fields, F answered, Terms terms = {})
    {
        send("GET", std::move(path), std::move(fields), answering(answered), std::move(terms));
    }
    template <class F> void get(std::string path, F answered, Terms terms = {})
    {
        get(std::move(path), {}, answered, std::move(terms));
    }

    // For functions that handle an answer. retry() sends the request as a new one, with some fields changed, because the server
    // wasn't ready. tryRetry() repeats it unchanged in two seconds, because the answer was unusable; timers that watch over a
    // request may also call it.
    void retry(const Fields& changes = {});
    void tryRetry();
    bool retryPending() const; // while an answer is handled: retry() or tryRetry() was called
    bool isWaitingToRepeat() const { return isIn(Request::Waiting); }

    // Automatic requests must pause after the server has refused them: a quarter of a second at first, longer each time.
    int refusals(std::string_view path) const; // consecutive ones; services that poll tell the player only about the first
    double secondsToRepeat(std::string_view path) const; // remaining pause; 0: send at once
    // An answer is being handled, so that the next request doesn't interrupt anything.
    bool isAnswering() const { return isIn(Request::Answering); }

    bool queuesRequests = false; // instead of replacing the current one
    // For acts of the player: adds a number, "rrid", by which the server recognises a repeated request and doesn't execute it
    // twice.
    bool repeatsRequests = false;

    // Called for each failed attempt, unless the request may fail. If an override doesn't call this version, the request ends.
    virtual void onLoadError(const net::HttpAnswer&);
    virtual void onUnreadableAnswer() { } // called before the request is repeated
    virtual void onHttpStatus(int status); // called for 400 and above, before onLoadError()
    // Called when the server refuses an act of the player (see repeatsRequests), after the function that handles the answer:
    // says why. Override it if the screen does that in its own way. Quiet requests, and those that may fail, stay silent.
    virtual void onRefusal(const std::string& path, const dataModel::Response&);
    virtual void onHttpResponseStatus(const std::vector<net::Header>&) { } // called for each answer, before its content is read
    void postConstruct() override;

    Inject<ServiceHub> hub;

private:
    using Answered = Request::Answered;

    template <class F> Answered answering(F answered) { return answering(answered, ParametersOf<F>()); }
    template <class F, class... P> Answered answering(F answered, Parameters<P...>) { return bind(answered); }
    template <class F, class R, class... P>
    requires std::derived_from<R, Object> Answered answering(F answered, Parameters<const R&, P...>)
    {
        Callback<const R&, const Value&> typed = bind(answered);
        return bind([this, typed](const Value& answer) { typed(static_cast<const R&>(*typedAs(answer, classOf<R>())), answer); });
    }
    Ref<Object> typedAs(const Value& answer, const Class&) const;

    void send(std::string method, std::string path, Fields, Answered, Terms);
    void sendNext(); // if another request waits and may go
    void begin(const std::shared_ptr<Request>&);
    void build(Request&);
    void load(); // sends the current request
    void reload(); // once more
    void forget(); // the current request has ended

    void ended(const std::shared_ptr<Request>&, int attempt, const net::HttpAnswer&);
    void handle(Request&, const net::HttpAnswer&);
    void read(Request&, const net::HttpAnswer&);
    void tell(Request&, const Value& answer, const dataModel::Response&);
    void countRefusals(const std::string& path, const dataModel::Response&);

    void timedOut();
    void giveUp(const char* title, const char* message, bool useKes);

    bool isCurrent(const Request& request) const { return _requests.current().get() == &request; }
    bool isIn(Request::State state) const { return isProcessing() && _requests.current()->state == state; }

    Inject<net::HttpClient> _http;
    Inject<ServerUrlBuilder> _urls;
    InjectOptional<device::LifeCycle> _life;
    RequestQueue _requests;
    net::HttpCall _transfer; // the latest attempt of any request, even if it was aborted
    int _attempts = 0; // of all requests
    bool _isPaused = false;
    struct Refusals {
        int times = 0; // in a row
        double last = 0; // seconds
    };
    std::map<std::string, Refusals, std::less<>> _refusals; // by path
};

}

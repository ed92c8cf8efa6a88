#pragma once
#include "net/Http.h"
#include "records/Response.h"
#include "server/Fields.h"
#include "wiring/Inject.h"
#include <deque>
#include <map>
#include <memory>

class DataError;

namespace device {
class LifeCycle;
}

namespace service {

class ServerUrlBuilder;
class ServiceHub;

// A service of the game server. It says what it asks for and which of its functions takes the answer:
//
//     void bet(double wager) { post("slots/dospin", {{"wager", wager}}, &SlotsService::spun); }
//     void spun(const SpinResponse& answer);
//
// The function may take the class of records that the answer becomes, or the plain answer (const Value&) with its envelope
// (const dataModel::Response&) behind it. It is called whatever the answer's status. All else is done here. A service
// carries one request at a time, and a new one takes the place of the old. Failures are repeated every two seconds; when all
// is in vain the player is asked to reload the game. What all services share lies in ServiceHub.
class BaseService : public Scoped {
public:
    static constexpr const char* AMF = "application/x-amf"; // as the field "responseEncoding" it asks for a binary answer

    bool isProcessing() const { return _request != nullptr; }
    std::string currentRequest() const; // its path; empty when there is none
    std::string getCurrentRequestBase() const; // the path without its query
    double currentRequestLoadTime() const; // seconds since it was last sent
    bool isAnswerDue() const { return _transfer.isRunning(); } // of a request that may be forgotten
    virtual void abort(); // forgets the request; an answer that still comes is handled

    bool halt = false; // nothing is sent; the hub starts all services again
    void stop(); // halts it; what waits in its queue goes on waiting
    virtual void start();
    void dropQueue(); // of a player who has left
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
    void post(std::string path, Fields fields = {}, Terms terms = {}) // only the envelope counts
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

    // For functions that take an answer. The request goes out again: as a new one with some of its fields changed, because the
    // server was not ready, or in two seconds, because the answer was useless. A watchdog may say so too.
    void retry(const Fields& changes = {});
    void tryRetry();
    bool retryPending() const; // inside of such a function: it has asked for one of these
    bool isWaitingToRepeat() const;

    // Whatever is asked again without the player waits after a refusal: a moment at first, longer each time.
    int refusals(std::string_view path) const; // in a row; who polls tells the player of the first one only
    double secondsToRepeat(std::string_view path) const; // until it may be asked again
    bool isAnswering() const; // inside of such a function: another request may follow at once

    // For answers that are read raw.
    void processPlayerEvents(Value& answer);

    bool queuesRequests = false; // instead of dropping the one before
    bool repeatsRequests = false; // with a number, "rrid", by which the server knows what it has done already

    // Each failed attempt. Who does not call the base's version ends the request.
    virtual void onLoadError(const net::HttpAnswer&);
    virtual void onUnreadableAnswer() { } // before the request is repeated
    virtual void onHttpStatus(int status); // 400 and above, before the failure
    virtual void onHttpResponseStatus(const std::vector<net::Header>&) { } // of each answer, before its content
    void postConstruct() override;

    Inject<ServiceHub> hub;

private:
    struct Request;
    using Answered = Callback<const Value&, const dataModel::Response&>;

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
    void load(const std::shared_ptr<Request>&, int patience);
    void reload();
    void ended(const std::shared_ptr<Request>&, const net::HttpAnswer&);
    void handle(Request&, const net::HttpAnswer&);
    void read(Request&, const net::HttpAnswer&);
    void reportUnreadable(const Request&, const net::HttpAnswer&, const DataError&, bool isAmf);
    void countRefusals(const std::string& path, const dataModel::Response&);
    void timedOut();
    void giveUp(const char* title, const char* message, bool useKes);
    void forget();
    void sendNext(); // of its queue
    void unauthorized();

    Inject<net::HttpClient> _http;
    Inject<ServerUrlBuilder> _urls;
    InjectOptional<device::LifeCycle> _life;
    std::shared_ptr<Request> _request; // the current one
    std::deque<std::function<void()>> _queue;
    net::HttpCall _transfer; // of the last request that was sent, current or not
    struct Refusals {
        int times = 0; // in a row
        double last = 0; // seconds
    };
    std::map<std::string, Refusals, std::less<>> _refusals; // by path
    bool _isCarriedThrough = false; // and it runs to its end
    int _loads = 0;
};

}

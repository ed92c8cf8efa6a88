#include "desktop/KitServer.h"
#include "desktop/StandIns.h"
#include "device/Ads.h"
#include "device/Script.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"

namespace device {

namespace {

constexpr std::pair<std::string_view, Reward> rewards[] = {{"accepted", Reward::Accepted}, {"overQuota", Reward::OverQuota},
    {"rejected", Reward::Rejected}, {"declined", Reward::Declined}, {"failed", Reward::Failed}};

constexpr double longestWait = 30; // seconds

class SandboxAds final : public Ads {
public:
    void start(const std::string& key) override { _script->write("ads.start", Value::map({{"key", key}})); }
    void setUserName(const std::string& name) override;
    void showInterstitial() override;
    void preloadRewarded() override;
    bool isRewardedReady() const override { return _isReady; }
    void showRewarded() override;

private:
    void ask(Act, Callback<const Value&> answered);
    void playVideo(const Value& answer);
    void reward(const Value& answer);

    Inject<Script> _script;
    Inject<KitServer> _server;
    std::string _user;
    bool _isReady = false;
};

void SandboxAds::setUserName(const std::string& name)
{
    _user = name;
    _script->write("ads.setUserName", Value::map({{"name", name}}));
}

// Answers exactly once, after longestWait at the latest.
void SandboxAds::ask(Act act, Callback<const Value&> answered)
{
    const Callback<const Value&> once = bind([answered, isOver = std::make_shared<bool>(false)](const Value& answer) {
        if (!std::exchange(*isOver, true))
            answered(answer);
    });
    _script->ask(std::move(act), once);
    later(longestWait, [once] { once(outcome("nothing")); });
}

void SandboxAds::showInterstitial()
{
    ask({.name = "ads.interstitial", .usual = outcome("shown")}, bind([this](const Value& answer) {
        if (answer["answer"] != Value("shown"))
            return display.dispatch(AdKind::Interstitial, AdDisplay::Hidden);
        display.dispatch(AdKind::Interstitial, AdDisplay::Displayed);
        _script->show({.title = "Advertisement", .text = "This place is free.", .lasts = 2}, 1,
            bind([this] { display.dispatch(AdKind::Interstitial, AdDisplay::Hidden); }));
    }));
}

void SandboxAds::preloadRewarded()
{
    ask({.name = "ads.preload", .usual = outcome("loaded")}, bind([this](const Value& answer) {
        _isReady = answer["answer"] == Value("loaded");
        loaded.dispatch(AdKind::Rewarded, _isReady, answer["code"].toInt32(), answer["answer"] == Value("nothing"));
    }));
}

void SandboxAds::showRewarded()
{
    bool wasReady = std::exchange(_isReady, false);
    Value usual = wasReady ? Value::map({{"answer", "accepted"}, {"currency", "CHIPS"}, {"amount", 500}}) : outcome("nothing");
    ask({.name = "ads.rewarded", .usual = usual}, bind([this](const Value& answer) { playVideo(answer); }));
}

void SandboxAds::playVideo(const Value& answer)
{
    if (answer["answer"] == Value("nothing"))
        return display.dispatch(AdKind::Rewarded, AdDisplay::Hidden);
    display.dispatch(AdKind::Rewarded, AdDisplay::Displayed);
    Panel video{.title = "Video", .text = "Watch to the end for your chips. Escape ends it early.", .lasts = 5};
    _script->show(std::move(video), 1,
        bind([this, answer](int button) { reward(button == Panels::Closed ? outcome("declined") : answer); }));
}

void SandboxAds::reward(const Value& answer)
{
    Reward result = Reward::Failed;
    for (const auto& [name, one] : rewards) {
        if (answer["answer"] == Value(name))
            result = one;
    }
    std::string currency = answer["currency"].textOr("CHIPS");
    double amount = answer["amount"].numberOr(0);
    const Callback<Reward> tell = bind([=, this](Reward result) {
        rewarded.dispatch(result, currency, amount, answer["code"].toInt32());
        display.dispatch(AdKind::Rewarded, AdDisplay::Hidden);
    });
    if (result == Reward::Accepted)
        _server->reward(
            _user, currency, amount, bind([tell](bool granted) { tell(granted ? Reward::Accepted : Reward::Failed); }));
    else
        tell(result);
}

}

void installAds(Injector& injector)
{
    injector.bind<Ads, SandboxAds>();
}

}

#include "desktop/StandIns.h"
#include "device/Attribution.h"
#include "device/Script.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"

namespace device {

namespace {

constexpr double campaignAfter = 2; // seconds

class SandboxAttribution final : public Attribution {
public:
    void start(const AttributionSettings&, Callback<std::string> campaign) override;
    void track(const AttributionEvent&) override;

protected:
    void postConstruct() override { listen(_script->raised, &SandboxAttribution::hear); }

private:
    void hear(const std::string& event, const Value& fields);
    void tell(std::string campaign);

    Inject<Script> _script;
    Callback<std::string> _campaign;
};

void SandboxAttribution::hear(const std::string& event, const Value& fields)
{
    if (event == "attribution.campaign")
        tell(fields["text"].textOr(""));
}

// The campaign comes once, whether there is one or not.
void SandboxAttribution::tell(std::string campaign)
{
    std::exchange(_campaign, {})(std::move(campaign));
}

void SandboxAttribution::start(const AttributionSettings& settings, Callback<std::string> campaign)
{
    _script->write("attribution.start",
        Value::map({{"token", settings.token}, {"environment", settings.environment}, {"logLevel", settings.logLevel},
            {"buffering", settings.buffering}}));
    _campaign = std::move(campaign);
    later(campaignAfter, [this] { tell(""); });
}

void SandboxAttribution::track(const AttributionEvent& event)
{
    _script->write("attribution.track",
        Value::map({{"token", event.token}, {"parameters", event.parameters}, {"revenue", event.revenue},
            {"currency", event.currency}}));
}

}

void installAttribution(Injector& injector)
{
    injector.bind<Attribution, SandboxAttribution>();
}

}

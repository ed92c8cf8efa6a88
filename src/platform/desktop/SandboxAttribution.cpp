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
    void start(const AttributionSettings&) override;
    void track(const AttributionEvent&) override;

protected:
    void postConstruct() override { listen(_script->raised, &SandboxAttribution::hear); }

private:
    void hear(const std::string& event, const Value& fields);

    Inject<Script> _script;
};

void SandboxAttribution::hear(const std::string& event, const Value& fields)
{
    if (event == "attribution.campaign")
        campaign.dispatch(fields["text"].textOr(""));
}

void SandboxAttribution::start(const AttributionSettings& settings)
{
    _script->write("attribution.start",
        Value::map({{"token", settings.token}, {"environment", settings.environment}, {"logLevel", settings.logLevel},
            {"buffering", settings.buffering}}));
    later(campaignAfter, [this] { campaign.dispatch(""); });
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

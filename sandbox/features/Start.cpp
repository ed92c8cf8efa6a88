#include "Calendar.h"
#include "Casino.h"
#include "base/Numbers.h"

namespace house {

namespace {

// The texts in the language that the device asks for, which can differ from the guest's.
Answer translations(OpenTurn& turn)
{
    const std::string language = turn.casino.shelf().languageOf(std::string(turn.request.query.text("locale")));
    return turn.raw(*turn.casino.shelf().find("texts/" + language + ".json"), "application/json");
}

Answer startup(OpenTurn& turn)
{
    Value startup = turn.casino.shelf().json("startup.json");
    for (const char* kind : {"slotSpecs", "bjSlotSpecs"}) {
        Value machines = Value::list();
        for (const Value& machine : startup[kind].items())
            machines.add(dated(machine, turn.casino.now()));
        startup.set(kind, std::move(machines));
    }
    return startup;
}

Answer reportError(OpenTurn& turn)
{
    const Fields& form = turn.request.form;
    const std::string where(form.text("where")); // such as a layout's file
    turn.casino.fault("a client reports: " + std::string(form.text("errorname")) + ": " + std::string(form.text("message"))
        + (where.empty() ? "" : " (" + where + ")") + "\n" + std::string(form.text("stacktrace")));
    turn.known = nullptr; // nobody reads this answer: what the player hasn't heard yet comes with the next one
    return Value::map();
}

}

// Requests that clients send before the login.
void serveStart(Routes& routes)
{
    routes.open("", [](OpenTurn& turn) { return turn.text("ok"); });
    routes.open("data/startup.json", startup);
    routes.open("static_data.amf", [](OpenTurn& turn) { return turn.raw(*turn.casino.shelf().find("static_data.amf")); });
    routes.open("translations.json", translations);
    routes.open("mobileversion", [](OpenTurn&) {
        return Value::map({{"minimumVersion", "1.0"}, {"message", "MobileUpdateMessage"}, {"forceUpdate", "false"}});
    });
    routes.open("time", [](OpenTurn& turn) { return turn.text(numberText(turn.casino.now()), "application/json"); });
    routes.open("common/stats", [](OpenTurn&) { return Value::map(); });
    routes.open("common/reportError", reportError);
}

}

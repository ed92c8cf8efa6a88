#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace view {

// What the layouts of all views know. Whoever owns a value says so here, as "mcp_state" at each change of the state machine.
class SharedContext : public Scoped {
public:
    void set(std::string_view name, const Value&); // told to all views on the stage
    const Value& values() const { return _values; }
    Signal<std::string, Value> changed;

protected:
    void postConstruct() override;

private:
    Value _values = Value::map();
    InjectOptional<std::string> _product{"product"};
    InjectOptional<std::vector<std::string>> _availableGames{"availableGames"};
};

}

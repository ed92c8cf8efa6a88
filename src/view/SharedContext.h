#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace view {

// Values for the layouts of all views. The code that owns a value sets it here, such as "mcp_state" at each change of the state
// machine.
class SharedContext : public Scoped {
public:
    void set(std::string_view name, const Value&); // also updates all views on the stage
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

#pragma once

class Value;

namespace util {

// A part that takes its settings as one map.
class ITakesParameters {
public:
    virtual ~ITakesParameters() = default;
    virtual void setParameters(const Value&) = 0;
};

}

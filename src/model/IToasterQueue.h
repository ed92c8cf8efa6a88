#pragma once
#include "base/Object.h"
#include "base/Value.h"
#include <string>
#include <vector>

namespace model {

// A notice that slides in and out again by itself.
struct GenericToasterData : Record {
    struct Text {
        std::string controlId, text; // plain, or "{UI.ok}"
        std::vector<Value> data = {};
    };
    std::string viewLayoutUrl;
    std::vector<Text> locLabels, textLabels;
    double displayTime = 2; // seconds
    std::string alignment = "top";
};

// Shows them one after the other.
class IToasterQueue {
public:
    virtual ~IToasterQueue() = default;
    virtual void queueToaster(Ref<GenericToasterData>) = 0;
};

}

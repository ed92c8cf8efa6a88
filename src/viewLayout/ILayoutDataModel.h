#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace model {

// All layouts by their names, and other data that travel with them.
class ILayoutDataModel {
public:
    virtual ~ILayoutDataModel() = default;

    virtual void init(const Bytes& pack) = 0; // forgets all that it had; no bytes: it is ready and empty
    virtual void addLayouts(const Bytes& pack) = 0;
    virtual bool isReady() const = 0;
    virtual bool initialDataBarrierHit() const = 0; // the game can show popups

    virtual Value getLayoutData(std::string_view name) = 0; // a dialog needs no "dialogs/" in front; undefined: a warning
    virtual bool hasLayoutData(std::string_view name) const = 0;
    virtual Value getAllLayoutData() = 0;
    virtual void addLayoutData(std::string_view name, const Value&) = 0;
    virtual void deleteLayoutsByFilter(std::string_view expression) = 0; // those that have been read
};

}

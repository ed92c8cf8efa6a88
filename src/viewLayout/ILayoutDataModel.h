#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace model {

// All layouts by name, and other data from the same packs.
class ILayoutDataModel {
public:
    virtual ~ILayoutDataModel() = default;

    virtual void init(const Bytes& pack) = 0; // replaces all layouts; without bytes, the model is ready but empty
    virtual void addLayouts(const Bytes& pack) = 0;
    virtual bool isReady() const = 0;
    virtual bool initialDataBarrierHit() const = 0; // popups can be shown

    // "dialogs/" before the name can be left out; undefined, with a warning, if there is none
    virtual Value getLayoutData(std::string_view name) = 0;
    virtual bool hasLayoutData(std::string_view name) const = 0;
    virtual Value getAllLayoutData() = 0;
    virtual void addLayoutData(std::string_view name, const Value&) = 0;
    virtual void deleteLayoutsByFilter(std::string_view expression) = 0; // only layouts that were already read
};

}

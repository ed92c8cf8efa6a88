#pragma once
#include "base/Dictionary.h"
#include "viewLayout/ILayoutDataModel.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {

// Stores packs of layouts. Each layout is read when it is first used.
class LayoutDataModel : public Scoped, public ILayoutDataModel {
public:
    void init(const Bytes& pack) override;
    void addLayouts(const Bytes& pack) override;
    bool isReady() const override { return _isReady; }
    bool initialDataBarrierHit() const override { return _isBarrierHit; }

    Value getLayoutData(std::string_view name) override;
    bool hasLayoutData(std::string_view name) const override;
    Value getAllLayoutData() override;
    void addLayoutData(std::string_view name, const Value& layout) override { _layouts[name] = layout; }
    void deleteLayoutsByFilter(std::string_view expression) override;
    bool disableDeleteLayout = false;
    const Dictionary<std::string, Value>& layoutData() const { return _layouts; } // those that were already read

private:
    struct LayoutIndex {
        Bytes pack;
        size_t at;
    };
    void read(std::string_view name);

    Inject<BaseSignal> _initialDataBarrier{"InitialDataBarrier"};
    Dictionary<std::string, Value> _layouts;
    Dictionary<std::string, LayoutIndex> _waiting; // not yet read
    bool _isReady = false, _isBarrierHit = false;
};

}

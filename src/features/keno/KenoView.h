#pragma once
#include "keno/KenoData.h"
#include "view/BaseView.h"

namespace model {
class IGameSpecs;
}

namespace view {

// A keno game: eighty lanterns on the pier, and twenty fireflies.
class KenoView : public BaseView {
public:
    explicit KenoView(int32_t specId, const std::string& layout = "keno/kenoLayout.json");
    const Ref<const dataModel::spec::KenoSpec>& spec() const { return _spec; } // none: the server doesn't know it any more

protected:
    void postConstruct() override;

private:
    const int32_t _specId;
    Ref<const dataModel::spec::KenoSpec> _spec;
    Inject<model::IGameSpecs> _specs;
};

}

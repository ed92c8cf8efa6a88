#pragma once
#include "keno/KenoData.h"
#include "view/BaseView.h"

namespace model {
class IGameSpecs;
}

namespace view {

// A keno game with eighty numbers, of which twenty are drawn.
class KenoView : public BaseView {
public:
    explicit KenoView(int32_t specId, const std::string& layout = "keno/kenoLayout.json");
    // Null if the server doesn't offer this game any more.
    const Ref<const dataModel::spec::KenoSpec>& spec() const { return _spec; }

protected:
    void postConstruct() override;

private:
    const int32_t _specId;
    Ref<const dataModel::spec::KenoSpec> _spec;
    Inject<model::IGameSpecs> _specs;
};

}

#pragma once
#include "viewLayout/PreparedLayout.h"
#include <unordered_map>

namespace viewLayout {

class LayoutBundle;

// Shared by all layouts: the variants for this device, and a cache of prepared layouts and expressions.
class LayoutLibrary {
public:
    static LayoutLibrary& current();

    // ".phoneWide", ".phone": the first one that a layout contains is used
    const std::vector<std::string>& variants() const { return _variants; }
    void setVariants(std::string_view joined);

    // Returns the cached layout as long as the data are the same. Throws DataError if they are invalid.
    Ref<const PreparedLayout> prepare(const std::string& name, const Value& data, model::ILayoutDataModel&);
    // Adds the pictures and fonts of a layout that was shown before, to have them ready when it is shown again. Those whose names
    // contain context keys are left out.
    void textureReferencesFromCache(const std::string& name, LayoutBundle&) const;
    std::shared_ptr<const validator::Expression> expression(std::string_view text); // throws ExpressionError
    void forget(const std::string& name) { _layouts.erase(name); }
    void clear();

private:
    LayoutEntry entryOf(const struct Draft&);
    Setting settingOf(const Value& config, std::string_view key);

    struct Known {
        Value data;
        Ref<const PreparedLayout> layout;
    };
    std::vector<std::string> _variants;
    std::unordered_map<std::string, Known> _layouts;
    std::unordered_map<std::string, std::shared_ptr<const validator::Expression>> _expressions;
};

}

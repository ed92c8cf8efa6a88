#pragma once
#include "viewLayout/PreparedLayout.h"
#include <unordered_map>

namespace viewLayout {

// What all layouts share: the variants of the device in force, and everything that was made ready before.
class LayoutLibrary {
public:
    static LayoutLibrary& current();

    const std::vector<std::string>& variants() const { return _variants; } // ".phoneWide", ".phone": the first given one wins
    void setVariants(std::string_view joined);

    // The same one as long as the data are the same. DataError for data that make no layout.
    Ref<const PreparedLayout> prepare(const std::string& name, const Value& data, model::ILayoutDataModel&);
    std::shared_ptr<const validator::Expression> expression(std::string_view text); // ExpressionError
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

#pragma once
#include "kit/Control.h"
#include <functional>
#include <map>

namespace kit {

// Gives each control below the root its first look, once in its life: when the control comes to the stage, or now if it is there
// already. The injector makes the theme, after whose constructor it begins.
class Theme : public Scoped {
public:
    explicit Theme(display::Container& root);

protected:
    // For controls of exactly this class; where one carries a style name that has a function of its own, that one runs instead.
    template <class C> void setUp(std::function<void(C&)> function) { setUp<C>({}, std::move(function)); }
    template <class C> void setUp(std::string_view styleName, std::function<void(C&)> function)
    {
        _functions[{&classOf<C>(), std::string(styleName)}] = erased<C>(std::move(function));
    }
    // For this class and all that derive from it, before those above; a base's function comes first.
    template <class C> void setUpFamily(std::function<void(C&)> function)
    {
        addFamily(classOf<C>(), erased<C>(std::move(function)));
    }

    void postConstruct() override;

private:
    using Function = std::function<void(Control&)>;
    struct Family {
        const Class* type;
        Function function;
    };
    template <class C> static Function erased(std::function<void(C&)> function)
    {
        return [function = std::move(function)](Control& control) { function(static_cast<C&>(control)); };
    }
    void addFamily(const Class&, Function);
    const Function* find(const Control&) const;
    void watch();
    void enter(display::DisplayObject&);

    Weak<display::Container> _root;
    std::map<std::pair<const Class*, std::string>, Function> _functions; // by class and style name, which may be none
    std::vector<Family> _families; // bases first
};

}

#pragma once
#include "kit/Control.h"
#include <functional>
#include <map>
#include <optional>

namespace kit {

// Sets up the look of each control below the root, once for each control: when it enters the stage, or at once if it is there
// already. The theme must be created by the injector; it begins after its constructor.
class Theme : public Scoped {
public:
    explicit Theme(display::Container& root, std::optional<Color> background = {}); // background: the colour of the stage

protected:
    // For controls of exactly this class. If a control has a style name with a function of its own, only that one runs.
    template <class C> void setUp(std::function<void(C&)> function) { setUp<C>({}, std::move(function)); }
    template <class C> void setUp(std::string_view styleName, std::function<void(C&)> function)
    {
        _functions[{&classOf<C>(), std::string(styleName)}] = erased<C>(std::move(function));
    }
    // For this class and all derived ones. These functions run before the ones above, those for base classes first.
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
    const std::optional<Color> _background;
    std::map<std::pair<const Class*, std::string>, Function> _functions; // by class and style name, which may be empty
    std::vector<Family> _families; // bases first
};

}

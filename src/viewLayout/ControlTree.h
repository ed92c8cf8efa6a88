#pragma once
#include "core/Serialization.h"
#include "time/Call.h"
#include "viewLayout/ConfigurableControl.h"
#include <unordered_map>

namespace viewLayout {

class IView;
class ViewLayout;

// Makes the controls of a layout, finds them by id and group, and puts them into the display tree.
class ControlTree {
public:
    explicit ControlTree(ViewLayout&);
    ~ControlTree();

    util::Serialization& serializer() { return _serializer; }

    void build(const std::vector<LayoutEntry>&);
    void clear(); // the controls that it made are disposed of
    void forget(); // and here they stay: their view is about to dispose of them
    ControlList list;

    // Containers before their children, siblings by depth. The first one goes to the index, if there is one.
    void addToParents(ControlList&, display::Container& top, int atIndex = -1);

    // Entries that wait to be made.
    struct Delayed {
        const LayoutEntry* entry;
        ConfigurableControl* parent;
        Weak<display::DisplayObject> before; // its sibling that was made last
        int nesting;
        Call call;
    };
    bool isDelayed(std::string_view id) const { return _delayed.contains(std::string(id)); }
    ControlList buildDelayed(std::string_view id, display::Container& top);
    // A free instance, complete at once, whose controls nobody finds by their ids.
    ControlList buildStyle(const LayoutEntry&);

    // Disposed controls are found no more.
    display::DisplayObject* byId(std::string_view id) const;
    display::DisplayObject* fromGroup(std::string_view group, int index) const;
    bool hasGroup(std::string_view group) const { return _tables.groups.contains(std::string(group)); }
    int groupLength(std::string_view group) const;
    int groupIndex(const display::DisplayObject&) const;

private:
    struct Tables {
        std::unordered_map<std::string, Ref<display::DisplayObject>> byId;
        std::unordered_map<std::string, std::vector<Ref<display::DisplayObject>>> groups;
        std::unordered_map<const display::DisplayObject*, int> indexes;
    };

    void create(const std::vector<LayoutEntry>&, ConfigurableControl* parent, int nesting, ControlList&);
    void create(const LayoutEntry&, ConfigurableControl* parent, int nesting, double& lastDepth, ControlList&);
    bool delay(const LayoutEntry&, ConfigurableControl* parent, int nesting, display::DisplayObject* before);
    std::string freeId(const std::string&) const;
    void addGroups(const ControlList&);
    void fillAgain(ConfigurableControl&);

    ViewLayout& _layout;
    util::Serialization _serializer;
    Tables _tables;
    std::unordered_map<std::string, Delayed> _delayed;
    bool _isStyle = false; // is being made
    int _delay = 0; // in frames, of all that were given as texts
    ControlList _refused; // by their containers
};

}

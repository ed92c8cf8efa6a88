#pragma once
#include "core/Serialization.h"
#include "time/Call.h"
#include "viewLayout/ConfigurableControl.h"
#include <functional>
#include <unordered_map>

class Random;

namespace viewLayout {

class IView;
class ViewLayout;

// Creates the controls of a layout, finds them by id and group, and adds them to the display tree.
class ControlTree {
public:
    ControlTree(ViewLayout&, Random&);
    ~ControlTree();

    util::Serialization& serializer() { return _serializer; }

    void build(const std::vector<LayoutEntry>&);
    void clear(); // disposes of all controls that it has created
    void forget(); // forgets the controls without disposing of them, because their view does that
    ControlList list;

    // Adds containers before their children, and siblings by depth. The first control is inserted at atIndex, if that is given.
    void addToParents(ControlList&, display::Container& top, int atIndex = -1);

    // An entry whose controls are created later.
    struct Delayed {
        const LayoutEntry* entry;
        ConfigurableControl* parent;
        Weak<display::DisplayObject> before; // the sibling created just before it
        int nesting;
        Call call;
    };
    bool isDelayed(std::string_view id) const { return _delayed.contains(std::string(id)); }
    ControlList buildDelayed(std::string_view id, display::Container& top);
    // Creates an independent instance of a style. Its controls find each other by id while `complete` places them, and can't be
    // found afterwards.
    void buildStyle(const LayoutEntry&, const std::function<void(ControlList&)>& complete);

    // Disposed controls aren't found, but still count in their group.
    display::DisplayObject* byId(std::string_view id) const;
    display::DisplayObject* fromGroup(std::string_view group, int index) const;
    bool hasGroup(std::string_view group) const { return _tables.groups.contains(std::string(group)); }
    int groupLength(std::string_view group) const;
    int groupIndex(const display::DisplayObject&) const;

private:
    using ById = std::unordered_map<std::string, Ref<display::DisplayObject>>;
    struct Tables {
        ById byId;
        std::unordered_map<std::string, std::vector<Ref<display::DisplayObject>>> groups;
        std::unordered_map<const display::DisplayObject*, int> indexes;
    };

    void create(const std::vector<LayoutEntry>&, ConfigurableControl* parent, int nesting, ControlList&);
    void create(const LayoutEntry&, ConfigurableControl* parent, int nesting, double& lastDepth, ControlList&);
    bool delay(const LayoutEntry&, ConfigurableControl* parent, int nesting, display::DisplayObject* before);
    ById& idsOfNew() { return _isStyle ? _instance : _tables.byId; }
    std::string freeId(const std::string&);
    void addGroups(const ControlList&);
    void fillAgain(ConfigurableControl&);

    ViewLayout& _layout;
    Random& _random;
    util::Serialization _serializer;
    Tables _tables;
    std::unordered_map<std::string, Delayed> _delayed;
    bool _isStyle = false; // a style is being created
    ById _instance; // of a style, until its controls are placed
    int _delay = 0; // sum of all delays given as texts, in frames: each starts after the one before
    ControlList _refused; // controls that their containers didn't accept, or that couldn't be completed
};

}

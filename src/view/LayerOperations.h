#pragma once
#include "display/Container.h"

namespace view {

// Operations on the layers of a view or of the whole screen, which are named by their ids. If a view has no such layer, a warning
// is logged and nothing happens: results are then null, false, 0 or, for an index, -1.
class LayerOperations {
public:
    using Child = Ref<display::DisplayObject>;

    Child layerAddChild(std::string_view id, Child child);
    Child layerAddChildAt(std::string_view id, Child child, int index);
    // The result is always the child, also if it is somewhere else and therefore stays there.
    Child layerRemoveChild(std::string_view id, display::DisplayObject& child, bool dispose = false);
    Child layerRemoveChildAt(std::string_view id, int index, bool dispose = false);
    void layerRemoveChildren(std::string_view id, int begin = 0, int end = -1, bool dispose = false);

    bool layerContains(std::string_view id, const display::DisplayObject& child) const;
    display::DisplayObject* layerGetChildAt(std::string_view id, int index) const;
    display::DisplayObject* layerGetChildByName(std::string_view id, std::string_view name) const;
    int layerGetChildIndex(std::string_view id, const display::DisplayObject& child) const;
    int layerNumChildren(std::string_view id) const;

    void layerSetChildIndex(std::string_view id, display::DisplayObject& child, int index);
    void layerSwapChildren(std::string_view id, display::DisplayObject&, display::DisplayObject&);
    void layerSwapChildrenAt(std::string_view id, int first, int second);
    template <class Less> void layerSortChildren(std::string_view id, Less less)
    {
        if (display::Container* layer = layerFor(id, "sort"))
            layer->sortChildren(std::move(less));
    }

protected:
    ~LayerOperations() = default;

private:
    // `purpose` is for the warning.
    virtual display::Container* layerFor(std::string_view id, const std::string& purpose) const = 0;
};

}

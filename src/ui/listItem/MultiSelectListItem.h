#pragma once
#include "base/Value.h"
#include <vector>

namespace kit {
class List;
}

namespace ui::listItem {

// An item with a tick, for lists in which the player selects several items. Each tap on its row switches the tick.
struct MultiSelectListItem : Record {
    explicit MultiSelectListItem(Value data = {}, bool selected = false)
        : data(std::move(data))
        , selected(selected)
    {
    }
    Value data; // the data that the row shows
    bool selected;
    static void describe(Describe<MultiSelectListItem>&);

    // Only for lists that contain nothing else.
    static std::vector<Ref<MultiSelectListItem>> getSelectedListItems(const kit::List&);
    static void selectAllListItems(kit::List& list) { selectAll(list, true); }
    static void unselectAllListItems(kit::List& list) { selectAll(list, false); }
    static bool isAllListItemsSelected(const kit::List&); // also true for an empty list

private:
    static void selectAll(kit::List&, bool selected);
};

}

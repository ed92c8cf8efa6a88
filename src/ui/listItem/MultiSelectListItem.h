#pragma once
#include "base/Value.h"
#include <vector>

namespace kit {
class List;
}

namespace ui::listItem {

// An item with a tick of its own, for lists in which the player chooses several. Each tap on its row turns the tick.
struct MultiSelectListItem : Record {
    explicit MultiSelectListItem(Value data = {}, bool selected = false)
        : data(std::move(data))
        , selected(selected)
    {
    }
    Value data; // what the row shows
    bool selected;
    static void describe(Describe<MultiSelectListItem>&);

    // Of a list that holds nothing else.
    static std::vector<Ref<MultiSelectListItem>> getSelectedListItems(const kit::List&);
    static void selectAllListItems(kit::List& list) { selectAll(list, true); }
    static void unselectAllListItems(kit::List& list) { selectAll(list, false); }
    static bool isAllListItemsSelected(const kit::List&); // an empty list too

private:
    static void selectAll(kit::List&, bool selected);
};

}

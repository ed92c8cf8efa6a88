#include "ui/listItem/MultiSelectListItem.h"
#include "kit/List.h"
#include "kit/ListSource.h"
#include "reflect/Describe.h"

namespace ui::listItem {

namespace {

template <class F> void forEach(const kit::List& list, F function)
{
    kit::ListSource* source = list.dataProvider().get();
    for (int i = 0; source && i < source->length(); ++i) {
        if (auto item = source->at(i).as<MultiSelectListItem>())
            function(*item, i);
    }
}

}

std::vector<Ref<MultiSelectListItem>> MultiSelectListItem::getSelectedListItems(const kit::List& list)
{
    std::vector<Ref<MultiSelectListItem>> chosen;
    forEach(list, [&](MultiSelectListItem& item, int) {
        if (item.selected)
            chosen.push_back(&item);
    });
    return chosen;
}

void MultiSelectListItem::selectAll(kit::List& list, bool selected)
{
    forEach(list, [&](MultiSelectListItem& item, int index) {
        item.selected = selected;
        list.dataProvider()->updateItemAt(index);
    });
}

bool MultiSelectListItem::isAllListItemsSelected(const kit::List& list)
{
    bool isAll = true;
    forEach(list, [&](const MultiSelectListItem& item, int) { isAll = isAll && item.selected; });
    return isAll;
}

void MultiSelectListItem::describe(Describe<MultiSelectListItem>& c)
{
    c.fields<&MultiSelectListItem::data, &MultiSelectListItem::selected>();
}

}

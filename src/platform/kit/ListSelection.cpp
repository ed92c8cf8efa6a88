#include "kit/ChangeEvent.h"
#include "kit/List.h"
#include "kit/ListSource.h"

namespace kit {

// The selection of a list, made by the player or by code. The rows only show it.

List::Chosen List::choice(int index) const
{
    return {index, itemAt(index)};
}

Value List::selectedItem() const
{
    return itemAt(selectedIndex());
}

std::vector<int> List::selectedIndices() const
{
    std::vector<int> indices;
    for (const Chosen& chosen : _selection)
        indices.push_back(chosen.index);
    return indices;
}

void List::setSelectedIndex(int index)
{
    setSelectedIndices({index});
}

void List::setSelectedIndices(const std::vector<int>& indices)
{
    std::vector<Chosen> chosen;
    for (int index : indices) {
        const bool isKnown = std::any_of(chosen.begin(), chosen.end(), [&](const Chosen& other) { return other.index == index; });
        if (index >= 0 && !isKnown && (length() == 0 || index < length()))
            chosen.push_back(choice(index));
    }
    if (!_allowMultipleSelection && chosen.size() > 1)
        chosen.erase(chosen.begin(), chosen.end() - 1);
    select(std::move(chosen), false);
}

void List::select(std::vector<Chosen> chosen, bool byPlayer)
{
    if (isDisposed())
        return;
    const bool isSame = chosen == _selection;
    _selection = std::move(chosen);
    if (isSame)
        return;
    if (!_areRowsBehind)
        markRows();
    ChangeEvent event(byPlayer);
    dispatch(event);
}

bool List::isChosen(int index) const
{
    return std::any_of(_selection.begin(), _selection.end(), [&](const Chosen& chosen) { return chosen.index == index; });
}

void List::mark(ItemRenderer& row)
{
    const Raised marking(_isMarking);
    row.setSelected(isChosen(row.index()));
}

void List::markRows()
{
    for (int i = 0; i < listDataViewPort().numActiveRenderers(); ++i)
        mark(listDataViewPort().renderer(i));
}

void List::rowChanged(ItemRenderer& row, bool byPlayer)
{
    if (_isMarking || row.index() < 0)
        return;
    if (!_isSelectable)
        return mark(row);
    std::vector<Chosen> chosen;
    if (_allowMultipleSelection)
        std::copy_if(_selection.begin(), _selection.end(), std::back_inserter(chosen),
            [&](const Chosen& other) { return other.index != row.index(); });
    if (row.isSelected())
        chosen.push_back(choice(row.index()));
    select(std::move(chosen), byPlayer);
}

void List::setSelectable(bool selectable)
{
    if (selectable == _isSelectable)
        return;
    _isSelectable = selectable;
    refreshTaps();
}

void List::setAllowMultipleSelection(bool allow)
{
    if (allow == _allowMultipleSelection)
        return;
    _allowMultipleSelection = allow;
    refreshTaps();
    if (!allow && _selection.size() > 1)
        select({_selection.back()}, false);
}

void List::refreshTaps()
{
    for (int i = 0; i < listDataViewPort().numChildren(); ++i) {
        ItemRenderer& row = listDataViewPort().renderer(i);
        row.selectsOnTap = _isSelectable;
        row.togglesOnTap = _isSelectable && _allowMultipleSelection;
    }
}

// For new data: keeps the selected indices that still exist.
void List::keepSelection()
{
    std::vector<Chosen> chosen;
    for (const Chosen& old : _selection) {
        if (old.index < length())
            chosen.push_back(choice(old.index));
    }
    select(std::move(chosen), false);
}

// After a change in the data: the selection follows its items.
void List::followItems()
{
    const int end = length();
    std::vector<Chosen> chosen;
    for (const Chosen& old : _selection) {
        if (old.item.kind() == Value::Kind::Undefined) { // it was selected before there were data
            if (old.index < end)
                chosen.push_back(choice(old.index));
            continue;
        }
        // Search outwards from the old index, because the same item may occur more than once.
        for (int away = 0; away <= std::max(old.index, end); ++away) {
            auto isHere = [&](int index) { return index >= 0 && index < end && _source->at(index) == old.item; };
            const int found = isHere(old.index - away) ? old.index - away : isHere(old.index + away) ? old.index + away : -1;
            if (found < 0)
                continue;
            chosen.push_back({found, old.item});
            break;
        }
    }
    select(std::move(chosen), false);
}

}

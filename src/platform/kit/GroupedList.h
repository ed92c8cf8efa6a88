#pragma once
#include "kit/DefaultItemRenderer.h"
#include "kit/List.h"

namespace kit {

// A list in groups: [{"header": "Fruit", "children": ["Apple", "Pear"], "footer": "..."}]. Only the children can be selected.
class GroupedList : public List {
public:
    GroupedList();
    void setDataProvider(Ref<ListSource> groups) override;
    static void describe(Describe<GroupedList>&);

private:
    void refill();
    Ref<ListSource> _groups;
};

// The header or footer of a group.
struct GroupHeading : Record {
    explicit GroupHeading(Value content)
        : content(std::move(content))
    {
    }
    const Value content;
};

// The row of a GroupedList, for children and headings.
class GroupedItemRenderer : public DefaultItemRenderer {
public:
    void setSelected(bool) override; // not of a heading
    void setMinHeadingHeight(double height) { _otherMinHeight = height; } // headings have it instead of minHeight
    static void describe(Describe<GroupedItemRenderer>&);

protected:
    Value part(const std::string& field) const override;
    void showBackground() override;

private:
    bool _isHeading = false;
    double _otherMinHeight = unset; // of headings, or of other rows while it shows a heading
};

}

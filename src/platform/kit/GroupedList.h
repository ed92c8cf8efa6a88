#pragma once
#include "kit/DefaultItemRenderer.h"
#include "kit/List.h"

namespace kit {

// A list in groups: [{"header": "Fruit", "children": ["Apple", "Pear"], "footer": "..."}]. Only the children can be chosen.
class GroupedList : public List {
public:
    GroupedList();
    void setDataProvider(Ref<ListSource> groups) override;
    static void describe(Describe<GroupedList>&);

private:
    void refill();
    Ref<ListSource> _groups;
};

// What stands before or behind the children of a group.
struct GroupHeading : Record {
    explicit GroupHeading(Value content)
        : content(std::move(content))
    {
    }
    const Value content;
};

// A row of it, for children and headings.
class GroupedItemRenderer : public DefaultItemRenderer {
public:
    void setData(Value) override;
    static void describe(Describe<GroupedItemRenderer>&);

protected:
    Value part(const std::string& field) const override;
    void showBackground() override;
};

}

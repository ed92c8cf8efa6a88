#include "kit/GroupedList.h"
#include "kit/ListSource.h"
#include "reflect/Describe.h"

namespace kit {

GroupedList::GroupedList()
{
    auto lines = make<VerticalLayout>();
    lines->setHorizontalAlign(HorizontalRowAlign::Justify);
    lines->setHasVariableItemDimensions(true);
    setLayout(lines);
    setItemRendererFactory([] { return make<GroupedItemRenderer>(); });
}

void GroupedList::setDataProvider(Ref<ListSource> groups)
{
    if (groups == _groups)
        return;
    if (_groups)
        ignore(*_groups, display::EventType::Change);
    _groups = std::move(groups);
    if (_groups)
        listen(*_groups, display::EventType::Change, &GroupedList::refill);
    refill();
}

void GroupedList::refill()
{
    std::vector<Value> rows;
    for (int i = 0; _groups && i < _groups->length(); ++i) {
        const Value group = _groups->at(i);
        auto addHeading = [&](const Value& content) {
            if (!content.isNone())
                rows.emplace_back(Ref<const GroupHeading>(make<GroupHeading>(content)));
        };
        addHeading(group["header"]);
        for (const Value& item : group["children"].items())
            rows.push_back(item);
        addHeading(group["footer"]);
    }
    List::setDataProvider(make<ListCollection>(std::move(rows)));
}

void GroupedList::describe(Describe<GroupedList>& c)
{
    c.base<List>();
}

void GroupedItemRenderer::setSelected(bool selected)
{
    DefaultItemRenderer::setSelected(selected && !data().as<const GroupHeading>());
}

Value GroupedItemRenderer::part(const std::string& field) const
{
    const auto heading = data().as<const GroupHeading>();
    if (!heading)
        return DefaultItemRenderer::part(field);
    const Value& content = heading->content;
    return content.kind() == Value::Kind::Map ? content[field] : field == labelField ? content : Value();
}

void GroupedItemRenderer::showBackground()
{
    const bool isHeading = bool(data().as<const GroupHeading>());
    if (std::exchange(_isHeading, isHeading) != isHeading)
        setMinHeight(std::exchange(_otherMinHeight, minHeight()));
    if (isHeading)
        _skins.show(*this, 0, {Heading, Up});
    else
        DefaultItemRenderer::showBackground();
}

void GroupedItemRenderer::describe(Describe<GroupedItemRenderer>& c)
{
    c.base<DefaultItemRenderer>();
}

}

#include "ui/controls/LocLabel.h"
#include "base/Log.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace ui::controls {

namespace {

constexpr int untilShown = 100; // milliseconds

}

void LocLabel::setText(std::string_view text)
{
    Label::setText(_content.read(text, "LocLabel", id, "text"));
}

void LocLabel::setTranslation(util::i18n::Translation translation)
{
    _content.translation = std::move(translation);
    if (!_content.translation.isEmpty())
        setPlainText(_content.shown());
}

void LocLabel::setData(std::vector<Value> data)
{
    _content.data = std::move(data);
    if (!_content.translation.isEmpty())
        setPlainText(_content.shown());
}

void LocLabel::show()
{
    if (visible())
        return;
    _showing = timeout(untilShown, [this] { onShow(); });
}

display::TextFormat& LocLabel::textFormat()
{
    if (!textRenderer().textFormat())
        textRenderer().setTextFormat(make<display::TextFormat>());
    return *textRenderer().textFormat();
}

Color LocLabel::color() const
{
    return const_cast<LocLabel*>(this)->textFormat().color;
}

void LocLabel::setColor(Color color)
{
    if (color == textFormat().color)
        return;
    textFormat().color = color;
    invalidate(kit::Dirty::TextRenderer);
}

bool LocLabel::bold() const
{
    return const_cast<LocLabel*>(this)->textFormat().bold;
}

void LocLabel::setBold(bool bold)
{
    if (bold == textFormat().bold)
        return;
    textFormat().bold = bold;
    invalidate(kit::Dirty::TextRenderer);
}

void LocLabel::layOut()
{
    kit::TextRenderer& renderer = textRenderer();
    if (isSet(explicitHeight()))
        renderer.setHeight(actualHeight());
    Label::layOut();
    renderer.setY((actualHeight() - renderer.actualHeight()) / 2);
}

void LocLabel::describe(Describe<LocLabel>& c)
{
    using T = LocLabel;
    c.base<Label>();
    c.property<&T::plainText, &T::setPlainText>();
    c.property<&T::translation, &T::setTranslation>();
    c.property<&T::data, &T::setData>();
    c.property<&T::color, &T::setColor>();
    c.property<&T::bold, &T::setBold>();
    c.property<&T::unlocalizedWarning, &T::setUnlocalizedWarning>();
    c.fields<&T::id>();
    c.operation<&T::setData>();
    c.operation<&T::setShowText>();
    c.operation<&T::setShowTranslation>();
    c.operation<&T::setShowPlainText>();
    c.operation<&T::setShowData>();
}

Ref<display::DisplayObject> LocLabelImage::addChildAt(Ref<display::DisplayObject> child, int index)
{
    auto* label = dynamic_cast<LocLabel*>(child.get());
    if (label && _imageName.empty()) {
        constexpr std::string_view mark = "image:";
        const std::string_view text = label->text();
        if (!text.starts_with(mark))
            return Container::addChildAt(std::move(child), index);
        const size_t blank = text.find(' ');
        if (blank == text.npos || blank == mark.size()) {
            log(Level::WARNING, "No space separator found in LocLabelImage " + name());
            return Container::addChildAt(std::move(child), index);
        }
        _imageName = text.substr(mark.size(), blank - mark.size());
    } else if (!child || child->name() == _imageName)
        return Container::addChildAt(std::move(child), index);
    child->dispose();
    return nullptr;
}

}

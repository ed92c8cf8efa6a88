#include "desktop/Parts.h"
#include "base/Text.h"
#include "display/Canvas.h"
#include "display/Touch.h"
#include "display/text/TextField.h"

using namespace display;

namespace device::parts {

Ref<TextField> text(const std::string& content, double size, bool bold, Color color)
{
    auto field = make<TextField>();
    field->setFormat({.size = size, .color = color, .bold = bold});
    field->setText(content);
    return field;
}

Ref<Container> face(const std::string& name, double size)
{
    constexpr Color colors[] = {0xC2574B, 0x2F7F86, 0x7A5AA8, 0xB9772B, 0x3E7D4B, 0x4A6FB5};
    auto letterAt = [&](size_t at) {
        size_t end = std::min(at + 1, name.size());
        while (end < name.size() && (uint8_t(name[end]) & 0xC0) == 0x80)
            ++end;
        return name.substr(at, end - at);
    };
    const size_t blank = name.rfind(' ');
    const std::string letters = letterAt(0) + (blank == name.npos ? "" : letterAt(blank + 1));
    auto face = make<Container>();
    auto disc = make<Canvas>();
    disc->beginFill(colors[uint32_t(textHash(name)) % std::size(colors)]);
    disc->circle(size / 2, size / 2, size / 2);
    face->addChild(disc);
    auto initials = text(letters, size * 0.42, true, paper);
    place(*initials, (size - initials->width()) / 2, (size - initials->height()) / 2);
    face->addChild(initials);
    return face;
}

void addRounded(Canvas& canvas, const Rect& box, double radius)
{
    canvas.rectangle({box.x + radius, box.y, box.width - 2 * radius, box.height});
    canvas.rectangle({box.x, box.y + radius, box.width, box.height - 2 * radius});
    for (double x : {box.x + radius, box.right() - radius}) {
        for (double y : {box.y + radius, box.bottom() - radius})
            canvas.circle(x, y, radius);
    }
}

void place(DisplayObject& object, double x, double y)
{
    object.setX(std::round(x));
    object.setY(std::round(y));
}

void onTap(DisplayObject& object, Callback<> tapped)
{
    object.on(EventType::Touch,
        Bound{[&object, tapped](const TouchEvent& event) {
                  const Touch* touch = event.touch(&object, TouchPhase::Ended);
                  if (touch && object.bounds(&object).contains(touch->position(&object)))
                      tapped();
              },
            tapped.era()});
}

Button::Button(const std::string& label, double height, bool isFirst, Callback<> pressed)
{
    auto caption = text(label, height / 2, true, isFirst ? paper : accent);
    double width = caption->width() + height * 0.8;
    auto face = make<Canvas>();
    face->beginFill(isFirst ? accent : shade);
    addRounded(*face, {0, 0, width, height}, height * 0.15);
    addChild(face);
    place(*caption, height * 0.4, (height - caption->height()) / 2);
    addChild(caption);
    setUseHandCursor(true);
    onTap(*this, std::move(pressed));
}

}

#pragma once
#include "display/Container.h"
#include <functional>
#include <string>

namespace display {
class Canvas;
class TextField;
}

// Building blocks of the device's panels. Sizes are in pixels.
namespace device::parts {

inline constexpr Color paper = 0xFAFAFA, ink = 0x202428, accent = 0x1668B8, shade = 0xD8E4F0;

Ref<display::TextField> text(const std::string&, double size, bool bold = false, Color = ink);
Ref<display::Container> face(const std::string& name, double size); // the person's initials on a coloured disc
void addRounded(display::Canvas&, const Rect&, double radius);
void place(display::DisplayObject&, double x, double y); // rounds to whole pixels

class Button : public display::Container {
public:
    Button(const std::string& label, double height, bool isFirst, Callback<> pressed);
};

// Calls back when a finger was put down and lifted on the object.
void onTap(display::DisplayObject&, Callback<> tapped);

}

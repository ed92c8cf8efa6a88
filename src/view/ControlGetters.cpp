#include "view/ControlGetters.h"
#include "kit/Button.h"
#include "kit/Label.h"

namespace view {

void setShown(display::DisplayObject* control, bool isShown)
{
    if (control)
        control->setVisible(isShown);
}

void write(display::DisplayObject* control, std::string_view text)
{
    if (auto* label = dynamic_cast<kit::Label*>(control))
        label->setPlainText(text);
    else if (auto* button = dynamic_cast<kit::Button*>(control))
        button->setPlainText(text);
}

}

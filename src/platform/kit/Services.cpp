#include "kit/Services.h"
#include "Kernel.h"
#include "display/Stage.h"
#include "kit/Button.h"
#include "kit/ButtonGroup.h"
#include "kit/Control.h"
#include "kit/FieldTextEditor.h"
#include "kit/GroupedList.h"
#include "kit/Label.h"
#include "kit/ListSource.h"
#include "kit/PageIndicator.h"
#include "kit/Panels.h"
#include "kit/PickerList.h"
#include "kit/ScrollContainer.h"
#include "kit/ScrollText.h"
#include "kit/SlicedImage.h"
#include "kit/Slider.h"
#include "kit/TextInput.h"
#include "kit/TextRenderer.h"
#include "kit/TiledImage.h"
#include "kit/ToggleSwitch.h"
#include "kit/Validation.h"

namespace kit {

namespace {
Services* present = nullptr;
}

void installKit(Kernel& kernel)
{
    kernel.classes.add<Label, Button, Check, Radio, Slider, ScrollBar, SimpleScrollBar, ProgressBar, TextInput>();
    kernel.classes.add<ScrollContainer, ScrollText, List, ListCollection, DefaultItemRenderer>();
    kernel.classes.add<GroupedList, PickerList, ButtonGroup, PageIndicator, ToggleSwitch, Screen, Header, Callout>();
    kernel.classes.add<HorizontalLayout, VerticalLayout, TiledRowsLayout, TiledColumnsLayout>();
    kernel.classes.add<Scale9Image, Scale3Image, TiledImage>();
}

Services::Services(display::Stage& stage)
    : makeTextRenderer([] { return make<FieldTextRenderer>(); })
    , makeTextEditor([] { return make<FieldTextEditor>(); })
    , _validation(new Validation)
{
    if (present)
        throw std::logic_error("the controls have their services already");
    stage.watch(display::Entry::Control, bind([this](display::DisplayObject& object) {
        if (auto* control = dynamic_cast<Control*>(&object))
            control->enter(_validation);
    }),
        bind([](display::DisplayObject& object) {
            if (auto* control = dynamic_cast<Control*>(&object))
                control->leave();
        }));
    mainLoop().on(MainLoop::Validate, bind(&Services::validateAll));
    present = this;
}

Services::~Services() = default;

Services& Services::current()
{
    if (!present)
        throw std::logic_error("the controls have no services");
    return *present;
}

bool Services::isTyping()
{
    return present && present->_focus.owner();
}

void Services::disposing()
{
    present = nullptr;
    Scoped::disposing();
}

void Services::validateAll()
{
    _validation->run();
}

}

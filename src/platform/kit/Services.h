#pragma once
#include "kit/Focus.h"
#include "kit/Forward.h"
#include "wiring/Scoped.h"
#include <functional>

namespace display {
class DisplayObject;
class Stage;
}

namespace kit {

class Validation;

// Shared by all controls of a stage. It updates invalid controls in the loop's step Validate. There is one at a time.
class Services : public Scoped {
public:
    explicit Services(display::Stage&);
    static Services& current();

    void validateAll(); // without waiting for the next frame

    // The default text renderer and editor of controls. Theme and application can replace them.
    std::function<Ref<TextRenderer>()> makeTextRenderer;
    std::function<Ref<TextEditor>()> makeTextEditor;

    Focus& focus() { return _focus; }
    static bool isTyping(); // a text input has the focus

protected:
    ~Services() override;
    void disposing() override;

private:
    const Shared<Validation> _validation; // controls on the stage hold it too
    Focus _focus;
};

}

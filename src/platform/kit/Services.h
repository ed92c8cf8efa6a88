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

// What the controls of a stage share. They are drawn again in the loop's step Validate. One at a time.
class Services : public Scoped {
public:
    explicit Services(display::Stage&);
    static Services& current();

    void validateAll(); // now

    // For controls that say nothing else. The theme and the application install their own.
    std::function<Ref<TextRenderer>()> makeTextRenderer;
    std::function<Ref<TextEditor>()> makeTextEditor;

    Focus& focus() { return _focus; }

protected:
    ~Services() override;
    void disposing() override;

private:
    const Shared<Validation> _validation; // controls on the stage hold it too
    Focus _focus;
};

}

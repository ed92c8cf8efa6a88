#pragma once
#include "base/Callback.h"
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <optional>

namespace dataModel {

// The game's one dialog for notices, errors and questions. Fill it and send it with DisplayMessagePopupSignal.
struct MessagePopupContent : Record {
    std::string title, message; // shown as they are
    std::optional<std::string> button, cancelButton; // plain or "{UI.ok}"; none hides it
    bool closeButton = false;
    bool bitmapTitleVisible = false;
    bool modal = true;
    bool persist = false; // stays when popups are cleared
    bool useKes = false; // with the mascot

    // Who wants to hear of the buttons listens to these, or sets signals of his own; none is told nothing.
    BaseSignal* buttonSignal = &_pressed;
    BaseSignal* closeSignal = &_closed;
    BaseSignal withdrawn{"withdrawn"}; // for who needs no answer any more: the dialog goes

private:
    BaseSignal _pressed{"buttonSignal"}, _closed{"closeSignal"};
};

}

namespace signals {

// Something to read, with one button.
struct Notice {
    std::string title, message, button = "{UI.generic_ok}"; // none: it just stands there
    bool useKes = false;
    BaseSignal* next = nullptr; // told when the player has read it
    bool persist = false; // stays when popups are cleared
};

// With two answers. Only one of them is told, and only to who is still there.
struct Question {
    std::string title, message;
    std::string yes = "{UI.generic_yes}", no = "{UI.generic_no}";
    Callback<> whenYes, whenNo;
    bool closeButton = false; // another way to say no
};

struct DisplayMessagePopupSignal : Signal<dataModel::MessagePopupContent&> {
    Ref<dataModel::MessagePopupContent> tell(const Notice&); // comes up at once
    Ref<dataModel::MessagePopupContent> ask(const Question&); // so does this
};

}

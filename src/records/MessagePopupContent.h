#pragma once
#include "base/Callback.h"
#include "base/Date.h"
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <optional>

namespace dataModel {

// The game's one dialog for notices, errors and questions. Fill it and send it with DisplayMessagePopupSignal.
struct MessagePopupContent : Record {
    std::string title, message; // plain text
    std::optional<std::string> button, cancelButton; // plain text or a key such as "{UI.ok}"; none: no button
    bool closeButton = false;
    bool bitmapTitleVisible = false;
    bool modal = true;
    bool persist = false; // stays when popups are cleared
    bool useKes = false; // with the mascot; only in popups of DisplayMessagePopupSignal

    // Dispatched when the player has tapped a button. Listen to these, or replace them by signals of your own (may be null).
    BaseSignal* buttonSignal = &_pressed;
    BaseSignal* closeSignal = &_closed;
    BaseSignal withdrawn{"withdrawn"}; // dispatch it to close the dialog without an answer

private:
    BaseSignal _pressed{"buttonSignal"}, _closed{"closeSignal"};
};

// A letter that the server keeps for the player.
struct PlayerMessage : Record {
    std::string id, senderId, senderNetworkId;
    uint32_t specId = 0;
    std::string title, message, signedData;
    Date created, expires;
    int32_t networkId = 0;
    static void describe(Describe<PlayerMessage>&);
};

}

namespace signals {

// A message with one button.
struct Notice {
    std::string title, message, button = "{UI.generic_ok}"; // empty: no button
    bool useKes = false;
    BaseSignal* next = nullptr; // dispatched when the player has closed it
    bool persist = false; // stays when popups are cleared
    bool closeButton = false; // shows a close button, which doesn't lead to `next`
};

// A question with two answers. One of the callbacks is called, unless its scope has ended or all popups are cleared.
struct Question {
    std::string title, message;
    std::string yes = "{UI.generic_yes}", no = "{UI.generic_no}";
    Callback<> whenYes, whenNo;
    bool closeButton = false; // shows a close button, which counts as "no"
};

struct DisplayMessagePopupSignal : Signal<dataModel::MessagePopupContent&> {
    Ref<dataModel::MessagePopupContent> tell(const Notice&); // opens the dialog at once
    Ref<dataModel::MessagePopupContent> ask(const Question&);
};

// The same dialog outside of the popup manager, without darkening the screen: on a layer, for example above all popups, or in a
// view.
struct DisplayMessagePopupOnLayerSignal : Signal<dataModel::MessagePopupContent&, const std::string&> { };
struct DisplayMessagePopupOnParentSignal : Signal<dataModel::MessagePopupContent&, display::Container&> { };

}

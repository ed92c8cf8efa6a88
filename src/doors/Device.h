#pragma once
#include "wiring/Signal.h"
#include <string>

namespace dataModel {

// A message box of the system, with one or two buttons. It works before anything of the game has loaded.
struct NativePopupContent {
    std::string title, message;
    std::string button1Text = "OK";
    Callback<> button1callback = {};
    std::string button2Text = {}; // empty: only one button
    Callback<> button2Callback = {};
};

}

// What a feature may ask of the device without knowing it.
namespace signals {

struct DisplayNativePopupCommandSignal : Signal<const dataModel::NativePopupContent&> { }; // replaces the message that is open
// The server can't be reached: a message with the button "Retry", which calls the function.
struct DisplayNativeNetworkErrorPopupSignal : Signal<const Callback<>&> { };
struct NativeLogSignal : Signal<const std::string&> { };
struct VibrateSignal : Signal<int32_t> { }; // milliseconds

}

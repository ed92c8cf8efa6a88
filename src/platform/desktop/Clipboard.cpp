#include "device/Clipboard.h"
#include "base/Text.h"
#include <SDL.h>

namespace device {

namespace {

constexpr size_t longestText = 1 << 20;

bool hasSystemClipboard()
{
    return SDL_WasInit(SDL_INIT_VIDEO);
}

}

bool Clipboard::set(const std::string& text)
{
    if (text.size() > longestText)
        return false;
    _own = text;
    return !hasSystemClipboard() || SDL_SetClipboardText(text.c_str()) == 0;
}

std::string Clipboard::text() const
{
    if (!hasSystemClipboard())
        return _own;
    std::unique_ptr<char, decltype(&SDL_free)> copied(SDL_GetClipboardText(), SDL_free);
    std::string text = copied ? copied.get() : "";
    return text.size() > longestText ? std::string() : mendUtf8(text);
}

}

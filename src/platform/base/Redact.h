#pragma once
#include <string>
#include <string_view>

// Replaces tokens, passwords, sessions and other players' secrets with "***", in JSON, addresses, forms and headers. All text
// that goes to a log, a report or the clipboard must pass through it.
std::string redact(std::string_view text);

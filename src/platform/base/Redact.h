#pragma once
#include <string>
#include <string_view>

// For every writer of a log, a report or the clipboard: tokens, passwords, sessions and other players' secrets become "***",
// in JSON, addresses, forms and headers. The rest keeps its shape.
std::string redact(std::string_view text);

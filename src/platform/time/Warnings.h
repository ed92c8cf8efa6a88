#pragma once
#include <string>

// Logs a warning about names in animation data. Data are played many times, so each text is logged only once.
void warnOnce(const std::string& text);

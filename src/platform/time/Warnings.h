#pragma once
#include <string>

// Warnings about names in animation data. The same one comes again with every play, so each text is logged once.
void warnOnce(const std::string& text);

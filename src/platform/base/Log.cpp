#include "base/Log.h"

void log(Level, std::string_view) { }

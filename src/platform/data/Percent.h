#pragma once
#include <string>
#include <string_view>

// Decodes percent codes: "%41" becomes "A". Invalid codes stay as they are.
std::string readPercents(std::string_view);
std::string readFormText(std::string_view); // also turns "+" into a blank
std::string writePercents(std::string_view); // encodes everything but letters, digits and - _ . ! ~ * ' ( )
void appendPercent(std::string& out, char byte); // "%41"

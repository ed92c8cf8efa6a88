#pragma once
#include <string>
#include <string_view>

// The bytes of an address or a form: "%41" is "A". What is no such code stays as it is.
std::string readPercents(std::string_view);
std::string readFormText(std::string_view); // the same, and "+" is a blank
std::string writePercents(std::string_view); // everything but letters, digits and - _ . ! ~ * ' ( )

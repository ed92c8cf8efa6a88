#pragma once
#include <string>
#include <typeinfo>

// "signals::command::BetCommandSignal"
std::string typeName(const std::type_info&);

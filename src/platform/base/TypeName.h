#pragma once
#include <string>
#include <typeinfo>

std::string typeName(const std::type_info&); // "ui::controls::ZAZButton"
std::string dataName(const std::type_info&); // "ui.controls.ZAZButton", as data name it
std::string printedName(std::string dataName); // "ui.controls::ZAZButton", as logs and resource ids name it

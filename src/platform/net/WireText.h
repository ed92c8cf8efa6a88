#pragma once
#include "net/Http.h"

// The text form of requests and answers.
namespace net {

std::string formText(const Form&); // name=value&name=value; blanks are "+"
Form readForm(std::string_view); // the reverse; invalid "%" codes stay as they are
bool isSendable(const Header&); // false for names with special characters and values with line breaks
std::vector<Header> readHeaders(std::string_view head); // without its first line
std::string headerName(std::string_view); // "content-type" and "CONTENT-TYPE" become "Content-Type"

}

#pragma once
#include "net/Http.h"

// How requests and answers are written on the wire.
namespace net {

std::string formText(const Form&); // name=value&name=value; blanks are "+"
Form readForm(std::string_view); // the same way back; what is no "%" code stays as it is
bool isSendable(const Header&); // a plain name, and nothing that would begin another header
std::vector<Header> readHeaders(std::string_view head); // without its first line
std::string headerName(std::string_view); // "content-type" and "CONTENT-TYPE" become "Content-Type"

}

#pragma once
#include <string>
#include <string_view>

namespace util::CardUtil {

// "Ks" becomes "K♠" with its suit in a font tag, in a colour for bright buttons. Anything else stays as it is.
std::string coolButtonCard(std::string_view code);

}

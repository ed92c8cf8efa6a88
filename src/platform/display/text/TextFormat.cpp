#include "display/text/TextFormat.h"
#include "reflect/Describe.h"

namespace display {

void TextFormat::describe(Describe<TextFormat>& c)
{
    using T = TextFormat;
    c.fields<&T::font, &T::size, &T::color, &T::bold, &T::italic, &T::underline, &T::align, &T::letterSpacing, &T::leading,
        &T::indent, &T::leftMargin, &T::rightMargin, &T::kerning, &T::embedded>();
}

}

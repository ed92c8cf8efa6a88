#include "Drawing.h"
#include "display/ImageFiles.h"

namespace pack {

namespace {

bool isShared(std::string_view path)
{
    return path == "art/palette.svg" || path.starts_with("art/parts/");
}

// The content of the root element.
std::string_view inside(std::string_view svg)
{
    const size_t start = svg.find('>', svg.find("<svg")), end = svg.rfind("</svg>");
    return start == svg.npos || end == svg.npos || end <= start ? std::string_view() : svg.substr(start + 1, end - start - 1);
}

}

std::vector<std::string> sharedArt(const Files& files)
{
    std::vector<std::string> shared = files.list("art/parts", ".svg");
    shared.insert(shared.begin(), "art/palette.svg");
    return shared;
}

std::string withSharedArt(Bench& bench, const std::string& svg)
{
    const size_t root = svg.find("<svg"), start = root == svg.npos ? root : svg.find('>', root);
    if (start == svg.npos)
        throw Error("this is no drawing");
    std::string whole = svg.substr(0, start);
    if (whole.find("xmlns:xlink", root) == whole.npos) // the shared art needs it, even if the drawing doesn't
        whole += " xmlns:xlink=\"http://www.w3.org/1999/xlink\"";
    whole += '>';
    for (const std::string& source : bench.sources()) {
        if (isShared(source))
            whole += inside(bench.read(source).text());
    }
    return whole + svg.substr(start + 1);
}

display::Bitmap drawText(Bench& bench, const std::string& svg, double zoom)
{
    const std::string place = bench.scratch("drawing.svg");
    writeFile(place, withSharedArt(bench, svg));
    return display::readImage(run({"rsvg-convert", "--zoom", std::to_string(zoom), "--unlimited", place}));
}

display::Bitmap draw(Bench& bench, const std::string& drawing, double zoom)
{
    return drawText(bench, std::string(bench.read(drawing).text()), zoom);
}

}

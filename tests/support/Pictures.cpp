#include "support/Pictures.h"
#include "display/ImageFiles.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {

constexpr int forgivenDifference = 6; // of 255, for each channel
constexpr double forgivenPixels = 0.0005; // the share of pixels that may differ more, mostly at edges

void write(const display::Bitmap& bitmap, const std::string& path)
{
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    Bytes file = display::writePng(bitmap);
    std::ofstream(path, std::ios::binary).write(file.text().data(), std::streamsize(file.size()));
}

std::string readFile(const std::string& path)
{
    std::ifstream stream(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// Counts the pixels that differ, and shows where. In a picture of another size all do.
int compare(const display::Bitmap& picture, const display::Bitmap& wanted, display::Bitmap& difference)
{
    if (picture.width() != wanted.width() || picture.height() != wanted.height())
        return picture.width() * picture.height();
    int differing = 0;
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x) {
            display::Pixel a = picture.row(y)[x], b = wanted.row(y)[x];
            int most = std::max(
                {std::abs(a.red - b.red), std::abs(a.green - b.green), std::abs(a.blue - b.blue), std::abs(a.alpha - b.alpha)});
            differing += most > forgivenDifference;
            difference.row(y)[x] = {uint8_t(std::min(255, most * 8)), 0, 0, 255};
        }
    return differing;
}

}

void expectPicture(const display::Bitmap& picture, const std::string& name)
{
    std::string room = name.substr(0, name.find('/')), file = name.substr(name.find('/') + 1);
    std::string stored = "tests/" + room + "/pictures/" + file + ".png", seen = "build/pictures/" + room + "/" + file;
    std::string content = readFile(stored);
    if (content.empty()) {
        write(picture, seen + ".png");
        ADD_FAILURE() << "There is no " << stored << ". Look at " << seen << ".png and keep it if it is right.";
        return;
    }
    display::Bitmap wanted = display::readImage(Bytes(std::move(content)));
    ASSERT_EQ(std::pair(picture.width(), picture.height()), std::pair(wanted.width(), wanted.height())) << name;
    display::Bitmap difference(picture.width(), picture.height());
    const int differing = compare(picture, wanted, difference);
    const int forgiven = int(picture.width() * picture.height() * forgivenPixels);
    if (differing <= forgiven)
        return;
    std::string newer = readFile("tests/" + room + "/pictures/" + file + ".newer-fonts.png");
    display::Bitmap ignored(picture.width(), picture.height());
    if (!newer.empty() && compare(picture, display::readImage(Bytes(std::move(newer))), ignored) <= forgiven)
        return;
    write(picture, seen + ".png");
    write(difference, seen + ".difference.png");
    ADD_FAILURE() << differing << " pixels differ from " << stored << "; look at " << seen << ".png and its difference.";
}

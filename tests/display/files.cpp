#include "base/Error.h"
#include "display/ImageFiles.h"
#include "display/Transform.h"
#include <fstream>
#include <gtest/gtest.h>
#include <random>

using namespace display;

namespace {

Bitmap sample(bool isOpaque)
{
    Bitmap bitmap(40, 24);
    for (int y = 0; y < 24; ++y)
        for (int x = 0; x < 40; ++x)
            bitmap.row(y)[x] = Pixel::of(Color::of(x * 6, y * 10, 90), isOpaque ? 1 : x / 39.);
    return bitmap;
}

int difference(const Bitmap& a, const Bitmap& b)
{
    if (a.width() != b.width() || a.height() != b.height())
        return 255;
    int most = 0;
    for (int y = 0; y < a.height(); ++y)
        for (int x = 0; x < a.width(); ++x) {
            Pixel p = a.row(y)[x], q = b.row(y)[x];
            most = std::max({most, std::abs(p.red - q.red), std::abs(p.green - q.green), std::abs(p.blue - q.blue),
                std::abs(p.alpha - q.alpha)});
        }
    return most;
}

Bytes changed(const Bytes& file, size_t at, std::string_view with)
{
    std::string text(file.text());
    text.replace(at, with.size(), with);
    return Bytes(std::move(text));
}

Bytes picture(std::string_view text)
{
    return Bytes(std::string(text));
}

// A texture of 4 x 4 pixels that mixes red and blue.
Bytes texture(bool hasAlpha)
{
    const std::string colors("\x00\xF8\x1F\x00\xE4\x00\x00\x00", 8), alphas("\xFF\x00\x88\x00\x00\x00\x00\x00", 8);
    return picture(std::string("ATF\0\0\0", 6) + (hasAlpha ? "\x05" : "\x03") + std::string("\x02\x02\x01\0\0", 5)
        + (hasAlpha ? '\x10' + alphas : std::string("\x08")) + colors);
}

}

TEST(ImageFiles, WhatIsWrittenReadsBackMultipliedByItsAlpha)
{
    struct {
        Bytes file;
        ImageKind kind;
        bool isOpaque;
        int allowed;
    } cases[]{
        {writePng(sample(false)), ImageKind::Png, false, 1},
        {writeWebp(sample(false), 100), ImageKind::Webp, false, 1},
        {writeWebp(sample(false), 90), ImageKind::Webp, false, 24},
        {writeJpeg(sample(true), 95), ImageKind::Jpeg, true, 24},
    };
    for (const auto& [file, kind, isOpaque, allowed] : cases) {
        SCOPED_TRACE(int(kind));
        EXPECT_EQ(imageKind(file), kind);
        EXPECT_EQ(imageSize(file), (PixelSize{40, 24}));
        Bitmap read = readImage(file);
        EXPECT_LE(difference(read, sample(isOpaque)), allowed);
        EXPECT_EQ(read.isOpaque(), isOpaque);
        for (int x = 0; x < 40; ++x)
            EXPECT_LE(read.pixel(x, 5).red, read.pixel(x, 5).alpha) << "no colour is brighter than its alpha";
    }
}

TEST(ImageFiles, TexturesForGpusAreUnpacked)
{
    const Bitmap plain = readImage(texture(false)), clear = readImage(texture(true));
    const Pixel row[] = {{255, 0, 0, 255}, {0, 0, 255, 255}, {170, 0, 85, 255}, {85, 0, 170, 255}};
    for (int x = 0; x < 4; ++x)
        EXPECT_EQ(plain.pixel(x, 0), row[x]) << x;
    EXPECT_EQ(plain.pixel(3, 3), row[0]);
    EXPECT_EQ(clear.pixel(0, 0), row[0]);
    EXPECT_EQ(clear.pixel(1, 0), Pixel());
    EXPECT_EQ(clear.pixel(2, 0).alpha, 218);
}

TEST(ImageFiles, WhatCannotBeShownIsRefused)
{
    Bytes png = writePng(sample(false)), jpeg = writeJpeg(sample(true)), webp = writeWebp(sample(false));
    size_t frame = jpeg.text().find("\xFF\xC0");
    ASSERT_NE(frame, std::string_view::npos);
    struct {
        const char* name;
        Bytes file;
    } cases[]{
        {"empty", {}},
        {"text", picture("<html>404</html>")},
        {"12 bytes of WebP", picture("RIFF....WEBP")},
        {"13 bytes of WebP", picture("RIFF....WEBP.")},
        {"sound", picture("RIFF....WAVEfmt ")},
        {"ATF", picture("ATF\x01\x02\x03\x04")},
        {"JPEG XR", picture("II\xBC\x01 and more")},
        {"signature alone", png.slice(0, 8)},
        {"half a PNG", png.slice(0, png.size() / 2)},
        {"half a JPEG", jpeg.slice(0, jpeg.size() / 2)},
        {"half a WebP", webp.slice(0, webp.size() / 2)},
        {"half an ATF", texture(true).slice(0, 20)},
        {"PNG 16 million wide", changed(png, 17, "\xFF")},
        {"PNG too wide", changed(png, 18, "\x7F")},
        {"JPEG 65535 x 65535", changed(jpeg, frame + 5, "\xFF\xFF\xFF\xFF")},
    };
    for (const auto& [name, file] : cases)
        EXPECT_THROW(readImage(file), DataError) << name;
    EXPECT_THROW(imageSize(changed(jpeg, frame + 5, "\xFF\xFF\xFF\xFF")), DataError);
    EXPECT_THROW(Bitmap(8193, 1), std::length_error);
    EXPECT_THROW(Bitmap(8000, 8000), std::length_error);
}

TEST(ImageFiles, PhotosAreUprightHoweverTheCameraWasHeld)
{
    const Bytes file = writeJpeg(sample(true), 95);
    // What two kinds of phones write before the number that says how they were held.
    const std::string little("II*\0\x8\0\0\0\x1\0\x12\x1\x3\0\x1\0\0\0", 18),
        big("MM\0*\0\0\0\x8\0\x1\x1\x12\0\x3\0\0\0\x1\0", 19);
    struct {
        std::string before;
        char held;
        int width, x, y; // x, y: what the upper left corner shows
    } cases[]{{little, 1, 40, 0, 0}, {little, 3, 40, 39, 23}, {little, 6, 24, 0, 23}, {big, 6, 24, 0, 23}, {big, 8, 24, 39, 0}};
    for (const auto& [before, held, width, x, y] : cases) {
        SCOPED_TRACE(int(held));
        const std::string data = std::string("Exif\0\0", 6) + before + held + std::string(7, '\0');
        const std::string part = "\xFF\xE1" + std::string{'\0', char(data.size() + 2)} + data;
        const Bytes photo = picture(std::string(file.text()).insert(2, part));
        EXPECT_EQ(imageSize(photo).width, width);
        EXPECT_EQ(readImage(photo).width(), width);
        EXPECT_EQ(readImage(photo).pixel(0, 0), readImage(file).pixel(x, y));
    }
}

// The sample is from a content host. The decoder library crashes on some damaged files, which must not harm the game.
TEST(ImageFiles, JpegXrIsReadWhereItHarmsNobody)
{
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "the sanitizer asks the system for more than this reader may";
#endif
    std::ifstream stream("tests/display/sample.jxr", std::ios::binary);
    const std::string file{std::istreambuf_iterator<char>(stream), {}};
    EXPECT_EQ(imageSize(Bytes(file)), (PixelSize{40, 24}));
    EXPECT_LE(difference(readImage(Bytes(file)), sample(false)), 3);
    std::mt19937 random(1);
    for (int i = 0; i < 300; ++i) {
        std::string damaged = file;
        for (int flips = 1 + i % 4; flips > 0; --flips)
            damaged[8 + random() % (damaged.size() - 8)] = char(random());
        try {
            readImage(Bytes(std::move(damaged)));
        } catch (const DataError&) {
        }
    }
}

TEST(ImageFiles, DamagedBytesNeverHarm)
{
    std::mt19937 random(1);
    for (const Bytes& file : {writePng(sample(false)), writeJpeg(sample(true)), writeWebp(sample(false)),
             writeWebp(sample(false), 100), texture(true)})
        for (int i = 0; i < 400; ++i) {
            std::string text(file.text());
            for (int flips = 1 + i % 4; flips > 0; --flips)
                text[8 + random() % (text.size() - 8)] = char(random());
            try {
                Bitmap read = readImage(Bytes(std::move(text)));
                EXPECT_FALSE(read.isEmpty());
            } catch (const DataError&) {
            }
        }
}

TEST(Bitmaps, KeepColoursWithTheirAlpha)
{
    EXPECT_EQ(Pixel::of(0xFF8000, 0.5), (Pixel{128, 64, 0, 128}));
    EXPECT_EQ((Pixel{128, 64, 0, 128}.color()), Color(0xFF8000));
    EXPECT_EQ((Pixel{0, 0, 0, 0}.color()), Color(0));

    Bitmap below(4, 4), above(2, 2);
    below.fill(0x0000FF);
    above.fill(0xFF0000, 0.5);
    below.draw(above, Transform::moved(1, 1));
    EXPECT_EQ(below.pixel(0, 0), (Pixel{0, 0, 255, 255}));
    EXPECT_EQ(below.pixel(1, 1), (Pixel{128, 0, 127, 255}));
    EXPECT_EQ(below.pixel(3, 3), (Pixel{0, 0, 255, 255}));
    below.fill(Rect{-5, 2, 7, 50}, 0x00FF00, 0);
    EXPECT_EQ(below.pixel(1, 2), Pixel());
    EXPECT_EQ(below.pixel(2, 2), (Pixel{128, 0, 127, 255}));
    EXPECT_EQ(below.pixel(9, 9), Pixel());

    EXPECT_EQ(Bitmap(100, 50).scaled(0.65).width(), 65);
    EXPECT_EQ(Bitmap(100, 50).scaled(0.65).height(), 32);
    Bitmap stripes(100, 10);
    for (int x = 0; x < 100; x += 2)
        stripes.fill(Rect{double(x), 0, 1, 10}, 0xFFFFFF);
    Bitmap small = stripes.scaled(0.1);
    EXPECT_NEAR(small.pixel(5, 0).alpha, 128, 2) << "a smaller copy is the mean, not a choice of pixels";
}

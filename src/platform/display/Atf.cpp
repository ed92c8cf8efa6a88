#include "display/Atf.h"
#include "base/Error.h"
#include "display/JpegXr.h"
#include <array>

namespace display {

namespace {

enum Format : uint8_t { Rgb, Rgba, Packed, Blocks, PackedWithAlpha, BlocksWithAlpha };

struct Header {
    bool isLater; // later versions have longer fields
    uint8_t format;
    PixelSize size;
    size_t end;
};

Header headerOf(const Bytes& bytes)
{
    constexpr size_t format = 6, laterFormat = 12;
    const bool isLater = bytes.size() > format && bytes[format] == 0xFF;
    const size_t at = isLater ? laterFormat : format;
    if (bytes.size() < at + 4 || bytes[at + 1] > 13 || bytes[at + 2] > 13)
        throw DataError("Broken ATF picture: unreadable header");
    return {isLater, uint8_t(bytes[at] & 0x7F), shownSize(1 << bytes[at + 1], 1 << bytes[at + 2]), at + 4};
}

// The first block of data: the largest level of the texture, in the first compression.
Bytes firstData(const Bytes& bytes, const Header& header)
{
    ByteReader reader(bytes, header.end);
    const size_t high = header.isLater ? reader.u16() : reader.u8();
    const size_t length = high << 16 | reader.u16();
    return reader.bytes(length);
}

uint16_t littleEndian(const uint8_t* at)
{
    return uint16_t(at[0] | at[1] << 8);
}

// Squares of 4 x 4 pixels. Each has two colours, and a number for each pixel that mixes them; with alpha, the same before that.
using Square = std::array<Pixel, 16>;

void readColors(const uint8_t* at, bool hasThirds, Square& square)
{
    const uint16_t first = littleEndian(at), second = littleEndian(at + 2);
    auto channel = [&](int shift, int most, int i) {
        const int a = first >> shift & most, b = second >> shift & most;
        const int sum = i == 0 ? 6 * a : i == 1 ? 6 * b : !hasThirds ? 3 * (a + b) : i == 2 ? 4 * a + 2 * b : 2 * a + 4 * b;
        return uint8_t((sum * 255 + 3 * most) / (6 * most));
    };
    std::array<Pixel, 4> colors;
    for (int i = 0; i < 4; ++i)
        colors[size_t(i)] = {channel(11, 31, i), channel(5, 63, i), channel(0, 31, i), 255};
    if (!hasThirds)
        colors[3] = {};
    for (size_t i = 0; i < 16; ++i)
        square[i] = colors[at[4 + i / 4] >> i % 4 * 2 & 3];
}

void readAlphas(const uint8_t* at, Square& square)
{
    const int first = at[0], second = at[1], steps = first > second ? 7 : 5;
    uint64_t places = 0;
    for (int i = 7; i >= 2; --i)
        places = places << 8 | at[i];
    for (Pixel& pixel : square) {
        const int place = places & 7;
        places >>= 3;
        const int alpha = place == 0 ? first
            : place == 1             ? second
            : place <= steps         ? (first * (steps + 1 - place) + second * (place - 1)) / steps
                                     : (place == 7) * 255;
        pixel = Pixel::of(Color::of(pixel.red, pixel.green, pixel.blue), alpha / 255.);
    }
}

Bitmap readSquares(const Bytes& data, PixelSize size, bool hasAlpha)
{
    const int across = (size.width + 3) / 4, down = (size.height + 3) / 4;
    const size_t length = hasAlpha ? 16 : 8;
    if (data.size() < size_t(across) * size_t(down) * length)
        throw DataError("Broken ATF picture: it ends too early");
    Bitmap bitmap(size.width, size.height);
    const uint8_t* at = data.data();
    for (int top = 0; top < down * 4; top += 4) {
        for (int left = 0; left < across * 4; left += 4, at += length) {
            Square square;
            const uint8_t* colors = at + length - 8;
            readColors(colors, hasAlpha || littleEndian(colors) > littleEndian(colors + 2), square);
            if (hasAlpha)
                readAlphas(at, square);
            for (int i = 0; i < 16; ++i) {
                if (top + i / 4 < size.height && left + i % 4 < size.width)
                    bitmap.row(top + i / 4)[size_t(left + i % 4)] = square[size_t(i)];
            }
        }
    }
    return bitmap;
}

}

PixelSize atfSize(const Bytes& bytes)
{
    return headerOf(bytes).size;
}

bool isPackedAtf(const Bytes& bytes)
{
    const uint8_t format = headerOf(bytes).format;
    return format == Packed || format == PackedWithAlpha || format > BlocksWithAlpha;
}

Bitmap readAtf(const Bytes& bytes)
{
    const Header header = headerOf(bytes);
    if (isPackedAtf(bytes))
        throw DataError("ATF textures with this packing cannot be shown.");
    const Bytes data = firstData(bytes, header);
    if (header.format <= Rgba)
        return readJpegXr(data);
    return readSquares(data, header.size, header.format == BlocksWithAlpha);
}

}

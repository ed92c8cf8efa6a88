#include "display/ImageFiles.h"
#include "base/Error.h"
#include "display/Atf.h"
#include "display/JpegXr.h"
#include "display/Transform.h"
#include <png.h>
#include <turbojpeg.h>
#include <webp/decode.h>
#include <webp/encode.h>

namespace display {

namespace {

[[noreturn]] void refuse(std::string_view kind, std::string_view reason)
{
    throw DataError("Broken " + std::string(kind) + " picture: " + std::string(reason));
}

void multiplyByAlpha(Bitmap& bitmap)
{
    for (int y = 0; y < bitmap.height(); ++y)
        for (Pixel& pixel : bitmap.row(y))
            if (pixel.alpha < 255)
                pixel = Pixel::of(Color::of(pixel.red, pixel.green, pixel.blue), pixel.alpha / 255.);
}

Bitmap dividedByAlpha(const Bitmap& bitmap)
{
    Bitmap result = bitmap.clone();
    for (int y = 0; y < result.height(); ++y)
        for (Pixel& pixel : result.row(y))
            if (pixel.alpha < 255) {
                Color color = pixel.color();
                pixel = {color.red(), color.green(), color.blue(), pixel.alpha};
            }
    return result;
}

// PNG

struct PngImage : png_image {
    PngImage()
        : png_image{.version = PNG_IMAGE_VERSION}
    {
    }
    ~PngImage() { png_image_free(this); }
    PngImage(const PngImage&) = delete;
};

void openPng(PngImage& image, const Bytes& bytes)
{
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()))
        refuse("PNG", image.message);
}

Bitmap readPng(const Bytes& bytes)
{
    PngImage image;
    openPng(image, bytes);
    PixelSize size = shownSize(image.width, image.height);
    image.format = PNG_FORMAT_RGBA;
    Bitmap bitmap(size.width, size.height);
    if (!png_image_finish_read(&image, nullptr, bitmap.row(0).data(), 0, nullptr))
        refuse("PNG", image.message);
    multiplyByAlpha(bitmap);
    return bitmap;
}

// JPEG

struct JpegTool {
    explicit JpegTool(tjhandle handle)
        : handle(handle)
    {
        if (!handle)
            throw std::bad_alloc();
    }
    ~JpegTool() { tjDestroy(handle); }
    JpegTool(const JpegTool&) = delete;
    const tjhandle handle;
};

// Phones store photos as the camera lay, and its position with them. This is how many quarter turns to the right put a photo
// upright.
int quarterTurns(const Bytes& jpeg)
{
    constexpr std::string_view header("Exif\0\0", 6);
    constexpr uint32_t orientation = 0x112, entrySize = 12;
    const size_t start = jpeg.text().substr(0, 64).find(header);
    if (start == std::string_view::npos)
        return 0;
    const std::string_view data = jpeg.text().substr(start + header.size());
    auto number = [data, isBigEndian = data.starts_with("MM")](size_t at, size_t size) { // 0 beyond the end
        uint32_t result = 0;
        for (size_t i = 0; i < size && at + i < data.size(); ++i)
            result |= uint32_t(uint8_t(data[at + i])) << 8 * (isBigEndian ? size - 1 - i : i);
        return result;
    };
    const size_t entries = number(4, 4) + size_t(2), end = entries + number(entries - 2, 2) * entrySize;
    for (size_t at = entries; at < end; at += entrySize) {
        if (number(at, 2) != orientation)
            continue;
        const uint32_t held = number(at + 8, 2);
        return held == 6 ? 1 : held == 3 ? 2 : held == 8 ? 3 : 0;
    }
    return 0;
}

Bitmap turned(const Bitmap& picture, int quarters)
{
    const int width = picture.width(), height = picture.height();
    Bitmap result(quarters % 2 ? height : width, quarters % 2 ? width : height);
    const Transform turns[]
        = {{}, {0, 1, -1, 0, double(height), 0}, {-1, 0, 0, -1, double(width), double(height)}, {0, -1, 1, 0, 0, double(width)}};
    result.draw(picture, turns[quarters], false);
    return result;
}

PixelSize openJpeg(const JpegTool& tool, const Bytes& bytes, int& colors)
{
    int width = 0, height = 0, sampling = 0;
    if (tjDecompressHeader3(tool.handle, bytes.data(), bytes.size(), &width, &height, &sampling, &colors))
        refuse("JPEG", tjGetErrorStr2(tool.handle));
    return shownSize(width, height);
}

Bitmap readJpeg(const Bytes& bytes)
{
    JpegTool tool(tjInitDecompress());
    int colors = 0;
    PixelSize size = openJpeg(tool, bytes, colors);
    Bitmap bitmap(size.width, size.height);
    bool isPrint = colors == TJCS_CMYK || colors == TJCS_YCCK;
    int failed = tjDecompress2(tool.handle, bytes.data(), bytes.size(), reinterpret_cast<uint8_t*>(bitmap.row(0).data()),
        size.width, 0, size.height, isPrint ? TJPF_CMYK : TJPF_RGBA, TJFLAG_ACCURATEDCT);
    // Some phones write files with harmless faults, which are accepted. Files that were cut short aren't.
    if (failed && (tjGetErrorCode(tool.handle) != TJERR_WARNING || strstr(tjGetErrorStr2(tool.handle), "Premature end")))
        refuse("JPEG", tjGetErrorStr2(tool.handle));
    if (isPrint) // CMYK is stored inverted, so multiplying the colours with black gives RGB
        for (int y = 0; y < size.height; ++y)
            for (Pixel& pixel : bitmap.row(y))
                pixel = Pixel::of(Color::of(pixel.red, pixel.green, pixel.blue), pixel.alpha / 255.), pixel.alpha = 255;
    if (const int quarters = quarterTurns(bytes))
        return turned(bitmap, quarters);
    return bitmap;
}

// WebP

PixelSize openWebp(const Bytes& bytes)
{
    WebPBitstreamFeatures features;
    if (WebPGetFeatures(bytes.data(), bytes.size(), &features) != VP8_STATUS_OK)
        refuse("WebP", "unreadable header");
    if (features.has_animation)
        refuse("WebP", "it moves");
    return shownSize(features.width, features.height);
}

Bitmap readWebp(const Bytes& bytes)
{
    PixelSize size = openWebp(bytes);
    Bitmap bitmap(size.width, size.height);
    WebPDecoderConfig config;
    if (!WebPInitDecoderConfig(&config))
        refuse("WebP", "another version of the library");
    config.output.colorspace = MODE_rgbA; // premultiplied by alpha
    config.output.is_external_memory = 1;
    config.output.u.RGBA
        = {reinterpret_cast<uint8_t*>(bitmap.row(0).data()), size.width * 4, size_t(size.width) * size.height * 4};
    if (int status = WebPDecode(bytes.data(), bytes.size(), &config); status != VP8_STATUS_OK)
        refuse("WebP", "status " + std::to_string(status));
    return bitmap;
}

}

PixelSize shownSize(int64_t width, int64_t height)
{
    if (width <= 0 || height <= 0 || width > longestSide || height > longestSide || width * height > mostPixels)
        throw DataError("A picture of " + std::to_string(width) + " x " + std::to_string(height) + " cannot be shown.");
    return {int(width), int(height)};
}

ImageKind imageKind(const Bytes& bytes)
{
    std::string_view text = bytes.text();
    if (text.size() > 12 && text.starts_with("RIFF") && text.substr(8, 4) == "WEBP")
        return ImageKind::Webp;
    if (text.starts_with("\x89PNG\r\n\x1A\n"))
        return ImageKind::Png;
    if (text.starts_with("\xFF\xD8\xFF"))
        return ImageKind::Jpeg;
    if (text.starts_with("ATF"))
        return ImageKind::Atf;
    if (text.starts_with("II\xBC"))
        return ImageKind::JpegXr;
    return ImageKind::Unknown;
}

PixelSize imageSize(const Bytes& bytes)
{
    switch (imageKind(bytes)) {
    case ImageKind::Webp:
        return openWebp(bytes);
    case ImageKind::Png: {
        PngImage image;
        openPng(image, bytes);
        return shownSize(image.width, image.height);
    }
    case ImageKind::Jpeg: {
        int colors = 0;
        const PixelSize stored = openJpeg(JpegTool(tjInitDecompress()), bytes, colors);
        return quarterTurns(bytes) % 2 ? PixelSize{stored.height, stored.width} : stored;
    }
    case ImageKind::Atf:
        return atfSize(bytes);
    case ImageKind::JpegXr:
        return jpegXrSize(bytes);
    case ImageKind::Unknown:
        break;
    }
    throw DataError("No picture: its first bytes belong to no known kind.");
}

Bitmap readImage(const Bytes& bytes)
{
    switch (imageKind(bytes)) {
    case ImageKind::Webp:
        return readWebp(bytes);
    case ImageKind::JpegXr:
        return readJpegXr(bytes);
    case ImageKind::Png:
        return readPng(bytes);
    case ImageKind::Jpeg:
        return readJpeg(bytes);
    case ImageKind::Atf:
        return readAtf(bytes);
    default:
        imageSize(bytes); // throws with the reason
        return {};
    }
}

Bytes writePng(const Bitmap& bitmap)
{
    Bitmap straight = dividedByAlpha(bitmap);
    PngImage image;
    image.width = bitmap.width();
    image.height = bitmap.height();
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<uint8_t> file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, straight.bytes(), 0, nullptr))
        throw Error("Cannot write a PNG picture: " + std::string(image.message));
    file.resize(size);
    return Bytes(std::move(file));
}

Bytes writeJpeg(const Bitmap& bitmap, int quality)
{
    JpegTool tool(tjInitCompress());
    std::vector<uint8_t> file(tjBufSize(bitmap.width(), bitmap.height(), TJSAMP_420));
    uint8_t* start = file.data();
    unsigned long size = file.size();
    if (tjCompress2(tool.handle, bitmap.bytes(), bitmap.width(), 0, bitmap.height(), TJPF_RGBX, &start, &size, TJSAMP_420,
            std::clamp(quality, 1, 100), TJFLAG_NOREALLOC))
        throw Error("Cannot write a JPEG picture: " + std::string(tjGetErrorStr2(tool.handle)));
    file.resize(size);
    return Bytes(std::move(file));
}

Bytes writeWebp(const Bitmap& bitmap, int quality)
{
    Bitmap straight = dividedByAlpha(bitmap);
    uint8_t* file = nullptr;
    size_t size = quality >= 100
        ? WebPEncodeLosslessRGBA(straight.bytes(), bitmap.width(), bitmap.height(), bitmap.width() * 4, &file)
        : WebPEncodeRGBA(straight.bytes(), bitmap.width(), bitmap.height(), bitmap.width() * 4, float(quality), &file);
    std::shared_ptr<void> owner(file, WebPFree);
    if (!size)
        throw Error("Cannot write a WebP picture.");
    return Bytes(owner, {file, size});
}

}

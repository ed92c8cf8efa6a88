#include "data/Hash.h"
#include "base/Error.h"
#include "base/Text.h"
#include "data/Limits.h"
#include <algorithm>
#include <openssl/evp.h>
#include <stdexcept>
#include <zlib.h>

std::string hash::md5(std::string_view text)
{
    std::vector<uint8_t> digest(EVP_MAX_MD_SIZE);
    unsigned size = 0;
    if (!EVP_Digest(text.data(), text.size(), digest.data(), &size, EVP_md5(), nullptr))
        throw std::runtime_error("this system has no MD5");
    digest.resize(size);
    return hexadecimal(Bytes(std::move(digest)));
}

uint32_t hash::crc32(std::string_view text, uint32_t start)
{
    return uint32_t(crc32_z(start, reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

uint32_t hash::checkSum(std::string_view text, size_t count, uint32_t start)
{
    const std::u16string units = utf16(text).substr(0, count ? count : text.size());
    return crc32(std::string(units.begin(), units.end()), start); // each cut to its low byte
}

std::string hash::hexadecimal(const Bytes& bytes)
{
    std::string digits;
    for (uint8_t byte : bytes)
        digits += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return digits;
}

std::string hash::base64(const Bytes& bytes)
{
    if (bytes.size() > largestContent)
        throw std::length_error("these are too many bytes for a text");
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // the library ends it with a null character
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), int(bytes.size()))));
    return text;
}

Bytes hash::unbase64(std::string_view text)
{
    const size_t padding = text.size() - std::min(text.find('='), text.size());
    std::vector<uint8_t> bytes(text.size() / 4 * 3);
    if (text.size() > largestContent || text.size() % 4 != 0 || padding > 2 || (padding == 2 && text.back() != '='))
        throw DataError("a text is no base64");
    int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()), int(text.size()));
    if (size < int(padding))
        throw DataError("a text is no base64");
    bytes.resize(size_t(size) - padding);
    return Bytes(std::move(bytes));
}

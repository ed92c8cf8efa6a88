#pragma once
#include "base/Bytes.h"

namespace hash {

std::string md5(std::string_view); // 32 lower-case digits
// To continue a sum, pass its result as `start`.
uint32_t crc32(std::string_view, uint32_t start = 0);
// The CRC of the low bytes of a text's first `count` UTF-16 units; of all units if count is 0.
uint32_t checkSum(std::string_view text, size_t count = 0, uint32_t start = 0);

inline std::string md5(const Bytes& bytes)
{
    return md5(bytes.text());
}
inline uint32_t crc32(const Bytes& bytes, uint32_t start = 0)
{
    return crc32(bytes.text(), start);
}

std::string hexadecimal(const Bytes&); // two lower-case digits for each byte
std::string base64(const Bytes&);
Bytes unbase64(std::string_view); // DataError for invalid base64

}

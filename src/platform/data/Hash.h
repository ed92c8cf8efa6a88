#pragma once
#include "base/Bytes.h"

namespace hash {

std::string md5(std::string_view); // 32 lower-case digits
// The sum of zlib; another one is continued by handing in its result as start.
uint32_t crc32(std::string_view, uint32_t start = 0);
// The same over the low byte of each 16-bit unit of a text; over all of them when the count is 0.
uint32_t checkSum(std::string_view text, size_t count = 0, uint32_t start = 0);

inline std::string md5(const Bytes& bytes)
{
    return md5(bytes.text());
}
inline uint32_t crc32(const Bytes& bytes, uint32_t start = 0)
{
    return crc32(bytes.text(), start);
}

std::string base64(const Bytes&);
Bytes unbase64(std::string_view); // DataError for what is none

}

#pragma once
#include "base/Bytes.h"
#include "data/Limits.h"

// Streams of zlib's own form (RFC 1950).
namespace zip {

// DataError for what is no such stream, ends too early, or holds more than the limit.
Bytes inflate(const Bytes&, size_t limit = largestContent);
Bytes deflate(const Bytes&);

}

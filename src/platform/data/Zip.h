#pragma once
#include "base/Bytes.h"
#include "data/Limits.h"

// The zlib format (RFC 1950).
namespace zip {

// DataError if the data are broken, cut short, or inflate to more than `limit` bytes.
Bytes inflate(const Bytes&, size_t limit = largestContent);
Bytes deflate(const Bytes&);

}

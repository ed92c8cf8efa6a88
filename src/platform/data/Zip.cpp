#include "data/Zip.h"
#include "base/Error.h"
#include <algorithm>
#include <memory>
#include <zlib.h>

Bytes zip::inflate(const Bytes& packed, size_t limit)
{
    if (packed.size() > largestInput)
        throw DataError("the packed data are too large");
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK)
        throw std::bad_alloc();
    std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    stream.next_in = const_cast<uint8_t*>(packed.data());
    stream.avail_in = unsigned(packed.size());

    // Grow the buffer step by step, so that a few bytes can't make the game allocate all the memory.
    std::vector<uint8_t> content;
    for (int state = Z_OK; state != Z_STREAM_END;) {
        if (content.size() == limit + 1)
            throw DataError("the packed data hold too much");
        size_t done = content.size(), room = std::max<size_t>({done, packed.size() * 2, 4096});
        content.resize(std::min({done + room, limit + 1, done + (1u << 30)}));
        stream.next_out = content.data() + done;
        stream.avail_out = unsigned(content.size() - done);
        state = ::inflate(&stream, Z_NO_FLUSH);
        bool isCutShort = state == Z_BUF_ERROR || (state == Z_OK && stream.avail_out > 0);
        if (isCutShort || (state != Z_OK && state != Z_STREAM_END))
            throw DataError("the packed data are broken");
        content.resize(content.size() - stream.avail_out);
    }
    if (content.size() > limit)
        throw DataError("the packed data hold too much");
    content.shrink_to_fit();
    return Bytes(std::move(content));
}

Bytes zip::deflate(const Bytes& content)
{
    uLongf size = compressBound(content.size());
    std::vector<uint8_t> packed(size);
    if (compress(packed.data(), &size, content.data(), content.size()) != Z_OK)
        throw std::bad_alloc();
    packed.resize(size);
    return Bytes(std::move(packed));
}

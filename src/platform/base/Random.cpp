/*
 * Draws whole numbers from a seeded engine and secure bytes from OpenSSL.
 */
#include "base/Random.h"
#include <openssl/rand.h>
#include <stdexcept>

int64_t Random::whole(int64_t least, int64_t most)
{
    // The distribution requires least <= most, so a reversed range must not reach it.
    if (most <= least)
        return least;
    return std::uniform_int_distribution(least, most)(_engine);
}

Bytes secureBytes(size_t count)
{
    std::vector<uint8_t> bytes(count);
    if (RAND_bytes(bytes.data(), int(count)) != 1)
        throw std::runtime_error("the system gives no random bytes");
    return Bytes(std::move(bytes));
}

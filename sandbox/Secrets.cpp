#include "Secrets.h"
#include "base/Error.h"
#include "base/Random.h"
#include "data/Hash.h"
#include <openssl/evp.h>

namespace house {

namespace {

constexpr int rounds = 100'000;

std::string locked(std::string_view password, std::string_view salt)
{
    unsigned char key[32];
    if (!PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), reinterpret_cast<const unsigned char*>(salt.data()),
            int(salt.size()), rounds, EVP_sha256(), sizeof key, key))
        throw Error("a password can't be locked");
    return std::string(salt) + ":" + hash::hexadecimal(Bytes(std::vector(key, key + sizeof key)));
}

}

std::string newSecret()
{
    return hash::hexadecimal(secureBytes(16));
}

std::string lockedPassword(std::string_view password)
{
    return password.empty() ? "" : locked(password, newSecret());
}

bool opens(std::string_view password, std::string_view lock)
{
    return lock.empty() ? password.empty() : locked(password, lock.substr(0, lock.find(':'))) == lock;
}

std::string lockedToken(std::string_view token)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (token.empty())
        return "";
    if (!EVP_Digest(token.data(), token.size(), digest, &size, EVP_sha256(), nullptr))
        throw Error("a token can't be locked");
    return hash::hexadecimal(Bytes(std::vector(digest, digest + size)));
}

}

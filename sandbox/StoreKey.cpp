#include "StoreKey.h"
#include "base/Error.h"
#include "data/Hash.h"
#include <openssl/evp.h>
#include <openssl/pem.h>

namespace house {

StoreKey::StoreKey(std::string_view pem)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new_mem_buf(pem.data(), int(pem.size())), BIO_free);
    _key.reset(PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
    if (!_key)
        throw Error("the store's key is broken");
}

std::string StoreKey::signature(std::string_view purchase) const
{
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> pen(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    const auto* text = reinterpret_cast<const uint8_t*>(purchase.data());
    std::vector<uint8_t> seal(size_t(EVP_PKEY_get_size(_key.get())));
    size_t length = seal.size();
    if (EVP_DigestSignInit(pen.get(), nullptr, EVP_sha256(), nullptr, _key.get()) != 1
        || EVP_DigestSign(pen.get(), seal.data(), &length, text, purchase.size()) != 1)
        throw Error("the store cannot sign");
    seal.resize(length);
    return hash::base64(Bytes(std::move(seal)));
}

}

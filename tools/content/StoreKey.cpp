#include "Steps.h"
#include "data/Hash.h"
#include <openssl/evp.h>
#include <openssl/pem.h>

// Creates the key with which the simulated store signs purchases. Each folder of packed content has its own, so that the sources
// contain no secret.
namespace pack {

namespace {

void makeKey(Bench& bench)
{
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_RSA_gen(2048), EVP_PKEY_free);
    const std::unique_ptr<BIO, decltype(&BIO_free)> file(BIO_new(BIO_s_mem()), BIO_free);
    if (!key || PEM_write_bio_PrivateKey(file.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) != 1)
        throw Error("there is no key for the store");
    char* text = nullptr;
    const long length = BIO_get_mem_data(file.get(), &text);
    bench.write("parts/store/key.pem", std::string(text, size_t(length)));

    uint8_t* open = nullptr;
    const int size = i2d_PUBKEY(key.get(), &open);
    if (size <= 0)
        throw Error("the store's key has no public half");
    const std::unique_ptr<uint8_t, void (*)(uint8_t*)> held(open, [](uint8_t* bytes) { OPENSSL_free(bytes); });
    bench.write("parts/store/public.txt", hash::base64(Bytes(std::vector<uint8_t>(open, open + size))));
}

std::vector<Task> tasks(const Files&)
{
    return {{"the store's key", {}, makeKey}};
}

}

const Step storeKey{"store", __FILE__, tasks};

}

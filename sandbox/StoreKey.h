#pragma once
#include <memory>
#include <string>
#include <string_view>

struct evp_pkey_st;

namespace house {

// The simulated store's private key, which signs purchases. The packer creates it and gives the game the public key.
class StoreKey {
public:
    explicit StoreKey(std::string_view pem); // throws Error if it is no private key
    std::string signature(std::string_view purchase) const; // RSA with SHA-256, in base64

private:
    std::shared_ptr<evp_pkey_st> _key;
};

}

#pragma once
#include <memory>
#include <string>
#include <string_view>

struct evp_pkey_st;

namespace house {

// With this the store signs what was bought. The packer has made it, and told the game its public half.
class StoreKey {
public:
    explicit StoreKey(std::string_view pem); // Error for anything else
    std::string signature(std::string_view purchase) const; // RSA with SHA-256; the same for the same purchase

private:
    std::shared_ptr<evp_pkey_st> _key;
};

}

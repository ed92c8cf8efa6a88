#include "device/SecureStore.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Random.h"
#include "device/Files.h"
#include "device/LifeCycle.h"
#include <openssl/evp.h>

namespace device {

namespace {

constexpr const char *keyFile = "secure.key", *storeFile = "secure.store", *brokenFile = "secure.broken";
constexpr size_t keySize = 32, nonceSize = 12, tagSize = 16;
constexpr size_t longestValue = 64 << 10, longestStore = 1 << 20;

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

// The file consists of a nonce, the tag and the content. Each write has a new nonce.
Bytes encrypt(const Bytes& key, const Bytes& content)
{
    std::vector<uint8_t> file(nonceSize + tagSize + content.size());
    std::ranges::copy(secureBytes(nonceSize), file.begin());
    Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0;
    uint8_t* out = file.data() + nonceSize + tagSize;
    bool done = EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), file.data()) == 1
        && EVP_EncryptUpdate(cipher.get(), out, &length, content.data(), int(content.size())) == 1
        && EVP_EncryptFinal_ex(cipher.get(), out + length, &length) == 1
        && EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tagSize, file.data() + nonceSize) == 1;
    if (!done)
        throw std::runtime_error("encryption failed");
    return Bytes(std::move(file));
}

// Returns nothing if the key is a different one or the file was changed.
std::optional<Bytes> decrypt(const Bytes& key, const Bytes& file)
{
    if (file.size() < nonceSize + tagSize)
        return {};
    Bytes tag = file.slice(nonceSize, tagSize);
    std::vector<uint8_t> content(file.size() - nonceSize - tagSize);
    Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0;
    bool done = EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), file.data()) == 1
        && EVP_DecryptUpdate(cipher.get(), content.data(), &length, file.data() + nonceSize + tagSize, int(content.size())) == 1
        && EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tagSize, const_cast<uint8_t*>(tag.data())) == 1
        && EVP_DecryptFinal_ex(cipher.get(), content.data() + length, &length) == 1;
    if (!done)
        return {};
    return Bytes(std::move(content));
}

}

void SecureStore::postConstruct()
{
    readKey();
    if (!_key.isEmpty())
        readEntries();
    for (Signal<>* moment : {&_life->activated, &_life->closing}) { // the player may have made room for it
        listen(*moment, [this] {
            if (!_isKept)
                write(packed(_entries));
        });
    }
}

// Creates a key if there is none. If the key file exists but can't be read, it is left alone: it may be readable the next time.
void SecureStore::readKey()
{
    std::optional<Bytes> known = _files->read(Place::Data, keyFile, 1024);
    if (known && known->size() == keySize) {
        _key = *known;
        return;
    }
    if (!known && _files->exists(Place::Data, keyFile))
        return;
    if (Bytes fresh = secureBytes(keySize); _files->write(Place::Data, keyFile, fresh))
        _key = fresh;
}

void SecureStore::readEntries()
{
    const std::optional<Bytes> file = _files->read(Place::Data, storeFile, 2 * longestStore);
    if (!file && !_files->exists(Place::Data, storeFile))
        return;
    try {
        if (std::optional<Bytes> content = file ? decrypt(_key, *file) : std::nullopt) {
            for (ByteReader reader(*content); reader.remaining();) {
                std::string key = reader.text16();
                size_t size = reader.u32();
                _entries[key] = reader.bytes(size);
            }
            return;
        }
    } catch (const DataError&) {
        _entries.clear();
    }
    log(Level::WARNING, "The encrypted store can't be read; it is moved aside.");
    if (!_files->move(Place::Data, storeFile, brokenFile))
        _key = {}; // without a key nothing can overwrite the unreadable store
}

std::optional<Bytes> SecureStore::get(std::string_view key) const
{
    auto found = _entries.find(key);
    return found == _entries.end() ? std::nullopt : std::optional(found->second);
}

bool SecureStore::set(std::string_view key, const Bytes& value)
{
    if (key.empty() || key.size() > 1024 || value.size() > longestValue) {
        log(Level::WARNING, "Not stored: " + std::string(key.substr(0, 64)) + " has no fitting name or is too long");
        return false;
    }
    if (auto known = _entries.find(key); known != _entries.end() && known->second == value && _isKept)
        return true;
    Entries next = _entries;
    next[std::string(key)] = value;
    const Bytes content = packed(next);
    if (content.size() > longestStore) {
        log(Level::WARNING, "The encrypted store is full.");
        return false;
    }
    _entries = std::move(next);
    write(content);
    return _isKept;
}

void SecureStore::remove(std::string_view key)
{
    // If the file can't be written, the entry is still gone for this run, and from the file with the next write.
    if (auto known = _entries.find(key); known != _entries.end()) {
        _entries.erase(known);
        write(packed(_entries));
    }
}

void SecureStore::clear()
{
    _entries.clear();
    _files->remove(Place::Data, storeFile);
}

Bytes SecureStore::packed(const Entries& entries)
{
    ByteWriter writer;
    for (const auto& [key, value] : entries) {
        writer.text16(key);
        writer.u32(value.size());
        writer.bytes(value);
    }
    return writer.take();
}

void SecureStore::write(const Bytes& packed)
{
    if (_key.isEmpty() && !_files->exists(Place::Data, keyFile)) // there was no room for it
        readKey();
    _isKept = !_key.isEmpty() && _files->write(Place::Data, storeFile, encrypt(_key, packed));
}

}

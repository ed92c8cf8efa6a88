#include "server/EncryptedStorage.h"
#include "data/Hash.h"
#include "device/DeviceInfo.h"
#include "device/SecureStore.h"

namespace model {

bool EncryptedStorage::takeLoss()
{
    return !_store->isKept() && !std::exchange(_isLossTold, true);
}

void EncryptedStorage::clearForLogin()
{
    for (const char* key : {LocalStorage::KES_ID_KEY, LocalStorage::LOGIN_TOKEN_KEY, LocalStorage::PWD_KEY})
        remove(key);
}

void EncryptedStorage::clearAll()
{
    _store->clear();
}

void EncryptedStorage::remove(std::string_view key)
{
    _store->remove(key);
}

bool EncryptedStorage::hasKey(std::string_view key)
{
    return _store->get(key).has_value();
}

int32_t EncryptedStorage::getInt(std::string_view key)
{
    const auto bytes = _store->get(key);
    return bytes && bytes->size() >= 4 ? ByteReader(*bytes).i32() : 0;
}

void EncryptedStorage::setInt(std::string_view key, int32_t value)
{
    ByteWriter writer;
    writer.i32(value);
    _store->set(key, writer.take());
}

std::optional<std::string> EncryptedStorage::getString(std::string_view key)
{
    const auto bytes = _store->get(key);
    return bytes ? std::optional(std::string(bytes->text())) : std::nullopt;
}

void EncryptedStorage::setString(std::string_view key, std::string_view value)
{
    if (key.empty() || value.empty())
        return;
    _store->set(key, Bytes(std::string(value)));
}

double EncryptedStorage::getNumber(std::string_view key)
{
    const auto bytes = _store->get(key);
    return bytes && bytes->size() >= 8 ? ByteReader(*bytes).f64() : 0;
}

void EncryptedStorage::setNumber(std::string_view key, double value)
{
    ByteWriter writer;
    writer.f64(value);
    _store->set(key, writer.take());
}

void PersistentGuestUtil::init(IEncryptedStorage* storage)
{
    if (!storage)
        return;
    const std::string fresh = hash::md5("5827190463" + _device->identifier);
    _zazDevice = storage->getString(LocalStorage::DEVICE_ID_KEY).value_or(fresh);
    if (!storage->hasKey(LocalStorage::DEVICE_ID_KEY))
        storage->setString(LocalStorage::DEVICE_ID_KEY, fresh);
}

const std::string& PersistentGuestUtil::zazDevice() const
{
    if (_zazDevice.empty())
        throw std::logic_error("Persitent Guest ID is not set!");
    return _zazDevice;
}

}

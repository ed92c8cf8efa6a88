#pragma once
#include "wiring/Inject.h"
#include <optional>

namespace device {
class SecureStore;
struct DeviceInfo;
}

namespace model {

// Keys of the values that the game stores about its player on this device.
struct LocalStorage {
    static constexpr const char *EMAIL_KEY = "email_0001", *PWD_KEY = "zaz_pwd_0001", *KES_ID_KEY = "zaz_kes_id_0001",
                                *LOGIN_TOKEN_KEY = "zaz_login_token_0001", *GUEST_NAME_KEY = "zaz_guest_name_0001",
                                *ACCESS_TOKEN_KEY = "fb_access_token_0001", *DEVICE_ID_KEY = "DEVICE_ID",
                                *SERVER_KEY = "SERVER_KEY", *ONE_TIME_STAT_KEY = "OneTimeClientAppStartStat",
                                *DUE_DATE_KEY = "appRatingPromptDueDate",
                                *MUTED_KEY = "muted"; // 1: no sounds before the login
};

// Credentials and other values that only this game may read. Read each value with the type with which it was written.
class IEncryptedStorage {
public:
    virtual ~IEncryptedStorage() = default;
    virtual void clearForLogin() { } // removes the account's id, token and password; e-mail and name stay for the next login
    virtual void clearFacebookTokens() { }
    virtual void clearAll() { }
    virtual bool hasKey(std::string_view) { return false; }

    // Missing values are returned as 0 or nullopt.
    virtual int32_t getInt(std::string_view /*key*/) { return 0; }
    virtual void setInt(std::string_view /*key*/, int32_t) { }
    virtual std::optional<std::string> getString(std::string_view /*key*/) { return {}; }
    virtual void setString(std::string_view /*key*/, std::string_view) { } // ignores empty texts
    virtual double getNumber(std::string_view /*key*/) { return 0; }
    virtual void setNumber(std::string_view /*key*/, double) { }
    virtual void remove(std::string_view /*key*/) { }

    virtual bool takeLoss() { return false; } // true once, if this device can't store the values permanently
    std::string textOf(std::string_view key) { return getString(key).value_or(""); }
};

class EncryptedStorage : public Object, public IEncryptedStorage {
public:
    void clearForLogin() override;
    void clearFacebookTokens() override { remove(LocalStorage::ACCESS_TOKEN_KEY); }
    void clearAll() override;
    bool hasKey(std::string_view) override;
    int32_t getInt(std::string_view key) override;
    void setInt(std::string_view key, int32_t) override;
    std::optional<std::string> getString(std::string_view key) override;
    void setString(std::string_view key, std::string_view) override;
    double getNumber(std::string_view key) override;
    void setNumber(std::string_view key, double) override;
    void remove(std::string_view key) override;

    bool takeLoss() override;

private:
    Inject<device::SecureStore> _store;
    bool _isLossTold = false;
};

class NullEncryptedStorage : public IEncryptedStorage { }; // stores nothing

// The id by which the server recognises this device. It is the key to the device's guest account, so it must stay secret.
class PersistentGuestUtil : public Object {
public:
    void init(IEncryptedStorage*); // creates the id at the first start; later starts use the stored one
    const std::string& zazDevice() const; // throws std::logic_error before init()

private:
    Inject<device::DeviceInfo> _device;
    std::string _zazDevice;
};

}

#pragma once
#include "base/Value.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace device {
class Files;
}

namespace model {

// Named values stored on this device, optionally with an expiry time.
class ICookieModel {
public:
    virtual ~ICookieModel() = default;
    virtual void setCookie(std::string_view /*id*/, const Value&, int /*ttlSeconds*/ = 0) { } // 0: an earlier expiry time stays
    // False if a value already exists.
    virtual bool setCookieDefault(std::string_view /*id*/, const Value&, int /*ttlSeconds*/ = 0) { return false; }
    virtual Value getCookie(std::string_view /*id*/) { return {}; }
    virtual void deleteCookie(std::string_view /*id*/) { }
    virtual void deleteAll() { }
    virtual std::vector<std::string> getCookieIds() const { return {}; }
    virtual Value dataObject() const { return {}; } // all values by id, with the entry of their expiry times
    virtual bool firstVisit() { return false; } // true in the first session with this store
    virtual bool deniedAccess() const { return false; } // the last value couldn't be stored and ends with this session
    bool hasCookie(std::string_view id) { return !getCookie(id).isNone(); }
};

// Stores nothing, so that everything is loaded again.
class NullCookieModel : public ICookieModel { };

// Stores the values in a file. If it can't be written, they last until the game ends.
class CookieModel : public Scoped, public ICookieModel {
public:
    static constexpr const char* COOKIE_EXPIRATION_KEY = "cookie_expiration_time"; // the entry that contains all expiry times
    explicit CookieModel(std::string name);

    void setCookie(std::string_view id, const Value&, int ttlSeconds = 0) override;
    bool setCookieDefault(std::string_view id, const Value&, int ttlSeconds = 0) override;
    Value getCookie(std::string_view id) override;
    void deleteCookie(std::string_view id) override; // the file is updated by the next setCookie()
    void deleteAll() override;
    std::vector<std::string> getCookieIds() const override;
    Value dataObject() const override { return _data; }
    bool firstVisit() override { return getCookie("firstVisit").truth(); }
    bool deniedAccess() const override { return _deniedAccess; }

protected:
    void postConstruct() override;

private:
    std::string path() const { return "cookies/" + _name + ".json"; }

    Inject<device::Files> _files;
    const std::string _name;
    Value _data = Value::map();
    bool _deniedAccess = false;
};

}

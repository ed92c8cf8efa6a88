#pragma once
#include "base/Value.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace device {
class Files;
}

namespace model {

// Named values that this device keeps, some only for a while.
class ICookieModel {
public:
    virtual ~ICookieModel() = default;
    virtual void setCookie(std::string_view id, const Value&, int ttlSeconds = 0) = 0; // 0: an earlier end stays as it is
    virtual bool setCookieDefault(std::string_view id, const Value&, int ttlSeconds = 0) = 0; // false: there is one
    virtual Value getCookie(std::string_view id) = 0;
    virtual void deleteCookie(std::string_view id) = 0;
    virtual void deleteAll() = 0;
    virtual std::vector<std::string> getCookieIds() const = 0;
    virtual bool firstVisit() = 0; // nobody has opened this store before
    bool hasCookie(std::string_view id) { return !getCookie(id).isNone(); }
};

// Keeps nothing. What it should have kept is fetched again.
class NullCookieModel : public Object, public ICookieModel {
public:
    void setCookie(std::string_view, const Value&, int) override { }
    bool setCookieDefault(std::string_view, const Value&, int) override { return false; }
    Value getCookie(std::string_view) override { return {}; }
    void deleteCookie(std::string_view) override { }
    void deleteAll() override { }
    std::vector<std::string> getCookieIds() const override { return {}; }
    bool firstVisit() override { return false; }
};

// Keeps them in a file. When that can't be written they live as long as the game runs.
class CookieModel : public Scoped, public ICookieModel {
public:
    static constexpr const char* COOKIE_EXPIRATION_KEY = "cookie_expiration_time"; // of the entry with all ends
    explicit CookieModel(std::string name);

    void setCookie(std::string_view id, const Value&, int ttlSeconds = 0) override;
    bool setCookieDefault(std::string_view id, const Value&, int ttlSeconds = 0) override;
    Value getCookie(std::string_view id) override;
    void deleteCookie(std::string_view id) override; // in the file with the next one that is set
    void deleteAll() override;
    std::vector<std::string> getCookieIds() const override;
    bool firstVisit() override { return getCookie("firstVisit").truth(); }

protected:
    void postConstruct() override;

private:
    std::string path() const { return "cookies/" + _name + ".json"; }

    Inject<device::Files> _files;
    const std::string _name;
    Value _data = Value::map();
};

}

#include "base/Random.h"
#include "data/Json.h"
#include "desktop/KitServer.h"
#include "desktop/StandIns.h"
#include "device/Billing.h"
#include "device/Files.h"
#include "device/Script.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"

namespace device {

namespace {

constexpr const char* ownedFile = "store.json";

class SandboxBilling final : public Billing {
public:
    void start(const std::string& publicKey) override;
    void purchase(const std::string& product, const std::string& type) override;
    void restore() override;
    void consume(const std::string& product) override;
    std::optional<PurchaseDetails> details(const std::string& product) const override;

protected:
    void postConstruct() override;

private:
    void pay(const std::string& product, const Value& answer);
    void sign(const std::string& product, Callback<> done);
    void signAll(Callback<> done);
    void save();

    Inject<Script> _script;
    Inject<KitServer> _server;
    Inject<Files> _files;
    // {"12": {"json", "signature"}}: the paid products, which are kept in a file. The game server refuses a purchase without a
    // signature, so details() hides it until the store's server has signed it.
    Value _owned = Value::map();
};

void SandboxBilling::postConstruct()
{
    std::optional<Bytes> text = _files->read(Place::Data, ownedFile, 1 << 20);
    if (!text)
        return;
    try {
        if (Value owned = json::read(text->text()); owned.kind() == Value::Kind::Map)
            _owned = owned;
    } catch (const DataError&) {
        report(std::current_exception(), ownedFile);
    }
}

void SandboxBilling::save()
{
    _files->write(Place::Data, ownedFile, Bytes(json::write(_owned)));
}

void SandboxBilling::start(const std::string&)
{
    _script->ask({.name = "billing.start", .usual = outcome("ready")}, bind([this](const Value& answer) {
        if (answer["answer"] == Value("ready"))
            ready.dispatch();
        else
            unavailable.dispatch(answer["text"].textOr("no store"));
    }));
}

void SandboxBilling::purchase(const std::string& product, const std::string& type)
{
    Act act{.name = "billing.purchase", .fields = Value::map({{"product", product}, {"type", type}})};
    if (_owned.has(product)) {
        act.usual = outcome("alreadyOwned");
    } else {
        act.usual = outcome("purchased");
        auto failed = [](const char* text) { return Value::map({{"answer", "failed"}, {"text", text}}); };
        const auto offer = offers.find(product);
        act.panel = {.title = "Store",
            .text = "Buy " + (offer == offers.end() ? "product " + product : offer->second) + "? No money is taken.",
            .buttons = {"Buy", "Card refused", "Cancel"}};
        act.answers = {outcome("purchased"), failed("card refused"), failed("")};
    }
    _script->ask(std::move(act), bind([this, product](const Value& answer) { pay(product, answer); }));
}

void SandboxBilling::pay(const std::string& product, const Value& answer)
{
    std::string_view result = answer["answer"].text();
    if (result == "alreadyOwned" && details(product))
        return alreadyOwned.dispatch(product);
    if (result == "alreadyOwned")
        return sign(product, bind([this, product] { alreadyOwned.dispatch(product); }));
    if (result != "purchased")
        return purchaseFailed.dispatch(answer["text"].textOr("failed"));
    auto number = [&] { return std::to_string(random().whole(100'000'000, 999'999'999)); };
    Value purchase = Value::map({{"orderId", number() + "." + number()}, {"productId", product}, {"purchaseTime", epochNow()},
        {"purchaseState", 0}, {"purchaseToken", number() + number()}});
    std::string text = json::write(purchase);
    _owned.set(product, Value::map({{"json", text}})); // save it at once: it is paid
    save();
    sign(product, bind([this, product] { purchased.dispatch(product); }));
}

void SandboxBilling::sign(const std::string& product, Callback<> done)
{
    const Value purchase = _owned[product];
    if (purchase.isNone())
        return done();
    _server->sign(purchase["json"].toText(), bind([this, product, purchase, done](const std::optional<std::string>& signature) {
        if (signature && _owned[product] == purchase) {
            _owned.set(product, Value::map({{"json", purchase["json"]}, {"signature", *signature}}));
            save();
        }
        done();
    }));
}

// Also those that have a signature: the store gets another key when the game's content is made anew.
void SandboxBilling::signAll(Callback<> done)
{
    auto left = std::make_shared<size_t>(_owned.size());
    if (*left == 0)
        return done();
    const Value owned = _owned;
    for (const auto& [product, purchase] : owned.entries())
        sign(std::string(product), bind([left, done] {
            if (--*left == 0)
                done();
        }));
}

void SandboxBilling::restore()
{
    _script->ask({.name = "billing.restore", .usual = outcome("restored")}, bind([this](const Value& answer) {
        if (answer["answer"] == Value("restored"))
            signAll(bind([this] { restored.dispatch(); }));
        else
            restoreFailed.dispatch(answer["text"].textOr("failed"));
    }));
}

void SandboxBilling::consume(const std::string& product)
{
    Act act{.name = "billing.consume", .fields = Value::map({{"product", product}})};
    act.usual = outcome(_owned.has(product) ? "consumed" : "notOwned");
    _script->ask(std::move(act), bind([this, product](const Value& answer) {
        if (answer["answer"] != Value("consumed"))
            return consumeFailed.dispatch(answer["text"].textOr("failed"));
        _owned.remove(product);
        save();
        consumed.dispatch(product);
    }));
}

std::optional<PurchaseDetails> SandboxBilling::details(const std::string& product) const
{
    const Value& owned = _owned[product];
    if (!owned.has("signature"))
        return {};
    return PurchaseDetails{product, owned["json"].textOr(""), owned["signature"].textOr("")};
}

}

void installBilling(Injector& injector)
{
    injector.bind<Billing, SandboxBilling>();
}

}

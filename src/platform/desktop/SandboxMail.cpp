#include "desktop/KitServer.h"
#include "desktop/StandIns.h"
#include "device/Clipboard.h"
#include "device/Panels.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"

namespace device {

namespace {

constexpr double betweenLooks = 5; // seconds

class SandboxMail final : public Scoped {
protected:
    void postConstruct() override
    {
        every(betweenLooks, [this] { _server->mail(bind(&SandboxMail::show)); });
    }

private:
    void show(const Value& letters)
    {
        for (const Value& letter : letters.items()) {
            const std::string password = letter["password"].toText();
            _panels->show({.title = "E-mail to " + letter["to"].toText(),
                              .text = "Your new password is " + password,
                              .buttons = {"Copy it", "Close"}},
                bind([this, password](int button, int) {
                    if (button == 0)
                        _clipboard->set(password);
                }));
        }
    }

    Inject<KitServer> _server;
    Inject<Panels> _panels;
    Inject<Clipboard> _clipboard;
};

}

void openMailbox(Injector& injector)
{
    injector.singleton<SandboxMail>();
    injector.get<SandboxMail>();
}

}

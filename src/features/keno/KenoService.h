#pragma once
#include "doors/Accounts.h"
#include "keno/KenoData.h"
#include "player/BasePlayerService.h"

namespace service {

// Requests a draw. The answer is dispatched as "KenoDrawResponse", or as "KenoFailureResponse" if the server refused the bet.
class IKenoService {
public:
    virtual ~IKenoService() = default;
    virtual void draw(int32_t specId, int32_t wager, const std::vector<int32_t>& picks) = 0;
};

struct KenoDrawn : Signal<const dataModel::KenoDrawResponse&> { };
struct KenoFailed : Signal<const std::string&> { }; // the server's message, may be empty

class KenoService : public BasePlayerService, public IKenoService {
public:
    // The server recognises a repeated request, so a lost answer doesn't cost a second bet.
    KenoService() { repeatsRequests = true; }
    void draw(int32_t specId, int32_t wager, const std::vector<int32_t>& picks) override;

protected:
    virtual const char* path() const { return "keno/draw"; }

private:
    void onRefusal(const std::string&, const dataModel::Response&) override { } // the game tells it
    void drawn(const dataModel::KenoDrawResponse&);

    Inject<IPlayerService> _players;
    Inject<KenoDrawn> _drawn{"KenoDrawResponse"};
    Inject<KenoFailed> _failed{"KenoFailureResponse"};
};

// For tests of the game at a developer's desk: bind it to IKenoService instead.
class DesktopKenoService : public KenoService {
    const char* path() const override { return "keno/test"; }
};

}

#pragma once
#include "doors/Accounts.h"
#include "keno/KenoData.h"
#include "player/BasePlayerService.h"

namespace service {

// Who draws the numbers. The answer comes with "KenoDrawResponse", or "KenoFailureResponse" when there was no draw.
class IKenoService {
public:
    virtual ~IKenoService() = default;
    virtual void draw(int32_t specId, int32_t wager, const std::vector<int32_t>& picks) = 0;
};

struct KenoDrawn : Signal<const dataModel::KenoDrawResponse&> { };
struct KenoFailed : Signal<const std::string&> { }; // the server's words, if it has any

class KenoService : public BasePlayerService, public IKenoService {
public:
    KenoService() { repeatsRequests = true; } // nobody pays for two draws when an answer gets lost
    void draw(int32_t specId, int32_t wager, const std::vector<int32_t>& picks) override;

private:
    void drawn(const dataModel::KenoDrawResponse&);

    Inject<IPlayerService> _players;
    Inject<KenoDrawn> _drawn{"KenoDrawResponse"};
    Inject<KenoFailed> _failed{"KenoFailureResponse"};
};

}

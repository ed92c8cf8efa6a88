#pragma once
#include "server/BaseService.h"

namespace model {
class LoginModel;
}

namespace service {

// Tells the game server of players who spoil the game for others, one after another.
class ReportPlayerService : public BaseService {
public:
    void reportPlayer(uint32_t tableId, const std::string& playerId)
    {
        post("common/report", {{"tableId", tableId}, {"kesid", playerId}});
    }

protected:
    void postConstruct() override;

private:
    Inject<model::LoginModel> _login;
};

}

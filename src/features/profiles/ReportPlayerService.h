#pragma once
#include "server/BaseService.h"

namespace model {
class LoginModel;
}

namespace service {

// Reports players who misbehave to the game server, one after the other.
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

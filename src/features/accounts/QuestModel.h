#pragma once
#include "records/QuestState.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <optional>

namespace model {

class LoginModel;

// The player's quests. The first record of the player brings them, afterwards events change them.
class QuestModel : public Scoped {
public:
    std::optional<Dictionary<std::string, Ref<dataModel::quest::QuestState>>> quests; // by id; none before that record
    static void describe(Describe<QuestModel>&);

protected:
    void postConstruct() override;

private:
    Inject<LoginModel> _login;
};

}

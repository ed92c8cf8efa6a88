#pragma once
#include "lobby/ILobbyService.h"
#include "player/BasePlayerService.h"
#include "records/Response.h"

namespace model {
struct CasinoPlayer;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

namespace dataModel {

struct UnlockThemeResponse : Response {
    double unlockedSpecId = unset; // the latest one
    std::vector<int32_t> unlockedThemes, unlockedSpecs; // all that the player has unlocked
    int32_t zolts = 0; // the player's balance
    static void describe(Describe<UnlockThemeResponse>&);
};

}

namespace service {

class LobbyService : public BasePlayerService, public ILobbyService {
public:
    LobbyService() { queuesRequests = repeatsRequests = true; } // a lost answer must neither cost twice nor block the lobby

    void getCurrentBJTournamentTheme() override;
    void getCurrentSlotsTournamentTheme() override;
    void unlockTheme(int32_t themeId) override;

private:
    void onRefusal(const std::string&, const dataModel::Response&) override { } // see themeUnlocked()
    template <class Theme> void getTheme(const char* path, Ref<Theme> model::CasinoPlayer::*);
    void themeUnlocked(const dataModel::UnlockThemeResponse&);

    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _themeUpdated{"UpdatedTournamentThemeSignal"}, _refreshLobby{"RefreshLobbyData"};
};

}

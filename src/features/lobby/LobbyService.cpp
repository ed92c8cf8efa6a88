#include "lobby/LobbyService.h"
#include "base/Log.h"
#include "records/MessagePopupContent.h"
#include "reflect/Describe.h"
#include "server/ServiceHub.h"
#include "texts/Translation.h"

void dataModel::UnlockThemeResponse::describe(Describe<UnlockThemeResponse>& c)
{
    using T = UnlockThemeResponse;
    c.base<Response>();
    c.fields<&T::unlockedSpecId, &T::unlockedThemes, &T::unlockedSpecs, &T::zolts>();
}

namespace service {

void LobbyService::getCurrentBJTournamentTheme()
{
    getTheme("bj/getTournamentTheme", &model::ZAZSlotsPlayerModel::currentBJTournamentTheme);
}

void LobbyService::getCurrentSlotsTournamentTheme()
{
    getTheme("slots/getSlotsTournamentTheme", &model::ZAZSlotsPlayerModel::currentSlotsTournamentTheme);
}

template <class Theme> void LobbyService::getTheme(const char* path, Ref<Theme> model::CasinoPlayer::*theme)
{
    post(path, [this, theme](const Value& answer, const dataModel::Response& response) {
        Ref<Theme>& current = (*_playerModel).*theme; // read here, because a new record of the player may have replaced it
        if (response.status == "OK") {
            if (!current)
                current = make<Theme>();
            hub->serializer.copyFields(answer, *current);
        }
        _themeUpdated->dispatch(); // also after a failure, because the lobby waits for this signal
    });
}

void LobbyService::unlockTheme(int32_t themeId)
{
    post("common/buyThemeUnlock", {{"themeId", themeId}}, &LobbyService::themeUnlocked);
}

void LobbyService::themeUnlocked(const dataModel::UnlockThemeResponse& response)
{
    if (response.status == "OK") {
        _playerModel->zolts.set(response.zolts);
        _playerModel->unlockedSpecs = response.unlockedSpecs;
        _playerModel->unlockedThemes = response.unlockedThemes;
        _refreshLobby->dispatch();
        return;
    }
    log(Level::ERROR, "LobbyService::handleLoadComplete - Unlock theme response: " + response.message);
    _showPopup->tell({.title = util::i18n::Translation::get("UI", "unlockThemeFailTitle"),
        .message = util::i18n::Translation::get("UI", "unlockThemeFailMessage"),
        .useKes = true,
        .closeButton = true});
}

}

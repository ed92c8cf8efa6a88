#include "lobby/LobbyService.h"
#include "base/Log.h"
#include "records/MessagePopupContent.h"
#include "server/ServiceHub.h"
#include "texts/Translation.h"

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

void LobbyService::themeUnlocked(const Value& answer, const dataModel::Response& response)
{
    if (response.status == "OK") {
        auto numbers = [](const Value& list) {
            std::vector<int32_t> numbers;
            for (const Value& each : list.items())
                numbers.push_back(each.toInt32());
            return numbers;
        };
        _playerModel->zolts.set(answer["zolts"].toInt32());
        _playerModel->unlockedSpecs = numbers(answer["unlockedSpecs"]);
        _playerModel->unlockedThemes = numbers(answer["unlockedThemes"]);
        _refreshLobby->dispatch();
        return;
    }
    log(Level::ERROR, "LobbyService::handleLoadComplete - Unlock theme response: " + response.message);
    _showPopup->tell({.title = util::i18n::Translation::get("UI", "unlockThemeFailTitle"),
        .message = util::i18n::Translation::get("UI", "unlockThemeFailMessage"),
        .useKes = true});
}

}

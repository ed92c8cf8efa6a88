#include "games/LobbyButtonData2.h"

namespace dataModel {

void LobbyButtonData2::setTheme(std::string theme, int32_t themeId, int32_t specId, const std::string& themeName)
{
    _themeName = themeName.empty() ? theme : themeName;
    std::erase(theme, ' ');
    _theme = std::move(theme);
    _themeId = themeId;
    _specId = specId;
}

}

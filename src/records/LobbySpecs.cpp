#include "records/LobbySpecs.h"
#include "reflect/Describe.h"

namespace dataModel {

void spec::FeaturedGameSpec::describe(Describe<FeaturedGameSpec>& c)
{
    c.base<BaseSpec>();
    c.fields<&FeaturedGameSpec::startDate, &FeaturedGameSpec::durationInDays>();
}

void spec::TopMenu::describe(Describe<TopMenu>& c)
{
    using T = TopMenu;
    c.base<BaseTheme>();
    c.fields<&T::themeName, &T::comingSoon, &T::sortOrder, &T::minLevel>();
}

void spec::NewTopMenu::describe(Describe<NewTopMenu>& c)
{
    c.base<BaseSpec>();
    c.fields<&NewTopMenu::codeName, &NewTopMenu::minLevel, &NewTopMenu::sortOrder>();
}

void spec::ColorFilterSettings::describe(Describe<ColorFilterSettings>& c)
{
    c.fields<&ColorFilterSettings::name, &ColorFilterSettings::hex>();
}

void spec::AdMenuSettings::describe(Describe<AdMenuSettings>& c)
{
    c.fields<&AdMenuSettings::rotationTime, &AdMenuSettings::rotationOffset, &AdMenuSettings::rotationOrder>();
}

void spec::LobbyMenuSettings::describe(Describe<LobbyMenuSettings>& c)
{
    using T = LobbyMenuSettings;
    c.base<BaseSpec>();
    c.fields<&T::animatedMenuIcons, &T::slotsMenuOrder, &T::slotsMenuOrder3x3, &T::slotsMenuOrderHL, &T::slotsMenuOrder3x3HL,
        &T::slotsMenuComingSoon, &T::slotsHLBaseBet, &T::slotsHLHandThreshold, &T::blackjackMenuOrder, &T::staticAdButtonList,
        &T::staticUntilClickedList, &T::adButtons, &T::backgroundColors, &T::fbHarvestSaleStart, &T::fbHarvestSaleEnd>();
}

void GameSummary::describe(Describe<GameSummary>& c)
{
    c.alias("dataModel.summary.GameSummary");
    c.fields<&GameSummary::gameId, &GameSummary::gameSpecId, &GameSummary::playerIds>();
}

void AvailableGamesResponse::describe(Describe<AvailableGamesResponse>& c)
{
    c.base<Response>();
    c.field<&AvailableGamesResponse::games>().family("dataModel.summary").elseDeclared();
}

}

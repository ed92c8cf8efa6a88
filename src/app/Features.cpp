#include "app/Features.h"
#include "accounts/install.h"
#include "animations/install.h"
#include "betable/install.h"
#include "core/install.h"
#include "events/install.h"
#include "friends/install.h"
#include "games/install.h"
#include "help/install.h"
#include "hud/install.h"
#include "languages/install.h"
#include "lobby/install.h"
#include "machines/install.h"
#include "map/install.h"
#include "offers/install.h"
#include "popups/install.h"
#include "resources/install.h"
#include "server/install.h"
#include "settings/install.h"
#include "sharing/install.h"
#include "sounds/install.h"
#include "startup/install.h"
#include "ui/install.h"
#include "view/install.h"
#include "viewLayout/install.h"

std::span<void (*const)(Kernel&)> context::features()
{
    // clang-format off
    static constexpr void (*all[])(Kernel&) = {
        util::installCore,
        dataModel::installMachines,
        model::installGames,
        service::installServices,
        util::i18n::installTranslations,
        ui::installControls,
        animations::installAnimations,
        viewLayout::installViewLayout,
        resources::installResources,
        sounds::installSounds,
        view::installViews,
        view::installPopups,
        service::installAccounts,
        command::event::installEvents,
        command::lobby::installNavigation,
        service::installFriends,
        service::installSharing,
        command::event::installPlayerEvents,
        service::installBetable,
        view::installLogin,
        view::installLobby,
        view::installMap,
        view::installHud,
        view::installSettings,
        view::installDialogs,
        view::installInterstitials,
        command::startup::installStartup,
    };
    // clang-format on
    return all;
}

#include "context/Features.h"
#include "animations/AnimationFactory.h"
#include "command/event/Events.h"
#include "command/lobby/Navigation.h"
#include "command/startup/Startup.h"
#include "resources/Forward.h"
#include "service/Forward.h"
#include "sounds/Forward.h"
#include "ui/controls/Controls.h"
#include "util/Forward.h"
#include "util/i18n/Translation.h"
#include "view/Forward.h"
#include "viewLayout/Forward.h"

std::span<void (*const)(Kernel&)> context::features()
{
    // clang-format off
    static constexpr void (*all[])(Kernel&) = {
        util::installCore,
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
        command::lobby::installNavigation,
        service::installCompany,
        command::event::installPlayerEvents,
        service::installBetable,
        view::installLogin,
        view::installMap,
        view::installHud,
        view::installDialogs,
        view::installInterstitials,
        command::startup::installStartup,
    };
    // clang-format on
    return all;
}

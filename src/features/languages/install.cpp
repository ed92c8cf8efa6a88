#include "Kernel.h"
#include "doors/Accounts.h"
#include "doors/Languages.h"
#include "games/LeaveQuestion.h"
#include "kit/ListSource.h"
#include "languages/ProfanityFilter.h"
#include "languages/ShippedTexts.h"
#include "languages/TranslationService.h"
#include "player/PlayerModel.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZTiledList.h"
#include "view/offerDialog.h"

namespace {

using util::LocUtil;

// Offers the languages of the game as pictures. The first tap selects one and closes the dialog.
class LocaleSelection : public mediator::BaseDialog2ViewMediator {
    void viewLoaded() override
    {
        _current = LocUtil::findLanguageForLocaleId(_texts->getLocale().name());
        auto languages = make<kit::ListCollection>(std::vector<Value>(std::begin(LocUtil::SUPPORTED_LANGUAGES),
            _texts->localizes ? std::end(LocUtil::SUPPORTED_LANGUAGES) : std::begin(LocUtil::SUPPORTED_LANGUAGES) + 1));
        if (auto* list = getTiledRowsList("languageList")) {
            list->setItemRendererTypeName("ui.listItemRenderer.LanguageListItemRenderer");
            list->setDataProvider(languages);
            list->setSelectedIndex(languages->indexOf(_current));
            constexpr double untilSeen = 0.3; // seconds
            listen(*list, display::EventType::Change, [this] { later(untilSeen, &LocaleSelection::onCloseClick); });
        }
    }
    void onCloseClick() override
    {
        const auto* list = getTiledRowsList("languageList");
        const std::string chosen = list ? list->selectedItem().textOr("") : "";
        if (!chosen.empty() && chosen != _current) // no change if the player's language isn't in the list and none is selected
            _setLocale->dispatch(LocUtil::findLocaleIdForLanguage(chosen));
        closeDialog();
    }

    std::string _current;
    Inject<signals::command::SetLocaleCommandSignal> _setLocale;
    Inject<util::i18n::I18NManager> _texts;
};

// Another language leads back to the lobby, so asks first if the player would lose something.
class SetLocaleCommand : public Command {
public:
    void execute(const std::string& locale)
    {
        stay();
        const auto speak = [this, locale] {
            _players->setLocale(locale);
            finish();
        };
        _question->ask(bind(speak), bind(&SetLocaleCommand::finish));
    }

private:
    Inject<games::LeaveQuestion> _question;
    Inject<service::IPlayerService> _players;
};

}

namespace features {

void installLanguages(Kernel& kernel)
{
    using namespace util::i18n;
    kernel.classes.add<dataModel::spec::ProfanityFilterSpec>();
    kernel.injector.singleton<I18NManager>();
    kernel.injector.singleton<service::ShippedTexts>();
    kernel.injector.singleton<BaseSignal>("TranslationsLoadedSignal");
    kernel.injector.bind<service::ITranslationService, service::TranslationService>();
    kernel.injector.singleton<util::ProfanityFilter>();
    kernel.commands.map<signals::command::SetLocaleCommandSignal, SetLocaleCommand>();
    view::offerDialog<LocaleSelection>(kernel, "LocaleSelectionDialogView", "localeSelectionDialogViewLayout.json");
}

}

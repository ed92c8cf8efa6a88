#pragma once
#include "doors/Languages.h"
#include "server/BaseService.h"

namespace model {
class PreloaderProgressTracker;
}
namespace util::i18n {
class I18NManager;
}

namespace service {

class ShippedTexts;
class StatsController;

class TranslationService : public BaseService, public ITranslationService {
public:
    void loadTranslations() override;

protected:
    void onLoadError(const net::HttpAnswer&) override;
    void onUnreadableAnswer() override;

private:
    void translationsArrived(const Value& bundles);

    Inject<util::i18n::I18NManager> _texts;
    Inject<ShippedTexts> _shipped;
    Inject<BaseSignal> _loaded{"TranslationsLoadedSignal"};
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<StatsController> _stats;
};

}

#pragma once
#include "doors/Languages.h"
#include "server/BaseService.h"

namespace device {
class Files;
}
namespace model {
class IEncryptedStorage;
class PreloaderProgressTracker;
}
namespace util::i18n {
class I18NManager;
}

namespace service {

class StatsController;

class TranslationService : public BaseService, public ITranslationService {
public:
    void speak() override;
    void loadTranslations() override;

protected:
    void onLoadError(const net::HttpAnswer&) override;
    void onUnreadableAnswer() override;

private:
    void translationsArrived(const Value& bundles);

    Inject<util::i18n::I18NManager> _texts;
    Inject<device::Files> _files;
    Inject<model::IEncryptedStorage> _storage;
    Inject<BaseSignal> _loaded{"TranslationsLoadedSignal"};
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<StatsController> _stats;
};

}

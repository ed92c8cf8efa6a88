#include "Kernel.h"
#include "gifts/CustomBuyDialog.h"
#include "gifts/FloaterPopup.h"
#include "gifts/GiftLogView.h"
#include "gifts/GiftSelector.h"

namespace features {

void installGiftOffers(Kernel&);
void installSendAndReceive(Kernel&);

void installGifts(Kernel& k)
{
    using namespace dataModel;
    k.classes.add<spec::BegSpec, spec::GiftingOfferSpec, spec::GiftListSpec, spec::CurrencyExchangePackageSpec>();
    k.classes.add<GiftableFriend, social::SocialGiftReceive, social::SocialGiftSend, view::GiftLogView>();
    k.injector.singleton<service::CurrencyPackageStoreService>();
    k.injector.singleton<model::Gifts>();
    installGiftSelector(k);
    installCustomBuyDialog(k);
    installFloaterPopups(k);
    installGiftOffers(k);
    installSendAndReceive(k);
}

}

#include "slots/AutoSpinSelectorView.h"
#include "Kernel.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "ui/controls/ZAZList.h"
#include "view/BaseViewMediator.h"

namespace view {

AutoSpinSelectorView::AutoSpinSelectorView(display::DisplayObject* target)
    : BaseView(target ? "slots/autoSpinSelectorLayout.json" : "slots/mobileAutoSpinSelectorLayout.json")
    , _target(target)
{
    _showActivity = false;
}

}

namespace {

constexpr struct {
    int spins, level;
} choices[] = {{5, 0}, {10, 0}, {25, 7}, {50, 10}, {100, 15}, {200, 20}};

class AutoSpinSelectorMediator : public mediator::ViewMediatorOf<view::AutoSpinSelectorView> {
    void registerListeners() override
    {
        listen(*_start, [this] { view().removeFromParent(true); });
        auto* options = getControl<ui::controls::ZAZList>("options");
        if (!options)
            return;
        auto items = make<kit::ListCollection>();
        for (const auto& [spins, level] : choices)
            items->add(Value::map({{"spins", spins}, {"isOpen", player->level() >= level}}));
        options->setDataProvider(items);
        view().setVisible(false); // not without its buttons
        listenOnce(options->onAllItemRenderersLoaded, [this, options] {
            view().setVisible(true);
            for (int i = 0; auto* row = options->rowFor(i); ++i)
                row->setEnabled(row->data()["isOpen"].truth());
        });
        listen(*options, display::EventType::Change,
            [this, options] { _start->dispatch(options->selectedItem()["spins"].toInt32()); });
    }
    void layoutComplete() override
    {
        const display::DisplayObject* target = view().target();
        if (!target || !target->stage())
            return;
        constexpr double shareToTheLeft = 0.8;
        const Point corner = view().parent()->fromStage(target->toStage({}));
        view().setX(corner.x - shareToTheLeft * view().width());
        view().setY(corner.y - view().height());
    }

    Inject<signals::StartAutoSpinSignal> _start{"StartAutoSpinSignal"};
};

}

void features::installAutoSpins(Kernel& k)
{
    k.injector.singleton<signals::StartAutoSpinSignal>("StartAutoSpinSignal");
    k.mediators.map<view::AutoSpinSelectorView, AutoSpinSelectorMediator>();
}

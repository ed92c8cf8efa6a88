#pragma once
#include "Kernel.h"
#include "doors/MakeView.h"
#include "view/BaseDialog2ViewMediator.h"
#include "view/PopupManager.h"

namespace view {

struct DialogLooks {
    bool showsActivity = true; // while its files load
};

// A dialog without code of its own. Its mediator does everything.
template <class M> class DialogFor : public BaseDialog2View {
public:
    DialogFor(std::string name, std::string layout, const DialogLooks& looks = {})
        : BaseDialog2View(std::move(layout))
        , _name(std::move(name))
    {
        _showActivity = looks.showsActivity;
    }
    std::string viewName() const override { return _name; }

private:
    const std::string _name;
};

// Registers a dialog under a name: popups->open(name) shows the layout with a mediator of class M.
template <class M>
void offerDialog(Kernel& kernel, const std::string& name, const std::string& layout, const DialogLooks& looks = {})
{
    static_assert(std::is_base_of_v<mediator::BaseDialog2ViewMediator, M>);
    kernel.mediators.map<DialogFor<M>, M>();
    kernel.injector.value(MakeView([=] { return make<DialogFor<M>>(name, layout, looks); }), name);
}

}

namespace command {

// Opens a dialog for a signal.
template <auto& dialog, view::PopupSettings settings = {}> class OpenCommand : public Command {
public:
    void execute() { _popups->open(dialog, settings); }

private:
    Inject<view::PopupManager> _popups;
};

}

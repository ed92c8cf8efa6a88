#pragma once
#include "bingo/BingoService.h"
#include "bingo/BingoTemplateView.h"
#include "doors/Store.h"

namespace mediator {

// Base of the parts into which BingoTemplateMediator divides its work.
class HallPart : public Scoped, public view::ControlGetters<HallPart> {
public:
    explicit HallPart(view::BingoTemplateView& view)
        : _view(view)
    {
    }
    viewLayout::ViewLayout& layout() const { return _view.layout(); }

protected:
    view::BingoTemplateView& view() const { return _view; }
    FrameClock& clock() override { return _view.clock(); }
    processes::BaseProcessManager& processManager() const { return _view.processManager(); }
    const model::BingoRoomModel::Spec* spec() const { return _room->locationSpec(); }
    void setContextValue(std::string_view name, const Value& value) { _view.setContextValue(name, value); }
    bool playSound(std::string_view id) const; // false: this hall has no such sound
    bool canPay(const std::string& currency, double price) const; // if not, a dialog offers more of this currency

    Inject<model::BingoRoomModel> _room;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IBingoService> _service;

private:
    view::BingoTemplateView& _view;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
};

}

#pragma once
#include "machines/HandBuiltMachines.h"
#include "slots/family/BonusBoard.h"
#include "view/BaseViewMediator.h"

namespace view {

// What the otter finds below the covers, one after the other. Pays are in chips, and not multiplied yet.
struct BunPlan {
    enum Topping { Bun = 0, Chili = 17, Bacon = 21 }; // and others between them
    struct Find {
        int topping;
        double pay;
        int multiplier; // 0: there is no bun yet to put it on
    };
    std::string name;
    double bet = 0, total = 0;
    std::vector<Find> finds;
    static std::optional<BunPlan> read(const data::betable::SlotsOutcome&); // none: it can't be played
};

// The kitchen of the boat: covers to lift on the right, and the bun that grows on the left.
class ZodizuVadodurezaduZizeraBonusGameView : public BonusBoard {
public:
    ZodizuVadodurezaduZizeraBonusGameView(BunPlan, double totalBet);
    const BunPlan& plan() const { return _plan; }
    double payOf(int topping) const; // chips for one, or for a slice
    Signal<> introComplete; // the kitchen hides the machine

    enum Layer { BottomBun = 0, FirstSlice = 21, DoubleBun, TripleBun, TopBun, Award, OtherSlices }; // others as the toppings
    static constexpr int mostSlices = 6;
    void addTopping(int layer);
    int layers() const; // on the plate
    void raiseShield(bool isUp) { show("touchShield", isUp); } // no cover can be lifted

private:
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    void land(double drop, double pause);
    void showCaption(const char* name, double y);
    void pour(const Ref<display::DisplayObject>& sauce, int topping);
    void sparkle(bool starts);

    const BunPlan _plan;
    Ref<const dataModel::bonus::BurgerBuilderData> _data;
    display::Container* _burger = nullptr;
    double _top = 152; // of the bun, over the container's lower edge
};

}

namespace mediator {

class ZodizuVadodurezaduZizeraBonusGameMediator : public ViewMediatorOf<view::ZodizuVadodurezaduZizeraBonusGameView> {
    void layoutComplete() override;

    void blink();
    void startBlinking();
    void lift(display::DisplayObject& cover);
    Ref<display::DisplayObject> turn(display::DisplayObject& cover, int topping);
    void findBun(display::DisplayObject& face);
    void showPrompt(bool isTime);
    void pay(const Ref<display::DisplayObject>& face, size_t index);
    void addSlice(const Ref<display::DisplayObject>& face, int slice, int slices, int multiplier);
    void stampCovers(int multiplier);
    void showOthers();

    std::vector<display::DisplayObject*> _covers;
    display::Container* _faces = nullptr; // of the covers that were lifted
    size_t _found = 0;
    bool _hasBun = false;
    Call _blinking, _prompt;
};

}

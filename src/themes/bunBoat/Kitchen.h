#pragma once
#include "machines/HandBuiltMachines.h"
#include "slots/family/BonusBoard.h"
#include "view/BaseViewMediator.h"

namespace view {

// The server's result of the bonus game: what is under the covers, in order. Pays are in chips, before the multiplier.
struct BunPlan {
    enum Topping { Bun = 0, Chili = 17, Bacon = 21 }; // the others have the numbers between them
    struct Find {
        int topping;
        double pay;
        int multiplier; // 0: found before the first bun, and not paid
    };
    std::string name;
    double bet = 0, total = 0;
    std::vector<Find> finds;
    static std::optional<BunPlan> read(const data::betable::SlotsOutcome&); // empty: the outcome can't be played as this game
};

// The bonus game in the boat's kitchen: covers to lift on the right, and the burger that grows on the left.
class ZodizuVadodurezaduZizeraBonusGameView : public BonusBoard {
public:
    ZodizuVadodurezaduZizeraBonusGameView(BunPlan, double totalBet);
    const BunPlan& plan() const { return _plan; }
    double payOf(int topping) const; // chips for one topping; for bacon, for one slice
    Signal<> introComplete; // the kitchen covers the machine now

    // Toppings have their own numbers, 1 to 21.
    enum Layer { BottomBun = 0, FirstSlice = 21, DoubleBun, TripleBun, TopBun, Award, OtherSlices };
    static constexpr int mostSlices = 6;
    void addTopping(int layer);
    int layers() const; // number of layers on the plate
    void raiseShield(bool isUp) { setShownIfThere("touchShield", isUp); } // up: no cover can be lifted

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
    double _top = 152; // top of the burger, in points above the container's lower edge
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
    display::Container* _faces = nullptr; // what was under the lifted covers
    size_t _found = 0;
    bool _hasBun = false;
    Call _blinking, _prompt;
};

}

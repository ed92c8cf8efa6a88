#pragma once
#include "records/CollectionSpecs.h"
#include "view/BaseView.h"

namespace model {
class Collected;
}

namespace ui::controls {

// Shows one collectible. Its frame tells whether the player has found it, or can buy it. Changes made before the layout has
// loaded are shown when it has.
class CollectibleButton : public view::BaseView {
public:
    using Piece = dataModel::spec::CollectibleSpec;
    CollectibleButton();

    const Ref<const Piece>& collectible() const { return _piece; }
    // Null shows an empty place. `force` draws the same piece again, since the player may have found it.
    void setData(Ref<const Piece>, bool force = false);
    Signal<const Piece&> onClick;

    void incSize(); // marks it as selected
    void resetSize();
    void onPurchased(); // shows it as found
    void playParticleEffect(); // celebrates a new find
    void doCollectionReset(); // shows it as missing, after a restart of the collection
    // Shows a collection on the buttons of a layout's group "collectibleButton", and celebrates the piece that was just found.
    static void fill(const view::BaseView&, const std::vector<Ref<const Piece>>&, int32_t found = 0);
    static void describe(Describe<CollectibleButton>&);

private:
    enum Skin { Disabled, Enabled, Reset, Collected, Purchase };
    void layoutComplete() override;
    void removeFromStage() override;
    void tapped(const display::TouchEvent&);
    void chooseVariant();
    void show();
    void showLook(bool isBright, bool isEnabled, Skin selected);
    void resize(bool isLarge);
    ZAZButton* frame() const;

    Ref<const Piece> _piece;
    std::string _skins[5]; // textures
    display::DisplayObject* _group = nullptr; // the part that grows when selected
    Point _start;
    bool _isLarge = false;
    Inject<model::Collected> _collected;
};

}

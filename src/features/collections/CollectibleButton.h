#pragma once
#include "records/CollectionSpecs.h"
#include "view/BaseView.h"

namespace model {
class Collected;
}

namespace ui::controls {

// A place for one collectible. Its frame says whether the player has it, or could have it. What it is told before its layout is
// there shows with it.
class CollectibleButton : public view::BaseView {
public:
    using Piece = dataModel::spec::CollectibleSpec;
    CollectibleButton();

    const Ref<const Piece>& collectible() const { return _piece; }
    void setData(Ref<const Piece>, bool force = false); // none: an empty place. By force: the player may have it by now
    Signal<const Piece&> onClick;

    void incSize(); // as long as it is chosen
    void resetSize();
    void onPurchased();
    void playParticleEffect(); // it has just come
    void doCollectionReset(); // it is to be found once more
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
    display::DisplayObject* _group = nullptr; // that grows
    Point _start;
    bool _isLarge = false;
    Inject<model::Collected> _collected;
};

}

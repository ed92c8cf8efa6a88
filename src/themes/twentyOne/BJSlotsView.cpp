#include "twentyOne/BJSlotsView.h"
#include "animations/AnimationUtil.h"
#include "display/Image.h"
#include "machines/SlotsBetResponse.h"
#include "slots/classic/ClassicWinDisplay.h"
#include "slots/machine/SlotsControls.h"
#include "time/Timeline.h"
#include "ui/controls/LocLabel.h"
#include "wiring/Injector.h"

namespace view {

using animations::AnimationUtil;

namespace {

constexpr int twentyOne = 21;
constexpr const char *valueText = "handValueText", *valueLight = "handValueHighlight", *valueMark = "handValueStrikethrough";

// Highlights one winning hand after the other, together with its value.
class HandWinDisplay : public ClassicWinDisplay {
public:
    explicit HandWinDisplay(BJSlotsView& view)
        : ClassicWinDisplay(view)
        , _table(view)
    {
    }

private:
    size_t numSymbolsToHighlight(const Outcome& outcome) const override
    {
        const auto* hand = dynamic_cast<const BJSlotsView::Hand*>(&outcome);
        return hand ? hand->handCards.size() : ClassicWinDisplay::numSymbolsToHighlight(outcome);
    }
    Ref<Animation> createPaylineHighlight(Turn turn) override
    {
        auto* light = dynamic_cast<const BJSlotsView::Hand*>(turn.outcome.get())
            ? _table.besideHand(valueLight, size_t(turn.index))
            : nullptr;
        Ref<Animation> line = ClassicWinDisplay::createPaylineHighlight(std::move(turn));
        if (!light)
            return line;
        light->setVisible(true);
        const animations::Targets value(*light->parent());
        Ref<Animation> pulse = _table.layout().animation.playAnimation("winningHandValue", value, {}, _table.layout());
        if (!pulse)
            return line;
        Ref<Timeline> both = Timeline::make();
        both->insert(std::move(line), 0);
        both->insert(std::move(pulse), 0);
        return both;
    }

    BJSlotsView& _table;
};

// There is no intro: the cards are on the table from the start.
class TableControls : public SlotsControls {
public:
    using SlotsControls::SlotsControls;

private:
    void doIntro(Callback<> complete) override
    {
        _view.wins().kill();
        complete();
    }
};

// A machine spec without blackjack rules gets the default rules.
Ref<const BJSlotsView::Rules> rulesOf(const dataModel::spec::SlotMachineSpec& machine)
{
    if (const auto* rules = dynamic_cast<const BJSlotsView::Rules*>(&machine))
        return rules;
    return make<BJSlotsView::Rules>();
}

}

BJSlotsView::BJSlotsView(const SlotMachineSpec& machine, std::string layout, bool skipSplash)
    : SlotsWindow(machine, std::move(layout), skipSplash)
    , _rules(rulesOf(machine))
{
}

void BJSlotsView::registerResources(resources::ResourceBundle& bundle)
{
    const std::string folder = "images2/BlackjackSlots/" + themeName() + "/";
    const resources::LoadOptions needed{.deferrable = false};
    for (const char* name : {"Cards", "UI", "PhoneUI"})
        bundle.addTextureAtlas(name, folder + name + ".jxr", needed);
    bundle.addTextureAtlas("PayoutFrame", folder + "Slots_" + themeName() + "_PayoutFrame.jxr", needed);
    loadThemeSounds();
}

void BJSlotsView::layoutComplete()
{
    _dealerArea = getLayoutGroup("dealerCards");
    if (!_dealerArea)
        return layoutFailed();
    SlotsWindow::layoutComplete();
    _dealer = _injector->make<DealersHand>(*this);
    initializePaylineIndexes();
    constexpr int deck = 52;
    setShoeCardsRemaining(_rules->numberOfDecks * deck);
    listen(*_reelStopped, &BJSlotsView::onReelStopped);
    listen(*_symbolStopped, &BJSlotsView::onSymbolStopped);
}

void BJSlotsView::removeFromStage()
{
    SlotsWindow::removeFromStage();
    if (_dealer)
        _dealer->dispose();
}

Ref<WinDisplay> BJSlotsView::makeWinDisplay()
{
    return make<HandWinDisplay>(*this);
}

Ref<SlotsControls> BJSlotsView::makeControls()
{
    return _injector->make<TableControls>(*this);
}

// Hands

const BJSlotsView::Hand* BJSlotsView::handOn(size_t line, const Answer& spin)
{
    return line < spin.outcomes.size() ? dynamic_cast<const Hand*>(spin.outcomes[line].get()) : nullptr;
}

// The layout has the same number of displays for each row; lines take those of their first row in order.
void BJSlotsView::initializePaylineIndexes()
{
    const auto& lines = spec().paylines();
    const size_t perRow = lines.size() / size_t(std::max(spec().windowHeight, 1));
    std::vector<bool> isTaken(size_t(getControlGroupLength(valueText)));
    _paylineIndex.assign(lines.size(), -1);
    for (size_t line = 0; line < lines.size(); ++line) {
        size_t place = lines[line].empty() ? 0 : size_t(std::max(lines[line][0], 0)) * perRow;
        while (place < isTaken.size() && isTaken[place])
            ++place;
        if (place >= isTaken.size())
            continue;
        isTaken[place] = true;
        _paylineIndex[line] = int(place);
    }
}

display::DisplayObject* BJSlotsView::besideHand(const char* group, size_t line) const
{
    return line < _paylineIndex.size() && _paylineIndex[line] >= 0 ? getControlFromGroup(group, _paylineIndex[line]) : nullptr;
}

void BJSlotsView::setHandValue(size_t line, int value)
{
    auto* text = dynamic_cast<kit::Label*>(besideHand(valueText, line));
    if (!text)
        return;
    constexpr double faded = 0.55;
    const bool isOut = value > twentyOne;
    text->setPlainText(isOut ? util::i18n::Translation::get("Slots", "bust") : std::to_string(value));
    text->setAlpha(isOut ? faded : 1);
    if (isOut)
        playSound("paylineBust");
}

void BJSlotsView::clearHandValues()
{
    _dealer->clearOutcome();
    setDealerHandValue(0);
    for (int i = 0; i < getControlGroupLength(valueText); ++i) {
        if (auto* text = getLabelFromGroup(valueText, i)) {
            text->setPlainText("0");
            text->setAlpha(1);
        }
        if (auto* light = getControlFromGroup(valueLight, i)) {
            light->setVisible(false);
            light->parent()->setScaleX(1);
            light->parent()->setScaleY(1);
        }
        setShown(getControlFromGroup(valueMark, i), false);
    }
}

// A spin

void BJSlotsView::spin()
{
    for (Call& call : std::exchange(_suspense, {}))
        call.cancel();
    _heldBlackjacks.clear();
    _blackjacks = 0;
    SlotsWindow::spin();
}

void BJSlotsView::stopWindow(const Answer& answer, bool quickStop)
{
    _spin = &answer;
    SlotsWindow::stopWindow(answer, quickStop);
    if (quickStop)
        _dealer->finishAtOnce();
}

void BJSlotsView::onReelStopped(int reel)
{
    takeFromShoe(reelEngine().columnHeights[size_t(reel)]);
}

// Celebrates a blackjack when its second card has landed. After an ace there is a short delay, for suspense.
void BJSlotsView::onSymbolStopped(util::BaseSymbol& card)
{
    constexpr int second = 1;
    constexpr double suspense = 0.75; // seconds
    const auto& lines = spec().paylines();
    for (size_t line = 0; card.reelIndex == second && _spin && line < lines.size(); ++line) {
        const Hand* hand = handOn(line, *_spin);
        if (!hand || hand->handOutcome != Hand::BLACKJACK || lines[line].size() <= second || lines[line][second] != card.rowIndex)
            continue;
        const Ref<util::BaseSymbol> shown = &card;
        if (card.spec->name.starts_with('A'))
            _suspense.push_back(machineClock().clock().after(suspense, bind([this, shown] { celebrate(shown); })));
        else
            celebrate(shown);
    }
}

void BJSlotsView::celebrate(Ref<util::BaseSymbol> card)
{
    if (_dealer->mayHaveBlackjack())
        _heldBlackjacks.push_back(std::move(card));
    else
        showPlayerBlackjack(*card);
}

void BJSlotsView::showHeldBlackjacks()
{
    for (const auto& card : std::exchange(_heldBlackjacks, {}))
        showPlayerBlackjack(*card);
}

void BJSlotsView::showPlayerBlackjack(util::BaseSymbol& card)
{
    const int number = _blackjacks++;
    display::Container* over = clip().parent();
    if (!over || !card.parent())
        return;
    auto sign = make<display::Image>(layout().getTexture("UI/Blackjack"));
    sign->setName("playerBlackjack");
    sign->setTouchable(false);
    AnimationUtil::setPivotPoint(*sign, 0.5, 0.5);
    over->addChild(sign);
    AnimationUtil::moveTo(*sign, card);
    playSound("shotgun");
    const Callback<> gone = bind([sign] { sign->removeFromParent(true); });
    if (Ref<Animation> shown = layout().animation.playAnimation("playerBlackjack", *sign, gone, layout()))
        spinClock().tweens.add("blackjack" + std::to_string(number), shown);
    else
        gone();
}

// Dealer and shoe

Point BJSlotsView::middleOf(const char* group) const
{
    auto* place = getControl(group);
    if (!place)
        return {};
    const Rect box = place->bounds(_dealerArea);
    return {box.x + box.width / 2, box.y + box.height / 2};
}

Point BJSlotsView::dealerSpawnPoint() const
{
    return middleOf("deckShoeInfo");
}

void BJSlotsView::setDealerHandValue(int value)
{
    write("dealerHandValue", value > twentyOne ? "" : std::to_string(value));
}

void BJSlotsView::setShoeCardsRemaining(int count)
{
    if (!isMixedAlways() && _shoeCards > 0 && count > _shoeCards) {
        play("shuffling", "shuffling");
        playSound("shuffling");
    }
    _shoeCards = count;
    showShoe();
}

void BJSlotsView::takeFromShoe(int cards)
{
    setShoeCardsRemaining(_shoeCards - cards);
}

void BJSlotsView::showShoe()
{
    constexpr double deck = 52;
    const int decks = _rules->numberOfDecks;
    if (auto* text = getLocLabel("deckShoeInfoLabel1"))
        text->setData({decks});
    auto* text = getLocLabel("deckShoeInfoLabel2");
    if (!text)
        return;
    if (isMixedAlways())
        return text->setText("{UI.Deck_Shoe_Continuous_Shuffle}");
    const double left = decks > 0 ? std::floor(_shoeCards / (decks * deck) * 100 + 0.5) : 0;
    text->setData({std::max(left, 0.)});
}

}

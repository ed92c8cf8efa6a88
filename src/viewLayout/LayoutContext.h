#pragma once
#include "base/Dictionary.h"
#include "core/Serialization.h"
#include "viewLayout/LayoutEntry.h"
#include "wiring/Signal.h"

namespace display {
class DisplayObject;
}

namespace viewLayout {

class ViewLayout;

// The named values of one layout, and everything that depends on them: expressions read them, bindings set fields of controls
// again when a value has changed, and triggers call functions.
//
// A name can be written plain or in braces. Both forms have the same value, but bindings and triggers only notice changes under
// the form that they use: "@({score}*2)" isn't evaluated again when "score" is set.
class LayoutContext : public validator::IEvalLookup {
public:
    explicit LayoutContext(ViewLayout&);
    ~LayoutContext() override;

    void initialize(const Value& values); // without evaluating them or running bindings
    void clear();
    // The player's experiments, whose names get the value true. After this call, all names without a value are false.
    void setTags(std::vector<std::string> tags) { _tags = std::move(tags); }

    Value get(std::string_view name) const;
    // also in child views; runs bindings and triggers if the value has changed, or always with force
    Value set(std::string_view name, const Value&, bool force = false);
    Value store(std::string_view name, const Value&); // without running bindings
    void setAll(const Value& values);
    // For texts of players and servers, which must not be evaluated.
    void setUnread(std::string_view name, const Value&, bool force = false);
    void writeBraced(const Value& values); // only the form in braces
    void pulse(std::string_view name, const Value&);
    void broadcast(std::string_view name);
    Value all() const;

    // Evaluates references, expressions, bindings and percentages. All other values stay unchanged.
    Value evaluate(const Value&);
    Value calculate(std::string_view expression);
    Value reference(const validator::Name&, display::DisplayObject* target = nullptr);
    Value lookup(const validator::Name&) override;
    Object* callable() override;
    std::string substitute(std::string_view text) const;

    // The current value of a key of an entry.
    Value valueOf(const Setting&);
    double numberOf(const Setting&); // unset for texts, percentages and inches

    // Lets the serializer evaluate texts while it fills controls.
    void install(util::Serialization&);

    // The signal is dispatched when a value that the expression reads has changed, unless the result is then false or nothing.
    BaseSignal& trigger(std::string_view expression);
    BaseSignal* findTrigger(std::string_view expression);

    bool hasControlBindings() const { return !_readsControls.empty(); }
    void updateControlBindings(); // call it in each frame; it only sets fields whose value has changed
    void removeBindings(const Object& control);
    void removeAllBindings();

    // Sets the control to which "this" and "groupIndex" refer, until the end of the scope.
    class Speaking {
    public:
        Speaking(LayoutContext&, display::DisplayObject*);
        ~Speaking();

    private:
        LayoutContext& _context;
        display::DisplayObject* const _before;
    };

private:
    struct Binding;
    struct Trigger;
    struct Slot {
        Value value;
        std::vector<std::shared_ptr<Binding>> bindings;
        std::vector<std::shared_ptr<Trigger>> triggers;
    };
    struct Entry {
        Slot plain, braced;
    };

    Slot* find(std::string_view name);
    Slot& slot(std::string_view name);
    void put(std::string_view name, const Value&);
    Value read(const Value&); // evaluates references and expressions
    void note(std::string_view name); // registers that the current binding or trigger reads this value
    Value orTag(Value, std::string_view name) const;
    display::DisplayObject* controlNamed(std::string_view, display::DisplayObject* target);
    Value member(const validator::Name&, display::DisplayObject* target);
    Value bound(std::string_view expression);
    std::shared_ptr<Binding> bindingFor(std::string_view expression);
    void write(Binding&);
    void runBindings(std::string_view name);
    void runTriggers(std::string_view name);
    double numberFrom(std::string_view text);
    std::string textFrom(std::string_view text);

    ViewLayout& _layout;
    util::Serialization* _serializer = nullptr;
    Dictionary<std::string, Entry> _entries; // by plain name
    std::optional<std::vector<std::string>> _tags;
    display::DisplayObject* _speaker = nullptr;

    std::unordered_map<const Object*, std::vector<std::shared_ptr<Binding>>> _bindings; // by target
    std::vector<std::shared_ptr<Binding>> _readsControls;
    std::map<std::string, std::shared_ptr<Trigger>, std::less<>> _triggers;
    std::shared_ptr<Binding> _binding; // the binding whose expression is being evaluated
    std::shared_ptr<Trigger> _trigger;
    bool _isWriting = false;
};

}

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

// The named values of one layout, and all that depends on them: references and expressions read them, bindings write members
// again when what they read has changed, triggers call functions.
//
// A name may be written plain or in braces. Both read the same value, but each hears only of changes under the form in which it
// was written itself: "@({score}*2)" is not calculated again when "score" is set.
class LayoutContext : public validator::IEvalLookup {
public:
    explicit LayoutContext(ViewLayout&);
    ~LayoutContext() override;

    void initialize(const Value& values); // as they are, and silently
    void clear();
    // The player's experiments, true as names. From then on every name without a value is false.
    void setTags(std::vector<std::string> tags) { _tags = std::move(tags); }

    Value get(std::string_view name) const;
    Value set(std::string_view name, const Value&, bool force = false); // child views first; tells when it is another value
    Value store(std::string_view name, const Value&); // silently
    void setAll(const Value& values);
    // Texts of players and servers are no expressions.
    void setUnread(std::string_view name, const Value&, bool force = false);
    void writeBraced(const Value& values); // only for keys in texts
    void pulse(std::string_view name, const Value&);
    void broadcast(std::string_view name);
    Value all() const;

    // A text in one of the forms of layouts gives what it stands for.
    Value evaluate(const Value&);
    Value calculate(std::string_view expression);
    Value reference(const validator::Name&, display::DisplayObject* target = nullptr);
    Value lookup(const validator::Name&) override;
    Object* callable() override;
    std::string substitute(std::string_view text) const;

    // What a key of an entry gives now.
    Value valueOf(const Setting&);
    double numberOf(const Setting&); // only real numbers: not those of texts
    std::string textOf(const Setting&); // of a plain text

    // For the serializer that fills controls.
    void install(util::Serialization&);

    // The function runs whenever a value changes that the expression reads, unless it then gives false or nothing.
    BaseSignal& trigger(std::string_view expression);
    BaseSignal* findTrigger(std::string_view expression);

    bool hasControlBindings() const { return !_readsControls.empty(); }
    void updateControlBindings(); // each frame; writes only what has changed
    void removeBindings(const Object& control);
    void removeAllBindings();

    // Who "this" and "groupIndex" speak of.
    class Speaking {
    public:
        Speaking(LayoutContext&, display::DisplayObject*);
        ~Speaking();

    private:
        LayoutContext& _context;
        display::DisplayObject* const _before;
    };
    display::DisplayObject* speaker() const { return _speaker; }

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
    Value read(const Value&); // references and expressions at this moment
    void note(std::string_view name); // an expression reads it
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
    std::shared_ptr<Binding> _binding; // whose expression is being read for the first times
    std::shared_ptr<Trigger> _trigger;
    bool _isWriting = false;
};

}

#pragma once
#include "base/Callback.h"
#include "base/Object.h"
#include "base/Value.h"
#include "core/Evaluation.h"
#include <concepts>
#include <functional>
#include <optional>
#include <vector>

namespace animations {

// Finds controls by name: a layout, or its view.
class INamedControls {
public:
    virtual ~INamedControls() = default;
    virtual Object* controlNamed(const std::string& name) = 0;
};

// The names of an animation's targets: none, one, or several.
struct TargetNames {
    explicit TargetNames(const Value& = {}); // a text or a list of texts
    std::vector<std::string> names;
    bool isList = false;
};

// The targets of an animation: one object, or objects found by name. Doesn't keep them alive.
class Targets {
public:
    using Find = std::function<Object*(const std::string& name)>;

    Targets() = default; // no targets
    Targets(Object& object)
        : _object(&object)
        , _isGiven(true)
    {
    }
    // The empty name means the object that plays the animation.
    explicit Targets(Find find)
        : _find(std::move(find))
        , _isGiven(true)
    {
    }

    bool isGiven() const { return _isGiven; }
    // For a layout or view: its control with that name. For any other single object: its member with that name.
    Object* find(const std::string& name) const;
    std::vector<Object*> find(const TargetNames&) const; // without names, the targets themselves

private:
    Weak<Object> _object;
    Find _find;
    bool _isGiven = false;
};

// Evaluates expressions in brackets with a layout or another IEvaluator, as long as that exists.
class Evaluator {
public:
    Evaluator() = default;
    template <class T>
    requires std::derived_from<T, validator::IEvaluator> && std::derived_from<T, Object> Evaluator(T& evaluator)
        : _owner(&evaluator)
        , _evaluator(&evaluator)
    {
    }
    explicit operator bool() const { return bool(_owner); }
    Value evaluate(const Value& value) const { return _owner ? _evaluator->evaluate(value) : value; }
    Value evaluateBracketed(const Value& value) const { return value.text().starts_with('(') ? evaluate(value) : value; }

private:
    Weak<Object> _owner;
    validator::IEvaluator* _evaluator = nullptr;
};

// Settings that the caller adds to an animation.
struct Vars {
    Vars() = default;
    Vars(Value settings)
        : settings(std::move(settings))
    {
    }
    Vars(Callback<> onComplete)
    {
        if (onComplete)
            this->onComplete = std::move(onComplete);
    }
    template <class F>
    Vars(Bound<F> onComplete)
        : Vars(Callback<>(std::move(onComplete)))
    {
    }

    Value settings; // replace settings with the same names
    std::optional<Callback<>> onComplete; // an empty callback also suppresses the "complete" event
};

}

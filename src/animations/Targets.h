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

// Whoever knows controls by their names: a layout, and the view that it builds.
class INamedControls {
public:
    virtual ~INamedControls() = default;
    virtual Object* controlNamed(const std::string& name) = 0;
};

// Whom an animation names: nobody, one, or several.
struct TargetNames {
    explicit TargetNames(const Value& = {}); // a text or a list of texts
    std::vector<std::string> names;
    bool isList = false;
};

// Whom an animation moves: one object, or those whom somebody finds by their names. Held weakly.
class Targets {
public:
    using Find = std::function<Object*(const std::string& name)>;

    Targets() = default; // nobody
    Targets(Object& object)
        : _object(&object)
        , _isGiven(true)
    {
    }
    // No name stands for whoever plays the animation.
    explicit Targets(Find find)
        : _find(std::move(find))
        , _isGiven(true)
    {
    }

    bool isGiven() const { return _isGiven; }
    // Of one object: what lies in the member of that name, or the control that it finds as a layout or a view.
    Object* find(const std::string& name) const;
    std::vector<Object*> find(const TargetNames&) const; // without names the targets themselves

private:
    Weak<Object> _object;
    Find _find;
    bool _isGiven = false;
};

// A layout, or whoever else knows what the texts in brackets stand for, as long as it lives.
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

// What a caller adds to an animation.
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

    Value settings; // they replace those of the same names
    std::optional<Callback<>> onComplete; // an empty one: nobody is told, not even listeners of "complete"
};

}

#pragma once
// A number of a unit, or a place of it, that is held to its bounds, may refuse a change, and tells each set:
//
//   ValueProperty<float> Hp{100};
//   Hp.SetRange(100);
//   Hp.PostSetValue.AddListener(Callback<bool, float>(this, &Unit::OnHp));     whether it changed, and what it is now
//   Hp.SetValue(Hp.Value() - 130);                                             0; the wanted value was -30
//
// Who has reacted to a change calls Clean. Places, turns and boxes have no bounds.

#include <optional>

#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"

template <class T>
class ValueProperty {
public:
    explicit ValueProperty(T value = T()) : LastValue(value), value(value), maxValue(value) {}
    ValueProperty(const ValueProperty&) = delete;

    const T& Value() const { return value; }
    void SetValue(const T& wanted) {
        if (PreSetValue.Invoke(wanted)) {
            LastValue = value;
            changeValueWithoutRangeCheck = wanted;
            value = Bounded(wanted);
            dirty = dirty || !Same(LastValue, value);
        }
        PostSetValue.Invoke(dirty, value);
    }
    const T& ChangeValueWithoutRangeCheck() const { return changeValueWithoutRangeCheck; }  // what was asked for last
    bool Dirty() const { return dirty; }
    void Clean() { dirty = false; }

    // For later sets. Without an upper bound so far only the lower one holds, which is 0.
    void SetRange(std::optional<T> max, std::optional<T> min = {}) {
        if (max) maxValue = *max, hasMax = true;
        if (min) minValue = *min;
    }
    const T& MaxValue() const { return maxValue; }
    const T& MinValue() const { return minValue; }
    void SetOriginalValue(const T& original) { OriginalValue = value = original; }  // tells nobody

    void Clear() {
        dirty = false;
        PreSetValue.Clear();
        PostSetValue.Clear();
    }

    T LastValue, OriginalValue{};
    SafePredicate<T> PreSetValue;      // the last answer decides
    SafeAction<bool, T> PostSetValue;  // after refused sets, too

private:
    T Bounded(const T& wanted) const {
        if constexpr (std::is_arithmetic_v<T>) {
            const T bounded = std::max(wanted, minValue);
            return hasMax ? std::min(bounded, maxValue) : bounded;
        } else {
            return wanted;
        }
    }
    static bool Same(const T& a, const T& b) {
        if constexpr (std::is_arithmetic_v<T>)
            return a == b;
        else if constexpr (requires { Near(a, b); })
            return Near(a, b);
        else
            return false;  // each set of a turn or a box counts
    }

    T value, maxValue, minValue{}, changeValueWithoutRangeCheck{};
    bool hasMax = false, dirty = false;
};

#pragma once
// A number or a place of a unit. It stays within its bounds, may refuse a change, and reports each set:
//
//   ValueProperty<float> Hp{100};
//   Hp.SetRange(100);
//   Hp.PostSetValue.AddListener(Callback<bool, float>(this, &Unit::OnHp));     whether it changed, and what it is now
//   Hp.SetValue(Hp.Value() - 130);                                             0; the wanted value was -30
//
// Listeners call Clean after they have reacted to a change. Places, turns and boxes have no bounds.

#include <memory>
#include <optional>

#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"

// The operations on a type's values. Integers wrap. An operation that a type lacks returns the left value, or "not
// equal".
template <class T>
struct ValueOperationProperty {
    static T GetAddValue(const T& left, const T& right) {
        if constexpr (requires { left + right; })
            return static_cast<T>(left + right);
        else
            return left;
    }
    static T GetSubValue(const T& left, const T& right) {
        if constexpr (requires { left - right; })
            return static_cast<T>(left - right);
        else
            return left;
    }
    static bool GetEqualValue(const T& left, const T& right) {
        if constexpr (std::is_arithmetic_v<T>)
            return left == right;
        else if constexpr (requires { Near(left, right); })
            return Near(left, right);
        else
            return false;
    }
    static T GetMinValue(const T& left, const T& right) {
        if constexpr (std::is_arithmetic_v<T>)
            return left >= right ? right : left;
        else
            return left;
    }
    static T GetMaxValue(const T& left, const T& right) {
        if constexpr (std::is_arithmetic_v<T>)
            return left <= right ? right : left;
        else
            return left;
    }
};

// The amounts that are added to a value at each index, its levels for example. Other indexes add nothing.
template <class T>
class ValueUpgradeProperty {
public:
    explicit ValueUpgradeProperty(int32_t capacity = 0) { ResetCapacity(capacity); }

    int32_t Capacity() const { return capacity; }
    const std::vector<T>& Values() const { return values; }
    void ResetCapacity(int32_t newCapacity) {
        capacity = newCapacity;
        if (capacity > 0) values.assign(static_cast<size_t>(capacity), T());
    }
    void ResetCapacityRemainValues(int32_t newCapacity) {
        capacity = newCapacity;
        if (capacity > 0) values.resize(static_cast<size_t>(capacity));
    }
    T operator[](int32_t index) const { return Has(index) ? values[static_cast<size_t>(index)] : T(); }
    void SetValue(int32_t index, const T& value) {
        if (Has(index)) values[static_cast<size_t>(index)] = value;
    }
    void SetValues(const std::vector<T>& those) {  // the first ones
        for (int32_t i = 0; i < capacity && static_cast<size_t>(i) < those.size(); ++i)
            SetValue(i, those[static_cast<size_t>(i)]);
    }

private:
    bool Has(int32_t index) const { return index >= 0 && index < capacity; }

    int32_t capacity = 0;
    std::vector<T> values;
};

template <class T>
class ValueProperty {
    using Operation = ValueOperationProperty<T>;

public:
    explicit ValueProperty(T value = T()) : LastValue(value), value(value), maxValue(value) {}
    ValueProperty(const ValueProperty&) = delete;

    T LastValue, OriginalValue{};
    SafePredicate<T> PreSetValue;      // the last answer decides
    SafeAction<bool, T> PostSetValue;  // after refused sets, too

    const T& Value() const { return value; }
    void SetValue(T wanted) {  // by value, as it may be the last value or a bound
        if (PreSetValue.Invoke(wanted)) {
            LastValue = value;
            changeValueWithoutRangeCheck = wanted;
            value = Operation::GetMaxValue(wanted, minValue);
            if (hasMax) value = Operation::GetMinValue(value, maxValue);
            dirty = dirty || !Operation::GetEqualValue(LastValue, value);
        }
        PostSetValue.Invoke(dirty, value);
    }
    const T& ChangeValueWithoutRangeCheck() const { return changeValueWithoutRangeCheck; }  // what was asked for last
    bool Dirty() const { return dirty; }
    void Clean() { dirty = false; }

    // For later sets. Without an upper bound so far only the lower one holds, which is 0.
    void SetRange(std::optional<T> max, std::optional<T> min = {}) {
        if (max) {
            maxValue = *max;
            hasMax = true;
        }
        if (min) minValue = *min;
    }
    const T& MaxValue() const { return maxValue; }  // without a bound, the value that it was created with
    const T& MinValue() const { return minValue; }
    void SetOriginalValue(const T& original) { OriginalValue = value = original; }  // tells nobody
    void SetRangeAndOriginalValue(const T& original, std::optional<T> max, std::optional<T> min) {
        OriginalValue = original;  // the value itself stays
        SetRange(max, min);
    }

    // The value with what its upgrade adds at a number.
    T operator[](int32_t index) const { return upgrade ? Operation::GetAddValue(value, (*upgrade)[index]) : value; }
    ValueUpgradeProperty<T>& Upgrade() {
        if (!upgrade) upgrade = std::make_unique<ValueUpgradeProperty<T>>();
        return *upgrade;
    }

    void Clear() {
        dirty = false;
        PreSetValue.Clear();
        PostSetValue.Clear();
    }

private:
    T value, maxValue, minValue{}, changeValueWithoutRangeCheck{};
    bool hasMax = false, dirty = false;
    std::unique_ptr<ValueUpgradeProperty<T>> upgrade;  // few have one
};

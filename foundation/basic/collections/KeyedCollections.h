#pragma once
// Collections by key that tell more than a map does. Only tests use them.

#include <map>
#include <unordered_set>

#include "engine/core/Callback.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/OrderedMap.h"
#include "foundation/basic/logging/QNLogger.h"

namespace Collections {

// A set of values for each key, and the number of all of them.
template <class KEY, class VALUE>
class CategoriedSet {
public:
    void Add(const KEY& key, const VALUE& value) { Count += mContent[key].insert(value).second; }
    bool Contains(const KEY& key) const { return mContent.Has(key); }  // also when its values have all gone
    bool Contains(const KEY& key, const VALUE& value) const {
        const std::unordered_set<VALUE>* values = mContent.Find(key);
        return values && values->count(value);
    }
    const std::unordered_set<VALUE>* Get(const KEY& key) const { return mContent.Find(key); }
    void Remove(const KEY& key, const VALUE& value) {
        if (std::unordered_set<VALUE>* values = mContent.Find(key)) Count -= static_cast<int32_t>(values->erase(value));
    }
    void Clear(const Callback<KEY, VALUE>& cleanFunc) {
        for (const auto& [key, values] : std::exchange(mContent, {}))
            for (const VALUE& value : values) cleanFunc(key, value);
        Count = 0;
    }
    const OrderedMap<KEY, std::unordered_set<VALUE>>& Content() const { return mContent; }

    int32_t Count = 0;

private:
    OrderedMap<KEY, std::unordered_set<VALUE>> mContent;
};

enum class BinderMode { OneWay = 0, TwoWay = 1 };

// A target as the log shows it.
template <class T>
std::string TargetText(const T& target) {
    if constexpr (std::is_constructible_v<FormatArgument, const T&>)
        return Format("{0}", target);
    else
        return TypeName<T>();
}

// Each source has several targets under text keys, which can't be replaced. TwoWay also finds the latest source of a
// target.
template <class SOURCE_TYPE, class TARGET_TYPE>
class MultiBinder {
public:
    explicit MultiBinder(BinderMode direction) : mMode(direction) {}

    void Bind(const SOURCE_TYPE& source, const TARGET_TYPE& target, const std::string& bindKey) {
        Targets& targets = mBindings[source];
        if (targets.Has(bindKey)) return QNLogger::LogError("binding failed{0} ->{1}", TargetText(target), "");
        targets.Set(bindKey, target);
        if (mMode == BinderMode::TwoWay) mBackwardBindings.Set(target, source);
    }
    TARGET_TYPE GetTargetBySource(const SOURCE_TYPE& source, const std::string& bindKey) const {
        const Targets* targets = mBindings.Find(source);
        return targets ? targets->Get(bindKey) : TARGET_TYPE();
    }
    SOURCE_TYPE GetSourceByTarget(const TARGET_TYPE& target) const { return mBackwardBindings.Get(target); }
    int32_t Count() const { return static_cast<int32_t>(mBindings.Count()); }
    void ClearBindings() {
        mBindings.Clear();
        mBackwardBindings.Clear();
    }

protected:
    bool IsBound(const SOURCE_TYPE& source) const { return mBindings.Has(source); }

private:
    using Targets = OrderedMap<std::string, TARGET_TYPE>;
    OrderedMap<SOURCE_TYPE, Targets> mBindings;
    OrderedMap<TARGET_TYPE, SOURCE_TYPE> mBackwardBindings;
    BinderMode mMode;
};

// The same with one target for each source.
template <class SOURCE_TYPE, class TARGET_TYPE>
class Binder : MultiBinder<SOURCE_TYPE, TARGET_TYPE> {
    using Base = MultiBinder<SOURCE_TYPE, TARGET_TYPE>;

public:
    using Base::Base, Base::ClearBindings, Base::Count, Base::GetSourceByTarget;
    void Bind(const SOURCE_TYPE& source, const TARGET_TYPE& target) {
        if (!Base::IsBound(source)) return Base::Bind(source, target, "");
        QNLogger::LogError("binding failed{0} ->{1}", TargetText(target), TargetText(GetTargetBySource(source)));
    }
    TARGET_TYPE GetTargetBySource(const SOURCE_TYPE& source) const { return Base::GetTargetBySource(source, ""); }
};

// Ascending by key; adding a key again replaces its value.
template <class K, class V>
class SortedDataMap {
public:
    void AddData(const K& key, V data) { mData[key] = std::move(data); }
    V GetDataByID(const K& key) const {
        auto found = mData.find(key);
        return found == mData.end() ? V() : found->second;
    }
    void Reset() { mData.clear(); }
    int32_t Count() const { return static_cast<int32_t>(mData.size()); }
    auto begin() const { return mData.begin(); }
    auto end() const { return mData.end(); }

private:
    std::map<K, V> mData;
};

// A pair of coordinates of any type.
template <class T>
struct TVector2 {
    T x{}, y{};
};

}  // namespace Collections

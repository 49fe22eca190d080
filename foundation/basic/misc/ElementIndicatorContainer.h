#pragma once
// At most one object of each class. A class gets a number when it is first added, the same in all containers of a base.
// Only tests use it.

#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Slot.h"

template <class BaseClass>
class ElementIndicatorContainer {
public:
    template <class Element>
    void AddInstance(Ref<Element> instance) {
        size_t indicator = indicators->try_emplace(typeid(Element), indicators->size()).first->second;
        if (indicator >= Container.size()) Container.resize(indicator + 1);
        Container[indicator] = std::move(instance);
    }
    template <class Element>
    Ptr<BaseClass> GetInstance() const {
        int32_t indicator = IndicatorOf<Element>();
        return Has(indicator) ? Ptr<BaseClass>(Container[indicator]) : nullptr;
    }
    template <class Element>
    void ClearInstance() {
        ClearLocation(IndicatorOf<Element>());
    }
    void ClearLocation(int32_t indicator) {
        if (Has(indicator)) Container[indicator] = nullptr;
    }
    void ForEach(const Callback<Ref<BaseClass>>& callback) const {
        for (const Ref<BaseClass>& each : std::vector(Container))  // a copy, as the callback may add some
            if (each) callback(each);
    }
    void ClearAllElement() { Container.assign(Container.size(), nullptr); }
    void ClearAll() { Container.clear(); }

    std::vector<Ref<BaseClass>> Container;

private:
    template <class Element>
    static int32_t IndicatorOf() {  // -1 before the first adding
        auto found = indicators->find(typeid(Element));
        return found == indicators->end() ? -1 : static_cast<int32_t>(found->second);
    }
    bool Has(int32_t indicator) const { return indicator >= 0 && indicator < static_cast<int32_t>(Container.size()); }

    static inline Slot<std::unordered_map<std::type_index, size_t>> indicators;
};

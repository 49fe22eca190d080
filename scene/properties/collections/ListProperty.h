#pragma once
// A list without duplicates. An index outside it does no harm.

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

template <class T>
class ListProperty {
public:
    const std::vector<T>& Container() const { return container; }
    size_t Count() const { return container.size(); }
    bool Contains(const T& element) const { return std::find(begin(), end(), element) != end(); }
    T operator[](int32_t index) const { return Has(index) ? container[static_cast<size_t>(index)] : T(); }
    auto begin() const { return container.begin(); }
    auto end() const { return container.end(); }

    // The current elements, for loops during which the list changes. Copied only after a change.
    std::shared_ptr<const std::vector<T>> Array() const {
        if (!array) array = std::make_shared<const std::vector<T>>(container);
        return array;
    }

    void Add(const T& element) {
        if (!Contains(element)) Change().push_back(element);
    }
    void AddArray(const std::vector<T>& elements) {
        for (const T& each : elements) Add(each);
    }
    void AddRange(const std::vector<T>& elements) {  // doesn't look for duplicates: for new elements
        Change().insert(container.end(), elements.begin(), elements.end());
    }
    void Set(int32_t index, const T& element) {
        if (Has(index)) Change()[static_cast<size_t>(index)] = element;
    }
    void Remove(const T& element) {  // the first one
        if (auto found = std::find(begin(), end(), element); found != end()) Change().erase(found);
    }
    void Clear() { Change().clear(); }

private:
    bool Has(int32_t index) const { return index >= 0 && static_cast<size_t>(index) < container.size(); }
    std::vector<T>& Change() {
        array = nullptr;
        return container;
    }

    std::vector<T> container;
    mutable std::shared_ptr<const std::vector<T>> array;
};

#pragma once
// A queue, a pool, or a sorted list: elements are added and removed at both ends. None is in it twice, unless it was
// sorted in twice. Nobody uses it yet.

#include <algorithm>
#include <cstdint>
#include <deque>
#include <vector>

template <class T>
class LinkedListProperty {
public:
    const std::deque<T>& Container() const { return container; }
    size_t Count() const { return container.size(); }
    bool Contains(const T& element) const { return std::find(begin(), end(), element) != end(); }
    auto begin() const { return container.begin(); }
    auto end() const { return container.end(); }

    void AddFirst(const T& element) {
        if (!Contains(element)) container.push_front(element);
    }
    void AddLast(const T& element) {
        if (!Contains(element)) container.push_back(element);
    }
    void AddFirstRange(const std::vector<T>& elements) {  // the last one ends up in front
        for (const T& each : elements) AddFirst(each);
    }
    void AddLastRange(const std::vector<T>& elements) {
        for (const T& each : elements) AddLast(each);
    }

    // Sorts elements in. The condition says whether one may enter and what it is measured by, such as its distance; the
    // comparison, whether it belongs in front of one that is there:
    //
    //   targets.AddRangeWithComparison<float>(enemies,
    //       [&](const Ref<Unit>& unit, const Ref<Unit>& other, float away) { return away < DistanceTo(other); },
    //       [&](const Ref<Unit>& unit, float& away) { return InSight(unit, away); });
    template <class Param, class Comparison, class InsertCondition>
    void AddRangeWithComparison(const std::vector<T>& elements, Comparison&& comparison, InsertCondition&& condition) {
        for (const T& element : elements) {
            Param param{};
            if (!condition(element, param)) continue;
            container.insert(
                std::find_if(begin(), end(), [&](const T& other) { return comparison(element, other, param); }),
                element);
        }
    }

    // The type's zero when there is none.
    T GetFirst() const { return container.empty() ? T() : container.front(); }
    T GetLast() const { return container.empty() ? T() : container.back(); }
    T PopupFirst() {
        T first = GetFirst();
        if (!container.empty()) container.pop_front();
        return first;
    }
    T PopupLast() {
        T last = GetLast();
        if (!container.empty()) container.pop_back();
        return last;
    }

    bool Remove(const T& element) {
        auto found = std::find(begin(), end(), element);
        if (found == end()) return false;
        container.erase(found);
        return true;
    }
    template <class Condition>
    void ForeachAndDelete(Condition&& condition) {  // the condition may change the list
        for (const T& each : std::deque<T>(container))
            if (condition(each)) Remove(each);
    }
    void Clear() { container.clear(); }

private:
    std::deque<T> container;
};

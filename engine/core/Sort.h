#pragma once
// Sorts by a rule of the game. Such rules sometimes contradict themselves, and then std::sort reads past the end. Here
// a contradiction counts as a tie, and ties keep their order.

#include <algorithm>
#include <iterator>
#include <type_traits>
#include <vector>

// The rule answers either "a stands before b" or a number below, at or above zero.
template <class T, class Rule>
void SortBy(std::vector<T>& list, Rule&& rule) {
    auto before = [&](const T& a, const T& b) {
        if constexpr (std::is_same_v<std::invoke_result_t<Rule&, const T&, const T&>, bool>)
            return rule(a, b) && !rule(b, a);
        else
            return rule(a, b) < 0;
    };
    std::vector<T> merged;
    merged.reserve(list.size());
    for (size_t width = 1; width < list.size(); width *= 2) {
        merged.clear();
        for (size_t left = 0; left < list.size(); left += 2 * width) {
            // Two neighbouring parts, each sorted already, become one.
            const auto begin = std::make_move_iterator(list.begin() + left);
            const auto middle = begin + std::min(width, list.size() - left);
            const auto end = begin + std::min(2 * width, list.size() - left);
            std::merge(begin, middle, middle, end, std::back_inserter(merged), before);
        }
        list.swap(merged);
    }
}

// Ascending by what a key function gives.
template <class T, class Key>
void SortByKey(std::vector<T>& list, Key&& key) {
    SortBy(list, [&](const T& a, const T& b) { return key(a) < key(b); });
}

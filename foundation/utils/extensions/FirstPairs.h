#pragma once
// For texts whose pieces may have more than two values: of "0;500;1" the first two count. ParsePairs skips such pieces.

#include "engine/text/Parse.h"

template <class T = int32_t>
std::vector<std::pair<int32_t, T>> ParseFirstPairs(std::string_view text) {
    std::vector<std::pair<int32_t, T>> pairs;
    for (std::string_view piece : Split(text, '|')) {
        const std::vector<std::string_view> parts = Split(piece, ';');
        if (parts.size() < 2) continue;
        const auto first = ParseNumber<int32_t>(parts[0]);
        const auto second = ParseNumber<T>(parts[1]);
        if (first && second) pairs.emplace_back(*first, *second);
    }
    return pairs;
}

#pragma once
// One page of what a search for players or alliances has found.

#include <cstdint>
#include <string>
#include <vector>

template <class T>
struct SearchResultProperty {
    std::vector<T> ResultList;
    int32_t Page = 0;
    int64_t Total = 0;
    int64_t Max = 0;
    std::string SearchKey;

    bool HaveNext() const { return !ResultList.empty(); }  // the page behind the last one is empty
};

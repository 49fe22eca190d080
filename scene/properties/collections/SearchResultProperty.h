#pragma once
// One page of what a search for players or alliances has found.

#include <cstdint>
#include <string>
#include <vector>

template <class T>
struct SearchResultProperty {
    std::vector<T> ResultList;
    int32_t Page = 0;   // from 1
    int64_t Total = 0;  // how many there are on all pages
    int64_t Max = 0;    // how many of them the server lists at most
    std::string SearchKey;

    bool HaveNext() const { return !ResultList.empty(); }  // the page behind the last one is empty
};

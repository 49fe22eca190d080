#pragma once
// Lists in rows, and lists as texts. Only tests use them.

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/text/Format.h"

namespace ListExtension {

// Rows of N elements; the last one is filled up with default values.
template <class T>
std::vector<std::vector<T>> ListSplitByColumn(const std::vector<T>& list, int column) {
    if (column < 1 && !list.empty()) throw std::invalid_argument("rows need at least one column");
    std::vector<std::vector<T>> rows;
    for (size_t i = 0; i < list.size(); ++i) {
        if (i % column == 0) rows.emplace_back(column);
        rows.back()[i % column] = list[i];
    }
    return rows;
}

template <class T>
std::string ListToStringWithSplit(const std::vector<T>& list, char splitChar) {
    std::string text;
    for (size_t i = 0; i < list.size(); ++i) text += (i ? std::string(1, splitChar) : "") + NumberText(list[i]);
    return text;
}

}  // namespace ListExtension

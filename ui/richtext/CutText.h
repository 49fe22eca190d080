#pragma once
#include <cstddef>
#include <string>

// The beginning of a long line, with "..." behind it: of what players typed, before AsTyped.
std::string CutAfter(const std::string& text, size_t units);

#pragma once
#include <cstddef>
#include <string>

// Cuts a line after so many UTF-16 units, and adds "...". For text that players typed, call this before AsTyped.
std::string CutAfter(const std::string& text, size_t units);

#pragma once
// How the text of templates, and of what is written like them, falls into roots, names and words.

#include <span>

#include "engine/assets/ContentText.h"

// A root with all that stands under it.
using TemplateSource = std::span<const ContentEntry>;
std::vector<TemplateSource> SplitAtRoots(const std::vector<ContentEntry>& entries);
// How many entries the one at this place has, with all that stand under it.
size_t LengthOfTree(TemplateSource entries, size_t at);

std::string NameOfEntry(const ContentEntry& entry);  // what stands before its " = "
// "a_[1-2]_[5-6]" stands for a_1_5, a_1_6, a_2_5 and a_2_6.
std::vector<std::string> SpreadName(const std::string& pattern);
// Between blanks; quoted text isn't split.
std::vector<std::string> SplitWords(std::string_view text);

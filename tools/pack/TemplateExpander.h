#pragma once
// Spells out the short forms of templates (described in content/README.md): parts, paths, places and loose fields.
//
//   Bottom/mBtnOk = button @confirm green
//
// What comes out has only nodes and components with their fields, as Template reads them.

#include <functional>
#include <span>

#include "engine/assets/ContentText.h"

// A root with all that stands under it.
using TemplateSource = std::span<const ContentEntry>;

std::vector<TemplateSource> SplitAtRoots(const std::vector<ContentEntry>& entries);
std::string NameOfEntry(const ContentEntry& entry);

// Empty when there is no part or template of that name.
using FindTemplateSource = std::function<TemplateSource(const std::string& name)>;

// Problems in a part are reported at the line that uses it. In the world, nodes have no rectangle by default.
std::vector<ContentEntry> ExpandTemplate(TemplateSource source, const FindTemplateSource& find, bool isUi,
                                         const std::string& file, std::vector<ContentProblem>& problems);

// "a_[1-2]_[5-6]" stands for a_1_5, a_1_6, a_2_5 and a_2_6.
std::vector<std::string> SpreadName(const std::string& pattern);
// Between blanks; quoted text isn't split.
std::vector<std::string> SplitWords(std::string_view text);

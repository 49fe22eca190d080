#pragma once
// What the cells of config tables name (rows of other tables, texts), and whether that is there.

#include <set>

#include "config/TableText.h"

// `texts` are the keys that have an English text.
void CheckReferences(const std::vector<TableText>& tables, const std::set<std::string>& texts,
                     std::vector<ContentProblem>& problems);

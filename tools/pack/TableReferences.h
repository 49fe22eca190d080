#pragma once
// Checks that everything exists to which the cells of config tables refer: rows of other tables, texts.

#include <set>

#include "config/TableText.h"

// `texts` are the keys that have an English text.
void CheckReferences(const std::vector<TableText>& tables, const std::set<std::string>& texts,
                     std::vector<ContentProblem>& problems);

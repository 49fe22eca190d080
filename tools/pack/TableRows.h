#pragma once
// Checks that a config table's rows are as the client reads them: lists that describe the same entries are equally
// long, and ids are those by which it looks for rows.

#include "config/TableText.h"

void CheckRows(const TableText& table, std::vector<ContentProblem>& problems);

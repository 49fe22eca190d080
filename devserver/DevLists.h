#pragma once
// Live servers read a list of a request in one form only (net/data/SFSObject.h describes the two): nearly always as a
// server array.

#include "net/data/SFSObject.h"

// The key of a list that they couldn't read; none if all are well.
std::string UnreadableList(const std::string& command, const SFSObject& body);

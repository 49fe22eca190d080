#pragma once

#include <string>

#include "engine/core/Ref.h"

class Stream;

Ref<Stream> OpenConfigTable(const std::string& table);  // of the program's package
void OpenConfigTables();                                // from now on tables are read from the package

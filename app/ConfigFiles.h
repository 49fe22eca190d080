#pragma once

void OpenConfigTables();  // from now on they are read from the program's package

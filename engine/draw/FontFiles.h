#pragma once

#include <string>

// Of a font that comes with the program or the system, as "wqy/wqy-microhei.ttc"; empty when it is missing.
std::string FontPath(const std::string& name);

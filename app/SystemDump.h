#pragma once
// The client's state at one moment as plain text, for the people who help players and for the log: device, build, user,
// the login's times, and what each system says of itself.

#include "app/SystemDebugReport.h"

namespace SystemDumper {
std::string DumpAsString(EnumSystemDebugReportStyle reportStyle);
}

#pragma once
// The client's state at one moment as plain text, for the people who help players and for the log: device, build, user,
// the login's times, and what each system says of itself.

#include <optional>

#include "app/SystemDebugReport.h"

namespace SystemDumper {

std::string DumpAsString(EnumSystemDebugReportStyle reportStyle);
// Line by line, so that what stands there is whole up to an error. The size in bytes, or none after an error.
std::optional<int64_t> DumpAsFile(EnumSystemDebugReportStyle reportType, const std::string& path);
// Among the logs of this run, under a name of its own.
std::optional<int64_t> DumpAsStreamLog(EnumSystemDebugReportStyle reportType, std::string& path);

}  // namespace SystemDumper

#pragma once
// Writes the client's current state as plain text, for support and for the log: device, build, user, the login's times,
// and each system's own report.

#include <optional>

#include "app/SystemDebugReport.h"

namespace SystemDumper {

std::string DumpAsString(EnumSystemDebugReportStyle reportStyle);
// Written line by line, so that everything before an error is complete. Returns the size in bytes, or none after an
// error.
std::optional<int64_t> DumpAsFile(EnumSystemDebugReportStyle reportType, const std::string& path);
// Writes it beside the logs of this run, with a unique name.
std::optional<int64_t> DumpAsStreamLog(EnumSystemDebugReportStyle reportType, std::string& path);

}  // namespace SystemDumper

/*
 * Builds the dump from sections that write through one Dump, which collects the lines as text or
 * sends them to a file. Write goes through device, build, user, runtime and login times, each
 * under its own Guard so that a fault in one leaves the others, and then asks the systems for
 * their reports. DumpAsString passes a Dump without a file, DumpAsFile one with a file, and
 * DumpAsStreamLog picks a path and leaves the rest to DumpAsFile. Before the systems exist, the
 * parts that need them are left out or use the device's own facts.
 */
#include "app/SystemDump.h"

#include <cerrno>
#include <cstdio>
#include <system_error>

#include "app/GameLastBuildInfo.h"
#include "app/KelSystemManager.h"
#include "app/localization/LocalizationService.h"
#include "assets/download/SizeSpec.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"
#include "engine/time/Zone.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "login/GameServerInfo.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetSystem.h"
#include "net/line/NetTiming.h"

namespace {

class Dump {
public:
    explicit Dump(std::FILE* file = nullptr) : mFile(file) {}

    // The level is the number of tabs: Line(1, "lang", "en") gives a tab and lang:en. An empty
    // value leaves the bare key and colon, which is how section titles are written.
    void Line(int32_t level, const std::string& key, const std::string& value = {}) {
        const std::string line = std::string(level, '\t') + key + ":" + value + "\n";
        if (!mFile)
            text += line;
        else if (std::fwrite(line.data(), 1, line.size(), mFile) != line.size() || std::fflush(mFile) != 0)
            throw std::system_error(errno, std::generic_category());
    }
    // A line of a section.
    void Add(const char* key, const FormatArgument& value) { Line(1, key, Format("{0}", value)); }
    std::string text;  // used if there is no file

private:
    // Not owned: DumpAsFile closes it, and it must stay open for as long as the Dump writes.
    std::FILE* mFile;
};

const char* NameOf(RuntimePlatform platform) {
    switch (platform) {
        case RuntimePlatform::Android: return "Android";
        case RuntimePlatform::IPhone: return "IPhonePlayer";
        default: return "Desktop";
    }
}

// Shifting by 20 bits turns megabytes into the bytes that GetSizeDesc takes: 4096 becomes
// 4,294,967,296, which needs the 64-bit parameter.
std::string Megabytes(int64_t count) { return SizeSpec::GetSizeDesc(count << 20, "f1"); }

void AddDevice(Dump& dump) {
    const DeviceFacts& facts = Device::Facts();
    dump.Line(0, "system");
    dump.Add("platform", NameOf(facts.platform));
    dump.Add("operatingSystem", facts.operatingSystem);
    dump.Add("deviceModel", facts.model);
    dump.Add("systemMemorySize", Megabytes(facts.memoryMb));
    dump.Add("processorType", facts.processor);
    dump.Add("processorCount", facts.processorCount);
    dump.Add("processorFrequency", facts.processorMhz);
    dump.Add("graphicsShaderLevel", facts.shaderLevel);
    dump.Add("graphicsDeviceID", facts.graphicsId);
    dump.Add("graphicsDeviceName", facts.graphics);
    dump.Add("graphicsMemorySize", Megabytes(facts.graphicsMemoryMb));
    dump.Add("graphicsDeviceVersion", facts.graphicsVersion);
    dump.Add("batteryStatus", Device::IsBatteryCharging() ? "Charging" : "Discharging");
    dump.Add("batteryLevel", Device::BatteryLevel());
}

Ptr<DeviceInfoSystem> DeviceInfo() { return HasSystems() ? Systems().DeviceInfo() : nullptr; }

void AddBuild(Dump& dump) {
    const Ptr<DeviceInfoSystem> device = DeviceInfo();  // the tools can change the version that it tells the servers
    dump.Line(0, "app");
    dump.Add("appid", Device::Facts().packageId);
    dump.Add("appVer", device ? device->AppVersion : Device::Facts().appVersion);
    // All three lines have the whole program's revision.
    for (const char* part : {"mainrev", "uirev", "scenerev"}) dump.Add(part, GameLastBuildInfo::MainRevision);
}

void AddUser(Dump& dump) {
    dump.Line(0, "user");
    if (Ptr<GameServerInfo> server = HasSystems() ? NetSystem::GameServer() : nullptr;
        server != nullptr && !server->Ip.empty())
        dump.Line(1, "ip", Format("{0}:{1}", server->Ip, server->Port));
    if (const Ptr<DeviceInfoSystem> device = DeviceInfo()) dump.Add("deviceId", device->DeviceID());
    dump.Add("lang", LocalizationService::Instance().CurrentLanguageAbbr());
}

void AddRuntime(Dump& dump) {
    const int64_t now = Clock::UtcMs() / DateTime::Second, halfAYear = 182 * 86400;
    // Asks for now and for 182 days later, so that a zone that saves daylight is also recognised
    // in its winter: in January, the second question is about July.
    const bool savesDaylight = Zone::IsDaylightAt(now) || Zone::IsDaylightAt(now + halfAYear);
    dump.Line(0, "runtime");
    dump.Line(1, "time", Format("{0:f2}", Clock::RealTime()));
    dump.Add("frame", Clock::FrameNumber());
    dump.Line(1, "screen", Format("{0}*{1}({2})", Screen::Width(), Screen::Height(), Screen::Dpi()));
    dump.Line(1, "timezone", Format("{0}({1})", Zone::StandardOffsetAt(now) / 3600.0, savesDaylight));
}

void AddTimes(Dump& dump) {
    dump.Line(0, "timing");
    // A type for which GetLastDuration returns false gets no line. The others are divided by 1000,
    // so 1234 is written as 1.23.
    for (EnumNetTimingType type : EnumValues<EnumNetTimingType>())
        if (int64_t duration = 0; NetTiming::GetLastDuration(type, duration))
            dump.Line(1, LowerAscii(EnumText(type)), Format("{0:f2}", static_cast<double>(duration) / 1000));
}

// Nothing for a system without values.
void AddSystem(Dump& dump, KelBaseSystem& system, EnumSystemDebugReportStyle style) {
    const SystemDebugReport report = system.QueryDebugReport(style);
    bool isNamed = false;
    for (const SystemDebugReportEntry& entry : report.Entries()) {
        // Headings such as "Caches" have no value and are dropped, while the entries below them
        // keep their level.
        if (entry.Value.empty()) continue;
        if (!std::exchange(isNamed, true)) dump.Line(1, system.SystemName());
        dump.Line(2 + entry.Level, entry.Key, entry.Value);
    }
}

void AddSystems(Dump& dump, EnumSystemDebugReportStyle style) {
    dump.Line(0, "Systems");
    if (!HasSystems()) return;
    Systems().ForeachSystemRoutine("a report", [&](KelBaseSystem& system) { AddSystem(dump, system, style); });
}

void Write(Dump& dump, EnumSystemDebugReportStyle style) {
    for (void (*add)(Dump&) : {AddDevice, AddBuild, AddUser, AddRuntime, AddTimes})
        Guard("a part of the dump", [&] { add(dump); });
    AddSystems(dump, style);
}

}  // namespace

std::string SystemDumper::DumpAsString(EnumSystemDebugReportStyle reportStyle) {
    Dump dump;
    Write(dump, reportStyle);
    return dump.text;
}

std::optional<int64_t> SystemDumper::DumpAsFile(EnumSystemDebugReportStyle reportType, const std::string& path) {
    // The w empties an existing file, and the e keeps programs started from this one from
    // inheriting it.
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(path.c_str(), "we"), std::fclose);
    if (!file) {
        Log::Error("SystemDumper.DumpAsFile:{0} can't be written", path);
        return {};
    }
    Dump dump(file.get());
    // Write catches the faults of the first parts itself, so a failed write there doesn't reach
    // this Guard; the stream's error mark still shows it.
    if (!Guard("SystemDumper.DumpAsFile", [&] { Write(dump, reportType); }) || std::ferror(file.get())) return {};
    // Read before the file closes on return; as writing began at 0, the position is the size.
    return std::ftell(file.get());
}

std::optional<int64_t> SystemDumper::DumpAsStreamLog(EnumSystemDebugReportStyle reportType, std::string& path) {
    const std::string folder =
        FileStreamLogger::Instance().EnsureGetLoggerCategoryRoot(EnumText(LoggerCategory::SystemsDump));
    // The name is the running time in steps of a tenth of a millisecond: 12.5 seconds give
    // SystemDump_125000.log. The caller gets the path even if the writing then fails.
    path = Format("{0}/SystemDump_{1}.log", folder, static_cast<int64_t>(Clock::RealTime() * 10000));
    return DumpAsFile(reportType, path);
}

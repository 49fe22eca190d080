/*
 * Builds the paths of the platform's folders, converts times and passes calls to the phone. The
 * path functions just put strings together and don't check that a folder exists. The times come in
 * three units, namely seconds, milliseconds and ticks, so a value has to be scaled between these
 * functions.
 */
#include "towerdefence/game/update/MonoTool.h"

#include "assets/resources/SpecialDirectories.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/Zone.h"

namespace TD {
namespace {
constexpr int64_t ticksInMillisecond = 10000, ticksInSecond = 1000 * ticksInMillisecond;  // of 100 ns
}

std::string MonoTool::GetRuntimePlatformName() { return LocalSpecialDirectorySpec::PlatformName; }
std::string MonoTool::GetDataPath() { return Files::ProgramFolder() + "/data/TD/" + GetRuntimePlatformName() + "/"; }
std::string MonoTool::GetPersistentPath() { return Files::DataFolder() + "/" + GetRuntimePlatformName() + "/"; }

// "a" and "a/" both give "a/b" for the name "b". Only the folder's end is looked at, so the name
// shouldn't begin with a slash.
std::string MonoTool::Join(const std::string& folder, const std::string& name) {
    return folder + (folder.ends_with('/') ? "" : "/") + name;
}

// This rounds to the nearest second: 1700 ms give 2, not 1.
int64_t MonoTool::GetTimeStamp() { return std::llrint(static_cast<double>(Clock::UtcMs()) / 1000); }
DateTime MonoTool::StampToDateTime(int64_t ticks) {
    // The ticks are scaled twice, to milliseconds for the result and to seconds for looking up the
    // zone's offset: 20000000 ticks are 2000 ms and 2 s.
    return {ticks / ticksInMillisecond + Zone::OffsetAt(ticks / ticksInSecond) * DateTime::Second};
}
// The result is in milliseconds, so it must be multiplied by 10000 before it goes back into
// StampToDateTime.
int64_t MonoTool::DateTimeToStamp(DateTime local) {
    return local.ms - Zone::OffsetAt(local.ms / DateTime::Second) * DateTime::Second;
}

bool MonoTool::IsSameDay(int64_t lastStamp) {
    // Both times are cut to their local midnight, so 23:59 and 00:01 are different days although
    // two minutes apart.
    return StampToDateTime(lastStamp * ticksInSecond).Midnight() == DateTime::LocalNow().Midnight();
}

std::string CallPlatform::callFunc(const std::string& methodName, const std::string& strData) {
    constexpr const char* plentyOfKilobytes = "524288000";
    // Off Android nothing is called. The large answer for "DiskSize" keeps UpdateManager from
    // reporting a lack of space there.
    if (Device::Facts().platform != RuntimePlatform::Android) return methodName == "DiskSize" ? plentyOfKilobytes : "";
    try {
        // An empty text means a call without arguments, not a call with one empty argument.
        const BridgeArguments arguments = strData.empty() ? BridgeArguments() : BridgeArguments{JsonValue(strData)};
        return PhoneBridge::Call("com.brindle.mygame.LAndroidClass", methodName, arguments).ToText();
    } catch (const BridgeError&) {
        Log::Warning("The phone has no such call");
        return "";
    }
}

bool HotFixManager_SystemDll::Load(const std::string& dllName) {
    const std::string file = "codeconfig/gamedll/" + dllName + ".dll" + MonoTool::AssetbundleSuffix;
    // Whether the file exists in either folder decides just the message.
    if (Files::Exists(MonoTool::GetPersistentPath() + file) || Files::Exists(MonoTool::GetDataPath() + file))
        Log::Error("{0} isn't loaded: there is no key to check its signature", dllName);
    else
        Log::Error("{0} can not find !", dllName);
    return false;
}

}  // namespace TD

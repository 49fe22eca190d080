/*
 * Collects what the servers want to know about the device and compares program versions.
 * GetDeviceInfo() joins the language, the platform's names, the network and the hardware, which
 * travels as JSON text inside one field. The facts come from Device::Facts() and, for what only
 * the phone knows, from PlatformHelper.
 */
#include "app/platform/DeviceExtension.h"

#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "engine/data/JsonValue.h"
#include "engine/device/Screen.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

struct PlatformNames {
    const char *number, *store;
};
PlatformNames NamesOfPlatform() {
    switch (DeviceExtension::GetRuntimePlatform()) {
        case RuntimePlatform::IPhone: return {"0", "appstore"};
        case RuntimePlatform::Android: return {"1", "gp"};
        // The desktop lands here too, so its channel ends in "_unknown".
        default: return {"none", "unknown"};
    }
}

std::string Hardware() {
    const DeviceFacts& facts = Device::Facts();
    return JsonValue()
        .Set("phoneDevice", facts.operatingSystem)
        .Set("model", facts.model)
        .Set("memory", std::to_string(facts.memoryMb))  // the server expects this one as a text
        .Set("cpu", facts.processor)
        .Set("cpucore", facts.processorCount)
        .Set("cpufeq", facts.processorMhz)
        .Set("screen_w", Screen::Width())
        .Set("screen_h", Screen::Height())
        .Set("screen_density", Truncate32(Screen::Dpi()))
        .Set("shaderlvl", facts.shaderLevel)
        .Set("graphicdevice_id", facts.graphicsId)
        .Set("graphicdevice", facts.graphics)
        .Set("graphicmemory", facts.graphicsMemoryMb)
        .Set("opengl", facts.graphicsVersion)
        .Text();
}

// A missing piece counts as 0, and so does one that isn't a number. That makes "1" and "1.0.0"
// equal.
int32_t PieceOf(const std::vector<std::string_view>& version, size_t i) {
    return i < version.size() ? NumberOrZero(version[i]) : 0;
}

}  // namespace

bool DeviceExtension::IsGreaterthanAppVersion(std::string_view targetVersion) {
    return IsGreaterthanAppVersion(targetVersion, Device::Facts().appVersion);
}

bool DeviceExtension::IsGreaterthanAppVersion(std::string_view targetVersion, std::string_view appVersion) {
    const auto target = Split(targetVersion, '.'), app = Split(appVersion, '.');
    // The first differing piece decides. For "1.10" against "1.9.3" that is 10 against 9, so the
    // target is newer. Further pieces of the app's version needn't be looked at: they can only
    // make the app newer, and the answer is false either way.
    for (size_t i = 0; i < target.size(); ++i)
        if (PieceOf(target, i) != PieceOf(app, i)) return PieceOf(target, i) > PieceOf(app, i);
    return false;
}

// The form of the text depends on the platform; anything but the two phone systems reports one
// fixed text.
std::string DeviceExtension::GetHandSetInfo() {
    const std::string version = PlatformHelper::GetSimpleOSVersion(), &model = Device::Facts().model;
    switch (GetRuntimePlatform()) {
        case RuntimePlatform::IPhone: return model + " " + version;
        case RuntimePlatform::Android:
            return Format("Model:{0},SDKVersion:{1},SYSVersion:{2}", model, PlatformHelper::GetSDKVersion(), version);
        default: return "Model:Mac";
    }
}

OrderedMap<std::string, std::string> DeviceExtension::GetDeviceInfo() {
    const DeviceFacts& facts = Device::Facts();
    // The last piece: of "com.qor.kel", for the channel "kel_gp".
    const std::string package = facts.packageId.substr(facts.packageId.find_last_of("._") + 1);
    return {
        {"lang", LocalizationService::Instance().CurrentLanguageAbbr()},
        {"platform", NamesOfPlatform().number},
        {"channel", package + "_" + NamesOfPlatform().store},
        {"networktype", PlatformHelper::GetNetWorkName()},
        {"os", GetRuntimePlatform() == RuntimePlatform::IPhone ? "IOS" : facts.operatingSystem},
        {"device_info", Hardware()},
    };
}

#include "engine/device/Device.h"

#include <SDL2/SDL.h>
#include <sys/utsname.h>

#include <algorithm>
#include <filesystem>
#include <optional>
#include <random>
#include <thread>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/data/Settings.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

Slot<DeviceFacts> facts;

std::string FirstLine(const std::string& path) {
    const std::string text = Files::Read(path).value_or("");
    return std::string(Trim(text.substr(0, text.find('\n'))));
}

// The value behind "key : value" or "key=value".
std::string ValueIn(const std::string& path, std::string_view key) {
    const std::string text = Files::Read(path).value_or("");
    for (std::string_view line : Lines(text)) {
        const size_t middle = line.find_first_of(":=");
        if (middle == line.npos || Trim(line.substr(0, middle)) != key) continue;
        std::string_view value = Trim(line.substr(middle + 1));
        if (value.size() > 1 && value.front() == '"') value = value.substr(1, value.size() - 2);
        return std::string(value);
    }
    return {};
}

template <class T>
T NumberIn(const std::string& path, std::string_view key) {
    const std::string value = ValueIn(path, key);  // a unit may follow
    return NumberOrZero<T>(std::string_view(value).substr(0, value.find(' ')));
}

// The fastest that it can run. /proc/cpuinfo has only the speed of this moment, which is low while it rests.
int ProcessorMhz() {
    const std::string khz = FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
    if (const std::optional<int> maxKhz = ParseNumber<int>(khz)) return *maxKhz / 1000;
    return static_cast<int>(NumberIn<double>("/proc/cpuinfo", "cpu MHz"));
}

std::string RandomId() {
    std::string id;
    std::random_device random;
    for (int i = 0; i < 4; ++i) id += NumberText(random(), "x8");
    return id;
}

// A player's account hangs on it, so nobody else may guess it. Earlier versions derived it from the machine's own id,
// which every user can read and cloned machines share: only those who have played with one keep that.
std::string DeviceId() {
    std::string id = Settings::GetText("device-id");
    if (!id.empty()) return id;
    const std::string machine = Settings::IsEmpty() ? "" : FirstLine("/etc/machine-id");
    id = machine.empty() ? RandomId() : Md5Text("kel " + machine);
    Settings::SetText("device-id", id);
    Settings::Save();
    return id;
}

// "de_DE.UTF-8" as the user's programs read it.
std::string Locale() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) return value;
    return {};
}

// SDL opens addresses with xdg-open, and reports success even if there is none.
bool HasAddressOpener() {
    const char* folders = std::getenv("PATH");
    return folders && std::ranges::any_of(Split(folders, ':'), [](std::string_view folder) {
               return Files::Exists(std::string(folder) + "/xdg-open");
           });
}

}  // namespace

DeviceFacts::DeviceFacts() {
    utsname kernel{};
    uname(&kernel);
    operatingSystem = ValueIn("/etc/os-release", "PRETTY_NAME");
    if (operatingSystem.empty()) operatingSystem = kernel.sysname;
    operatingSystemVersion = kernel.release;
    model = FirstLine("/sys/class/dmi/id/product_name");
    if (model.empty()) model = kernel.machine;
    name = kernel.nodename;
    id = DeviceId();

    const std::string locale = Locale();
    language = locale.substr(0, locale.find_first_of("_.@"));
    if (language.empty() || language == "C" || language == "POSIX") language = "en";
    if (const size_t bar = locale.find('_'); bar != locale.npos) country = locale.substr(bar + 1, 2);

    processor = ValueIn("/proc/cpuinfo", "model name");
    processorMhz = ProcessorMhz();
    processorCount = static_cast<int>(std::thread::hardware_concurrency());
    memoryMb = static_cast<int>(NumberIn<int64_t>("/proc/meminfo", "MemTotal") / 1024);
    graphics = "SDL";  // the other facts about graphics stay empty: only reports contain them
    openAddress = [](const std::string& address) {
        if (!HasAddressOpener()) return false;
        if (SDL_OpenURL(address.c_str()) == 0) return true;
        Log::Error("{0} can't be opened: {1}", address, SDL_GetError());
        return false;
    };
}

DeviceFacts& Device::Facts() { return *facts; }

// A computer without a battery counts as full and charging.
float Device::BatteryLevel() {
    int percent = -1;
    SDL_GetPowerInfo(nullptr, &percent);
    return percent < 0 ? 1 : static_cast<float>(percent) / 100;
}

bool Device::IsBatteryCharging() { return SDL_GetPowerInfo(nullptr, nullptr) != SDL_POWERSTATE_ON_BATTERY; }

int64_t Device::FreeDiskMb() {
    std::error_code error;
    const auto space = std::filesystem::space(Files::DataFolder(), error);
    return error ? 0 : static_cast<int64_t>(space.available >> 20);
}

int64_t Device::FreeMemoryKb() { return NumberIn<int64_t>("/proc/meminfo", "MemAvailable"); }

bool Device::OpenUrl(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        Log::Error("{0} is no address to open", address);
        return false;
    }
    return Facts().openAddress(address);
}

void Device::Vibrate() {
    if (Facts().vibrate) Facts().vibrate();
}

std::string Device::Clipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return Facts().clipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Device::SetClipboard(const std::string& text) {
    Facts().clipboard = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

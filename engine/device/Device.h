#pragma once
// What the game asks of the device that it runs on. The facts are those of this machine; tests set their own.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

enum class RuntimePlatform { Desktop, Android, IPhone };
enum class Reachability { None = 0, Carrier = 1, LocalNetwork = 2 };

struct DeviceFacts {
    DeviceFacts();  // reads them

    RuntimePlatform platform = RuntimePlatform::Desktop;
    std::string operatingSystem, operatingSystemVersion;
    std::string model, name;        // the name is what its owner calls it
    std::string id;                 // the same in each run, and of use to this program only
    std::string language, country;  // "de", "DE"
    std::string processor;
    int processorCount = 1, processorMhz = 0, memoryMb = 0;
    std::string graphics, graphicsVersion;
    int graphicsId = 0, graphicsMemoryMb = 0, shaderLevel = 0;
    int renderTargetCount = 1;  // that one drawing can fill
    bool isTablet = false;
    Reachability reachability = Reachability::LocalNetwork;

    std::string appVersion = "1.0.0", packageId, productName;  // the program's own
    std::vector<std::string> arguments;

    std::function<bool(const std::string& address)> openAddress;
    std::function<void()> vibrate;  // none on a desktop
    std::string clipboard;          // without a window
};

namespace Device {

DeviceFacts& Facts();
constexpr bool IsDebugBuild() {
#ifdef NDEBUG
    return false;
#else
    return true;
#endif
}

float BatteryLevel();  // 0 to 1
bool IsBatteryCharging();
int64_t FreeDiskMb();  // where the player's data lie
int64_t FreeMemoryKb();

// In the player's browser, if there is one. Anything but http and https is refused with a line in the log.
bool OpenUrl(const std::string& address);
void Vibrate();
std::string Clipboard();
void SetClipboard(const std::string& text);

}  // namespace Device

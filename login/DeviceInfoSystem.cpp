/*
 * Chooses the device's id at start and notes where it came from. DeviceIdChangeLog collects this
 * in memory, a second log lies in the preferences, and LoginCommand sends and clears both when the
 * id differs from the last login's.
 */
#include "login/DeviceInfoSystem.h"

#include "app/platform/PlatformHelper.h"
#include "engine/device/Device.h"
#include "engine/io/Files.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {

constexpr const char* storedLog = "DeviceIdChangeLog";

void Store(const std::string& log) {
    UserDefaultSecured::SetStringForKey(storedLog, log);
    UserDefaultSecured::Flush();
}

}  // namespace

DeviceInfoSystem::DeviceInfoSystem(KelSystemManager& manager)
    : KelBaseSystem(manager, true), AppVersion(Device::Facts().appVersion), Country(PlatformHelper::GetCountry()) {
    Take(PlatformHelper::GetOpenUid(), "set3");
    // A file that isn't empty overrides the open uid. With "a" and then "b" the log reads
    // "set3:a;set4:b;".
    if (auto assigned = Files::Read(Files::DataFolder() + "/debug/.cs_id"); assigned && !assigned->empty()) {
        Take(*assigned, "set4");
        isAssigned = true;
    }
    if (!deviceId.empty()) return;
    // The last resort, when neither source gave an id; it is saved at once.
    Take(Device::Facts().id, "set7");
    PlatformHelper::SaveTestUid(deviceId);
    AddDeviceIdChangeLogInUserDefault("set100:" + deviceId + ";");
}

// Logs the id but doesn't save it; SetDeviceId() does the reverse.
void DeviceInfoSystem::Take(const std::string& id, const char* source) {
    deviceId = id;
    DeviceIdChangeLog += std::string(source) + ":" + id + ";";
}

void DeviceInfoSystem::SetDeviceId(const std::string& id) {
    if (id == deviceId) return;
    deviceId = id;
    PlatformHelper::SaveTestUid(id);
}

void DeviceInfoSystem::RevertDeviceId() {
    // Empties the saved id before the open uid is asked for again.
    SetDeviceId("");
    Take(PlatformHelper::GetOpenUid(), "set6");
}

void DeviceInfoSystem::AddDeviceIdChangeLogInUserDefault(const std::string& text) {
    Store(GetDeviceIdChangeLogInUserDefault() + text);
}
std::string DeviceInfoSystem::GetDeviceIdChangeLogInUserDefault() {
    return UserDefaultSecured::GetStringForKey(storedLog);
}
void DeviceInfoSystem::ClearDeviceIdChangeLogInUserDefault() { Store(""); }

/*
 * Settles at start which id the device goes by, and keeps a log of the sources it tried. The
 * platform's id comes first, a developer's file overrides it, and the device's own id serves if
 * both gave nothing. Later changes go through setters that differ in where they store the id: with
 * the platform, or in the secured preferences.
 */
#include "login/session/DeviceInfoSystem.h"

#include "app/platform/PlatformHelper.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "engine/io/Files.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {

constexpr const char *storedLog = "DeviceIdChangeLog", *storedAdvertisingId = "AdvertisingId",
                     *storedId = "DEVICE_ID_IN_CACHE";

void Store(const char* key, const std::string& value) {
    UserDefaultSecured::SetStringForKey(key, value);
    UserDefaultSecured::Flush();
}

}  // namespace

DeviceInfoSystem::DeviceInfoSystem(KelSystemManager& manager)
    : KelBaseSystem(manager, /*isPermanent=*/true),
      AppVersion(Device::Facts().appVersion),
      Country(PlatformHelper::GetCountry()) {
    // Logged even if the platform has no id. With a device id of abc the log then reads
    // "set3:;set7:abc;".
    Take(PlatformHelper::GetOpenUid(), "set3");
    AdvertisingId = UserDefaultSecured::GetStringForKey(storedAdvertisingId);
    // The stored id serves until the phone answers. Listening begins before the request, so that
    // an early answer isn't missed.
    PhoneBridge::Hear("OnAdvertisingId", {this, &DeviceInfoSystem::OnAdvertisingId});
    PhoneBridge::Call("Advertising", "requestId");
    if (auto assigned = Files::Read(Files::DataFolder() + "/debug/.cs_id"); assigned && !assigned->empty()) {
        Take(*assigned, "set4");
        mIsAssigned = true;
    }
    if (!mDeviceId.empty()) return;
    Take(Device::Facts().id, "set7");
    // Saved with the platform, so that GetOpenUid can give the same id at the next start.
    PlatformHelper::SaveTestUid(mDeviceId);
    AddDeviceIdChangeLogInUserDefault("set100:" + mDeviceId + ";");
}

// Changes the id in memory and this run's log. Storing it is left to the caller.
void DeviceInfoSystem::Take(const std::string& id, const char* source) {
    mDeviceId = id;
    DeviceIdChangeLog += std::string(source) + ":" + id + ";";
}

// Writes no log entry; a caller who wants one adds it himself.
void DeviceInfoSystem::SetDeviceId(const std::string& id) {
    if (id == mDeviceId) return;
    mDeviceId = id;
    PlatformHelper::SaveTestUid(id);
}

void DeviceInfoSystem::RevertDeviceId() {
    // Forgets the stored one, which the platform would give back.
    SetDeviceId("");
    Take(PlatformHelper::GetOpenUid(), "set6");
}

void DeviceInfoSystem::SetDeviceIdInCache(const std::string& id) {
    if (id.empty()) return;
    // DeviceID() returns this id from now on, but the platform isn't told, so the next start
    // doesn't take it up by itself.
    mDeviceId = id;
    Store(storedId, id);
}
std::string DeviceInfoSystem::GetDeviceIdInCache() { return UserDefaultSecured::GetStringForKey(storedId); }

void DeviceInfoSystem::OnAdvertisingId(const std::string& id) {
    // An empty report must not wipe the id remembered from an earlier run.
    if (id.empty()) return;
    AdvertisingId = id;
    Store(storedAdvertisingId, id);
}

void DeviceInfoSystem::SetRegisterDeviceId(const std::string& id) {
    UserDefaultSecured::SetStringForKeyWithUserId("userRegDeviceId", id);
    UserDefaultSecured::Flush();
}

void DeviceInfoSystem::AddDeviceIdChangeLogInUserDefault(const std::string& text) {
    // Appends by reading the whole log and storing it again, so entries pile up until the log is
    // cleared.
    Store(storedLog, GetDeviceIdChangeLogInUserDefault() + text);
}
std::string DeviceInfoSystem::GetDeviceIdChangeLogInUserDefault() {
    return UserDefaultSecured::GetStringForKey(storedLog);
}
void DeviceInfoSystem::ClearDeviceIdChangeLogInUserDefault() { Store(storedLog, ""); }

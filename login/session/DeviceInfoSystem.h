#pragma once
// How this device identifies itself to the game's servers. Its id can be replaced; the next login reports a log of
// where each id came from.

#include "app/KelSystemManager.h"

class DeviceInfoSystem : public KelBaseSystem {
public:
    explicit DeviceInfoSystem(KelSystemManager& manager);

    const std::string& DeviceID() const { return mDeviceId; }
    void SetDeviceId(const std::string& id);
    void RevertDeviceId();  // to the platform's own
    // An id that only the preferences keep, not the platform.
    void SetDeviceIdInCache(const std::string& id);
    static std::string GetDeviceIdInCache();
    bool UseAssignedDeviceID() const { return mIsAssigned; }  // from a file that a developer put on the device

    std::string DeviceIdChangeLog;  // of this run: "set3:id;", with a number for each place that sets it
    // A second log, which is kept until a login has reported it. Its numbers begin at 100.
    static void AddDeviceIdChangeLogInUserDefault(const std::string& text);
    static std::string GetDeviceIdChangeLogInUserDefault();
    static void ClearDeviceIdChangeLogInUserDefault();

    std::string AppVersion, Country;
    std::string PlatformUID, PlatformToken;  // of a store's own sign-in, for the server list; nothing sets them yet
    std::string NotificationTokenKey;        // of the push service
    std::string AdvertisingId;               // the device's id for advertisements; the phone may report it late
    // The one with which the player's account began. Nothing here reads it.
    static void SetRegisterDeviceId(const std::string& deviceId);

private:
    void Take(const std::string& id, const char* source);
    void OnAdvertisingId(const std::string& id);

    std::string mDeviceId;
    bool mIsAssigned = false;
};

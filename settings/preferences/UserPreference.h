#pragma once
// One preference. Those with a key are kept on this device, as numbers; the server keeps the others and tells them at
// the login. SettingController changes them.

#include <optional>
#include <string>

#include "engine/core/Ref.h"
#include "settings/PreferenceTypes.h"

// What the server keeps of one.
struct PushSettingPreferValue {
    int32_t Status = 0;                                // 1: on
    int32_t Audio = 0;                                 // no switch changes it: it is sent back as the server told it
    std::string StartTime = "0000", EndTime = "0800";  // of the quiet hours, in UTC: "2230" is 22:30
    bool operator==(const PushSettingPreferValue&) const = default;
};

struct UserPreferenceSpec {
    EnumUserPreference PreferType;
    EnumUserPreferGroup GroupFlag;   // Normal: under "Options"; the others follow each other under "Notifications"
    const char *Name, *Des;          // keys of its texts; Des may be null
    int32_t RemotePreferType = 0;    // by which the server knows it; 0: it has none
    const char* Key = nullptr;       // "{0}" is the player's uid
    int32_t (*Default)() = nullptr;  // needed with a Key
    void (*Apply)(int32_t value) = nullptr;
};

class UserPreference : public Counted {
public:
    explicit UserPreference(const UserPreferenceSpec& spec) : Spec(spec) {}

    const UserPreferenceSpec& Spec;
    std::string Name() const;
    std::string Des() const;
    int32_t GetIntValue() const;  // 0 while the server has told none
    bool IsEnable() const { return GetIntValue() == 1; }
    bool CanShow() const;
    std::string StoreKey() const;

    // As he sees it, and as the server has it: they differ until the server has answered a change.
    std::optional<PushSettingPreferValue> Value, ServerValue;
    int32_t PendingChanges = 0;
};

namespace PreferencesSpec {

constexpr int32_t PushType_CloseAll = 999;
constexpr int32_t PushType_DoNotDisturb = 9999;  // never sent: the quiet hours travel without a type

constexpr int32_t FrameRates[] = {30, 40, 60};  // FrameRate's value is the place of one
constexpr int32_t UsualFrameRate = 1;           // also for a value without a rate

constexpr int32_t MinutesPerDay = 24 * 60;
int32_t MinutesOf(const std::string& time);  // since midnight: "0130" is 90

RefList<UserPreference> Catalogue();  // in the order in which they are listed
Ref<UserPreference> OldEvents();      // only while the server offers it
// Also knows types without a switch. None for unknown ones.
EnumUserPreference GetPreferType(int32_t remoteType);

}  // namespace PreferencesSpec

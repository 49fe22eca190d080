#pragma once
// The player's preferences, and what the settings do: another language, gift codes, a word about the rating.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"
#include "settings/preferences/UserPreference.h"

class SettingSystem;
enum class EnumScoreType : int32_t;

class SettingController : public KelSystemController<SettingSystem> {
public:
    using KelSystemController::KelSystemController;

    // ---- preferences ----
    const RefList<UserPreference>& PreferList() const { return mPreferences; }
    Ptr<UserPreference> GetPrefer(EnumUserPreference type) const;  // none: it counts as on
    bool GetPreferValue(EnumUserPreference type) const;
    RefList<UserPreference> GetPreferIfEqualGroup(EnumUserPreferGroup group) const;
    RefList<UserPreference> GetMessageNoticePrefer() const;  // group by group
    // Applied at once, and reverted if the server refuses it. Does nothing while the server hasn't sent a value.
    void SetValue(const Ref<UserPreference>& preference, int32_t value);
    void SetIsEnable(const Ref<UserPreference>& preference, bool enable) { SetValue(preference, enable ? 1 : 0); }
    void SetQuietHours(const std::string& startTime, const std::string& endTime);  // in UTC: "2230" is 22:30
    bool IsDaltonModeOn() const;

    // ---- actions ----
    void DoChangeLanguage(const std::string& language);
    // On some channels, once a day for each key.
    void ShowRateAppView(const std::string& scoreKey, EnumScoreType scoreType, Callback<SFSObject> ratedBlock);
    void SendRating(EnumScoreType reason, Callback<SFSObject> onRated);  // he is on his way to the store
    void RequestExchangeCode(const std::string& code);
    void RequestRegionalSpreadingCode(const std::string& code);

    void ParseInitData(const SFSObject& data);

protected:
    void OnLoaded() override;

private:
    void SendValue(const Ref<UserPreference>& preference, const PushSettingPreferValue& value);
    void OnAccepted(UserPreference& preference, PushSettingPreferValue value, const SFSObject& reply);

    RefList<UserPreference> mPreferences;
};

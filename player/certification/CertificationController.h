#pragma once
// On Chinese builds the game must know a player's name and age, and limits how long guests and minors play in a day.
// What he types goes to the game server, and is kept nowhere.

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "ui/alerts/UIAlertView.h"

class ItemPresenterInfo;
class PlayerSystem;
class UITimeWithDesAlert;
class UIYesNoAlert;

enum class EnumIDIdentifyStatus : int32_t {
    NO_VALIDATION = 0,
    VALIDATION_LOW_18 = 1,
    VALIDATION = 2,
    DEVICE_BAN = 3,  // this device's time for guests is used up
    VALIDATION_LOW_14 = 4
};

class CertificationController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    bool CertificationSwitch = false;  // off: his entry is hidden, and nothing new is asked of him
    EnumIDIdentifyStatus Status = EnumIDIdentifyStatus::VALIDATION_LOW_18;
    bool IsNewCertificationPlayer = false;   // he began as a guest, who may play for a while
    ReactiveProperty<int32_t> OnLineSec;     // today; after midnight it begins anew only with the next login
    ReactiveProperty<int32_t> RemaindSec15;  // of a guest's time, which a device has once in 15 days
    // World seconds: the end of a newcomer's first hour, and of the time that may be played today.
    int64_t NewerCertificationEndTime = 0, AntiAddictionEndTime = 0;

    void ParsePushInit(const SFSObject& data);  // at each login
    RefList<ItemPresenterInfo> ListRewards() const;

    // ---- questions ----
    bool CanShowEnter() const;
    bool CanShowAntiAddictionAlert() const;
    bool CheckShowCertification() const;  // he began today, and his first hour isn't over
    int32_t GetAntiAddictionTimeLimit() const;
    bool NewCheckGuestFreeTime();  // true: his time is up, and he has been told

    // ---- what he is told ----
    // Imposed: the game shows it by itself, and only its buttons close it. force: it replaces one that is open.
    void ShowAntiAddictionAlert(bool isImposed, bool force);
    void ShowCertificationView(bool isImposed = false);  // imposed: he can't close it
    void OnClickEnter();                                 // the entry in the More window

    void SendDeviceNoIdentifyCommand();  // this device's guest doesn't tell his name. Nobody calls it yet
    void SendCertificationCommand(const std::string& name, const std::string& id, Callback<> onDone);

protected:
    void OnLoaded() override;

private:
    struct Notice;
    Notice NoticeOfToday() const;

    void TickSeconds();
    void CountGuestTime();
    void EnforcePlayTime();
    void AskNewcomer();
    void EnforceDailyLimit();
    void WarnBeforeTheEnd(int64_t left);
    bool IsRefusedByCurfew();  // and has been told
    void OpenNotice(const Notice& notice, bool isImposed);
    void ShowGuestTimeOut();
    void ShowQuitGameAlert(const std::string& text);
    std::string GuestText() const;
    std::string MinorText() const;
    void OnReply(const SFSObject& reply, const Callback<>& onDone);

    bool mHasLimits = false;  // since the login, also once the switch is off
    SFSArray mRewards;
    int32_t mGuestTimeLimit = 0, mGuestTimePlayed = 0;  // seconds of this device in 15 days
    int32_t mMinorTimeLimit = 5400, mUnidentifiedTimeLimit = 7200;
    int64_t mLeftToCertify = 0, mLeftToPlay = 0;  // seconds that were left a second ago; 0: not looked at yet
    Ref<UIAlertView> mCertificationView, mNoticeAlert, mGuestTimeOutAlert;
    Ref<UIAlertView> mQuitAlert;                                // shown only once, so it stays set
    Ref<UICustomAlert<UIYesNoAlert>> mGuestAlert, mMinorAlert;  // their texts count down
};

#pragma once
// What Chinese stores must know of the player's name and age.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class PlayerSystem;

enum class EnumIDIdentifyStatus : int32_t {
    NO_VALIDATION = 0,
    VALIDATION_LOW_18 = 1,
    VALIDATION = 2,
    DEVICE_BAN = 3,
    VALIDATION_LOW_14 = 4
};

class CertificationController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    bool CertificationSwitch = false;
    EnumIDIdentifyStatus Status = EnumIDIdentifyStatus::VALIDATION_LOW_18;

    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
    bool IsNewCertificationPlayer = false;
    bool NewCheckGuestFreeTime() { return Unbuilt(); }  // true: his time is up, and he has been told
    bool CanShowAntiAddictionAlert() const { return Unbuilt(); }
    void ShowAntiAddictionAlert(bool atLogin, bool isForced) { Unbuilt(); }
    void ShowCertificationView() { Unbuilt(); }
};

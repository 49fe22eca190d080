#pragma once
// Suggests an alliance to a player who has none, once after each login, while he is in the tower defence.

#include "alliance/core/AllianceModel.h"
#include "app/KelBaseSystem.h"

class AllianceSystem;

class AutoShowAllianceChecker : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t CHECK_ALLIANCE_INTERVAL = 5;  // seconds

    void ResetFlags();   // after a login: an alliance may be suggested again
    void OnEnterHome();  // here "home" is the tower defence
    void OnExitHome() { mIsInHome = false; }
    static bool IfUserSetDoNotShow();
    static void MarkDoNotShowToPrefer(bool value);
    // The largest open one of the player's language.
    static Ref<AllianceModel> TryFindAlliance(const RefList<AllianceModel>& alliances, bool needsRoom);

private:
    void OnLoaded() override;
    void OnUnloaded() override { mTicks.Dispose(); }
    void OnUserAllianceChanged(const std::string& allianceId);
    void OnTick();
    void OnGetSuggestAllianceData(const SFSObject& reply);
    static bool CanSuggest();

    bool mIsInHome = false, mHasReset = false;
    bool mHasAsked = false;  // the server, in this visit to the towers; it may have had none to suggest
    Disposable mTicks;
};

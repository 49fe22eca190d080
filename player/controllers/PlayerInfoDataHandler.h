#pragma once
// What keeps the player's model current: the first data, the server's pushes, purchases, and time.

#include <optional>

#include "app/KelBaseSystem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"

class PlayerSystem;

class PlayerInfoDataHandler : public KelSystemController<PlayerSystem>, public IPurchaseHandler {
public:
    using KelSystemController::KelSystemController;

    void OnPushInit(const SFSObject& data);
    void AddPushCommandHandler();
    void WatchGold();  // gold sounds when it falls, and never stays below 0
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    void OnUserUpdate(const SFSObject& data);
    void OnPlayerInfo(const SFSObject& data);
    void OnSwitchedOff();
    void OnNewNickName(const SFSObject& data);
    void OnPicReviewed(const SFSObject& data);

    std::optional<int64_t> mToldArmyPower, mToldTrapPower;  // as last told; the model has them a second later
    Disposable mGoldWatch;
};

// Stamina comes back by itself between the times when the server tells it.
class PlayerPropertyUpdateController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void AllSystemsInitialized();
    void StopTick() { mTick.Dispose(); }
    float GetStatmineIntervalTime() const;  // seconds of an interval
    float GetStatmineIntervalNum() const;   // points that come back in it
    double MillisecondsPerPoint() const;    // rounded to hundredths of a second; 0: none comes back

protected:
    void OnUnloaded() override { StopTick(); }

private:
    void RecoverStamina();

    int64_t mLastStaminaTime = -1;
    Disposable mTick;
};

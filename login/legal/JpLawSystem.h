#pragma once
// What the law demands on the Japanese channels: a notice at the start, consent to the terms before playing, and a
// monthly limit on the purchases of minors. The server switches each of them.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"

class JpLawSystem : public KelBaseSystem {
public:
    explicit JpLawSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    // ---- told at the login, with the other switches: ItemSwitchModel sets them ----
    bool mJpTeenSwitch = false;        // ages and limits count
    bool mJpTeenConfirmSwitch = true;  // the player hasn't told his age yet
    double mJpLimitMoney = -1;         // yen that he may still spend; 0 or less: any sum
    std::string mJpLawConfirm;         // the version of the terms that he must have accepted; empty: none

    bool NeedShowJpLawView() const;
    bool NeedShowJpLawConfirmDialog() const;
    void RefreshJpLawConfirmFlag();  // he has accepted them

    bool CheckLimitMoney(const std::string& productId, bool showToast) const;  // whether the purchase is refused
    int32_t GetJpYuanByProductId(const std::string& productId) const;          // yen; 0: no price, and never refused

    void SendAge(int32_t band, double limit, Callback<> whenKept);  // band: from 1; limit: yen a month
    void RequestGold(Callback<SFSObject> onReply);                  // how much of it was paid for

    void OnAddPushCommandHandler() override;
};

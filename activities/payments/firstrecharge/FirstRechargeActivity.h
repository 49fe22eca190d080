#pragma once
// "First Recharges" and "Festive Recharges": rewards for his first recharges, one after the other. The first event is a
// window that an icon on the main screen opens; the second one, at Christmas, is a page.

#include "activities/framework/GameActivity.h"

class HeroCardInfo;

namespace FirstRecharge {

enum class EnumFirstRechargeRewardType : int32_t { NotComplete = 0, CompleteNotReward = 1, Rewarded = 2 };

struct FirstRechargeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;
    bool S = false;  // it is shown
    EnumFirstRechargeRewardType Rs = EnumFirstRechargeRewardType::NotComplete;
    ItemPresenterInfoList Ra;  // its rewards
    std::string D;             // dollars
    std::string Sid;           // id of a hero
    std::string DisplayPrice() const;
};

class FirstRechargeDataCom : public DefaultSkinActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;

    std::string Ci;  // id of the current tier
    bool AllRewarded = false;
};

class FirstRechargeBase : public GameActivity<FirstRechargeDataCom> {
public:
    using GameActivity::GameActivity;

    Ref<FirstRechargeModel> CurrentModel;  // the first unclaimed one, else the last; null until the first reply
    Subject<> ModelChanged;
    Subject<> AllClaimed;

    void SendGetData();
    void SendGetReward();  // of the current one

    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    // Once he has claimed everything, the server ends the event for him.
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override {
        element.TakeSeconds("endTime", Info.EndTime);
    }

protected:
    struct ServerNames {
        const char *Info, *Reward;  // command names
        const char* WaitsKey;       // in a purchase: a reward can be claimed now
    };
    virtual const ServerNames& Names() const = 0;
    virtual void ShowGot(const Ptr<HeroCardInfo>& hero) {}
    void OnAllRewarded();

private:
    void OnTiers(const SFSObject& reply);
    void OnReward(const SFSObject& reply);
};

class FirstRechargeActivity : public FirstRechargeBase {
public:
    using FirstRechargeBase::FirstRechargeBase;
    void OnAllSystemInitEnd() override;
    void OnExitState(EnumActivityState state) override;

protected:
    const ServerNames& Names() const override;
    void ShowGot(const Ptr<HeroCardInfo>& hero) override;
};

class ChristmasFirstRechargeActivity : public FirstRechargeBase {
public:
    using FirstRechargeBase::FirstRechargeBase;
    std::string GetTipStr() override;

protected:
    const ServerNames& Names() const override;
    EnumActivityState GetCustomizedState() override;
};

}  // namespace FirstRecharge

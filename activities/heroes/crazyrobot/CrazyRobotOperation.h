#pragma once
// "Robots": what he activates, upgrades and arms, and which one stands in his city. They are no event of a season:
// there is no page, and it never ends. Those who only want to know a robot ask CrazyRobots.h.

#include "activities/framework/GameActivity.h"
#include "activities/heroes/crazyrobot/CrazyRobotDataProvider.h"

namespace CrazyRobot {

// What all robots of an alliance add up to, and to how much at most; 0: no limit.
struct AllianceBuff {
    GameEffect Effect{};
    float Value = 0, Limit = 0;
};

class CrazyRobotOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<CrazyRobotDataProvider> DataProvider = Make<CrazyRobotDataProvider>();
    Subject<> RobotsChanged;  // after each reply but that to SendUpgrade, whose caller celebrates first

    void ShowView();                        // all robots; only the first one until he has chosen one for his city
    std::string GetDisplayRobotId() const;  // the one that stands in his city
    static void OfferPacks(const std::string& robotId);  // with its parts, unless they are withheld

    void SendGetData(bool justAC);  // or only how far he is with the conditions that the server counts
    void SendActive(const std::string& robotId);
    void SendUpgrade(const std::string& robotId, Callback<> whenUpgraded);
    void SendRTSActive(const std::string& robotId, int32_t unlockLv);  // the skill of that level
    void SendWeaponUpgrade(const std::string& robotId);
    void SendChangeDispaly(const std::string& robotId);
    void SendGetAllianceBuff(Callback<std::vector<AllianceBuff>> callback);

    void TakeUpgraded(const SFSObject& robot);  // its bonuses count at once

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void OnAllSystemInitEnd() override;
    Callback<SFSObject> OnRegisterPushInitExtDataHandler() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    void OnInitExtData(const SFSObject& data);
    void CrazyRobotNoticePush(const SFSObject& data);
    void ChangeDispaly();
    void TriggerEvent();
    // Tells of the change after the reply's items are booked and `take` has had its robot, if there is one.
    Callback<SFSObject> Taking(Callback<SFSObject> take, const std::string& toast = "");
    void TakeActivated(const SFSObject& robot);
    void TakeArmed(const SFSObject& robot);
};

}  // namespace CrazyRobot

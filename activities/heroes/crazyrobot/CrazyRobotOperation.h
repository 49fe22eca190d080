#pragma once
// "Robots": he activates, upgrades and arms them, and chooses the one that stands in his city. This is no seasonal
// event: it has no page and never ends. Code that only needs a robot's data uses CrazyRobots.h.

#include "activities/framework/GameActivity.h"
#include "activities/heroes/crazyrobot/CrazyRobotDataProvider.h"

namespace CrazyRobot {

// The sum of what all robots of an alliance add to an effect, and its limit; 0: no limit.
struct AllianceBuff {
    GameEffect Effect{};
    float Value = 0, Limit = 0;
};

class CrazyRobotOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<CrazyRobotDataProvider> DataProvider = Make<CrazyRobotDataProvider>();
    Subject<> RobotsChanged;  // after each reply except that to SendUpgrade, whose caller shows its animation first

    void ShowView();                        // all robots; only the first one until he has chosen one for his city
    std::string GetDisplayRobotId() const;  // the one that stands in his city
    static void OfferPacks(const std::string& robotId);  // packs with its parts, unless they are withheld
    // Whether his Command Centre is too small to activate it; he is told so.
    bool IsRefusedByBase(const CrazyRobotModel& robot) const;

    // justAC: without the robots themselves: only which one stands in his city, and the progress of the conditions that
    // the server counts.
    void SendGetData(bool justAC);
    void SendActive(const std::string& robotId);
    void SendUpgrade(const std::string& robotId, Callback<> whenUpgraded);
    void SendRTSActive(const std::string& robotId, int32_t unlockLv);  // the skill of that level
    void SendWeaponUpgrade(const std::string& robotId);
    void SendChangeDispaly(const std::string& robotId);  // chooses the one that stands in his city
    void SendGetAllianceBuff(Callback<std::vector<AllianceBuff>> callback);

    void TakeUpgraded(const SFSObject& robot);  // its bonuses count at once

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void OnAllSystemInitEnd() override;
    Callback<SFSObject> OnRegisterPushInitExtDataHandler() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    void OnInitExtData(const SFSObject& data);
    void OnBuiltByAnother(const SFSObject& data);
    void RefreshRobotInCity();
    void ReportThreeRobots();  // once he has them
    // Handles a reply: books its items, calls `take` with its robot, if there is one, and then notifies the views.
    Callback<SFSObject> ParseRobotThen(Callback<SFSObject> take, const std::string& toast = "");
    void TakeActivated(const SFSObject& robot);
    void TakeArmed(const SFSObject& robot);
};

}  // namespace CrazyRobot

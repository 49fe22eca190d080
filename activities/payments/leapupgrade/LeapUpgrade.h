#pragma once
// "Great Leap": sells levels. The main building or VIP rises at once to an entry's level, for items or money.

#include "activities/framework/GameActivity.h"

namespace LeapUpgrades {

enum class EnumLeapUpgradeType : int32_t { HQ = 0, VIP = 1 };
enum class EnumLeapUpgradePayType : int32_t { Money = 0, Item = 1 };

struct LeapUpgradeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t GetCurLv() const;  // what he has now
    bool IsReached() const { return GetCurLv() >= TargetLv; }
    bool NeedShowRwd() const;
    std::string GetTipStr() const;

    std::string Id;
    EnumLeapUpgradeType UpgradeType{};
    EnumLeapUpgradePayType PayType{};
    std::string IapId;                // of the pack, for money
    int32_t ItemId = 0, ItemNum = 0;  // for items
    int32_t MinLv = 0, MaxLv = 0;     // the levels for which it is meant
    int32_t TargetLv = 0;
    ItemPresenterInfoList Rwd;  // what players get instead who have already reached the level
    bool IsBought = false;
    bool StillShowRwd = false;  // his rewards are still shown, although he has bought it
};

class LeapUpgrade : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    RefList<LeapUpgradeModel> LeapUpgradeModels;  // by their levels
    Subject<> ModelsChanged;

    void GetViewData();  // requests LeapUpgradeModels
    void BuyIapByItem(const std::string& leapUpgradeId);
    void BuyIapByMoney(const std::string& leapUpgradeId, Callback<> callback);  // announces it; the callback pays
    RefList<LeapUpgradeModel> GetShowList() const;
    void HandleLeapUpgradeResult(const SFSObject& data);  // what he has got

    std::string GetTipStr() override;

private:
    void OnAddPushCommandHandler() override;
};

}  // namespace LeapUpgrades

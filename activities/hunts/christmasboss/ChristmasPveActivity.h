#pragma once
// "Christmas Boss": the boss appears on the map after a number of hunts by the whole kingdom, and each player has a few
// attacks. His coins are exchanged for gifts. Achievements are secret until they are done.

#include "activities/framework/GameActivity.h"
#include "activities/hunts/christmasboss/ChristmasPveModels.h"

namespace ChristmasPve {

class ChristmasPveActivity : public GameActivity<ChristmasPveDataCom> {
public:
    using GameActivity::GameActivity;

    ActivityChristmasPveBossInfoModel InfoModel;
    RefList<GiftsModel> Gifts;
    ActivityChristmasPveAchievementModel AchievementModel;
    ActivityChristmasPveRankModel RankModel;
    Subject<> InfoChanged, GiftsChanged, AchievementsChanged, RanksChanged;

    bool HasGiftTip() const;  // there is a gift that he can afford and wants to be reminded of

    void SendGetActivityDetailCommand();  // requests InfoModel
    void SendGetRechargeCommand();        // the gifts: here, "recharge" means the exchange of coins
    void SendExchangeCommand(int32_t giftId, int32_t count, Callback<bool> whenDone);
    void SendGetAchievementCommand();
    void SendGetAchievementRewardCommand(int32_t id);
    void SendGetAchievementFinalRewardCommand();
    void SendGetRankCommand();
    void SendBuyAttackCommand(Callback<SFSObject> callback);

    void RefreshPage() override { SendGetAchievementCommand(); }  // a new boss has a push of its own
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;

private:
    void OnActivitySystemInitEnd() override;
    void OnRenewInitData(const SFSObject&) override { AskForRedDot(); }
    void OnUnlockByMainCityLevel() override { AskForRedDot(); }
    void AskForRedDot();
    void OnAddPushCommandHandler() override;
    void OnBossAppeared();
    void ReadGifts(const SFSObject& reply);
};

}  // namespace ChristmasPve

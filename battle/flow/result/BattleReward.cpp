#include "battle/flow/result/BattleReward.h"

#include "app/KelSystemManager.h"
#include "battle/campaign/RTSZone.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"

std::vector<BattleResultRewardModel> ParseBattleOverData(const SFSObject& reply, bool mine) {
    std::vector<BattleResultRewardModel> rewards;
    const SFSArray records = reply.GetData("reward_array").Elements();
    if (records.Size() == 0) return rewards;
    const ItemPresenterInfoList infos =
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None, mine);
    if (infos.size() != static_cast<size_t>(records.Size()))
        Log::Error("a battle brought {0} rewards, of which {1} are known", records.Size(), infos.size());

    bool hasFirstWin = false;
    size_t index = 0;
    for (const SFSValue& record : records) {
        const size_t at = index++;
        if (!record.Is<SFSObject>() || at >= infos.size()) continue;
        const SFSObject data = record.As<SFSObject>();
        const SFSValue value = data.GetData("value");
        BattleResultRewardModel& reward = rewards.emplace_back();
        reward.Info = infos[at];
        reward.FirstwinRd = data.EnsureGetBool("firstwinRd");
        reward.IsExtraReward = value && value.Is<SFSObject>() && value.As<SFSObject>().EnsureGetBool("isExtra");
        hasFirstWin |= reward.FirstwinRd;
    }
    if (Ptr<RTSZoneProvider> zone = RTSZone::Provider(); hasFirstWin && zone) zone->FirstWinFlag.SetValue(true);
    return rewards;
}

/*
 * Turns the reward records of a battle's reply into models for display, and raises the campaign's
 * first-win flag if a record carries that mark. Info and marks of a model come from the same
 * record.
 */
#include "battle/flow/result/BattleReward.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "battle/campaign/RTSZone.h"
#include "city/rewards/RewardItemFactory.h"

std::vector<BattleResultRewardModel> ParseBattleOverData(const SFSObject& reply, bool mine) {
    std::vector<BattleResultRewardModel> rewards;
    const SFSArray records = reply.GetData("reward_array").Elements();
    // Without records there is no sound, and the flag stays untouched.
    if (records.Size() == 0) return rewards;
    Systems().Audio()->PlayUIAudio("get_reward");

    bool hasFirstWin = false;
    for (const SFSObject& data : records.Objects()) {
        SFSArray single;  // one at a time, so that one of an unknown kind doesn't shift the marks of the next
        single.AddSFSObject(data);
        const ItemPresenterInfoList infos = RewardItemFactory::Parse2RewardList(single, mine);
        if (infos.empty()) {
            Log::Error("a battle brought a reward of the unknown kind {0}", data.EnsureGetInt("type"));
            continue;
        }
        const SFSValue value = data.GetData("value");
        BattleResultRewardModel& reward = rewards.emplace_back();
        reward.Info = infos.front();
        reward.FirstwinRd = data.EnsureGetBool("firstwinRd");
        // The value isn't an object for every reward, so its type is checked before looking
        // inside.
        reward.IsExtraReward = value && value.Is<SFSObject>() && value.As<SFSObject>().EnsureGetBool("isExtra");
        hasFirstWin |= reward.FirstwinRd;
    }
    // Only ever raised here, and only where a campaign provider exists.
    if (Ptr<RTSZoneProvider> zone = RTSZone::Provider(); hasFirstWin && zone) zone->FirstWinFlag.SetValue(true);
    return rewards;
}

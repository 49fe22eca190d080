/*
 * Turns the server's idle earnings into gains that fly in during a battle. Replies bring the stock
 * and the drops of each stage; the clock then decides which drops are due. A resource passes from
 * HandleOnLineReward through GainCoin to OnCoinArrived, where the number finally changes. As that
 * number is the server's stock plus unbooked changes, a reply has to be parsed before its
 * resources are synced.
 */
#include "towerdefence/system/TDHangUpDataProvider.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace {

// By EnumWorldResourceType. The first types of rewards have the same numbers.
constexpr const char* idleResourceKeys[] = {"wood", "stone", "iron", "food"};
// The cast makes a negative type huge, so one comparison checks both ends: 0 to 3 pass, -1 and 4
// don't.
bool IsIdleResource(int32_t rewardType) { return static_cast<size_t>(rewardType) < std::size(idleResourceKeys); }

// The level of his Command Centre from which he gets that resource.
int32_t FirstLevelWith(EnumWorldResourceType type) {
    const BuildingBaseModel& levels = Tuning().BuildingBase;
    if (type == EnumWorldResourceType::Iron) return levels.K3;
    if (type == EnumWorldResourceType::Stone) return levels.K4;
    return 0;
}

}  // namespace

void TDHangUpConfigInfo::ParseFrom(const SFSObject& data) {
    data.Read("p_t", DropRewardInterval).TakeSeconds("l_r", LastGetTime);
    // Two lists of their own objects: those of UserRewards are handed out, and their counts change.
    ConfigRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
    UserRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
}

ItemPresenterInfoList TDHangUpConfigInfo::PayUntilNow() {
    const int64_t elapsed = TimeHelper::GetWorldTimestampInSec() - LastGetTime;
    // An interval of 0 pays nothing instead of dividing by zero. A clock behind LastGetTime gives
    // no positive count either.
    const int64_t intervals = DropRewardInterval > 0 ? elapsed / DropRewardInterval : 0;
    if (intervals <= 0) return {};
    // Moves on by whole intervals, not to the present, so the remainder counts next time: after
    // 150 seconds with an interval of 60, two are paid and 30 seconds stay.
    LastGetTime += intervals * DropRewardInterval;
    // Starts from the configured count, so payouts don't compound: 5 per interval gives 10 for two
    // intervals, then 5 again for one. Both lists come from the same array, so the indexes match.
    for (size_t i = 0; i < UserRewards.size(); ++i)
        UserRewards[i]->Count.SetValue(ConfigRewards[i]->Count.Value() * intervals);
    return UserRewards;
}

void TDHangUpInfoModel::ParseFrom(const SFSObject& data) {
    // Without this record the former values stay. Each list, too, is replaced only if its key is
    // present.
    if (!data) return;
    data.Read("d", ShowAlert).Read("m_t", HangUpMaxTime).Read("dr", HangUpTime);
    if (data.ContainsKey("rwd")) ReadRewards(data.GetSFSArray("rwd"));
    if (data.ContainsKey("d_l")) ReadStages(data.GetSFSArray("d_l"));
}

void TDHangUpInfoModel::ReadRewards(const SFSArray& records) {
    Rewards.clear();
    for (const SFSObject& record : records.Objects()) {
        // The parser takes one flag for a whole list, so each record gets a list of its own.
        SFSArray single;
        single.AddSFSObject(record);
        // Items are his at once, with the totals that the server tells. Resources still fly in.
        const bool isItem = !IsIdleResource(record.EnsureGetInt("type"));
        for (const Ref<ItemPresenterInfo>& reward : RewardItemFactory::Parse2RewardList(single, isItem))
            Rewards.push_back(reward);
    }
}

void TDHangUpInfoModel::ReadStages(const SFSArray& stages) {
    HangUpConfigDic.Clear();
    for (const SFSObject& stage : stages.Objects()) {
        std::vector<TDHangUpConfigInfo> drops;
        for (const SFSObject& drop : stage.GetSFSArray("d_l_s").Objects()) drops.emplace_back().ParseFrom(drop);
        HangUpConfigDic.Set(stage.EnsureGetInt("level"), std::move(drops));
    }
}

void TDHangUpDataProvider::ParseHangUpInfo(const SFSObject& reply) {
    mResources = reply.GetSFSObject("resource");  // without a new stock, the last one lacks what he has spent since
    // Makes coins in flight obsolete, see GainCoin. A reply without a stock doesn't count, so they
    // still arrive.
    if (mResources) ++mReplyCount;
    HangUpInfoModel->ParseFrom(reply.GetSFSObject("h_i"));
}

int64_t TDHangUpDataProvider::GetResourcesByType(EnumWorldResourceType type) const {
    const auto index = static_cast<size_t>(type);
    if (!mResources || index >= std::size(idleResourceKeys) || !mResources.ContainsKey(idleResourceKeys[index]))
        return 0;
    // With a stock of 500 and an unbooked change of -120, this is 380.
    return mResources.EnsureGetLong(idleResourceKeys[index]) + TD::SaveManager::GetSaveData().Unbooked(type);
}

void TDHangUpDataProvider::SyncResources(EnumWorldResourceType type) {
    // Without a stock GetResourcesByType gives 0, which must not overwrite his resource.
    if (Ptr<ResourceSystem> resources = Systems().Resource(); resources && mResources)
        resources->Model.SetResPropertyByType(type, GetResourcesByType(type));
}

// Collects as well as reads: the clocks move on, so a second call within the same interval brings
// nothing. Other stages' clocks are matched by their position in the list and only move forward:
// if this stage's is at 220, one at 100 becomes 220 and one at 250 stays.
RefList<ItemPresenterInfo> TDHangUpDataProvider::GetOnLineHangUpRewards() {
    RefList<ItemPresenterInfo> rewards;
    const auto drops = HangUpInfoModel->HangUpConfigDic.Find(mParentSystem.BattleDataManager->CurStage());
    if (!drops) return rewards;
    for (TDHangUpConfigInfo& drop : *drops)
        for (const Ref<ItemPresenterInfo>& reward : drop.PayUntilNow()) rewards.push_back(reward);
    // The server pays each moment once, whatever the stage; he may call the boss in the middle of the stage before.
    for (auto& [stage, others] : HangUpInfoModel->HangUpConfigDic)
        for (size_t i = 0; i < std::min(others.size(), drops->size()); ++i)
            others[i].LastGetTime = std::max(others[i].LastGetTime, (*drops)[i].LastGetTime);
    return rewards;
}

void TDHangUpDataProvider::HandleOnLineReward(Ptr<ItemPresenterInfo> reward, const Vector3& position, int32_t delayTime,
                                              bool addRes) {
    if (!IsIdleResource(static_cast<int32_t>(reward->RewardType))) {
        BagItemMgr& bag = Bag();
        if (addRes && bag.EnsureGetItemById(reward->Id)) bag.AddItemCount(reward->Id, reward->Count.Value());
        return;
    }
    const auto type = static_cast<EnumWorldResourceType>(reward->RewardType);
    if (BaseLevel() < FirstLevelWith(type)) return;
    // Without addRes the reward's own count is ignored: a server number of 1000 against 940 in the
    // battle lets 60 fly. If there is no difference, nothing flies.
    const int64_t gain =
        addRes ? reward->Count.Value() : GetResourcesByType(type) - TD::MoneyManager::GetResCount(type);
    if (gain > 0) GainCoin(type, gain, position, delayTime, addRes);
}

void TDHangUpDataProvider::GainCoin(EnumWorldResourceType type, int64_t amount, const Vector3& position,
                                    int32_t delayTime, bool addRes) {
    Ptr<TD::IBattle> battle = TD::BattleManager::GetBattle();
    if (!battle) return;
    // Remembers the reply count at departure. If it was 3 and a reply with a stock makes it 4
    // during the flight, the coin changes nothing on arrival, as that stock includes it.
    const Callback<> onArrive(battle.Raw(), [=, this, before = mReplyCount] {
        if (mReplyCount == before) OnCoinArrived(type, amount, addRes);
    });
    // In the next frame: the battle's window calls this while it opens, and shows gains only once it is open.
    battle->GetCounterManager()->AddCounter(delayTime, /*count=*/1, [=] {
        TD::RenderAPI::GRenderEvent().OnGainCoin.Invoke(type, position, amount, onArrive);
    });
}

void TDHangUpDataProvider::OnCoinArrived(EnumWorldResourceType type, int64_t amount, bool addRes) {
    const bool isNormal = TD::BattleManager::IsNormal();
    // Outside a normal battle only food counts, and it goes to m_EliteMoney, whatever addRes says.
    if (!isNormal && type != EnumWorldResourceType::Food) return;
    if (!isNormal) {
        TD::SaveManager::GetBattleData().m_EliteMoney += amount;
    } else if (addRes) {
        TD::SaveManager::GetSaveData().Unpaid[type] += amount;
        TD::MoneyManager::SetResChangeCountByType(type, amount);
    } else {
        // Sets the total instead of adding the amount, so several gains may land in any order
        // without being counted twice.
        SyncResources(type);
    }
    TD::RenderAPI::GRenderEvent().OnGainCoinTip.Invoke(amount, type);
    TD::RenderAPI::GRenderEvent().OnMoneyChanged.Invoke();
}

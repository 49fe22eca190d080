/*
 * Fills task models from two sources: a table row gives the texts, levels, points and stock
 * amounts, and server data gives progress, state and further rewards. The row has to be read
 * first, because its rewards stand at the front of the list and their count tells how many survive
 * when progress arrives again. Honour is then picked out of the finished list. Stages of the
 * points bar come from server data alone.
 */
#include "alliance/cooperation/tasks/AllianceTaskModel.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Parse.h"

namespace {

Ref<ItemPresenterInfo> StockReward(EnumRewardType type, int32_t amount) {
    return RewardItemFactory::CreateRewardItem(type, amount, "");
}

// A template, so that both row types can fill the same fields from columns of the same names.
template <class Row>
void TakeRow(AllianceTaskModel& task, const Row& row) {
    task.ID = row.Id;
    task.Name = std::to_string(row.Name);
    task.Desc = std::to_string(row.Desc);
    task.Icon = row.Icon;
    task.GoType = row.Gotype;
    task.Go = row.Go;
    task.UnlockLv = row.Unlock_Lv;
    task.Point = row.Point;
    task.Supplies = row.Supplies;
    task.ScienceParts = row.Science_Parts;
}

}  // namespace

void AllianceTaskModel::ParseFromClient(const Alliance_TaskConfigLine& row) {
    TakeRow(*this, row);
    // Both entries are made even for an amount of 0, so the count kept below is 2.
    Rewards = {StockReward(EnumRewardType::R_AllianceSuppily, Supplies),
               StockReward(EnumRewardType::R_AllianceScienceParts, ScienceParts)};
    mTableRewardCount = Rewards.size();
}

// Sets no rewards, so mTableRewardCount stays 0 and a later "ra" list in ParseFrom replaces all
// rewards held by then.
void AllianceTaskModel::ParseFromClient(const Alliance_Task_ForallConfigLine& row) {
    TakeRow(*this, row);
    Type = row.Type;
}

void AllianceTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("tuuid", Uuid).Take("tn", TargetNum).Take("cn", CurrentNum).Take("rs", RewardState);
    data.Take("ts", TaskState).Read("pos", WorldMapPosition);
    data.TakeSeconds("nrt", EndTime);
    if (const SFSValue rewards = data.GetData("ra")) TakeRewards(rewards.Elements());
}

// Rewards are appended, so a second call on the same model would list them twice.
void AllianceTaskModel::ParseFromServerForAll(const SFSObject& data) {
    data.Take("target", TargetNum).Take("unlock_lv", UnlockLv).Take("point", Point).Take("bossid", BossId);
    data.Take("supplies", Supplies).Take("science_parts", ScienceParts);
    // The key decides, not the amount: a sent 0 still gets an entry, unlike in a stage, which
    // skips it.
    if (data.ContainsKey("supplies")) Rewards.push_back(StockReward(EnumRewardType::R_AllianceSuppily, Supplies));
    if (data.ContainsKey("science_parts"))
        Rewards.push_back(StockReward(EnumRewardType::R_AllianceScienceParts, ScienceParts));
    if (const SFSValue rewards = data.GetData("reward"))
        for (const auto& reward : RewardItemFactory::Parse2RewardList(rewards.Elements())) Rewards.push_back(reward);
    PrepareAllianceHonor();
}

// Replaces the rewards that the server sent before; those of its row stay.
void AllianceTaskModel::TakeRewards(const SFSArray& records) {
    // With two rewards from the row and three from the server, this cuts five back to two before
    // the new ones follow. The minimum keeps resize from adding empty references.
    Rewards.resize(std::min(mTableRewardCount, Rewards.size()));
    for (const auto& reward : RewardItemFactory::Parse2RewardList(records)) Rewards.push_back(reward);
    PrepareAllianceHonor();
}

void AllianceTaskModel::PrepareAllianceHonor() {
    // If several entries are honour, the last one counts, not their sum.
    for (const Ref<ItemPresenterInfo>& reward : Rewards)
        if (reward->RewardType == EnumRewardType::R_HONOR) AllianceHonor = static_cast<int32_t>(reward->Count.Value());
}

std::string AllianceTaskModel::GetName() const { return Lang::GetString(Name, TargetNum); }

void AllianceTaskStageModel::ParseFrom(const SFSObject& data) {
    data.Read("tn", NeedPoint);
    if (const int32_t supplies = data.EnsureGetInt("su"); supplies > 0)
        Rewards.push_back(StockReward(EnumRewardType::R_AllianceSuppily, supplies));
    if (const int32_t parts = data.EnsureGetInt("sp"); parts > 0)
        Rewards.push_back(StockReward(EnumRewardType::R_AllianceScienceParts, parts));
    for (const auto& reward : RewardItemFactory::CreateRewardItems(data.GetData("ra").Elements()))
        Rewards.push_back(reward);
}

#include "activities/tasks/stagingpost/StagingPostActivity.h"

#include "activities/tasks/stagingpost/ActivityStagingPostView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "heroes/core/rules/HeroSpec.h"

namespace StagingPost {

ACTIVITY_MAKER(StagingPostActivity, ActivityStagingPostView)

// ---- a day ----

void StagingPostRewardDataModel::ParseFrom(const SFSObject& data) {
    data.Take("id", RewardID).Take("light", IsSelected);
    data.Take("item_count", ItemCount).Take("item_id", ItemId).Take("type", ItemType);
    Info = RewardItemFactory::CreateRewardItem(ItemType, ItemCount, ItemId);
    if (!Info) return;
    ItemIdInt = NumberOrZero(ItemId);
    if (ItemType == EnumRewardType::R_HEROBOX) ItemIdInt = HeroSpec::GetHeroSpecIdByLotteryId(ItemIdInt);
}

void StagingPostItemDataModel::ParseFrom(const SFSObject& data) {
    data.Take("st", Status).Take("d", Day).Take("rm", TotalSelectCount).Take("rwd", RewardDataList);
}

RefList<StagingPostRewardDataModel> StagingPostItemDataModel::Selected() const {
    RefList<StagingPostRewardDataModel> selected = RewardDataList;
    std::erase_if(selected, [](const auto& reward) { return !reward->IsSelected; });
    return selected;
}

int32_t StagingPostItemDataModel::GetSelectCount() const { return static_cast<int32_t>(Selected().size()); }

void StagingPostItemDataModel::Toggle(StagingPostRewardDataModel& reward) {
    reward.IsSelected = !reward.IsSelected;
    reward.SelectNumber = reward.IsSelected ? mNextNumber++ : 0;
    if (const auto selected = Selected(); std::ssize(selected) > TotalSelectCount)
        (*std::ranges::min_element(selected, {}, &StagingPostRewardDataModel::SelectNumber))->IsSelected = false;
}

// ---- all days ----

void ActivityStagingPostModel::ParseFrom(const SFSObject& data) {
    data.Take("list", ItemDataList);
    SortByKey(ItemDataList, [](const auto& day) { return day->Day; });
    SetExpand();
}

// Opens the row of the day that can be claimed, and of the day after it.
void ActivityStagingPostModel::SetExpand() {
    const auto lastReached = std::ranges::find_if(ItemDataList.rbegin(), ItemDataList.rend(), [](const auto& day) {
        return day->Status != StagingPostItemDataModel::CantReceive;
    });
    const size_t next = ItemDataList.rend() - lastReached;
    if (next > 0)
        ItemDataList[next - 1]->IsExpand = ItemDataList[next - 1]->Status == StagingPostItemDataModel::CanReceive;
    if (next < ItemDataList.size()) ItemDataList[next]->IsNextReceiveDay = ItemDataList[next]->IsExpand = true;
}

bool ActivityStagingPostModel::HasReward() const {
    return std::ranges::count(ItemDataList, StagingPostItemDataModel::CanReceive, &StagingPostItemDataModel::Status) >
           0;
}

RefList<StagingPostItemDataModel> ActivityStagingPostModel::ShownDays() const {
    static constexpr int32_t place[] = {1, 0, 2};  // by status: days that can be claimed come first, claimed ones last
    RefList<StagingPostItemDataModel> days = ItemDataList;
    std::erase_if(days, [](const auto& day) { return day->Status < 0 || day->Status >= std::ssize(place); });
    SortByKey(days, [](const auto& day) { return place[day->Status]; });
    return days;
}

// ---- the event ----

std::string StagingPostActivity::GetTipStr() { return Lang::GetString(163131); }  // "Each day lays out more than..."

void StagingPostActivity::SendStagingPostGetViewInfoCommand() {
    // After a refusal the days stay as they are, and nothing is said.
    Request("daily.gift.info").Loading().OnError([] {}).Send({this, &StagingPostActivity::OnData});
}

void StagingPostActivity::SendStagingPostGetRwdCommand(const std::vector<int32_t>& rewardArr) {
    Request("daily.gift.reward")
        .PutSFSArray("ids", rewardArr)
        .Waiting()
        .Send(Rewarding("rewards", {this, &StagingPostActivity::SendStagingPostGetViewInfoCommand}));
}

void StagingPostActivity::OnData(const SFSObject& reply) {
    Model = Make<ActivityStagingPostModel>();
    Model->ParseFrom(reply);
    BoolNotify().SetValue(Model->HasReward());
    RefreshModel.OnNext();
}

}  // namespace StagingPost

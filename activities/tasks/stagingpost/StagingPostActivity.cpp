/*
 * Keeps the days of the event with the choices made in them, and talks to the server about them.
 * Each reply to the info request builds a new model, which sorts its days and decides which rows
 * start open; then the notify flag is set and the page is told. Toggle changes only the client's
 * data, and the choice reaches the server as a list of ids with the claim. After a claim the info
 * is asked for again, so a day's new status comes from the server.
 */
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
    // The number parsed above is a lottery's id here, so the lookup has to follow it.
    if (ItemType == EnumRewardType::R_HEROBOX) ItemIdInt = HeroSpec::GetHeroSpecIdByLotteryId(ItemIdInt);
}

void StagingPostItemDataModel::ParseFrom(const SFSObject& data) {
    data.Take("st", Status).Take("d", Day).Take("rm", TotalSelectCount).Take("rwd", RewardDataList);
}

RefList<StagingPostRewardDataModel> StagingPostItemDataModel::Selected() const {
    // Copies the list but shares the rewards, so erasing leaves RewardDataList whole. The result
    // keeps the order of that list, not the order of choosing.
    RefList<StagingPostRewardDataModel> selected = RewardDataList;
    std::erase_if(selected, [](const auto& reward) { return !reward->IsSelected; });
    return selected;
}

int32_t StagingPostItemDataModel::GetSelectCount() const { return static_cast<int32_t>(Selected().size()); }

// Rewards that came preselected have number 0 and so give way first, in list order, as min_element
// returns the first of equals. Example: he may take 2, and ids 2 and 3 came preselected. Tapping 4
// gives it number 1 and drops 2; tapping 1 gives it number 2 and drops 3.
void StagingPostItemDataModel::Toggle(StagingPostRewardDataModel& reward) {
    reward.IsSelected = !reward.IsSelected;
    reward.SelectNumber = reward.IsSelected ? mNextNumber : 0;
    // Also rises when a choice is taken back. The gaps do no harm, since the numbers are only
    // compared.
    ++mNextNumber;
    const RefList<StagingPostRewardDataModel> selected = Selected();
    if (std::ssize(selected) <= TotalSelectCount) return;
    const auto first = std::ranges::min_element(selected, {}, &StagingPostRewardDataModel::SelectNumber);
    (*first)->IsSelected = false;
}

// ---- all days ----

void ActivityStagingPostModel::ParseFrom(const SFSObject& data) {
    data.Take("list", ItemDataList);
    // SetExpand takes neighbours in the list for neighbouring days, so the sorting must come
    // first.
    SortByKey(ItemDataList, [](const auto& day) { return day->Day; });
    SetExpand();
}

// Opens the row of the day that can be claimed, and of the day after it.
void ActivityStagingPostModel::SetExpand() {
    // Walks back over the locked days at the end. With claimed, claimable, locked, locked it goes
    // from 4 to 2: day 2 opens as claimable, day 3 opens as the next one. If all are locked it
    // ends at 0, and the first day is the next.
    size_t next = ItemDataList.size();  // the day after the last one that he has reached
    while (next > 0 && ItemDataList[next - 1]->Status == StagingPostItemDataModel::CantReceive) --next;
    if (next > 0)
        ItemDataList[next - 1]->IsExpand = ItemDataList[next - 1]->Status == StagingPostItemDataModel::CanReceive;
    if (next == ItemDataList.size()) return;
    ItemDataList[next]->IsNextReceiveDay = true;
    ItemDataList[next]->IsExpand = true;
}

bool ActivityStagingPostModel::HasReward() const {
    return std::ranges::count(ItemDataList, StagingPostItemDataModel::CanReceive, &StagingPostItemDataModel::Status) >
           0;
}

RefList<StagingPostItemDataModel> ActivityStagingPostModel::ShownDays() const {
    using enum StagingPostItemDataModel::StagingPostItemDataStatusType;
    static constexpr std::array order{CanReceive, CantReceive, HasReceive};
    // Gives 0 for claimable, 1 for locked and 2 for claimed days. For any other status find
    // returns the end, so the place is 3, the size of order.
    const auto place = [](const auto& day) { return std::ranges::find(order, day->Status) - order.begin(); };
    // Sorts a copy, because ItemDataList has to stay in the order of the days.
    RefList<StagingPostItemDataModel> days = ItemDataList;
    std::erase_if(days, [=](const auto& day) { return place(day) == std::ssize(order); });  // unknown states
    SortByKey(days, place);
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

/*
 * Keeps the kingdom's board of chests and opens one for the player. Each reply to the info request
 * overwrites the board's fields and then fires BoardChanged, which is how the page learns of it.
 * Opening a chest doesn't edit the board here; it leads to another info request instead. Two
 * pushes bring news of other players: a new count, stored silently, and a find, shown as a toast.
 */
#include "activities/draws/halloweenwelfare/HalloweenWelfareActivity.h"

#include "activities/draws/halloweenwelfare/HalloweenWelfareActView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace HalloweenWelfare {

ACTIVITY_MAKER(HalloweenWelfareActivity, HalloweenWelfareActView)

void HalloweenWelfareActModel::ParseFrom(const SFSObject& data) {
    // ItemId also decides the state: below 1 the chest counts as closed, and the page draws the
    // chest instead of its content.
    data.Take("i", RewardIndex).Take("gt", Group).Take("num", Num).Take("id", ItemId);
    data.Take("uid", Uid).Take("name", Name).Take("abbr", Abbr).Take("picVer", PicVer).Take("pic", Pic);
}

std::string HalloweenWelfareActivity::GetTipStr() { return Lang::GetString(161414); }  // "Each commander may open..."

// ---- the board ----

void HalloweenWelfareActivity::SendHalloweenWelfareInfoCmd() {
    Request("activity.halloween.info")
        .PutBool("is_all", true)
        .Loading()
        .Send({this, &HalloweenWelfareActivity::OnData});
}

void HalloweenWelfareActivity::OnData(const SFSObject& reply) {
    reply.Take("t", TotalCount).Take("c", AlreadyCount).Take("ln", mLeftRecieveCount).Take("is_reward", IsGetReward);
    reply.Take("chest", Chests).Take("chest_top", TakenChests);
    reply.TakeSeconds("refresh", RefreshTimestamp);
    // With 12 of 12 chests open there is nothing left to take, so the dot goes out even if he has
    // opened none.
    if (AlreadyCount >= TotalCount) Info.Bulb.SetValue(false);
    // Comes last, because the subscribers read the fields filled above.
    BoardChanged.OnNext();
}

// The board is always requested again: the server refuses when somebody was faster.
void HalloweenWelfareActivity::SendGetRewardCmd(int32_t rewardIndex) {
    // He may open one chest of a board, so the dot has nothing more to point to.
    const auto onOpened = [this] { Info.Bulb.SetValue(false); };
    Request("activity.halloween.receive")
        .PutInt("i", rewardIndex)
        .Waiting()
        .Finally({this, &HalloweenWelfareActivity::SendHalloweenWelfareInfoCmd})
        .Send(Rewarding("reward", {this, onOpened}, EnumRewardAlertType::ShowRewardList));
}

// ---- news of others ----

void HalloweenWelfareActivity::OnAddPushCommandHandler() {
    // Despite its name, this push has the number of opened chests. The page shows it with the next board.
    AddPushHandler("push.alliance.group.buy.update",
                   {this, [this](const SFSObject& data) { data.Take("c", AlreadyCount); }});
    AddPushHandler("push.user.halloween.top", {this, &HalloweenWelfareActivity::OnHalloweenTop});
}

void HalloweenWelfareActivity::OnHalloweenTop(const SFSObject& data) {
    std::string rewards;
    // Two rewards become one line such as "Speed-up x2, Gold x10"; the comma goes before every
    // reward but the first.
    for (const Ref<ItemPresenterInfo>& reward : RewardItemFactory::CreateRewardItems(data.GetSFSArray("reward")))
        rewards += Format("{0}{1} x{2}", rewards.empty() ? "" : Lang::Comma(), reward->Name(), reward->Count.Value());
    // "{0} found {1} in a Halloween chest!"
    UIManager::CreateAnnounceToast(Lang::GetString(161413, AsTyped(data.EnsureGetUtfString("name")), rewards));
}

}  // namespace HalloweenWelfare

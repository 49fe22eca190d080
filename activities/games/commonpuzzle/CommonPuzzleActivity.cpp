/*
 * Keeps a puzzle's pieces and the reward of the next exchange, and exchanges a full set for it.
 * Data from the server is first stored as plain ids and text, and turned into objects when
 * somebody asks for them. The reply to an exchange goes through the data first, which takes the
 * next reward and uses up the pieces; then the reward is booked, and the caller is told last.
 */
#include "activities/games/commonpuzzle/CommonPuzzleActivity.h"

#include "activities/games/commonpuzzle/ActivityCommonPuzzleView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"

namespace CommonPuzzle {

ACTIVITY_MAKER(CommonPuzzleActivity, ActivityCommonPuzzleView)

void ActivityCommonPuzzleDataCom::ParseFrom(const SFSObject& data) {
    SkinActivityInfoV2::ParseFrom(data);
    data.Take("c_id", cId).Take("fragment_reward", mPendingRewards).Take("items", mPendingPuzzleIds);
}

// Moving the text out of mPendingRewards marks it as looked up, so later calls return the kept
// list until new text arrives. Pairs with an id or a count of 0 are left out.
const ItemPresenterInfoList& ActivityCommonPuzzleDataCom::Rewards() {
    if (mPendingRewards.empty()) return mRewards;
    mRewards.clear();
    for (const auto& [id, count] : ParsePairs(std::exchange(mPendingRewards, "")))
        if (id != 0 && count != 0)
            if (const auto reward = RewardItemFactory::CreateRewardItem(id, count)) mRewards.push_back(reward);
    return mRewards;
}

const RefList<ItemInfo>& ActivityCommonPuzzleDataCom::PuzzleInfos() {
    if (mPendingPuzzleIds.empty()) return mPuzzleItems;
    mPuzzleItems.clear();
    for (const int32_t id : std::exchange(mPendingPuzzleIds, {}))
        if (const Ptr<ItemInfo> piece = Bag().EnsureGetItemById(id)) mPuzzleItems.push_back(piece);
    return mPuzzleItems;
}

// all_of is true for an empty list, so without the first check a puzzle with no known pieces would
// count as complete.
bool ActivityCommonPuzzleDataCom::GetCanGetReward() {
    const RefList<ItemInfo>& pieces = PuzzleInfos();
    return !pieces.empty() &&
           std::ranges::all_of(pieces, [](const Ref<ItemInfo>& piece) { return piece->Count.Value() > 0; });
}

void ActivityCommonPuzzleDataCom::ParseFromReceiveRewardData(const SFSObject& reply) {
    mPendingRewards = reply.EnsureGetUtfString("fragment_reward");  // servers use either key
    if (mPendingRewards.empty()) mPendingRewards = reply.EnsureGetUtfString("next_reward");
    // One of each piece goes and spare ones stay: counts of 2, 1 and 3 become 1, 0 and 2.
    for (const Ref<ItemInfo>& piece : PuzzleInfos()) Bag().ConsumeOneItem(piece->Id);
}

std::string CommonPuzzleActivity::GetTipStr() { return Lang::GetString(165152); }  // "Each full set of pieces can..."

void CommonPuzzleActivity::SendRechargeRewardCommand(Callback<> onDone) {
    const auto onExchanged = [this, onDone](const SFSObject& reply) {
        Info.ParseFromReceiveRewardData(reply);
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("reward"),
                                                                     EnumRewardAlertType::FlyAnimation);
        onDone();
    };
    Request("fragment.exchange.reward").Waiting().Send({this, onExchanged});
}

}  // namespace CommonPuzzle

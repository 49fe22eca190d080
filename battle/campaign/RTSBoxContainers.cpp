/*
 * Holds the chests of the areas and the state of the flag box, and asks the server for their
 * rewards. A claimed chest is removed here as soon as the reply comes, and the caller hears of
 * success or failure through its callback. The box works differently: after a reward its new state
 * comes with the zone layer's refresh, while ending the wait changes the stored time directly.
 */
#include "battle/campaign/RTSBoxContainers.h"

#include "app/KelSystemManager.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/flow/BattleCommands.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "ui/alerts/ToastOf.h"

// ---- chests ----

void RTSChestContainer::Parse(const SFSArray& chests) {
    mChests.Clear();
    for (const SFSObject& record : chests.Objects()) {
        // The braces fill RTSChestData by position, so the order here must follow its fields:
        // status, id, rewards. The id arrives as text.
        const RTSChestData chest{record.EnsureGetInt("rs"), record.EnsureGetUtfStringAsInt("id", -1),
                                 record.GetData("ra").Elements()};
        mChests.Set(chest.ChestId, chest);
    }
}

// It needs no waiting screen: the chest takes no second press meanwhile.
void RTSChestContainer::SendGetChestReward(int32_t chestId, Callback<bool> onAnswer) {
    // Refusal and silence end the same way, so the caller gets its answer in both cases and the
    // chest stays in the map.
    const auto fail = [onAnswer] { onAnswer(false); };
    const auto onReply = [this, chestId, onAnswer](const SFSObject& reply) {
        // Removed before the callback runs, so a caller that looks the chest up there no longer
        // finds it.
        mChests.Remove(chestId);
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetData("reward").Elements(),
                                                                     EnumRewardAlertType::FlyAnimation);
        onAnswer(true);
    };
    RTSUnlockChestGetCmd(chestId).OnRefused(fail).OnNoReply(fail).Send({this, onReply});
}

void RTSChestContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    mChests.Clear();
}

// ---- the box of flags ----

void RTSBoxData::Parse(const SFSObject& box) {
    // An empty object leaves the earlier state of the box as it was.
    if (!box) return;
    box.Read("stage", Stage).Read("cp", Count).Read("nc", RewardCount);
    NextTime = box.EnsureGetLong("nt") / DateTime::Second;
    Rewards = box.GetData("rewards").Elements();
    // Worked out only here, so code that changes Count elsewhere must set it too. Four flags give
    // false, five give true.
    CanReward = Count == RTSBoxContainer::RTS_BOX_FLAG_NUM;
}

// The end itself no longer counts as waiting: with NextTime 1000 the box is closed at 999 and free
// at 1000.
bool RTSBoxData::IsWaiting() const { return NextTime > TimeHelper::GetWorldTimestampInSec(); }

void RTSBoxContainer::SendGetBoxReward(int32_t index, Callback<> onReward) {
    const auto onReply = [this, onReward](const SFSObject& reply) {
        ToastOf(Lang::BoxIsYours);
        if (const SFSValue pieces = reply.GetData("part"))
            Systems().Hero()->HeroPieceManager.SetHeroPieceCount(pieces.As<SFSObject>());
        if (mZoneLayer) mZoneLayer->RefreshAllView();  // its reply has the new BoxData
        onReward();
    };
    RTSClimbGetBoxRewardCmd(index).Waiting().Send({this, onReply});
}

void RTSBoxContainer::SendBoxClearCD() {
    if (!BoxData.IsWaiting()) return;  // the wait has ended while he was asked
    const auto onReply = [this](const SFSObject& reply) {
        // Takes the server's time instead of assuming zero. It is stored before the message goes
        // out, so listeners that call IsWaiting see the new value.
        BoxData.NextTime = reply.EnsureGetLong("rt") / DateTime::Second;
        MessageBroker::Publish(RTSBoxClearCDMessage());
        if (mZoneLayer) mZoneLayer->RefreshAllView();
    };
    RTSClimbClearBoxCDCmd().Waiting().Send({this, onReply});
}

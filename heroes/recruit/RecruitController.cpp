#include "heroes/recruit/RecruitController.h"

#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "heroes/recruit/RecruitParts.h"
#include "net/Command.h"

namespace {

bool HasBaseLevel(int32_t level) { return BaseLevel() >= level; }

}  // namespace

void RecruitIntegrateModel::ParseFrom(const SFSObject& data) {
    data.Take("type", RecruitKind).Take("s_id", SId).Take("faq_id", FaqId).Take("show_type", ShowType);
    data.Take("i_id", CostItemId)
        .Take("i_num", CostItemCount)
        .Take("o_c_g", OnceCostGoldCount)
        .Take("t_c_g", TenCostGoldCount);
    data.Take("o_time", OnceRecruitTimeSlot).Take("t_time", TenRecruitTimeSlot);
    data.Take("aim_count", TargetTimes).Take("unlock_lv", UnLockLv);
    data.TakeSeconds("startTime", StartTime).TakeSeconds("endTime", EndTime);
    if (const SFSArray all = data.GetSFSArray("pool_array")) PoolDatas = RewardItemFactory::CreateRewardItems(all);
    if (const SFSArray best = data.GetSFSArray("show_array")) ShowDatas = RewardItemFactory::CreateRewardItems(best);
    ParseDraws(data);
}

void RecruitIntegrateModel::ParseDraws(const SFSObject& data) {
    data.TakeSeconds("o_f_time", OnceNextFreeTime).TakeSeconds("t_f_time", TenNextFreeTime);
    data.Take("a_count", CurTimes);
}

bool RecruitIntegrateModel::IsFree(bool isTen) const {
    return NextFreeTime(isTen) != 0 && Recruiting::Now() >= NextFreeTime(isTen);
}

bool RecruitIntegrateModel::IsLocked() const { return !HasBaseLevel(UnLockLv); }

// ---- the controller ----

void RecruitController::ParsePushInit(const SFSObject& data) {
    if (const SFSObject robot = data.GetSFSObject("robot"))
        robot.Take("on", RecruitRobotSwitch).Take("u_l", RobotRecruitUnlockLv).Take("bulb", RobotRecruitBulb);
    if (const SFSObject plane = data.GetSFSObject("plane"))
        plane.Take("on", RecruitPlaneSwitch).Take("u_l", PlaneRecruitUnlockLv).Take("bulb", PlaneRecruitBulb);
}

bool RecruitController::GetRobotRecruitTabShow() const {
    return RecruitRobotSwitch && HasBaseLevel(RobotRecruitUnlockLv);
}
bool RecruitController::GetPlaneRecruitTabShow() const {
    return RecruitPlaneSwitch && HasBaseLevel(PlaneRecruitUnlockLv);
}

void RecruitController::CmdUpdateInitData(Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        ParsePushInit(reply);
        callback();
    };
    Command("lottery.item.panel.try.get").Loading().Send({this, onReply});
}

void RecruitController::GetRecruitPanelData(EnumRecruitType type, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        if (reply.ContainsKey("lo")) TakePools(type, reply);
        callback();
    };
    Command("lottery.item.panel.get").PutInt("type", static_cast<int32_t>(type)).Loading().Send({this, onReply});
}

void RecruitController::TakePools(EnumRecruitType type, const SFSObject& reply) {
    reply.Read("lo", RecruitIntegrateList);
    for (const Ref<RecruitIntegrateModel>& pool : RecruitIntegrateList) pool->RecruitType = type;
    UpdateRedDot(type);
}

void RecruitController::SendRecruitIntegrateCmd(const RecruitIntegrateModel& pool, bool isTen,
                                                EnumRecruitPayType payType, Callback<ItemPresenterInfoList> onDone) {
    if (payType == EnumRecruitPayType::None) return;
    const auto onReply = [=, this](const SFSObject& reply) {
        TakeState(reply);
        onDone(TakeRewards(reply));
    };
    Command("lottery.item.handle")
        .PutInt("type", static_cast<int32_t>(pool.RecruitType))
        .PutInt("c", static_cast<int32_t>(pool.RecruitKind))
        .PutInt("p", static_cast<int32_t>(payType))
        .PutUtfString("s_id", pool.SId)
        .PutBool("is_ten", isTen)
        .Waiting()
        .Send({this, onReply});
}

void RecruitController::TakeState(const SFSObject& data) {
    if (const SFSObject paid = data.GetSFSObject("i_info")) Bag().HandleUpdateResAndItem(paid);
    data.Take("u_g", Me().Gold);
    if (const SFSValue kind = data.GetData("c"))
        for (const Ref<RecruitIntegrateModel>& pool : RecruitIntegrateList)
            if (pool->RecruitKind == EnumRecruitKind{kind.ToInt()}) pool->ParseDraws(data);
    UpdateRedDot(CurRecruitType);
}

void RecruitController::UpdateRedDot(EnumRecruitType type) {
    const bool waits = std::ranges::any_of(RecruitIntegrateList, [](const Ref<RecruitIntegrateModel>& pool) {
        return (pool->IsFree(/*isTen=*/false) || pool->IsFree(/*isTen=*/true)) && !pool->IsLocked();
    });
    if (type == EnumRecruitType::Robot) RobotRecruitBulb = waits;
    if (type == EnumRecruitType::Airplane) PlaneRecruitBulb = waits;
}

// Rewards of "a_rwd" come on top, and are framed.
ItemPresenterInfoList RecruitController::TakeRewards(const SFSObject& reply) {
    ItemPresenterInfoList rewards;
    for (const bool isExtra : {false, true}) {
        const SFSArray records = reply.GetSFSArray(isExtra ? "a_rwd" : "rwd");
        if (!records) continue;
        for (const Ref<ItemPresenterInfo>& reward : RewardItemFactory::Parse2RewardList(records))
            rewards.emplace_back(reward)->IsShowSelect = isExtra;
        ItemViews::Items().GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);
    }
    return rewards;
}

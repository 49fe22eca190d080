#include "activities/tasks/maincityupgrade/MainCityUpgradeActivity.h"

#include "activities/tasks/maincityupgrade/ActivityMainCityUpgradeView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/core/UIManager.h"

namespace MainCityUpgrade {

ACTIVITY_MAKER(MainCityUpgradeActivity, ActivityMainCityUpgradeView)

namespace {
bool IsAtTheTop() { return BaseLevel() >= BuildingConstDefines::ExpandBaseLv; }
}  // namespace

// ---- a level ----

void MainCityUpgradeRewardItemModel::ParseFrom(const SFSObject& data) {
    data.Take("st", State).Take("lv", NeedLevel).Take("ri", Ri).Take("payId", PayID);
    // Higher levels are those of the rebuilt center, which has no rewards here.
    CurMainCityLevel = std::min(BaseLevel(), BuildingConstDefines::ExpandBaseLv);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void MainCityUpgradeRewardItemModel::Go() const {
    UIManager::BackToUIMain();
    BuildJumper(EnumBuildingType::MAIN, EnumQuestType2::UPGRADE).Goto();
}

// "Command Centre level {0}"
std::string MainCityUpgradeRewardItemModel::AdapterTips() const { return Lang::GetString(2000118); }
std::string MainCityUpgradeRewardItemModel::AdapterProgressDesc() const { return Lang::GetString(Lang::Progress); }
std::string MainCityUpgradeRewardItemModel::AdapterProgressValue() const {
    return Format("{0}/{1}", CurMainCityLevel, NeedLevel);
}

EnumActivityRewardItemStatusType MainCityUpgradeRewardItemModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    if (State == ActivityMainCityUpgradeStates::CanReceive) return GetType;
    if (State == ActivityMainCityUpgradeStates::Received) return HasGetType;
    // He may have the level before the event begins: its page opens earlier.
    return CurMainCityLevel < NeedLevel ? EnableType : DisableType;
}

// ---- all levels ----

bool ActivityMainCityUpgradeModel::HasReward() const {
    return std::ranges::any_of(RewardItemList, &MainCityUpgradeRewardItemModel::CanReceive);
}

int32_t ActivityMainCityUpgradeModel::NextBuildLevel() const {
    int32_t next = 0;
    for (const Ref<MainCityUpgradeRewardItemModel>& row : RewardItemList)
        if (row->CurMainCityLevel < row->NeedLevel && (next == 0 || row->NeedLevel < next)) next = row->NeedLevel;
    return next;
}

// Rewards that must be paid for keep the event open: its page doesn't show them, but the server may still sell them.
bool ActivityMainCityUpgradeModel::HasAllRewards() const {
    return std::ranges::all_of(RewardItemList, [](const auto& row) {
        return row->AdapterStatusType() == EnumActivityRewardItemStatusType::HasGetType;
    });
}

// ---- the event ----

// The event has no end until everything is claimed.
void ActivityMainCityUpgradeDataCom::ParseFrom(const SFSObject& data) {
    constexpr int64_t thirtyDays = 2'592'000;
    ActivityInfo::ParseFrom(data);
    data.Take("nlv", HasRewardNextLevel);
    EndTime = TimeHelper::GetWorldTimestampInSec() + thirtyDays;
}

void ActivityMainCityUpgradeDataCom::SetGetAllReward() { ScheduleType = EnumActivitySchedule::None; }

void MainCityUpgradeActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const Callback<int32_t> onLevel(this, &MainCityUpgradeActivity::OnBaseLevelChanged);
    City().BaseLevel.Subscribe(onLevel).AddTo(mSinceLogin);
}

void MainCityUpgradeActivity::OnBaseLevelChanged(int32_t level) {
    if (Info.HasRewardNextLevel > 0 && level >= Info.HasRewardNextLevel) TellNews();
}

void MainCityUpgradeActivity::SendActivityMainCityUpgradeInfoCommand() {
    Request("hq.upgrade.info").Loading().Send({this, &MainCityUpgradeActivity::OnData});
}

void MainCityUpgradeActivity::OnData(const SFSObject& reply) {
    ActivityMainCityUpgradeModel model;
    model.ParseFrom(reply);
    if (IsAtTheTop() && model.HasAllRewards()) Info.SetGetAllReward();
    RefreshModel.OnNext(model);
    Info.Bulb.SetValue(model.HasReward());
    Info.HasRewardNextLevel = model.NextBuildLevel();
}

// No waiting screen is needed: the list sends one claim after the other.
void MainCityUpgradeActivity::SendActivityMainCityUpgradeRwdCommand(const MainCityUpgradeRewardItemModel& row) {
    Request("hq.upgrade.reward")
        .PutInt("lv", row.NeedLevel)
        .Send(Rewarding("ra", {this, &MainCityUpgradeActivity::SendActivityMainCityUpgradeInfoCommand}));
}

}  // namespace MainCityUpgrade

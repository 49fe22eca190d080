/*
 * Decides what stands at the places of the campaign's map and what a tap on them does. Launch
 * calls Refresh, which reads the zone's containers, names a model through ShowModel and then hangs
 * plates and signs over it; a Refresh that returns without naming a model leaves its place empty.
 * AreaUnlock and IsNext are inputs and must be set before the launch, as Refresh only reads them.
 * A campaign level keeps what it found in mState, mId, mPos and mLevel for the next tap, while the
 * boss and the paying levels ask their containers again when tapped.
 */
#include "battle/campaign/map/GameLevelEntities.h"

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/views/ClimbTowerBubbles.h"
#include "battle/campaign/views/NodeHuds.h"
#include "battle/flow/BattleGames.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/ZoneModes.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

using Rooms = ClimbTowerRoomDataContainer;

bool ShowsOnlyFirstLevel() { return GuideProvider::IsInNewer() || GuideProvider::IsInPQ4Swich_RTSBattle(); }

// ---- a level ----

void GameLevelEntity::Refresh() {
    // Both flags are replaced on each refresh, so a level counts as born for one refresh only. If
    // the area is open at the first launch, isFirst prevents it. If it is closed at the first and
    // open at the second, mIsBorn becomes true; at the third, wasUnlock is true and mIsBorn falls
    // back to false.
    const bool wasUnlock = std::exchange(mWasUnlocked, AreaUnlock), isFirst = std::exchange(mIsFirstLaunch, false);
    mIsBorn = AreaUnlock && !wasUnlock && !isFirst;
    // The id is cleared first, so that a place without a level ends with 0 and also counts as
    // changed. The bubble must be closed here because two levels can share a model: ShowModel then
    // keeps the model and would leave the bubble open with the old level's data.
    const int32_t before = std::exchange(mId, 0);
    mState = GameLevelState::None;
    const std::string model = AreaUnlock ? TakeLevel() : "";
    if (mId != before) CloseOwnBubble();
    if (model.empty()) return;
    ShowModel(model);
    if (mState != GameLevelState::Pass)
        if (Ref<NodeLevelHud> plate = Hud<NodeLevelHud>(Point::Level))
            plate->Show(mLevel, RTSDynamicGameLevelData::NameOf(mId));
}

std::string GameLevelEntity::TakeLevel() {
    // In a completed room the mainline level is no longer looked at, so a place for which the
    // server has no new level is empty, even though its mainline level was won.
    const bool isRoomCompleted = Zone().RoomContainer->IsPassByRoomId(Rooms::GetRoomFromLevelId(Index));
    return isRoomCompleted ? TakeNewLevel() : TakeMainlineLevel();
}

std::string GameLevelEntity::TakeNewLevel() {
    Ptr<RTSDynamicGameLevelData> level = Zone().GameLevelsContainer->GetDynamicGameLevelDataByIndex(Index);
    if (!level) return "";
    mId = level->Id;
    mPos = level->Pos;
    mLevel = level->Level;
    mState = GameLevelState::UnPass;
    return "ClimbTowerUnPass";
}

std::string GameLevelEntity::TakeMainlineLevel() {
    Ptr<RTSMainlineGameLevelData> level =
        Zone().GameLevelsContainer->GetMainlineGameLevelDataById(Index + BattleGames::LevelOffset);
    if (!level) return "";
    mId = mPos = level->Id;
    mLevel = level->Level;
    // Asked before IsNext, so a won level is shown as passed whatever IsNext says.
    if (Zone().GameLevelsContainer->IsPassByGameLevelId(Index)) {
        mState = GameLevelState::Pass;
        return "ClimbTowerMainlinePass";
    }
    mState = IsNext ? GameLevelState::UnPass : GameLevelState::Lock;
    return IsNext ? "ClimbTowerMainlineUnPass" : "ClimbTowerMainlineLock";
}

void GameLevelEntity::OnClick() {
    // Set before the branches below, so the tutorial's battle finds it as well. A tap on a level
    // that can't be fought changes it too.
    RTSBattleLayer::Find()->PreparationData().PveRoomIndex = Index;
    if (ShowsOnlyFirstLevel()) return GuideProvider::GotoRTSBattleInNewer();
    // Only UnPass leads to a fight. Lock answers with a toast, and a passed level or an empty
    // place does nothing.
    if (mState == GameLevelState::UnPass)
        ClimbTowerAttackBubble::Open(Zone(), GetAttachmentNode(Point::Center),
                                     {mId, mPos, EnumRTSGameType::RTS_CLIMBTOWER, mLevel});
    if (mState == GameLevelState::Lock) ToastOf("rtsguide_unlock_attackpre");
}

// ---- the first try ----

void LvBuGameLevelEntity::Refresh() {
    constexpr int32_t level = 10;  // only shown
    // One of these is enough to keep the place empty: without a call of ShowModel, Launch removes
    // the model that stood there.
    if (GuideProvider::IsInNewer() || !Zone().Provider->IsShowFirstRechargeActivity() ||
        RTSZoneProvider::IsPassLvBuGameLevel())
        return;
    ShowModel("ClimbTowerUnPass");
    if (Ref<NodeLevelHud> plate = Hud<NodeLevelHud>(Point::Level))
        plate->Show(level, Lang::GetString("levelname_wendi"));  // "A Giant's Trial"
}

void LvBuGameLevelEntity::OnClick() { RTSBattleLayer::Find()->BattleMapArrangement->StartFirstTryAttack(); }

// ---- the boss ----

void BossGameLevelEntity::Refresh() {
    // The boss has three looks: locked with a sign while his area is closed, the passed model when
    // there is no boss to fight, and otherwise the boss himself, caged if a hero is among the
    // rewards.
    if (!AreaUnlock) {
        ShowModel("BossLock");
        if (Ref<GameLevelTipHud> tip = Hud<GameLevelTipHud>(Point::Center))
            tip->SetContent("atticon", Place(), Lang::GetString("climb_tower_boss_unlock"));
        return;
    }
    Ptr<RTSDynamicGameLevelData> boss = Zone().BossGameLevelsContainer->Data;
    // Leaves before the plate, which needs the boss's level and name. OnClick answers this state
    // with a toast.
    if (!boss) return ShowModel("ClimbTowerPass");
    ShowModel(boss->IsRewardsHasHero ? "BossCage" : "Boss");
    if (Ref<NodeLevelHud> plate = Hud<NodeLevelHud>(Point::Level)) plate->Show(boss->Level, boss->Name);
    // The sign on the cage has one picture for Chinese and one for all other languages. At present they look the same.
    if (Ptr<Node> signs = Place()->FindDeep("rts_boss_icon2"); signs && signs->ChildCount() > 1) {
        const bool isChinese = LocalizationService::Instance().IsSimpleChinese();
        // Both pictures are set, so the result doesn't depend on which of them the model came
        // with.
        signs->Child(0)->SetActive(!isChinese);
        signs->Child(1)->SetActive(isChinese);
    }
}

void BossGameLevelEntity::OnClick() {
    if (!AreaUnlock) return;
    // The boss has a ground of its own, not that of the level tapped before.
    RTSBattleLayer::Find()->PreparationData().PveRoomIndex = 0;
    if (Zone().BossGameLevelsContainer->Data)
        RTSBossAttackView::Open();
    else
        ToastOf("boss_compelete");
}

// ---- a level that pays ----

Ptr<RTSResGameLevelData> ResGameLevelEntity::Data() const {
    return Zone().ResGameLevelsContainer->GetResLevelData(Index);
}

void ResGameLevelEntity::Refresh() {
    // While the switch is on, the place with the highest index stays empty, even if the server has
    // data for it.
    if (Index == ClimbRoomDefines::RES_LEVELS_MAX &&  // the only one of the first room
        Tuning().Switch.ItemSwitch.NoShowClimbRoomRes1)
        return;
    Ptr<RTSResGameLevelData> data = Data();
    if (!data) {
        ShowModel("ResGameLevelLock");
        // In a cross-server state the lock stands without its sign, since winning here isn't
        // possible then; OnClick tells the player so.
        if (!User().IsInAnyCrossServerState()) ShowTip();
        return;
    }
    ShowModel(data->Status == EnumResLevelType::MINE ? "ResGameLevelPass" : "ResGameLevelUnPass");
    ShowPlate(*data);
    if (Zone().ResGameLevelsContainer->HasRewardForGetOne(Index))
        if (Ref<ResGameLevelStateHud> reward = Hud<ResGameLevelStateHud>(Point::Head, {0, 0, -3})) {
            reward->LaunchHasReward(*data);
            reward->OnClickAction = {this, &ResGameLevelEntity::Collect};
        }
    // This mark passes its tap on to OnClick, which looks at the attack again: it shows the toast
    // while the attack lasts, and opens the attack bubble if it has ended since the refresh.
    if (!data->AttackingUid.empty() && RTSResGameLevelsContainer::IsAttacking(data))
        if (Ref<GameLevelAttackingHud> attack = Hud<GameLevelAttackingHud>(Point::Center))
            attack->OnClickAction = {this, &ResGameLevelEntity::OnClick};
}

void ResGameLevelEntity::ShowPlate(const RTSResGameLevelData& data) {
    // Data of a paying level must come with its GameLevelData; OnClick relies on this too.
    const RTSDynamicGameLevelData& level = *data.GameLevelData;
    const Ref<NodeLevelHud> plate = Hud<NodeLevelHud>(Point::Level);
    if (!plate) return;
    plate->Show(level.Level, level.Name);
    if (level.AllianceName.empty()) return;
    // Marks a place held by another member of his alliance. With alliance 7 on both sides, OTHER
    // gives true, but MINE gives false, as his own place isn't an ally's.
    const bool isAllied = data.Status == EnumResLevelType::OTHER && level.AllianceId == Me().AllianceId.Value();
    plate->ShowAlliance(Format("<color=#FFFFFFAA>({0})</color>", AsTyped(level.AllianceName)), isAllied);
}

void ResGameLevelEntity::Collect() {
    // The sign goes before the request is sent, so it can't be tapped twice for one reward. The
    // next refresh hangs it up again if the container still reports a reward.
    DropHudOf<ResGameLevelStateHud>();
    // Read again, because the data may have gone since the sign was hung up.
    if (Ptr<RTSResGameLevelData> data = Data()) Zone().ResGameLevelsContainer->SendResRewardGet(Index, data->ResType);
}

void ResGameLevelEntity::ShowTip() {
    struct Tip {
        const char *icon, *text;  // "Open its area and win here: the..."
    };
    // Holds keys, not texts, so the language is looked up at each call although the map is built
    // once. A room with paying levels needs an entry here: at() throws for one that is missing.
    static const std::map<EnumClimbRoom, Tip> tips{
        {EnumClimbRoom::ClimbRoom_1, {"rts_resource_tips", "climb_tower_res_unlock3"}},
        {EnumClimbRoom::ClimbRoom_2, {"rts_resource_tips", "climb_tower_res_unlock"}},
        {EnumClimbRoom::ClimbRoom_3, {"rts_Officer_tips", "climb_tower_res_unlock2"}}};
    const Tip& tip = tips.at(Rooms::GetClimbRoomFromResLevelId(Index));
    if (Ref<GameLevelTipHud> sign = Hud<GameLevelTipHud>(Point::Center))
        sign->SetContent(tip.icon, Place(), Lang::GetString(tip.text));
}

void ResGameLevelEntity::OnClick() {
    // Comes before the data is read, so that a place without data also gets this answer.
    if (User().IsInAnyCrossServerState()) return RTSResGameLevelsContainer::TellOutOfReach(Index);
    Ptr<RTSResGameLevelData> data = Data();
    if (!data) return;
    if (RTSResGameLevelsContainer::IsAttacking(data)) return ToastOf("E40046");  // "This place is under attack..."
    const RTSDynamicGameLevelData& level = *data->GameLevelData;
    ClimbTowerAttackBubble::Open(Zone(), GetAttachmentNode(Point::Center),
                                 {level.Id, level.Pos, EnumRTSGameType::RTS_RES_LEVEL, level.Level});
}

// Needs only the place and the record, so it also works when the level has no data. The zone keeps
// a single bubble, so the open one is closed first.
void ResGameLevelEntity::OpenReportBubble(const RTSBattleRecordModel& record) {
    Zone().CloseBubble();
    ClimbTowerReportBubble::Open(Zone(), Place(), record);
}

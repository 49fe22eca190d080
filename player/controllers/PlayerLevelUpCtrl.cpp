#include "player/controllers/PlayerLevelUpCtrl.h"

#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "config/general/PlayerTables.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/LordInfo.h"
#include "player/models/PlayerModel.h"
#include "player/views/LordUpgradeAniView.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/CommonLayers.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

bool PlayerLevelUpCtrl::IsAutoPopup() const {
    return mParentSystem.LordInfo.LevelUp < mParentSystem.PlayerInfo.Level.Value();
}

void PlayerLevelUpCtrl::RefreshData() {
    constexpr int32_t rowOfLevel0 = 100100, silver = 1, gold = 2;
    PlayerLevelUpgradeModel& model = UpgradeModel;
    const LordInfo& lord = mParentSystem.LordInfo;
    model.Name = mParentSystem.PlayerInfo.Name.Value();
    model.Power = model.UpdateAddPower + mParentSystem.PlayerInfo.PowerModel.TotalPower.Value();
    model.GoldValue = model.SilverValue = 0;
    const auto parts = Split(model.TalentRes, '|');
    for (size_t i = 0; i < std::min<size_t>(parts.size(), 2); ++i)
        for (const auto& [type, value] : ParsePairs(parts[i])) {
            if (type == silver) model.SilverValue = value;
            if (type == gold) model.GoldValue = value;
        }

    if (model.LevelItem.empty()) {
        model.LevelItem = lord.LevelItems;
        model.LevelNum = lord.LevelNums;
    }
    if (!model.LevelItem.empty()) return;
    // The row of the last claimed level has the next one's rewards.
    if (const auto row = RoleConfig::GetDataById(rowOfLevel0 + lord.LevelUp)) {
        model.LevelItem = row->Level_Item;
        model.LevelNum = row->Level_Num;
    }
}

// What is known of the next level to claim. A push or reply may leave out any of it.
void PlayerLevelUpCtrl::StartFromLord() {
    const LordInfo& lord = mParentSystem.LordInfo;
    UpgradeModel = {.Level = lord.LevelUp,
                    .UnlockTalent = lord.UnlockTalent,
                    .TalentRes = lord.TalentRes,
                    .UpdateAddPower = lord.UpgradePower};
}

void PlayerLevelUpCtrl::StartGameLevelCheck() {
    if (!IsAutoPopup()) return;
    StartFromLord();
    RefreshData();
    DecreasePower();
    QueueWindow();
}

void PlayerLevelUpCtrl::ReceiveLevelUp(const SFSObject& data, bool isDecreasePower) {
    StartFromLord();
    PlayerLevelUpgradeModel& model = UpgradeModel;
    data.Take("level", model.Level).Take("level_item", model.LevelItem).Take("level_num", model.LevelNum);
    data.Take("unlock_talent", model.UnlockTalent).Take("talent_res", model.TalentRes);
    data.Take("power", model.UpdateAddPower);
    RefreshData();

    SceneObjectContext& scenes = Scenes();
    if (scenes.CurrentSceneType() != SceneType::RTSBattle) {
        if (isDecreasePower) DecreasePower();
        return QueueWindow();
    }
    if (mWaitsForBattle) return;
    mWaitsForBattle = true;
    // After a battle the power is shown without this level, unless another one came meanwhile.
    DecreasePower();
    scenes.Layer<SwitchInjectorLayer>()->OnPostEnterScene.AddListener({this, &PlayerLevelUpCtrl::OnSceneEntered});
}

// After a battle that leads elsewhere, the window waits for the next one, or for the next login.
void PlayerLevelUpCtrl::OnSceneEntered(SceneType lastScene, SceneType currentScene) {
    if (lastScene != SceneType::RTSBattle || currentScene != SceneType::RTSZone) return;
    mWaitsForBattle = false;
    Scenes().Layer<SwitchInjectorLayer>()->OnPostEnterScene.RemoveListener({this, &PlayerLevelUpCtrl::OnSceneEntered});
    QueueWindow();
}

void PlayerLevelUpCtrl::QueueWindow() {
    UIManager::AutoPopManager().AddPop({EnumPopType::LordUpgrade,
                                        OnEnterHome | OnEnterBigMap,
                                        &LordUpgradeAniView::Open,
                                        {this, &PlayerLevelUpCtrl::IsAutoPopup}});
}

void PlayerLevelUpCtrl::SendRewardCommand() {
    if (!IsAutoPopup()) return;
    // It stays raised if this is refused: the next window is for the next level, and each login tells the true count.
    int32_t& claimedLevel = mParentSystem.LordInfo.LevelUp;
    ++claimedLevel;
    // Waiting, as the next window needs the reply, and no window opens by itself until it has come.
    Command("levelUp.reward").PutInt("level", claimedLevel).Waiting().Send({this, &PlayerLevelUpCtrl::OnClaimed});
}

// The reply tells what the next level brings, too.
void PlayerLevelUpCtrl::OnClaimed(const SFSObject& reply) {
    mParentSystem.LordInfo.ReadNextReward(reply);
    if (reply.ContainsKey("reward"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("reward"),
                                                                     EnumRewardAlertType::None);
    if (IsAutoPopup()) ReceiveLevelUp(reply, /*isDecreasePower=*/true);
}

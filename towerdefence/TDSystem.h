#pragma once
// The interface of the tower defence for the rest of the game: entering and leaving it, his progress, and what the city
// adds to it. Players who have come far enough may enter their city.

#include "app/KelBaseSystem.h"
#include "config/types/BuildingType.h"
#include "engine/reactive/ReactiveProperty.h"
#include "towerdefence/system/SaveData.h"

class BuildingModel;
class Node;
class TDBuildingDataProvider;
class TDChipCtrl;
class TDCommandController;
class TDHangUpDataProvider;
class TDShopCtrl;
class TDSystem;
class TowerItemInfo;

// Events of the client's log.
namespace TDTrackConstKey {
constexpr const char* ReleaseTDSkills = "ReleaseTDSkills";
constexpr const char* ClickTdShopPool = "ClickTdShopPool";
constexpr const char* ClickTdShopJackpot = "ClickTdShopJackpot";
constexpr const char* ClickTdShopLottery = "ClickTdShopLottery";
}  // namespace TDTrackConstKey

namespace TD {
Ptr<BuildingModel> HighestBuilding(EnumBuildingType type);  // of the city; none without one
}

class TDBattleDataManager : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    int32_t CurStage() const { return mSave.m_BattleData.m_Stage; }
    int32_t MaxStage() const { return mSave.m_BattleData.m_MaxStage; }
    SaveData& GetBattleDataFromKel() { return mSave; }  // the save itself

    void InitDataFromServer(const SFSObject* data);    // from the login: only the stages
    void ParseDataFromServer(const SFSObject& reply);  // the whole save, when he enters
    void InitBattleDataFromClient();                   // completes the save from the tower bases
    void RefreshAfterUpgrades();  // which may end during a battle: updates the seats, and the towers' strength
    void StrengthenTowers();      // by the levels of their bases, and by the chips there

private:
    SaveData mSave;
};

// A tower's figures, for the windows of the city.
class TDTowerDataProvider : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<bool> CanUseTowerSkill{false};  // a red dot on the main screen; nothing sets it yet

    double GetTowerDamage(int32_t towerCfgId, int32_t star) const;  // of a shot
    double GetTowerPower(int32_t towerCfgId, int32_t star) const;   // only to compare towers
    double GetAttackRange(int32_t towerCfgId, int32_t star) const;
    float GetAttackSpeed(int32_t towerCfgId, int32_t star) const;  // seconds between two shots
};

class TDSystem : public KelBaseSystem {
public:
    static constexpr int32_t UNLOCK_HOME_STAGE = 20;

    explicit TDSystem(KelSystemManager& manager);

    const Ref<TDBattleDataManager> BattleDataManager;
    const Ref<TDCommandController> CommandCtrl;
    const Ref<TDBuildingDataProvider> BuildingDataProvider;
    const Ref<TDTowerDataProvider> TowerDataProvider;
    const Ref<::TDShopCtrl> TDShopCtrl;
    const Ref<TDHangUpDataProvider> TdHangUpDataProvider;
    const Ref<::TDChipCtrl> TDChipCtrl;

    // The stage that brings the first tower of each base.
    OrderedMap<EnumBuildingType, int32_t> UnLockTowerLevelInfo;
    void UpdateUnLockTowerLevelInfo(std::string_view config);

    // Whether a login leads into the battle, where he must earn access to the city. The client sets this;
    // tests and tools that need the city leave it off.
    static bool GuardsTheCity();
    static void SetGuardsTheCity(bool guards);

    bool IsUnlockHome() const { return BattleDataManager->MaxStage() >= UNLOCK_HOME_STAGE; }
    int32_t GetUnlockHomeStage() const { return UNLOCK_HOME_STAGE; }
    bool IsCityClosed() const;  // the towers' guide sends him home on errands before he has won that stage

    // After the login: the last game ended with the towers' map, and the next one may be no better.
    bool BeginsAtHome() const { return mBeginsAtHome; }
    void EnterTowerGame(bool showHangUpAlert);
    void ExitTowerGame();          // saves; TDLayer ends the game
    bool ShowHangUpAlert = false;  // the battle's main window shows what he earned while he was away

    void PreloadScence(const std::string& mapName);  // loads a map before its battle
    // For the battle: the map, inactive. None if it isn't loaded yet or another one is; either way, nothing stays here.
    Ref<Node> TakePreloadWidget(const std::string& mapName);

    void OpenTowerCenterMainView(EnumBuildingType buildingType, const std::string& buildingUid);
    void OpenTowerBaseMainView(EnumBuildingType buildingType, const std::string& buildingUid);
    void OpenTowerUpStarMainView(EnumBuildingType buildingType, const std::string& buildingUid,
                                 Ptr<TowerItemInfo> towerItemInfo);
    void OpenTDShopView();

    bool OnInitialize(const SFSObject* data) override;
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override;
    void OnUnloaded() override;
    void OnSystemPaused() override;
    void OnSystemResumed() override;

private:
    void ResumeAfterLineLoss(const SFSObject* data);  // a short one, with which a reply may have been lost
    void PreloadMapOfStage();
    void DropPreloadedMap() { TakePreloadWidget(""); }
    void SaveGame();  // as he leaves the battle, and when the phone pauses the game
    int32_t ShopUnlockLevel() const;
    void RefreshShop();  // asks for the shop's free draws, also for the red dot

    bool mBeginsAtHome = false;
    Disposable mPreloadRequest;
    Ref<Node> mPreloadedMap;
    std::string mPreloadedMapName;
};

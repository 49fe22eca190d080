#pragma once
// The signed-in player, what the server switches on for him, and all that is his alone. What others ask for most has a
// direct way: Me(), Tuning() and Unlocks().
//
// Many files include this one, so it only names its members: include the header of each one that is used.

#include <memory>
#include <vector>

#include "app/KelSystemManager.h"
#include "engine/reactive/ReactiveProperty.h"

class PersonalDecoProvider;
class PlayerModel;

class PlayerSystem : public KelBaseSystem {
    // Creates a member of the class that it initializes, and binds it if it is a controller.
    struct NewMember {
        PlayerSystem* system;
        template <class T>
        operator T&() const;
    };
    std::vector<std::shared_ptr<void>> mMembers;

public:
    explicit PlayerSystem(KelSystemManager& manager);

    // ---- models/ ----
    class CurrentPlayerModel& PlayerInfo = NewMember{this};              // PlayerModel.h
    struct PVPProtectRatioInfo& PVPProtectRatioInfo = NewMember{this};   // PlayerModel.h
    class TimeToGoldConvertion& TimeToGoldConvertion = NewMember{this};  // GoldConvertions.h
    class ResToGoldConvertion& ResToGoldConvertion = NewMember{this};    // GoldConvertions.h
    class WorldInfoDataProvider& WorldInfoDataProvider = NewMember{this};
    struct LordInfo& LordInfo = NewMember{this};
    class BirthDayModel& BirthDayModel = NewMember{this};
    struct GlacierAccountUrlModel& GlacierAccountUrlModel = NewMember{this};
    // ---- config/ ----
    struct DataConfigModel& DataConfig = NewMember{this};
    struct FreeSpeedUpTimeCfg& FreeSpeedUpTime = NewMember{this};  // ValueModels.h; for buildings
    class UnlockDataProvider& UnlockDataProvider = NewMember{this};
    // ---- controllers/, power/, profile/ ----
    class PlayerInfoDataHandler& mPlayerInfoDataHandler = NewMember{this};
    class PlayerPropertyUpdateController& PlayerPropertyUpdateCtrl = NewMember{this};  // PlayerInfoDataHandler.h
    class PlayerLevelUpCtrl& LevelUpCtrl = NewMember{this};
    class BattleOfficerDataProvider& BattleOfficer = NewMember{this};
    class SearchDataProvider& SearchDataProvider = NewMember{this};
    class PlayerPowerCtrl& PowerCtrl = NewMember{this};
    class LordDetailConfigProvider& LordDetaiDataProvider = NewMember{this};
    class ResPedLarVerifyController& ResPedLarVerifyCtrl = NewMember{this};
    // ---- heads/ ----
    class PlayerHeroIconCtrl& HeroIconCtrl = NewMember{this};
    class PlayerPicCtrl& PicCtrl = NewMember{this};
    // ---- decorations/ ----
    ::PersonalDecoProvider& OwnPersonalDecoProvider = NewMember{this};
    class VisitPersonalDecoProvider& VisitPersonalDecoProvider = NewMember{this};
    ::PersonalDecoProvider& PersonalDecoProvider();  // of the player whose city is shown
    class LordIndividuationCtrl& LordIndividuationCtrl = NewMember{this};
    // ---- profession/, friends/, assistant/ ----
    class PlayerAgentEffectProvider& AgentEffectProvider = NewMember{this};
    class AgentQualificationController& AgentQualificationCtrl = NewMember{this};
    class LordTalentEffectProvider& LordTalentEffectProvider = NewMember{this};
    class FriendController& FriendCtrl = NewMember{this};
    class MasterApprenticeCtrl& MasterApprenticeCtrl = NewMember{this};
    class QuestionnaireController& QuestionnaireController = NewMember{this};  // player/ranks/Questionnaire.h
    class AssistantCtrl& AssistantCtrl = NewMember{this};
    // ---- of troops, heroes and events ----
    class TroopsWeaponDataProvider& TroopsWeaponDataProvider = NewMember{this};
    class RecruitController& RecruitCtrl = NewMember{this};
    class DownloadGuideController& DownloadGuideController = NewMember{this};
    class CertificationController& CertificationController = NewMember{this};
    class BigSmashDataProvider& BigSmashDataProvider = NewMember{this};
    class SinglePVPDataProvider& SinglePVPDataProvider = NewMember{this};
    class BattleLeagueDataProvider& BattleLeagueDataProvider = NewMember{this};
    class ToySoldierDataProvider& ToySoldierDataProvider = NewMember{this};
    class NationWarDataProvider& NationWarDataProvider = NewMember{this};
    std::vector<class IWorldMapSizeOverride*> WorldMapDataProviderList;            // events with a map of their own
    Ptr<IWorldMapSizeOverride> GetWorldMapDataProvider(int32_t crossServerState);  // none for the usual map

    ReactiveProperty<bool> Bind_Weixin;  // he may bind an account
    bool First_Login_Weixin = false;
    int32_t Birthday_Month = 0, Birthday_Day = 0;
    static constexpr bool CheckTaiWanFlag() { return true; }  // that flag is shown as "CN"

    // ---- windows (PlayerWindows.cpp); without a uid they show the player himself ----
    void ShowPlayerInfoView(const std::string& title, const std::string& playerUid);
    void ShowPlayerInfoView(const std::string& title, int64_t locationId);
    void ShowRoleInfoView(const std::string& title, const std::string& playerUid);  // always the older form
    void ShowPlayerPowerView();
    void ShowUploadView(Ptr<PlayerModel> player);
    void UpdateUploadView();
    void ShowDoUploadView();
    void CloseUploadView();
    void ShowIndividuationView(int32_t showCategory = -1);  // -1: the city's skins
    void ShowLordIndividuationView();
    void ShowLordTalentMainView();
    void ShowTroopsWeaponView();
    void ShowTroopsWeaponHandbookView();

    // ---- the server's first data (PlayerInitData.cpp) ----
    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void ParseInitItems(const SFSObject& data);
    void ParseSomeOtherInfo2(const SFSObject& data);  // levels that unlock features, and more switches
    void ParseTestSwitches(const SFSObject& data);    // the RetainTest_ switches
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override;
    void OnAboutToDismissNonPermanentSystems() override;
};

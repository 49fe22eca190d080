#pragma once
// What the server switches on and off: Tuning().Switch.ItemSwitch.VipNewSwitch. The keys stand in SwitchKeys.cpp.

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

class ItemSwitchModel {
public:
    // ---- shops and packs ----
    bool PrepaidShop = false;             // the hot tab sells for toy points
    bool HotSaleShop = false;             // its offers come from the server, not from the local table
    bool DailyExchangeShow = false;       // the main screen has an icon for "Daily Top-Up"
    int32_t HerouOptionalStore = 0;       // 1: it has tabs
    bool SwitchStoreDailyLimit = false;   // some goods can be bought only so often a day
    bool GiftPackJumpSwitch = false;      // buttons for missing things lead to a pack
    bool ExchangePageTypeSwitch = false;  // the recommended packs are those of EnumPageType::NewUI
    // Which month cards are on sale: CardActivities.cpp has their ids.
    bool MonthCard1Switch = false;
    bool MonthCard2Switch = false;
    bool MonthCard3Switch = false;
    bool MonthCard4Switch = false;
    bool MonthCard5Switch = false;
    bool SuperVip = false;            // the super VIP levels are shown
    bool VipNewSwitch = false;        // VIP levels are those of VipnewConfig
    bool OnlineRewardSwitch = false;  // the cargo has milestones

    // ---- city, troops and research ----
    bool BuildingExpand = false;  // a rebuilt MODEL_TABLE makes materials, and rankings write levels as 30+2
    int32_t Css = 0;              // above 0: the troops of the first Christmas
    bool Christmas2019Soilder = false;
    bool Christmas2020Soilder = false;
    bool LinkageArmySwitch = false;      // crossover troops, for who has their pass
    bool ScienceExpandLvSwitch = false;  // classes of research that our tables don't have yet
    bool NewScience_Switch = false;      // lists researches that were added later
    bool VisitHomeSwitch = false;        // other players' cities can be visited
    bool TraceAirportRenderLog = false;  // for one player, whose airport is logged

    // ---- heroes and planes ----
    bool HeroHonorOneSwitch = false;        // the pool of honour explains itself in a text of its own
    bool HeroLowItemLotterySwitch = false;  // ten single tickets pay for a draw of ten
    bool HeroRecruitDisplaySwitch = false;  // the pools have the texts for China
    bool ConfidentialLottery = false;       // its pool shows how many draws lead to a sure hero
    bool ShowHeroTalentSwitch = false;      // talents of heroes are locked until a rank
    bool HeroArmbandSwitch = false;
    bool HeroLevelExpandSwitch = false;
    bool HeroAwakeSkill = false;
    bool HeroShareSwitch = false;
    std::string HeroShareUrl;
    int32_t AirplaneLevel = 0;           // of the main building, for upgrades and pilots
    bool AirPlaneExplandSwitch = false;  // planes have cores
    bool RobotWeaponSwitch = false;      // robots have weapons

    // ---- the lord and other players ----
    bool AgentSwitch = false;        // the lord can have a profession
    bool AgentV2Swtich = false;      // with qualifications and gems
    bool GiftMonsterChange = false;  // stamina is counted in hundredths
    bool Birthday_Switch = false;
    bool MasterApprenticeSwitch = false;
    bool DailyRankSwitch = false;
    bool MonthRankSwitch = false;
    int32_t ChatColdTime = 0;  // between two messages; nothing asks for it yet
    int32_t MaxRoomMemberCount = 100;
    int32_t AllianceScienceSwitchVersion = 0;  // researches of a later one aren't listed
    bool NewAllianceScienceSwitch = false;     // an alliance's research is a tree
    bool AllianceDefend = false;               // the super lord's event also ranks alliances

    // ---- battles and servers ----
    int32_t RtsWarGame = 0;            // above 0: the campaign's map shows the counterattack
    int32_t RTSUnlockLevel = 0;        // of the main building; no key sets it
    bool NoShowClimbRoomRes1 = false;  // the campaign's map leaves out the first climbing room's level
    bool SandArenaFunctionOn = false;
    bool Totem = false;                  // the list of battlefield buffs has those of totems
    bool BigThroneOptimization = false;  // the throne's war has stages
    bool CrossDefendSwitch = false;
    // Who moves to another kingdom for good may stay in his alliance. Our game server leaves it off.
    bool CrossAllianceSwitch = false;
    bool CrossLoadingSwitch = false;        // tells the server when a player from another one has arrived
    bool MigrateCodeUseSwitch = false;      // this device can take over an account by its code
    bool GlobalJpSwitch = false;            // accounts can move to another device by a code
    int32_t JapaneseLawSwitch = 0;          // 1: the Japanese build shows its legal pages
    bool JpCostMoneyHistorySwitch = false;  // his payments are listed among the mails

    // ---- what the tower defence leaves out of the game; the server sets only the last ----
    bool TowerDefence_MainSwitch = true;  // nothing reads it yet
    bool TowerDefence_HideHeroSwitch = true;
    bool TowerDefence_HideAirforceSwitch = true;
    bool TowerDefence_HideScienceSwitch = true;
    bool TowerDefence_HideRobotSwitch = true;
    // Always on at present: the main screen leaves out the second builder, and who has one busy builder only gets a
    // toast.
    bool TowerDefence_HideSecondBuildingQueueSwitch = true;
    bool TowerDefence_HideResourceAttrInRoleInfoView = true;
    bool TowerDefence_HideChipSwitch = false;

    // ---- sent by servers, but unused ----
    bool Nsep = false;
    bool MoveCodeSwitch = false;
    bool RtsThird = false;
    int32_t RtsSecond = 0;
    int32_t Hero5 = 0;
    bool ChristmasActivityFlag = false;
    int32_t QuestEnterUnlockLv = 0;
    bool GameNoticeShow = false;
    int32_t HerouIsIapTest = 0;
    bool IsSelfTest = false;
    int32_t HeroShop = 0;
    int32_t IllustratedSwitch = 0;
    int32_t NewBuilding = 0;
    int32_t TsSwitch = 0;
    int32_t ResPath = 0;
    bool MonsterBoxOpenNew = false;
    int32_t HerouVip = 0;
    bool IapNewIsopen = false;
    bool ShopDaySwitch = false;
    int32_t Mrp = 0;
    bool ExtSplit = false;
    bool GlobalRankingGroup = false;
    bool RTSAntiCheatSwitch = false;
    bool ClientPayForbidden = false;
    int32_t ContentAudit = 0;

    void ParseFrom(const SFSObject& data);
    void ParseFromInitItems(const SFSObject& data);

private:
    void ReadPlayerInfoSwitches(const SFSObject& data);
    void ReadInitItemsSwitches(const SFSObject& data);
};

class ClientSwitchesModel {
public:
    // ---- levels of the main building ----
    int32_t ChatOpenLevelFor37Channel = 0;  // above it chat rooms can be made
    int32_t TroopsWeaponSwitch = 0;
    int32_t AnnounceToastLv = 0;
    int32_t ChurnPushSwitch = 0;  // for reminders to come back, 0: none

    // ---- stages of the tower defence ----
    int32_t TDTaskUnlockLevel = 0;
    int32_t TDShopUnlockLevel = 0;
    int32_t TD7DaysSigninUnlockLevel = 0;

    // ---- city, bag and shops ----
    bool BuildingExpand_3_11 = false;       // rebuilding brings more products, and more level tables show it
    bool BuildingExpandTo74 = false;        // one more round of rebuilding, up to level 74
    bool ScienceExpandLvSwitch_V2 = false;  // still later classes than ScienceExpandLvSwitch
    bool TrainSoldierSwitch = false;        // the last count of each kind is remembered
    bool UpgradeinfoTitleNew = false;       // levels of soldiers' strength are listed as in the newer table
    bool HeroCultivationJump = false;       // the window of resources has no buttons to more of them
    bool BagItemFavouriteSwitch = false;
    bool RatioDisplaySwitch = false;      // tips tell drop rates
    int32_t PackageDiscount = 0;          // 1: its event can be open
    bool CentralizedStore = false;        // the city has one store in the trader's place
    bool PayPressureSwitch = false;       // hides what he can't use yet. Live servers may send it
    bool EquipRefineSwitch = false;       // of planes
    bool AlloyLinkagePaidSwitch = false;  // another tool for refining is offered
    int32_t RobotJumpSwitch = 0;          // with GiftPackJumpSwitch: missing robot parts lead to packs

    // ---- the world and other players ----
    bool WorldGetSwitch = false;  // its tiles come in their newer form
    bool MarchRecord = false;     // tells the server the team of each march
    bool WeatherTabSwitch = false;
    bool QuickCrossingServer = false;       // a move to another kingdom keeps the systems
    int32_t AllianceTreasureBoxSwitch = 0;  // above 0: alliances have chests
    bool AllianceMonsterRally = false;      // the settings offer a notice of rallies against monsters
    bool GlobalRankingSwitch = false;
    bool ChatV3 = false;                              // nothing reads it yet
    bool TowerDefence_UseNewPlayerInfoPanel = false;  // no key sets it

    // ---- events, settings and consent ----
    std::string SceneCloud;      // the festival whose curtain falls between scenes; empty: the usual one
    bool AnniversaryCn = false;  // the anniversary has the texts for China
    bool OldEventsPopUps = false;
    bool QuestionnaireSwitch = false;
    ReactiveProperty<std::string> ForumURL;
    bool ShowGlacierEnter = false;  // the loading screen has a button to the publisher's accounts
    bool CNPrivateRuleSwitch = false;
    bool GlobePrivateRuleSwitch = false;
    int32_t PrivacyUpdateTime = 0;  // seconds

    // ---- sent by servers, but unused ----
    bool HeroCultivationJumpCN = false;
    int32_t PrivateRuleSwitch = 0;
    bool HeroOfficeNew = false;
    int32_t ResDownloaderVer = 0;
    bool MarchViewV2Enable = false;
    bool SpecialTrainingSwitch = false;
    bool CloudSwitch = false;

    void ParseFrom(const SFSObject& data);

private:
    void ReadClientLogSwitches(const SFSObject& data);
};

// Founding an alliance may wait for a chapter of the story.
struct CreateAllianceCfgModel {
    bool CreateAllianceSwitch = false;
    int32_t CreateAllianceChapterLv = 0;
    void ParseFrom(const SFSObject& data);
};

// The intelligence book.
class BigBookSwithModel {
public:
    bool Switch = false;
    int32_t UnlockLevel = 0;  // of the main building, for its guide
    bool Bulb = false;        // there is something new in it

    void ParseFrom(const SFSObject& data) { data.Take("switch", Switch).Take("u_lv", UnlockLevel).Take("bulb", Bulb); }
    bool IsUnlock() const;
    void TryStartGuide();
};

struct SwitchModel {
    ItemSwitchModel ItemSwitch;
    ClientSwitchesModel ClientSwitches;
    struct {
        bool BeheadEffectSwitch = false;  // the prison lists the bonus for executions
        bool UnlockLevelSwitch = false;   // off: every feature is open
        int32_t GDPRSwitch = 0;           // 1: he is asked for his consent; 2: he gave it
        bool AlienDefendSwitch = false;   // nothing reads it yet
    } UnGroupedSwitch;
    ::CreateAllianceCfgModel CreateAllianceCfgModel;
    BigBookSwithModel BigBookModel;

    // Of the RetainTest_ switches only RetainTest_ExchangeShow is read yet.
    bool RetainTest_ActivitySwitch = false, RetainTest_AllianceTerritoryOpen = false, RetainTest_CaptureHero = false;
    bool RetainTest_ExchangeShow = false, RetainTest_GradeShow = false, RetainTest_Guide_3 = false;
    bool RetainTest_NewPlayerBuffExchange = false, RetainTest_VirusInvite = false;
    bool RegionalSpreadingCodeSwitch = false;                // the settings take codes of flyers
    int64_t ServerOpenTimestamp = 0;                         // milliseconds
    int32_t ServerCrossOpenDay = 0, RechargeChangeDays = 0;  // ages of the server

    void ParseSwitch(const SFSObject& data);    // the switches that this part of the login has
    void ParseSwitches(const SFSObject& data);  // only the RetainTest_ switches, a list by name
};

// The player's preferences that the server keeps.
struct MixedInfo {
    bool Colorblind = false;
    bool ScoreSwitch = false;  // he may be asked to rate the game
    bool AllianceMonsterRallySwitch = false;
    bool DestroyShieldTip = true;    // warns him before an action that would end his shield
    int32_t VisitBuildingState = 0;  // as the settings have it
    void ParseFrom(const SFSObject& data);
};

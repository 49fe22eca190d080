#pragma once
// Everything about alliances. The rules are in its controllers. All alliance screens open from here.
//
//   core/           the record, membership, ranks, settings, log and friendship     views/   their screens
//   cooperation/    helps, gifts, tasks, science, shop, chests                      war/     territory, boss, marks

#include "alliance/cooperation/AllianceGiftController.h"
#include "alliance/cooperation/AllianceHelpCtrl.h"
#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "alliance/cooperation/AllianceShopCtrl.h"
#include "alliance/cooperation/AllianceTreasureChestCtrl.h"
#include "alliance/cooperation/tasks/AllianceTaskController.h"
#include "alliance/core/AllianceDataHandler.h"
#include "alliance/core/AllianceEventDataProvider.h"
#include "alliance/core/AllianceFriendController.h"
#include "alliance/core/AllianceManager.h"
#include "alliance/core/AllianceMemberCtrl.h"
#include "alliance/war/AllianceBossCtrl.h"
#include "alliance/war/AllianceWorldMapCtrl.h"
#include "alliance/war/territory/AllianceTerritoryDataProvider.h"

class AutoShowAllianceChecker;
class KingBuffModel;
class KingGiftListModel;
class ThroneResourceModel;
struct OfficeConfigLine;

enum class EnumAllianceSearchType { enSearchJoin = 0, enViewOther = 1 };

class AllianceSystem : public KelBaseSystem {
    RefList<Counted> mOwned;  // keeps the controllers alive as long as the system, even after it was unloaded

public:
    explicit AllianceSystem(KelSystemManager& manager);

    // In the order in which they load.
    AllianceDataHandler& DataHandler;
    AllianceManager& AllianceMgr;
    ::AllianceTaskController& AllianceTaskController;
    AllianceScienceDataProvider& ScienceDataProvider;
    AllianceTerritoryDataProvider& TerritoryDataProvider;
    ::AllianceGiftController& AllianceGiftController;
    AllianceHelpCtrl& HelpCtrl;
    AllianceShopCtrl& ShopCtrl;
    AllianceTreasureChestCtrl& TreasureChestCtrl;
    AllianceMemberCtrl& MemberCtrl;
    AllianceBossCtrl& BossCtrl;
    AutoShowAllianceChecker& ShowAllianceChecker;
    AllianceAuthorityMgr& Authority;
    AllianceSettingManager& Setting;
    AllianceWorldMapCtrl& World;
    AllianceEventDataProvider& Events;
    AllianceFriendController& Friend;

    // The parts that are unfolded as these windows open. Nothing changes the boss's: it has only one.
    int32_t AllianceTerritoryView_SelectIndex = -1, AllianceBossView_SelectIndex = 0;

    // ---- screens (each beside its view, in views/) ----
    void ShowAllianceListIfNoAlliance(bool needGuide);  // his own, or the search for one
    void ShowAllianceSearchView(EnumAllianceSearchType type = EnumAllianceSearchType::enSearchJoin);
    void ShowAlertAddAllianceView();  // for players who have never had one
    void ShowAllianceGuideView(const Ref<AllianceModel>& suggested, bool isSystemAlliance);  // suggests one
    void ShowJoinAllianceInfoView(const std::string& allianceId);  // a message with his application
    void ShowAllianceCreateView();
    void ShowAllianceInfoView(const Ref<AllianceModel>& alliance, bool needGuide);  // the home of his own
    static bool IsAllianceInfoViewOpen();
    void ShowAllianceDetailsView(const Ref<AllianceModel>& alliance);          // any, as visitors see it
    void ShowAllianceDetailsViewByFriend(const Ref<AllianceModel>& alliance);  // the same, to make or end a friendship
    void ShowAllianceMemberListView(const std::string& allianceId, const std::string& serverId = "");
    void ShowAllianceManagerFunView(const std::string& playerUid);  // the panel of a member in the saved list
    void ShowAllianceManagerFunView(const Ref<AllianceMemberModel>& member);
    void ShowAllianceManagerView();  // the menu to manage or leave his own
    void ShowAllianceFlagView();
    void ShowAllianceUnlockView();  // who may not write on its comment board
    void ShowAllianceFriendView();
    void ShowAllianceInviteView();
    void ShowAllianceInternalRankingView();
    void ShowAllianceSettingView();
    void ShowAllianceAuthorityView();
    void ShowAllianceAnnounceEditorView();

    // ---- screens of cooperation, war and the king ----
    void ShowAllianceTaskView();
    void ShowAllianceScienceView();
    void ShowAllianceHelpView();
    void ShowAllianceGiftView();
    void ShowAllianceShopView();
    void ShowAllianceTreasureList(E_TreasureBoxType tab);
    void ShowAllianceTerritoryView();
    void ShowAllianceWeaponPlaceView();
    void ShowALlianceBossView();
    void ShowKingAppointView(const OfficeConfigLine& office);
    void ShowKingGiftView(const Ref<KingGiftListModel>& model);
    void ShowThroneResourceView(const Ref<ThroneResourceModel>& model);
    void ShowThroneBuffView(const Ref<KingBuffModel>& model);

    void OnLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void ParseMixInfo(const SFSObject& data) { DataHandler.ReceiveAllianceRewardRecord(data); }
    void OnAddPushCommandHandler() override { DataHandler.AddPushCommandHandler(); }
    void OnAllSystemsInitialized() override;
    void AskForMembersData(bool atLogin);  // for the alliance's screens and badges

private:
    template <class Controller>
    Controller& MakeController();
};

#pragma once
// The player's own alliance: finding, founding, joining and leaving one, and what its officers ask of the server
// (AllianceManagement.cpp). It checks no rights.

#include <map>

#include "alliance/core/AllianceCreateCondition.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceRedDotInfo.h"
#include "alliance/core/AllianceSettingManager.h"
#include "scene/properties/collections/SearchResultProperty.h"

class Command;
class PlayerModel;
class QueueInfo;
class SearchResultPlayer;
enum class EnumQueueType : int32_t;

// The parameters of "al.search".
struct AllianceQuery {
    enum Kind : int32_t { Default = 0, ByKey = 1, Suggested = 2 };
    std::string Key;
    int32_t Page = 1;
    Kind Type = Default;
    bool IsLanguage = false;  // only those of the player's language; the default list always tells it
    int32_t System = 0;       // 1: one that the server has founded will do, too
    std::string AllianceUid;

    Command ToCommand() const;
};

class AllianceManager : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;
    using Page = SearchResultProperty<Ref<AllianceModel>>;
    using OnChecked = Callback<std::string, bool>;                     // the name, and whether it is free
    using OnPlayers = Callback<RefList<SearchResultPlayer>, int64_t>;  // a page, and the total number
    static constexpr int32_t PageSize = 10;

    // ---- his own ----
    const Ref<AllianceModel> MyAlliance = Make<AllianceModel>();  // always the same; an empty UId: he has none
    const Ref<AllianceRedDotInfo> RedDotInfo = Make<AllianceRedDotInfo>();
    bool AllianceLivelySwitch = false;    // the server marks lively alliances
    void ExpectToJoin(Command& command);  // he joins by himself, so that no welcome is needed
    void UpdateMyAlliance(const SFSObject& alliance);
    void ClearMyAlliance();
    void OnApplyApproved(const SFSObject& data);
    void SetMyRank(int32_t rank);
    bool IsAllianceLimitMember() const;  // he joined too recently to use its chests
    void ShowAllianceLivenessTips() const;

    // ---- finding and founding ----
    void RequestAllianceListData(Callback<Page> callback, const AllianceQuery& query = {});
    void InitCreateCondData();
    const AllianceCreateCondition* TryGetCreateConditionByType(EnumCreateAllianceCondition type) const;
    void RequestCheckAllianceName(const std::string& name, OnChecked callback);
    void RequestCheckAllianceAbbrName(const std::string& name, OnChecked callback);
    void CreateAlliance(const std::string& name, const std::string& intro);

    // ---- joining and leaving ----
    // With `needSendInfo` he may write to its officers. The callback gets true if he has joined at once.
    void ApplyJoinAlliance(const std::string& allianceId, bool needSendInfo, Callback<bool> onApply = nullptr);
    void SendApplyMessage(const std::string& allianceId, const std::string& message, Callback<> callback);
    void CancelAllianceApply(const std::string& allianceId, Callback<> callback);
    // Joins one of the server's own.
    void SendSystemAllianceCommand(const std::string& allianceName, const std::string& language);
    void LeaveAlliance();    // posts a farewell first
    void DoLeaveAlliance();  // at once
    void RequestDismissAlliance();

    // ---- where he has applied; kept on the device ----
    ReactiveProperty<int32_t> AppliedAllianceChanged;  // another number after each change
    bool IsAllianceAppliedIn2Days(const std::string& allianceId) const;
    void LoadAppliedPrefs2Memry();

    // ---- members ----
    void InvitePlayerToAlliance(const std::string& playerId, const std::string& playerName);
    void InviteMoveCity(const std::string& playerId);
    void SendRefuseAllianceApplyCommand(const std::string& playerId, const std::string& mailId = "");
    void KickMember(const std::string& playerId, const std::string& playerName, const std::string& allianceId);
    void SendChangeMemberRankCmd(const std::string& playerId, int32_t rank, const std::string& allianceId,
                                 bool isUpRank, const std::string& playerName, Callback<> onSuccess = nullptr);
    void SendAllianceLeaderTransCommand(const std::string& playerId, Callback<bool> whenDone);  // gets the success
    void ReplaceAllianceLeader();  // takes an absent leader's place
    // Nobody calls it.
    void SendGiftToMember(const PlayerModel& player, const std::string& content, int32_t giftItem, int32_t itemCount);
    void RequestNoAllianceUser(const std::string& key, int32_t page, OnPlayers callback);
    // The total is a guess.
    void RequestWorldSearchUserCommand(const std::string& key, int32_t page, OnPlayers callback);

    // ---- its face ----
    // What members read. Visitors read what AllianceSettingManager::ChangeAllianceAnnouncement sets.
    void UpdateAllianceAnnounce(const std::string& announce, Callback<> callback = nullptr);
    static std::vector<AllianceFlagModel> Flags();
    static int32_t ChangeFlagGoldCost();
    void ChangeAllianceFlag(const AllianceFlagModel& flag, Callback<> callback);

    // ---- for other features ----
    void RequestReinforceCount(int64_t pointId);  // then offers to send troops there
    void CallHelp(Ptr<QueueInfo> queue);          // asks allies to help with it
    // A toast: this ally has helped him.
    static void ShowHelpTips(const std::string& helpName, EnumQueueType queueType, const std::string& queueUuid,
                             const std::string& itemId, int32_t level);
    void SendKingdomKingChooseCommand(const std::string& uid);

private:
    void OnLoaded() override;
    void OnUnloaded() override { RedDotInfo->Purge(); }
    void OnFounded(const SFSObject& reply);
    Callback<SFSObject> WelcomeTo(const std::string& name);  // if the reply has made him a member
    void ShowWelcomeTo(const std::string& name);
    void GoOnAfterApply(const SFSObject& reply, const std::string& allianceId, bool needSendInfo);
    void OnApplied(const SFSObject& reply, const std::string& allianceId, bool needSendInfo, Callback<bool> onApply);
    void ShowMyAlliance(bool needGuide);
    void StoreAppliedAlliances();
    void ClearAppliedCache();
    static Command MemberCommand(const char* name);

    bool mExpectsToJoin = false;

    std::vector<AllianceCreateCondition> mCreationConditions;
    std::map<std::string, int64_t> mApplications;  // by the alliance's id: when he applied, in world seconds
};

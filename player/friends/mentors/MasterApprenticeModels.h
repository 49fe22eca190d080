#pragma once
// What the server tells of masters and apprentices.

#include "activities/common/tasks/ActivityTask.h"
#include "player/friends/SocialPlayerModel.h"

// What the other player is to this one.
enum class EnumMasterApprenticeRelationshipType : int32_t { Master = 1, Apprentice = 2 };

struct MasterApprenticePlayerModel : SocialPlayerModel {
    void ParseFrom(const SFSObject& data) override;
    std::string GetDisplayName() const override;  // (ABC)Bob
    std::string PlaceText() const override;
    int64_t GetSortKey() const;  // those who are online first, by level; then those seen last

    int32_t HQLv = 0;
};

// The master's level, and what it brings.
struct MasterBigTaskModel {
    void ParseFrom(const SFSObject& data);
    bool CanReceive() const { return Exp >= MaxExp && !Received; }

    int32_t Lv = 0, Exp = 0, MaxExp = 1;  // 1: nothing can be claimed before the server has told it
    std::string MasterName;               // the title of a master at that level
    ItemPresenterInfoList Rwd;
    bool Received = false;
};

struct MasterApprenticeTaskModel : GoalTaskModel {
    MasterApprenticeTaskModel() { TargetNum = 1; }  // likewise

    std::string AdapterTips() const override;
    std::string AdapterProgressDesc() const override { return ""; }
    EnumActivityRewardItemStatusType AdapterStatusType() const override;

    bool IsMasterTask = false;  // of what his apprentices do

private:
    ItemPresenterInfoList RewardsIn(const SFSObject& data) const override;
};

struct MasterApprenticeModel {
    using Players = RefList<MasterApprenticePlayerModel>;
    using Tasks = RefList<MasterApprenticeTaskModel>;

    Ref<MasterApprenticePlayerModel> Master;           // none
    Players FellowList, ApprenticeList;                // his master's other apprentices; his own
    Players MasterRequestList, ApprenticeRequestList;  // who would be his master, or his apprentice
    int32_t ApprenticeMinLv = 0, ApprenticeMaxLv = 0;  // the lower one is only shown; our server sends 1
    int32_t MasterMinLv = 0, MasterMoreThanApprenticeLv = 0, ApprenticeMax = 0;
    // Parting costs gold, unless the other player has been away for this many days.
    int32_t MasterLeaveDays = 0, RemoveMasterPrice = 0, ApprenticeLeaveDays = 0, RemoveApprenticePrice = 0;
    Tasks MasterTaskList, ApprenticeTaskList;  // of the player as a master, as an apprentice
    MasterBigTaskModel MasterBigTask;
    Ref<MasterApprenticeTaskModel> ApprenticeBigTask = Make<MasterApprenticeTaskModel>();  // the box

    void RefreshRelationShip(const SFSObject& data);
    void RefreshRequests(const SFSObject& data);
    void RefreshTaskList(const SFSObject& data);
    void RemoveRelationship(EnumMasterApprenticeRelationshipType type, const std::string& uid);
    Players& RequestsOf(EnumMasterApprenticeRelationshipType type) {
        return type == EnumMasterApprenticeRelationshipType::Master ? MasterRequestList : ApprenticeRequestList;
    }

    bool HasMaster() const { return Master != nullptr; }
    bool HasApprentice() const { return !ApprenticeList.empty(); }
    bool HasFellow() const { return !FellowList.empty(); }
    bool HasAnyRelationships() const { return HasMaster() || HasApprentice(); }
    bool HasRequests() const { return !MasterRequestList.empty() || !ApprenticeRequestList.empty(); }
    bool GetApprenticeTaskRedPoint() const;
    bool GetMasterTaskRedPoint() const;

    static void ReadPlayers(const SFSObject& data, const char* key, Players& players);  // in their order
};

#pragma once
// The members of any alliance, and those who apply to the player's own.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "engine/reactive/Subject.h"

class SearchResultPlayer;

// A member; also any other player whom a member's cell shows.
class AllianceMemberModel : public Counted {
public:
    std::string Uid, Name, Pic, Message;
    std::string AllianceId;
    int32_t Rank = 0;  // 0: no member
    int32_t MainCityLv = 0, PicVer = 0;
    int32_t Fight = 0;  // nothing reads it: a member's strength is Power
    int64_t Profession = 0, PointId = 0, Power = 0, ArmyKill = 0;
    bool Online = false;
    int32_t OffLineTime = 0;  // world seconds
    bool IsSystemAlliance = false;
    bool AdapterGranted = false;  // has got the king's present

    void ParseFrom(const SFSObject& data, const std::string& belongToAlliance);
    static Ref<AllianceMemberModel> FromSearchResult(const SearchResultPlayer& player);
    Ref<SearchResultPlayer> ToSearchResultPlayer() const;

    bool IsSelf() const;
    bool IsSelfAllianceMember() const;
    // Whether the member's row tells how long ago the member was here.
    bool AdapterIsDisplayTime() const { return mIsSearchResult || IsSelfAllianceMember(); }
    static constexpr int32_t NoRank = 6;  // above the leader: nobody can promote, demote or remove such a player
    int32_t AdapterRank() const { return Rank >= 0 && Rank <= AllianceLeaderRank ? Rank : NoRank; }
    // Nobody calls these two: after a change of rank, the members' new list has the new rank.
    void UpRank() { Rank = std::min(Rank + 1, NoRank); }
    void DownRank() { Rank = std::max(Rank - 1, 0); }

private:
    bool mIsSearchResult = false;
};

class AllianceMemberListData : public ISFSModel {
public:
    explicit AllianceMemberListData(std::string allianceId) : AllianceId(std::move(allianceId)) {}

    const std::string AllianceId;
    bool IsSystemAlliance = false;  // founded by a live server: its leadership can't be handed over
    int32_t SwapLv = 0;             // nobody reads it
    bool SkipMe = false;            // set before it is parsed
    AllianceRankNameModel RankName;
    RefList<AllianceMemberModel> AllianceMemberList;

    void ParseFrom(const SFSObject& data) override;
    Ptr<AllianceMemberModel> GetAllianceMemberInfoByUid(const std::string& playerUid) const;
    RefList<SearchResultPlayer> GetSearchResultPlayers() const;
};

// The members of one rank, or the applicants.
struct AllianceInfoMemberItemData {
    int32_t Rank = 0;
    std::string RankName;
    int64_t Count = 0;
    bool IsExpand = false;
    RefList<AllianceMemberModel> MemberList;
};

class AllianceMemberCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;
    using OnList = Callback<Ref<AllianceMemberListData>>;

    // ---- members ----
    Subject<Ref<AllianceMemberListData>> OnRefreshAllianceMemberInfo;  // for each list that arrives, of any alliance
    // `save` keeps the list for GetAllianceMemberInfoByUid. Any later list of the same alliance replaces it.
    void RequestAllMemberList(const std::string& allianceId, OnList onResponse, bool save);
    void RequestAllMemberList(const std::string& allianceId, OnList onResponse, const std::string& serverId,
                              Callback<> onEnd = nullptr);  // called even if the request fails
    void RefreshAllianceMemberInfo(const std::string& allianceId) {
        RequestAllMemberList(allianceId, nullptr, /*save=*/false);
    }
    Ptr<AllianceMemberModel> GetAllianceMemberInfoByUid(const std::string& playerUid) const;  // of the saved list
    static std::string GetOwnAllianceID();
    static bool IsOwnAlliance(const std::string& id);
    std::vector<AllianceInfoMemberItemData> GetMemberViewTableDataList(const AllianceMemberListData& srcData) const;
    static std::string GetRankIcon(int32_t rank);

    // ---- applications and invitations ----
    RefList<SearchResultPlayer> ApplyDataList;  // the pages so far
    int64_t TotalApplyCount = 0;
    void RequestApplyList(Callback<> callback);  // the next page
    // An application that came as a mail is named by that, too.
    void SendAcceptAllianceApplyCommand(const std::string& playerId, const std::string& mailId = "") {
        AnswerApplication("al.acceptapply", playerId, mailId);
    }
    void AnswerApplication(const char* command, const std::string& playerId, const std::string& mailId);
    void SendAcceptAllianceInviteCommand(const std::string& mailId, Callback<> onDone, Callback<> goOn);
    void HandleAcceptAllianceInviteCommandCallBack(const SFSObject& param);

    void ForgetApplications();
    void ResetData();  // forgets the applications and the saved list

private:
    void RequestList(const std::string& allianceId, const std::string& serverId, OnList onResponse, bool save,
                     Callback<> onEnd = nullptr);
    Ref<AllianceMemberListData> TakeList(const SFSObject& reply, const std::string& allianceId, bool save);
    void TakeApplications(const SFSObject& reply);

    Ref<AllianceMemberListData> mMemberList;  // the saved one
    int32_t mNextApplyPage = 1;
};

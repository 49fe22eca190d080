/*
 * Turns the server's member lists and applications into models for the views, and keeps two
 * caches: one saved member list, and the applicants read so far. A member reply runs from
 * RequestList through TakeList, which parses it, may replace the saved list and publishes it to
 * subscribers before the requester's own callback gets it. Applicants are read page by page, with
 * a cursor that returns to the first page when their number changes or one of them is answered. An
 * answer also requests the own alliance's members again, so subscribers see the result.
 */
#include "alliance/core/AllianceMemberCtrl.h"

#include "alliance/core/AllianceCommon.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/controllers/SearchDataProvider.h"

// The alliance's id isn't read from the data: the caller hands in the one it asked for, and
// IsSelfAllianceMember relies on it.
void AllianceMemberModel::ParseFrom(const SFSObject& data, const std::string& belongToAlliance) {
    data.Take("mainCityLv", MainCityLv).Take("profession", Profession).Take("pic", Pic).Take("picVer", PicVer);
    data.Take("uid", Uid).Take("pointId", PointId).Take("name", Name).Take("rank", Rank).Take("online", Online);
    data.Take("power", Power).Take("fight", Fight).Take("armyKill", ArmyKill).Take("message", Message);
    data.TakeSeconds("offLineTime", OffLineTime);
    AllianceId = belongToAlliance;
}

// Rank stays 0, as for anybody who is no member. The search mark makes AdapterIsDisplayTime true
// whatever the alliance.
Ref<AllianceMemberModel> AllianceMemberModel::FromSearchResult(const SearchResultPlayer& player) {
    auto member = Make<AllianceMemberModel>();
    member->mIsSearchResult = true;
    member->Uid = player.Uid;
    member->Name = player.Name.Value();
    member->PicVer = player.PicVer.Value();
    member->Message = player.ApplyMessage;
    member->AllianceId = player.AdapterAllianceID();
    member->MainCityLv = 1;  // a search doesn't tell it
    member->Profession = static_cast<int64_t>(player.AgentType());
    // Converting a double beyond the range of int64_t is undefined, so the value is bounded first:
    // 1e19 becomes 9e18, just below the limit of about 9.22e18, and -5 becomes 0.
    member->Power = static_cast<int64_t>(std::clamp(player.Power, 0.0, 9e18));
    member->Online = player.Online;
    member->OffLineTime = player.AdapterLeaveTime();
    member->AdapterGranted = player.AdapterGranted;
    return member;
}

Ref<SearchResultPlayer> AllianceMemberModel::ToSearchResultPlayer() const {
    auto player = Make<SearchResultPlayer>();
    player->SetAgentType(static_cast<EnumPlayerAgentType>(Profession));
    player->HeadPic.SetValue(Pic);
    player->PicVer.SetValue(PicVer);
    player->Name.SetValue(Name);
    player->Uid = Uid;
    player->OffLineTime = OffLineTime;
    player->PointId = PointId;
    player->AllianceRank = static_cast<AllianceRankType>(Rank);
    player->Online = Online;
    player->Power = static_cast<double>(Power);
    player->ArmyKill = ArmyKill;
    return player;
}

bool AllianceMemberModel::IsSelf() const { return Uid == Me().Uid; }

bool AllianceMemberModel::IsSelfAllianceMember() const {
    // Without the first test, two empty ids would count as the same alliance.
    return !AllianceId.empty() && AllianceId == AllianceMemberCtrl::GetOwnAllianceID();
}

// The list's own fields must be read before the loop, as each member copies IsSystemAlliance.
// Members are appended, so TakeList parses each reply into a new object.
void AllianceMemberListData::ParseFrom(const SFSObject& data) {
    data.Take("system", IsSystemAlliance).Take("swapLv", SwapLv).Take("rankName", RankName);
    for (const SFSObject& each : data.GetSFSArray("list").Objects()) {
        auto member = Make<AllianceMemberModel>();
        member->ParseFrom(each, AllianceId);
        member->IsSystemAlliance = IsSystemAlliance;
        if (!SkipMe || !member->IsSelf()) AllianceMemberList.push_back(member);
    }
}

Ptr<AllianceMemberModel> AllianceMemberListData::GetAllianceMemberInfoByUid(const std::string& playerUid) const {
    for (const Ref<AllianceMemberModel>& member : AllianceMemberList)
        if (member->Uid == playerUid) return member;
    return nullptr;
}

RefList<SearchResultPlayer> AllianceMemberListData::GetSearchResultPlayers() const {
    RefList<SearchResultPlayer> players;
    for (const Ref<AllianceMemberModel>& member : AllianceMemberList) players.push_back(member->ToSearchResultPlayer());
    return players;
}

// ---- members ----

void AllianceMemberCtrl::RequestAllMemberList(const std::string& allianceId, OnList onResponse, bool save) {
    RequestList(allianceId, "", onResponse, save);
}

// Pass serverId as a std::string: with three arguments, a bare literal would rather convert to
// bool and pick the overload with `save`.
void AllianceMemberCtrl::RequestAllMemberList(const std::string& allianceId, OnList onResponse,
                                              const std::string& serverId, Callback<> onEnd) {
    RequestList(allianceId, serverId, onResponse, /*save=*/false, onEnd);
}

void AllianceMemberCtrl::RequestList(const std::string& allianceId, const std::string& serverId, OnList onResponse,
                                     bool save, Callback<> onEnd) {
    // Without an id nothing is sent: onEnd runs before this returns, and onResponse doesn't run at
    // all.
    if (allianceId.empty()) return onEnd();
    Command command("al.rank");
    command.PutUtfString("allianceId", allianceId);
    if (!serverId.empty()) command.PutUtfString("s", serverId);
    const auto onReply = [=, this](const SFSObject& reply) { onResponse(TakeList(reply, allianceId, save)); };
    command.Finally(onEnd).Send({this, onReply});
}

Ref<AllianceMemberListData> AllianceMemberCtrl::TakeList(const SFSObject& reply, const std::string& allianceId,
                                                         bool save) {
    const auto list = Make<AllianceMemberListData>(allianceId);
    list->ParseFrom(reply);
    // With a list of alliance A saved, a reply for B replaces it only if `save` is set, but one
    // for A always does. With none saved, a mere refresh stores nothing.
    if (save || (mMemberList && mMemberList->AllianceId == allianceId)) mMemberList = list;
    // Published after storing, so that a subscriber who calls GetAllianceMemberInfoByUid already
    // finds the new list.
    OnRefreshAllianceMemberInfo.OnNext(list);
    return list;
}

// Null means either that no list is saved or that nobody in it has this id.
Ptr<AllianceMemberModel> AllianceMemberCtrl::GetAllianceMemberInfoByUid(const std::string& playerUid) const {
    return mMemberList ? mMemberList->GetAllianceMemberInfoByUid(playerUid) : nullptr;
}

std::string AllianceMemberCtrl::GetOwnAllianceID() { return Me().AllianceId.Value(); }
bool AllianceMemberCtrl::IsOwnAlliance(const std::string& id) {
    // While he is in no alliance, no id counts as his own, not even an empty one.
    return Me().IsInAlliance() && id == GetOwnAllianceID();
}

// Builds one group per rank, from the leader's downwards. Whoever has a rank outside these bounds
// appears in no group.
std::vector<AllianceInfoMemberItemData> AllianceMemberCtrl::GetMemberViewTableDataList(
    const AllianceMemberListData& srcData) const {
    const bool isOwn = IsOwnAlliance(srcData.AllianceId);
    const bool seesApplicants = isOwn && mParentSystem.Authority.HaveAuthority(EnumAllianceAuthority::ApproveJoin);
    const int32_t lowest = seesApplicants ? AllianceApplicantRank : 1;
    std::vector<AllianceInfoMemberItemData> groups;
    for (int32_t rank = AllianceLeaderRank; rank >= lowest; --rank) {
        // A copy, because erase_if would otherwise empty the caller's list. Only the references
        // are copied; the members are shared.
        RefList<AllianceMemberModel> members = srcData.AllianceMemberList;
        std::erase_if(members, [rank](const Ref<AllianceMemberModel>& member) { return member->Rank != rank; });
        // The own alliance keeps the server's order; others show the strongest first. Equal powers
        // keep their order: 50, 80, 80 becomes 80, 80, 50.
        if (!isOwn) std::ranges::stable_sort(members, std::greater(), &AllianceMemberModel::Power);
        // A rank that nobody holds still gets its group, with a count of 0.
        groups.push_back({.Rank = rank,
                          .RankName = srcData.RankName.GetNameByRank(rank),
                          .Count = std::ssize(members),
                          .IsExpand = groups.empty(),  // the leader's
                          .MemberList = members});
    }
    return groups;
}

std::string AllianceMemberCtrl::GetRankIcon(int32_t rank) {
    if (rank == 0) return "newAlliance_icon";
    return rank >= 1 && rank <= AllianceLeaderRank ? Format("Alliance_R{0}", rank) : "";
}

// ---- applications and invitations ----

// Starts at the first page again if the number of applications has changed.
void AllianceMemberCtrl::RequestApplyList(Callback<> callback) {
    // Without the right to approve, nothing is requested and the callback doesn't run.
    if (!mParentSystem.Authority.HaveAuthority(EnumAllianceAuthority::ApproveJoin)) return;
    // Compares the total from the last reply with the alliance's present count: 12 against 13
    // starts anew, 12 against 12 goes on with the next page.
    const bool startsAnew = TotalApplyCount != Alliances::Mine().ApplyCount.Value();
    if (startsAnew) mNextApplyPage = 1;
    auto onReply = [this, callback, startsAnew](const SFSObject& reply) {
        // Cleared only now, so the known rows stay until their replacement is here.
        if (startsAnew) ApplyDataList.clear();
        TakeApplications(reply);
        callback();
    };
    Command("al.applylist").PutInt("page", mNextApplyPage).Send({this, onReply});
}

void AllianceMemberCtrl::TakeApplications(const SFSObject& reply) {
    RefList<SearchResultPlayer> page;
    reply.Take("total", TotalApplyCount).Take("list", page);
    // Page 2 with players leads to page 3; an empty page leads back to 1. A reply without a number
    // leaves the cursor alone.
    if (SFSValue number = reply.GetData("page")) mNextApplyPage = page.empty() ? 1 : number.ToInt() + 1;
    for (const Ref<SearchResultPlayer>& player : page)  // pages may overlap
        if (!std::ranges::count(ApplyDataList, player->Uid, &SearchResultPlayer::Uid)) ApplyDataList.push_back(player);
    // Makes both counts agree, or the next RequestApplyList would start at the first page again.
    if (reply.ContainsKey("total")) Alliances::Mine().ApplyCount.SetValue(static_cast<int32_t>(TotalApplyCount));
}

void AllianceMemberCtrl::AnswerApplication(const char* name, const std::string& playerId, const std::string& mailId) {
    Command command(name);
    command.PutUtfString("playerId", playerId);
    if (!mailId.empty()) command.PutUtfString("mailId", mailId);
    // Also after a refusal: he may have joined another alliance. Whoever still applies is listed again.
    const auto onEnd = [this, playerId] {
        std::erase_if(ApplyDataList, [&](auto& player) { return player->Uid == playerId; });
        // If a page held 10, the 11th applicant would now be on page 1, and asking for page 2
        // would miss him. TakeApplications skips those already listed.
        mNextApplyPage = 1;  // the others have moved up
        RefreshAllianceMemberInfo(GetOwnAllianceID());
    };
    command.Waiting().Finally({this, onEnd}).Send();
}

void AllianceMemberCtrl::SendAcceptAllianceInviteCommand(const std::string& mailId, Callback<> onDone,
                                                         Callback<> goOn) {
    Command command("al.acceptinvite");
    mParentSystem.AllianceMgr.ExpectToJoin(command);
    const auto onReply = [this, onDone](const SFSObject& reply) {
        // Runs before onDone, so that the callback already finds the alliance he has joined.
        HandleAcceptAllianceInviteCommandCallBack(reply);
        onDone();
    };
    command.PutUtfString("mailId", mailId).Waiting().LeadsTo([goOn] { goOn(); }).Send({this, onReply});
}

void AllianceMemberCtrl::HandleAcceptAllianceInviteCommandCallBack(const SFSObject& param) {
    // If either level is absent from the reply, his alliance stays as it is.
    const SFSObject info = param.GetSFSObject("allianceInfo");
    if (SFSObject alliance = info ? info.GetSFSObject("alliance") : nullptr)
        mParentSystem.AllianceMgr.UpdateMyAlliance(alliance);
}

// TotalApplyCount stays; even if it still matches, the next request fills the empty list from the
// first page.
void AllianceMemberCtrl::ForgetApplications() {
    mNextApplyPage = 1;
    ApplyDataList.clear();
}

void AllianceMemberCtrl::ResetData() {
    ForgetApplications();
    // From here on, refreshes don't bring a list back: only a request with `save` does.
    mMemberList = nullptr;
}

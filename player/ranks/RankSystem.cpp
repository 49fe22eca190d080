/*
 * Fetches the data of rankings and opens their windows. The leaders of all rankings are kept in
 * one list, mLeaders: the getters filter it by kind and have it loaded again once it is more than
 * ten seconds old, which also renews MonthEndTime. A whole ranking is not kept; each request sends
 * the command of its kind and parses the reply by the keys of that kind. The league has a single
 * model that each reply refills. OnLoaded creates the provider, so it has to run before a window
 * asks for data.
 */
#include "player/ranks/RankSystem.h"

#include <algorithm>

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/league/LeagueRankActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "alliance/core/AllianceSystem.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "player/profile/PlayerInfoBtnView.h"
#include "player/ranks/RankListView.h"
#include "player/ranks/RankMainView.h"
#include "ui/core/UIManager.h"

namespace {

// Whether the mask has all bits of the kind. Always true for 0, which is no kind.
template <class Mask>
bool Covers(Mask mask, Mask kind) {
    // A mask of 3 covers the kinds 1 and 2; a mask of 1 doesn't cover the kind 3, as one of its
    // bits is missing.
    return (static_cast<int32_t>(mask) & static_cast<int32_t>(kind)) == static_cast<int32_t>(kind);
}

// Takes the score of kinds that have another key for it.
void TakeScore(const SFSObject& data, const RankKind& kind, RankingInfoModel& entry) {
    // Without the key, the score that ParseFrom has read stays.
    if (data.ContainsKey(kind.ScoreKey)) entry.Score = static_cast<double>(data.EnsureGetLong(kind.ScoreKey));
}

// Gives null for an empty id or one that isn't in the list; the end is tested before found is
// dereferenced.
Ptr<AllianceModel> AllianceIn(const RefList<AllianceModel>& alliances, const std::string& id) {
    const auto found = std::ranges::find(alliances, id, &AllianceModel::UId);
    return id.empty() || found == alliances.end() ? nullptr : Ptr<AllianceModel>(*found);
}

Ref<RankListModel> ParseRanking(const SFSObject& reply, const RankKind& kind) {
    const auto ranking = Make<RankListModel>();
    ranking->RankType = kind.Type;
    for (const SFSObject& data : reply.GetSFSArray(kind.ArrayKey).Objects()) {
        const auto entry = Make<RankingInfoModel>();
        // The position is a default, set before ParseFrom so that a "rank" in the data replaces
        // it. The third entry without one gets place 3.
        entry->Ranking = static_cast<int32_t>(ranking->RankingList.size()) + 1;
        entry->ParseFrom(data);
        TakeScore(data, kind, *entry);
        // An empty key means that the kind has none of its own; the key itself must not be null,
        // as its first character is read.
        if (*kind.NameKey) entry->Name = data.EnsureGetUtfString(kind.NameKey);
        // Has to follow the line above, which may have just supplied the name.
        if (kind.Who == EnumRankForWho::Alliance && entry->AllianceName.empty()) entry->AllianceName = entry->Name;
        // Set after ParseFrom, which may have taken another kind from the data; all entries then
        // agree with their ranking.
        entry->RankType = kind.Type;
        ranking->RankingList.push_back(entry);
    }
    // Missing keys leave both at 0, which stands for no place.
    reply.Take(kind.OwnScoreKey, ranking->MyValue).Take(kind.OwnRankKey, ranking->MyRanking);
    return ranking;
}

}  // namespace

// ---- the leaders ----

RankDataProvider::RankFilter RankDataProvider::FilterByTypeAttribute(EnumRankForWho who, EnumRankInWhen inWhen,
                                                                     EnumRankScope scope,
                                                                     const std::vector<EnumRankType>& exclude) {
    // Captures by value, above all the exclusions, since the filter may be used when the reply
    // comes, after this call has ended.
    return [=](EnumRankType type) {
        return std::ranges::find(exclude, type) == exclude.end() && Covers(who, RankAttrHelper::ForWho(type)) &&
               Covers(inWhen, RankAttrHelper::InWhen(type)) && Covers(scope, RankAttrHelper::Scope(type));
    };
}

void RankDataProvider::GetTopOneDataList(EnumRankForWho who, EnumRankInWhen inWhen, EnumRankScope scope,
                                         Callback<Entries> onList, const std::vector<EnumRankType>& exclude) {
    DeliverLeaders(FilterByTypeAttribute(who, inWhen, scope, exclude), onList);
}

void RankDataProvider::GetHotMonthlyTopDataList(Callback<Entries> onList) {
    // Asks for equality, so a kind with further bits besides Monthly is not included.
    DeliverLeaders([](EnumRankType type) { return RankAttrHelper::InWhen(type) == EnumRankInWhen::Monthly; }, onList);
}

// Calls back even if nothing matches, with an empty list. The order stays that of mLeaders.
void RankDataProvider::GetTopOneListByFilter(RankFilter filter, Callback<Entries> onList) const {
    Entries wanted;
    for (const Ref<RankingInfoModel>& entry : mLeaders)
        if (filter(entry->RankType)) wanted.push_back(entry);
    onList(wanted);
}

void RankDataProvider::DeliverLeaders(RankFilter filter, Callback<Entries> onList) {
    constexpr int64_t MINIMUM_UPDATE_SECONDS = 10;
    const auto deliver = [this, filter, onList] { GetTopOneListByFilter(filter, onList); };
    // With leaders stored at second 100, a call at 110 is answered from the list and one at 111
    // asks the server. In the first case onList runs before this function returns.
    if (TimeHelper::GetWorldTimestampInSec() - mLeadersUpdateTime <= MINIMUM_UPDATE_SECONDS) return deliver();
    RequestLatestTopFromServer({this, deliver});
}

void RankDataProvider::RequestLatestTopFromServer(Callback<> onStored) {
    RequestTop(onStored, Tuning().Switch.ClientSwitches.QuestionnaireSwitch);
}

void RankDataProvider::RequestDailyTopFromServer(Callback<> onRankingList) {
    RequestTop(onRankingList, /*withQuiz=*/true);
}

void RankDataProvider::RequestTop(Callback<> onStored, bool withQuiz) {
    mLeaders.clear();  // it stays empty if the request fails
    const auto onReply = [this, onStored, withQuiz](const SFSObject& reply) {
        // Must come before onStored, which reads the new list.
        StoreLatestTop(reply, withQuiz);
        onStored();
    };
    Command("open.ranking.page").Loading().Send({this, onReply});
}

void RankDataProvider::StoreLatestTop(const SFSObject& reply, bool withQuiz) {
    // Milliseconds to whole seconds: 90500 becomes 90.
    MonthEndTime = reply.EnsureGetLong("end_time") / 1000;
    // Needed although RequestTop has cleared it: with two requests under way, the second reply
    // would otherwise add its leaders to those of the first.
    mLeaders.clear();
    for (const SFSObject& data : reply.GetSFSArray("ranking_info").Objects()) {
        const auto entry = Make<RankingInfoModel>();
        entry->ParseFrom(data);
        // The list holds just the first of each ranking, so the place is fixed whatever was
        // parsed.
        entry->Ranking = 1;
        if (entry->RankType == EnumRankType::QuestionnaireRanking && !withQuiz) continue;
        const RankKind* kind = RankAttrHelper::Find(entry->RankType);
        // Here the server's "score" comes first; in a whole ranking, the key of its kind.
        if (kind && !data.ContainsKey("score")) TakeScore(data, *kind, *entry);
        mLeaders.push_back(entry);
    }
    // By the enum's values, which therefore decide the order of the rows in the main window.
    SortByKey(mLeaders, [](const Ref<RankingInfoModel>& entry) { return entry->RankType; });
    // The ten seconds count from the reply, not from the sending.
    mLeadersUpdateTime = TimeHelper::GetWorldTimestampInSec();
}

// ---- one ranking ----

int32_t RankDataProvider::CurrentLadderRank() {
    // Without the activity, or with a rank below 1, the group is 1. The request and the text for
    // the own place both use this, so they name the same group.
    const auto ladder = GetActivity<Ladder::LadderCompetitionActivity>();
    return ladder ? std::max(ladder->Model->LadderRank, 1) : 1;
}

// For an unknown kind, or one without a command, nothing is sent and onRanking isn't called.
void RankDataProvider::RequestDetailRanking(EnumRankType rankType, Callback<Ref<RankListModel>> onRanking) {
    const RankKind* kind = RankAttrHelper::Find(rankType);
    if (!kind || !kind->Command) return;
    Command command(kind->Command);
    // The ladder asks for the player's current group; other kinds send the fixed number of their
    // entry, and those without a key send none.
    if (kind->ParamKey)
        command.PutInt(kind->ParamKey, rankType == EnumRankType::LadderRankList ? CurrentLadderRank() : kind->Param);
    // Keeps the pointer to the kind until the reply, so the kind's entry must live that long.
    command.Loading().Send([kind, onRanking](const SFSObject& reply) { onRanking(ParseRanking(reply, *kind)); });
}

// ---- the league ----

bool RankDataProvider::IsLeagueOpen() { return IsActivityOpen(EnumActivityEventType::kEventTypeLeagueRanking); }

void RankDataProvider::RequestLeagueRankInfoData(Callback<Ref<LeagueRankViewModel>> onLeague) {
    // Returns without calling back, so callers test IsLeagueOpen themselves if they must react. It
    // also guards the activity that is dereferenced below.
    if (!IsLeagueOpen()) return;
    const auto onReply = [this, onLeague](const SFSObject& reply) {
        // Fills the existing model instead of making a new one, so whoever holds it sees the new
        // values.
        mLeagueModel->ParseFrom(reply);
        onLeague(mLeagueModel);
    };
    GetActivity<League::LeagueRankActivity>()->SendLeagueRankInfoCommand({this, onReply});
}

// True from CountDown up to, but not including, CountDownEnd: with 100 and 200, at 100 and 199 but
// not at 200. Without data it is false, and the sections aren't compared.
bool RankDataProvider::IsLeagueLastSection() const {
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    return IsLeagueHasData() && mLeagueModel->CurSection == mLeagueModel->TotalSection &&
           mLeagueModel->CountDown <= now && now < mLeagueModel->CountDownEnd;
}

// ---- the system ----

void RankSystem::OnLoaded() { DataProvider = AddController<RankDataProvider>(this); }

void RankSystem::ShowRankView() { UIManager::CreateActionBarView<RankMainView>(); }

// Returns the view so that the caller can still set ShowLimited before the reply arrives.
Ref<RankListView> RankSystem::ShowRankListView(EnumRankType rankType) {
    const auto view = UIManager::CreateActionBarView<RankListView>();
    view->SetRankType(rankType);
    return view;
}

void RankSystem::ShowPlayerInfoBtnView(const RankingInfoModel& entry) {
    PlayerInfoBtnView::Open(entry.Name, entry.Uid);
}

// The entry's uid may be that of its alliance.
void RankSystem::ShowAllianceDetailViewByUid(const RankingInfoModel& entry) {
    // Copies both ids, as the entry may be gone when the reply comes.
    const auto onFound = [uid = entry.Uid, allianceId = entry.AllianceId](const SFSObject& reply) {
        RefList<AllianceModel> found;
        reply.Take("list", found);
        // The search goes by name and may bring several alliances, so the right one is picked by
        // id: first the uid, then the alliance's id. If neither is among them, nothing opens.
        Ptr<AllianceModel> alliance = AllianceIn(found, uid);
        if (!alliance) alliance = AllianceIn(found, allianceId);
        if (alliance) Systems().Alliance()->ShowAllianceDetailsView(alliance);
    };
    const AllianceQuery byName{.Key = entry.AllianceName, .Type = AllianceQuery::ByKey, .AllianceUid = entry.Uid};
    byName.ToCommand().LeadsOn().Send({this, onFound});
}

// The bubbles that the leaders of monthly rankings win (Frame in Ranking_ListConfig). Only these three have a medal.
std::string RankSystem::GetChatFrameIcon(const std::string& chatFrame) {
    static const std::string frames = "bg_left_";
    const bool hasIcon = chatFrame == "bg_left_1000" || chatFrame == "bg_left_1001" || chatFrame == "bg_left_1002";
    // Replaces the prefix and keeps the number: bg_left_1001 gives icon_chattype_1001. Other
    // frames give an empty text, by which the window hides the icon.
    return hasIcon ? "icon_chattype_" + chatFrame.substr(frames.size()) : "";
}

/*
 * Keeps the client's state of a two-phase event and sends its requests. Replies and pushes are
 * parsed into Info, ViewModel and RankModel, and subjects then tell the listeners to redraw.
 * Changes that touch chests or mines also pass through RefreshRedPoints before the listeners hear
 * of them. Claims and placed mines are booked locally, without asking for the whole panel again.
 * The free functions at the end answer for callers that don't know whether the event is running.
 */
#include "activities/hunts/newyearwish/NewYearWishActivity.h"

#include "activities/common/ranks/RankModels.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/newyearwish/NewYearWishView.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/seasonal/PlaceNewYearControllers.h"
#include "worldmap/tools/search/WorldFindMonsterCommand.h"

namespace NewYearWish {

ACTIVITY_MAKER(NewYearWishActivity, NewYearWishView)

// ---- what the server tells ----

void NewYearWishModel::ParseFrom(const SFSObject& data) {
    DefaultActivityInfo::ParseFrom(data);
    // Milliseconds become seconds before the cast, as the full value wouldn't fit into 32 bits:
    // 1,900,000,060,000 becomes 1,900,000,060.
    DemandTime = static_cast<int32_t>(data.EnsureGetLong("rwdTime") / DateTime::Second);
    data.Take("a_m_t", AttackTime).Take("a_m_l", MaxAttackTime);
}

void NewYearWishMainViewModel::ParseFrom(const SFSObject& data) {
    MonsterToolId = data.EnsureGetInt("item_id");
    BoxRwds = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
    Score = data.EnsureGetInt("score");
    RwdAllianceCount = data.EnsureGetInt("c");
    PutMaxCount = data.EnsureGetInt("p_t");
    PutLeftCount = data.EnsureGetInt("l_t");
    // The old chests go only when the reply brings a new list. Without the clearing, each further
    // panel reply would append the same chests again.
    if (data.ContainsKey("score_info")) Items.clear();
    for (const SFSObject& box : data.GetSFSArray("score_info").Objects())
        Items.push_back({box.EnsureGetInt("id"), box.EnsureGetInt("s"),
                         RewardItemFactory::Parse2RewardList(box.GetSFSArray("ra")), box.EnsureGetBool("r")});
    // Unlike the chests, the resources are replaced by every reply.
    Resources.clear();
    for (const auto& [type, amount] : ParsePairs<int64_t>(data.EnsureGetUtfString("r")))
        Resources.emplace_back(static_cast<EnumWorldResourceType>(type), amount);
}

// Each chest owns an equal part of the bar, and taking off 0.5 puts it in the middle of its part.
// With chests at 100, 200 and 300, a score of 250 passes two and half the way to the third: (2.5 -
// 0.5) / 3 = 2/3. The chests must be sorted by rising score.
float NewYearWishMainViewModel::Progress() const {
    if (Items.empty()) return 0;
    float passed = 0;  // number of boxes reached, plus the fraction of the way to the next one
    int32_t previousScore = 0;
    for (const NewYearWishMainViewItemModels& box : Items) {
        if (Score < box.NeedScore) {
            // Here the score is below this chest's and not below the previous one's, so for scores
            // from 0 on the divisor is above zero.
            passed += static_cast<float>(Score - previousScore) / static_cast<float>(box.NeedScore - previousScore);
            // Below the middle of the first part the value is negative: 49 of 100 gives 0.49 -
            // 0.5, which the clamp turns into an empty bar.
            return std::clamp((passed - 0.5f) / static_cast<float>(Items.size()), 0.0f, 1.0f);
        }
        passed += 1;
        previousScore = box.NeedScore;
    }
    return 1;
}

// Joins two lists by position: the rewards of each rank, and the alliances that hold the ranks
// now. The rows start as a copy of the present ones, are completed, and only then go back into the
// collection.
void NewYearWishRankModel::ParseFrom(const SFSObject& data) {
    RefList<AllianceRankRewardModel> rows = FinalAlRewards.Items();
    data.Take("ar", AlRank).Take("alRankReward", AlRankRewards).Take("allianceRankReward", rows);
    for (size_t i = 0; i < rows.size(); ++i) {
        // Ranks count from 1, so the row at index 0 is rank 1.
        rows[i]->Rank = static_cast<int32_t>(i) + 1;
        // There may be fewer alliances than rewarded ranks; the rows beyond them get no new
        // alliance here.
        if (i < AlRankRewards.size()) rows[i]->AlRankRewardModel = AlRankRewards[i];
    }
    FinalAlRewards.Refill(std::move(rows));
    // The own row is looked up after Refill, so that it comes from the new rows. The score below
    // is written through it.
    SelfSAllianceModel = OwnRankRow(FinalAlRewards.Items(), AlRank, 0);
    TakeScore(data, "ap", SelfSAllianceModel->AlRankRewardModel->Ainfo.Score);
}

// ---- its requests ----

bool NewYearWishActivity::IsDemandTime() const { return TimeHelper::GetWorldTimestampInSec() >= Info.DemandTime; }

void NewYearWishActivity::GetMainViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        ViewModel.ParseFrom(reply);
        RefreshRedPoints();
        // Listeners are told last, when both the model and the red dots are up to date.
        ViewModelRefreshSubject.OnNext();
    };
    Request("new.year.wish.panel").Loading().Send({this, onPanel});
}

void NewYearWishActivity::GetBoxItemRwdData(int32_t id) {
    const auto onClaimed = [this, id](const SFSObject&) {
        // The chest is searched for again by its id, because a panel reply may have rebuilt Items
        // since the request was sent; an index or pointer taken earlier could then be wrong. If
        // the id is gone, nothing is marked.
        const auto box = std::ranges::find(ViewModel.Items, id, &NewYearWishMainViewItemModels::Id);
        if (box != ViewModel.Items.end()) box->Received = true;
        RefreshRedPoints();
        ViewModelRefreshSubject.OnNext();
    };
    Request("new.year.wish.score.reward")
        .PutInt("id", id)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

void NewYearWishActivity::GetRanks() {
    const auto onRanks = [this](const SFSObject& reply) {
        RankModel.ParseFrom(reply);
        RankChanged.OnNext();
    };
    Request("new.year.wish.alliance.rank").Send({this, onRanks});
}

void NewYearWishActivity::FindBox() {
    const auto find = Make<WorldFindMonsterCommand>(EnumTileType::NEWYEAR_WISH);
    find->ShowWaitingInterface = true;
    // The lambda captures nothing, so a late reply doesn't depend on this activity still being
    // there.
    find->Send([](const SFSObject& reply) {
        const int64_t location = FindResultModel::FirstFound(reply);
        // "There is none on the map now. Try again later."
        if (location == 0) return void(UIManager::CreateConfirmAlert(Lang::GetString("113182")));
        WorldMapSystem& world = *Systems().WorldMap();
        UIManager::BackToUIMain();
        WorldMapJumper(location).Goto();
        // The map's controller wants a position, while the reply, the jumper and the guiding hand
        // work with the location id.
        world.TileOperationController().CurrentMonsterSearchResult = WorldMapSpec::LocationIdToLogicPosition(location);
        world.GuideController().ShowGuidHand(location);
    });
}

void NewYearWishActivity::OnPlaced() {
    // Counted down locally and never below 0. When the last mine is placed, 1 becomes 0 and the
    // third tab's dot goes out.
    ViewModel.PutLeftCount = std::max(ViewModel.PutLeftCount - 1, 0);
    RefreshRedPoints();
    ViewModelRefreshSubject.OnNext();
}

bool NewYearWishActivity::HasMonsterTool() {
    const Ptr<NewYearWishActivity> event = GetActivity<NewYearWishActivity>();
    return event && Bag().GetItemCount(event->ViewModel.MonsterToolId) > 0;
}

void NewYearWishActivity::RefreshRedPoints() {
    // The wishes' dot has two independent reasons: a summoning item in the bag, or an unclaimed
    // chest whose score is reached. Equality counts, so a chest for 40 lights it at exactly 40.
    mRedPoint1 = HasMonsterTool() || std::ranges::any_of(ViewModel.Items, [&](const auto& box) {
                     return !box.Received && box.NeedScore <= ViewModel.Score;
                 });
    // Only a member of rank 5 gets this dot, as long as mines are left.
    mRedPoint3 = ViewModel.PutLeftCount >= 1 && Me().AllianceRank == AllianceRankType::Rank_5;
    Info.Bulb.SetValue(mRedPoint1 || mRedPoint3);
}

// ---- the framework's hooks ----

std::string NewYearWishActivity::FestiveText(const std::string& key) {
    const Ptr<NewYearWishActivity> event = GetActivity<NewYearWishActivity>();
    const std::string festival = event ? event->Info.Festival : "";
    return SkinViewExtends::GetLangString({festival}, key);
}

std::string NewYearWishActivity::GetTipStr() {
    constexpr int64_t secondsOfAnHour = 3600;
    // The length of the second phase in whole hours, rounded down: 178,200 seconds are 49.5 hours
    // and show as 49.
    const int64_t hours = (Info.EndTime - Info.DemandTime) / secondsOfAnHour;
    const std::string tip = Lang::GetString("new_year_wish_tip", ViewModel.RwdAllianceCount, hours);
    // "You can attack beasts {0} {0:time|times} a day."
    return Info.MaxAttackTime < 1 ? tip : tip + "\n" + Lang::GetString("new_year_wish_tip2", Info.MaxAttackTime);
}

void NewYearWishActivity::OnAddPushCommandHandler() {
    const auto onPush = [this](const SFSObject& push) {
        // The push brings the day's total, not an increment: 3 with a limit of 3 means that no
        // attack is left.
        push.Take("c", Info.AttackTime);
        ViewModelRefreshSubject.OnNext();
    };
    AddPushHandler("push.new.year.wish.monster.att", {this, onPush});
}

void NewYearWishActivity::OnNewDay() {
    // Only the count starts again; the limit stays as the server last sent it.
    Info.AttackTime = 0;
    ViewModelRefreshSubject.OnNext();
}

// ---- for items and rallies ----

bool HasAttackTime() {
    const Ptr<NewYearWishActivity> event = GetActivity<NewYearWishActivity>();
    // Without the event there is no attack to be had, so the answer is false rather than an error.
    return event && event->Info.HasAttackTime();
}

// Not simply the opposite of HasAttackTime: without the event both are false. During the event a
// limit of 0 counts as used up, since 0 < 0 is false.
bool HasUsedUpAttacks() { return GetActivity<NewYearWishActivity>() && !HasAttackTime(); }
void ShowPlaceHolder() { Systems().WorldMap()->NewYearWishController().ShowPlaceHolder(); }

}  // namespace NewYearWish

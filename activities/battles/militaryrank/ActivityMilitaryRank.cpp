/*
 * Reads the server's account of a player's rank into a tree of categories, values and jumps, and
 * works out progress, claimed stages and the red dot from it. The replies to opening the panel and
 * to claiming both go through TakeModel, which parses, sets the bulb and then signals
 * ModelChanged, so listeners find a finished model. A separate, smaller request refreshes just the
 * bulb. The free functions at the end let other code use the event without knowing its class.
 */
#include "activities/battles/militaryrank/ActivityMilitaryRank.h"

#include "activities/battles/militaryrank/ActivityMilitaryRankMainView.h"
#include "activities/battles/militaryrank/MilitaryRanks.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "airforce/core/AfUIController.h"
#include "airforce/core/AirforceSystem.h"
#include "app/localization/Lang.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/controls/BarFill.h"
#include "ui/core/UIManager.h"

namespace MilitaryRank {

ACTIVITY_MAKER(ActivityMilitaryRank)

namespace {

template <class KIND>  // an unknown type leaves it as it is
void TakeKind(const SFSObject& data, KIND& kind) {
    // Both ends are excluded: for EnumMilitaryJump 1 to 5 are taken, while 0, 6 and negative
    // numbers are not. A fresh model then stays at None.
    if (const int32_t type = data.EnsureGetInt("type"); type > 0 && type < static_cast<int32_t>(KIND::Max))
        kind = static_cast<KIND>(type);
}

void ShowHero(int32_t specId) {
    Ptr<HeroSystem> heroes = Systems().Hero();
    if (const Ptr<HeroCardInfo> hero = heroes->HeroListManager.TryGetHeroBySpecId(specId))
        heroes->ShowHeroInfoView(hero);
    else
        Systems().IAP()->ShowPackageListView(specId);  // packages with the hero
}

void ShowPlane(const std::string& id) {
    Ptr<AirforceSystem> airforce = Systems().Airforce();
    Ref<AirplaneInfo> plane = airforce->AirplaneCtl().GetAirplaneInfo(id);
    // For a plane he doesn't have, one is made from the id just to be shown; if that fails too,
    // nothing opens.
    if (!plane) plane = airforce->AirplaneCtl().CreateAirplaneInfo(id);
    if (plane) airforce->UIController.OpenAirplaneInfoView(plane);
}

}  // namespace

// ---- a way to raise a value ----

void MilitaryRankJumpModel::ParseFrom(const SFSObject& data) {
    TakeKind(data, MilitaryJumpType);
    data.Take("param1", Param1).Take("param2", Param2);
}

void MilitaryRankJumpModel::StartJump() const {
    const Ref<const MilitaryRankJumpModel> self = this;  // its window, which owns it, closes
    // Heroes, sciences and buildings use Param1 as a number; planes and robots take the text
    // itself.
    const int32_t id = TypeExtension::ToInt(Param1);
    // Comes before the jump, since it would also close a window that the jump had opened. For an
    // unknown kind it is all that happens.
    UIManager::BackToUIMain();
    switch (MilitaryJumpType) {
        case EnumMilitaryJump::Hero: return ShowHero(id);
        case EnumMilitaryJump::Airplane: return ShowPlane(Param1);
        case EnumMilitaryJump::Robot: return CrazyRobot::ShowRobot(Param1);
        case EnumMilitaryJump::Science: return ScienceListJumper(id).Goto();
        case EnumMilitaryJump::Build:
            return BuildJumper(EnumBuildingType(id), EnumQuestType2(TypeExtension::ToInt(Param2))).Goto();
        default: return;
    }
}

// ---- a value ----

void MilitaryRankEntryModel::ParseFrom(const SFSObject& data) {
    constexpr size_t stages = 3;
    data.Read("eid", EffectId).Read("value", CurrentValue).Read("link", Jumps);
    // The loops below append, so without clearing, a second parse would add its stages to the old
    // ones.
    CanRewards.clear();
    Progress.clear();
    for (const SFSValue& flag : data.GetData("can_reward").Elements()) CanRewards.push_back(flag.ToBool());
    // Goals beyond the third are dropped, so reached stages fill at most 0.75 of the bar and leave
    // the last quarter for what goes beyond.
    for (const SFSValue& goal : data.GetData("section").Elements())
        if (Progress.size() < stages) Progress.push_back(goal.ToDouble());
    // Has to come last, as it needs both the value and the goals.
    CalculateProgress();
}

void MilitaryRankEntryModel::CalculateProgress() {
    constexpr double quarter = 0.25;
    ProgressValue = ProgressLevel = 0;
    bool areAllReached = true;
    double previousGoal = 0;
    for (const double goal : Progress) {
        // A value equal to the goal reaches it. The level is a plain count, and IsClaimed takes it
        // to mean the first stages, so the goals must come in rising order.
        if (CurrentValue >= goal) {
            ++ProgressLevel;
            ProgressValue += quarter;
        } else if (areAllReached) {  // of the stages ahead, only the first counts in part
            areAllReached = false;
            ProgressValue += quarter * BarFill::Share(CurrentValue - previousGoal, goal - previousGoal);
        }
        previousGoal = goal;
    }
    // The bar is full at twice the last goal.
    if (areAllReached) ProgressValue += quarter * BarFill::Share(CurrentValue - previousGoal, previousGoal);
}

bool MilitaryRankEntryModel::HasReward() const { return std::ranges::count(CanRewards, true) > 0; }

// Derived, as no flag says "claimed": the stage is reached but its reward can't be taken any more.
// At level 2 with flags false, true, false, stage 0 is claimed, stage 1 is waiting and stage 2
// isn't reached. A stage without a flag counts as not claimed.
bool MilitaryRankEntryModel::IsClaimed(size_t stage) const {
    return static_cast<int32_t>(stage) < ProgressLevel && stage < CanRewards.size() && !CanRewards[stage];
}

// ---- all of them ----

void MilitaryRankCategoryModel::ParseFrom(const SFSObject& data) {
    TakeKind(data, Category);
    data.Take("sub_score", MilitaryCategoryScore).Read("effect", MilitaryRankEntryModels);
}

bool MilitaryRankCategoryModel::HasReward() const {
    return std::ranges::any_of(MilitaryRankEntryModels, &MilitaryRankEntryModel::HasReward);
}

void MilitaryRankModel::ParseFrom(const SFSObject& data) {
    constexpr int64_t secondsOfADay = 86400;
    data.Read("name", NickName).Read("max_rank", IsMaxLevel);
    // The registration time is brought to seconds before the subtraction. The division drops the
    // rest, so 86399 seconds give day 0 and 90000 give day 1.
    ServerDay =
        (TimeHelper::GetWorldTimestampInSec() - data.EnsureGetLong("register_time") / DateTime::Second) / secondsOfADay;
    data.Take("cur_rank_type", CurrentMilitaryRank).Take("rank_type", MilitaryRank);
    // Set anew on each parse, because the activity keeps one model and an old grade would
    // otherwise remain.
    MilitaryTotalScore = "s";  // the best, if the server leaves it out
    data.Take("score", MilitaryTotalScore).Read("subject", CategoryModels);
}

bool MilitaryRankModel::HasReward() const {
    return std::ranges::any_of(CategoryModels, &MilitaryRankCategoryModel::HasReward);
}

// ---- the event ----

std::string ActivityMilitaryRank::GetTipStr() { return Lang::GetString("ranktest7"); }  // "Your rank grows with..."

bool ActivityMilitaryRank::IsInActivity() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The first and the last second both belong to the event.
    return Info.StartTime <= now && now <= Info.EndTime;
}

void ActivityMilitaryRank::SendInitCmd() {
    Request("power.guide.panel").Loading().Send({this, &ActivityMilitaryRank::TakeModel});
}

void ActivityMilitaryRank::SendRewardCmd() {
    const auto onClaimed = [this](const SFSObject& reply) {
        TakeModel(reply);
        // Must follow TakeModel, which puts the new rank into the model. Opening the panel doesn't
        // touch the player's own rank; a claim does.
        Me().MilitaryRank.SetValue(Model->CurrentMilitaryRank);
    };
    Request("power.guide.reward").Waiting().Send(Rewarding("ra", {this, onClaimed}));
}

void ActivityMilitaryRank::SendRewardTipsCmd() {
    // Leaves the model alone and signals no ModelChanged, so an open page isn't redrawn.
    const auto onReply = [this](const SFSObject& reply) { reply.Take("have_reward", Info.Bulb); };
    Request("power.guide.reward.check").Send({this, onReply});
}

void ActivityMilitaryRank::TakeModel(const SFSObject& reply) {
    Model->ParseFrom(reply);
    Info.Bulb.SetValue(Model->HasReward());
    ModelChanged.OnNext();
}

}  // namespace MilitaryRank

// ---- for others ----

bool MilitaryRank::IsInActivity() {
    // Without the event there may be no activity; that counts as not running.
    const Ref<ActivityMilitaryRank> event = GetActivity<ActivityMilitaryRank>();
    return event && event->IsInActivity();
}

// Unlike IsInActivity, this needs the activity to exist. The reference points into it and is good
// for as long as it lives.
ReactiveProperty<bool>& MilitaryRank::Bulb() { return GetActivity<ActivityMilitaryRank>()->Info.Bulb; }

std::string MilitaryRank::GetMilitaryRankName(int32_t rank) {
    return Lang::GetString(Format("ranktest_rankname_{0}", rank));
}
std::string MilitaryRank::GetMilitaryRankIcon(int32_t rank) { return Format("ranktest_rankicon_{0}", rank); }

void MilitaryRank::RefreshRewardTips() {
    // Sends nothing outside the event's time; the check also covers a missing activity.
    if (IsInActivity()) GetActivity<ActivityMilitaryRank>()->SendRewardTipsCmd();
}

void MilitaryRank::ShowView() { ActivityMilitaryRankMainView::Open(); }

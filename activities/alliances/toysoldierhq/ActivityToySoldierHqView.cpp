/*
 * Draws a two-tab event page from the state of one ActivityToySoldierHq: the buildings with their
 * countdowns first, then the tier rewards and the player's score goals. OnInitializeComponent
 * subscribes to ViewDataChanged and then asks for the data; each change runs RefreshView, which
 * fills the lists and starts a one-second tick of ShowPhase. That tick keeps the texts and the go
 * button in step with the phase, and asks for the data again when the phase has changed. Buildings
 * are indexed from 0 here, but counted from 1 in requests, picture names and FightBuildingId.
 */
#include "activities/alliances/toysoldierhq/ActivityToySoldierHqView.h"

#include <numeric>

#include "activities/alliances/toysoldierhq/ActivityToySoldierHq.h"
#include "activities/alliances/toysoldierhq/ActivityToySoldierHqBuildingDetailDlg.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/ResourceSpec.h"
#include "engine/time/Timer.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace ToySoldierHq {

namespace {

// The first building of each tier, and the end of the last tier.
constexpr int32_t firstOfTier[] = {0, 1, 4, ActivityToySoldierHq::BuildingCount};

// Tier 1 runs from firstOfTier[1] = 1 up to, but not including, firstOfTier[2] = 4, which gives 1,
// 2, 3. The tier must be 0 to 2, since the entry after it is read as well.
std::vector<int32_t> BuildingsOfTier(int32_t tier) {
    std::vector<int32_t> indexes(firstOfTier[tier + 1] - firstOfTier[tier]);
    std::iota(indexes.begin(), indexes.end(), firstOfTier[tier]);
    return indexes;
}

// Measured against the world clock at the moment of the call, so a label counts down only if its
// text is set again and again, as ShowPhase does.
std::string TimeLeftTo(int64_t worldSeconds) {
    return TimeHelper::GetTimeStringBySeconds(worldSeconds - TimeHelper::GetWorldTimestampInSec());
}

class ToySoldierBuildingItem : public UIItem {
public:
    Callback<> OnPress;

    void ShowBuilding(const ActivityToySoldierHq& event, int32_t index, int32_t tier) {
        // FightBuildingId counts from 1, so 3 marks index 2. Its values 0 and -1 match no index,
        // and no building is then shown at war.
        const bool isDeclared = index + 1 == event.FightBuildingId;
        const int32_t pictureId = isDeclared ? 2 : 1;  // the second one is that of a building at war
        // The list may be shorter than the number of buildings drawn. Such a building still gets
        // its name and pictures, but no winner.
        const auto building = index < std::ssize(event.Buildings) ? event.Buildings[index] : nullptr;
        std::string name = ActivityToySoldierHq::GetNames(index);
        if (event.GetPhase() == Phase::Ended && building)
            name += "\n" + (building->Winner.empty() ? Lang::GetString(Lang::NoneThere) : AsTyped(building->Winner));
        mBuildingName->SetText(name);
        mBuildingName->SetColorOverride(WarnIf(isDeclared));
        mBuildingFight->SetActive(isDeclared);
        // Both names count from 1: index 4 in tier 2, not at war, gives
        // "ActivityToySoldierHq_Building_5_1" and "ActivityToySoldierHq_BuildingBG_3_1".
        mBuilding->SetHotImageId(Format("ActivityToySoldierHq_Building_{0}_{1}", index + 1, pictureId));
        mBackground->SetHotImageId(Format("ActivityToySoldierHq_BuildingBG_{0}_{1}", tier + 1, pictureId));
    }

private:
    void OnBind(Binder& node) override {
        // The lambda looks up OnPress when the background is pressed, so the handler may be set or
        // replaced after binding.
        node("BuildingBg", mBackground, [this] { OnPress(); })("Building", mBuilding);
        node("BuildingFight", mBuildingFight)("BuildingName", mBuildingName);
    }

    Ref<UIHotImage> mBackground, mBuilding;
    Ref<Node> mBuildingFight;
    Ref<StyledText> mBuildingName;
};

constexpr float rewardSide = 80;

// The rewards for a building of one size.
class ToySoldierTierItem : public UIItem {
public:
    void ShowTier(const BuildingModel& building, int32_t tier) {
        constexpr size_t maxShown = 2;
        // "Headquarters", "Large buildings", "Small buildings"
        static constexpr const char* titles[] = {"toy_soldier_tier_1", "toy_soldier_tier_2", "toy_soldier_tier_3"};
        mTierName->SetText(Lang::GetString(titles[tier]));
        // The first building stands for its tier, in the picture for peace: tiers 0, 1 and 2 take
        // buildings 1, 2 and 5.
        mTierPicture->SetHotImageId(Format("ActivityToySoldierHq_Building_{0}_1", firstOfTier[tier] + 1));
        mGeneralRewards->SetRewards(building.GeneralRwd, rewardSide, maxShown);
        mMemberRewards->SetRewards(building.MemberRwd, rewardSide, maxShown);
    }

private:
    void OnBind(Binder& node) override {
        node("BuildingRwdName", mTierName)("Row/BuildingImg", mTierPicture);
        node("Row/General/BuildingRwd", mGeneralRewards)("Row/Member/BuildingRwd", mMemberRewards);
    }

    Ref<StyledText> mTierName;
    Ref<UIHotImage> mTierPicture;
    Ref<RewardCardRow> mGeneralRewards, mMemberRewards;
};

class ToySoldierGoalItem : public UIItem {
public:
    void ShowGoal(const ScoreGoalModel& goal, int64_t score) {
        constexpr size_t maxShown = 5;
        // The player's score goes through the resource formatter, while the goal is put in as the
        // plain number.
        mGoal->SetText(Format("{0}{1}/{2}", Lang::GetString("toy_soldier_points"),
                              ResourcePresentSpec::GetFormattedResourceString(score), goal.Score));
        mGoalRewards->SetRewards(goal.Rwds, rewardSide, maxShown);
    }

private:
    void OnBind(Binder& node) override { node("PersonalRwdLbl", mGoal)("PersonalRwd", mGoalRewards); }

    Ref<StyledText> mGoal;
    Ref<RewardCardRow> mGoalRewards;
};

}  // namespace

ActivityToySoldierHqView::ActivityToySoldierHqView() : mActivity(GetActivity<ActivityToySoldierHq>()) {}

void ActivityToySoldierHqView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent{0}", mPages, 2);
    node("mContent1/Field/Viewport/Content/mTier{0}", mTiers, 3);
    node("mContent1/mLblSignInCountDown", mSignUpTimeLeft)("mContent1/Bottom/mLblEnd", mEndHint);
    node("mContent1/Bottom/mBtnGo", mGoButton, &ActivityToySoldierHqView::OnClickGo);
    node("mContent2/Viewport/Content/mBuildingRwds", mTierRewards);
    node("mContent2/Viewport/Content/mProgress", mProgress);
    node("mContent2/Viewport/Content/mPersonalRwds", mGoals);
}

void ActivityToySoldierHqView::OnInitializeComponent() {
    const auto showTab = [this] {
        for (int i = 0; i < std::ssize(mPages); ++i) mPages[i]->SetActive(i == mTabs->SelectedIndex());
    };
    // The time node and the tabs get their content before the first showTab, which reads the
    // selected index.
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString("toy_soldier_hq_field"), Lang::GetString(Lang::Rewards)});
    mTabs->onTabChanged.AddListener({this, showTab});
    // The listener reports later changes; this call brings the pages in line with the tab selected
    // at the start.
    showTab();
    // Subscribing comes before the request, so that the answer can't be missed, however soon it
    // arrives.
    mActivity->ViewDataChanged.Subscribe({this, &ActivityToySoldierHqView::RefreshView}).AddTo(Disposables());
    mActivity->GetViewData();
}

void ActivityToySoldierHqView::RefreshView() {
    // Stored before ShowPhase runs below. Otherwise ShowPhase would take the phase of fresh data
    // for a change and request the same data once more.
    mPhase = mActivity->GetPhase();
    ShowBuildings();
    ShowTierRewards();
    ShowGoals();
    // mTimer holds one subscription at a time, so a further refresh replaces the tick instead of
    // adding a second one. Before the first data there is no tick at all.
    mTimer = Timer::Every(1, {this, &ActivityToySoldierHqView::ShowPhase});
    ShowPhase();
}

// ---- the battlefield ----

void ActivityToySoldierHqView::ShowPhase() {
    const Phase phase = mActivity->GetPhase();
    // The exchange stores the new phase while returning the old one, so a change is noticed by one
    // tick and leads to one request, not to one each second.
    const bool hasChanged = phase != std::exchange(mPhase, phase);
    // The phase's end has parts of a second that aren't told, and the server may be a moment late.
    if (hasChanged) Timer::After(2, {mActivity, &ActivityToySoldierHq::GetViewData}).AddTo(Disposables());
    // Stays empty outside the sign-up phase, which wipes the countdown left from the last tick.
    std::string signUpTimeLeft;
    if (phase == Phase::SignIn)
        signUpTimeLeft = Lang::Labelled(Lang::GetString("toy_soldier_sign_in"), TimeLeftTo(mActivity->SignInTime));
    mSignUpTimeLeft->SetText(signUpTimeLeft);
    mEndHint->SetActive(phase == Phase::Ended);
    mGoButton->SetActive(phase != Phase::Ended);
    // Before the fight the button is visible but can't be pressed, and serves as the countdown to
    // FightStartTime. When the event has ended it gives way to the end hint.
    mGoButton->SetInteractable(phase == Phase::Fight);
    if (phase == Phase::Fight) return mGoButton->SetButtonText(Lang::GetString("toy_soldier_go"));
    mGoButton->SetButtonText(Format("{0}\n<color=\"red\">{1}</color>", Lang::GetString("toy_soldier_begins"),
                                    TimeLeftTo(mActivity->FightStartTime)));
}

void ActivityToySoldierHqView::ShowBuildings() {
    for (int32_t tier = 0; tier < std::ssize(mTiers); ++tier) {
        // Index and tier are captured by value, because the press comes long after this loop has
        // ended. OnPress is assigned anew on each refresh, so handlers don't pile up.
        const auto bind = [=, this](ToySoldierBuildingItem& item, int32_t index) {
            item.OnPress = {this, [this, index] { OnClickSelectBuilding(index); }};
            item.ShowBuilding(*mActivity, index, tier);
        };
        ShowItems<ToySoldierBuildingItem>(mTiers[tier], BuildingsOfTier(tier), bind);
    }
}

void ActivityToySoldierHqView::OnClickSelectBuilding(int32_t index) {
    const auto showAlliances = [index](const SFSObject& reply) {
        OpenAlert<ActivityToySoldierHqBuildingDetailDlg>()->SetData(index, reply.GetSFSArray("a_l"));
    };
    // The dialog opens from the reply, not from the press, so it has its alliances from the start.
    // The request takes the number from 1, SetData the index from 0: index 3 is asked for as
    // building 4.
    mActivity->RequestAlliances(/*buildingId=*/index + 1, {this, showAlliances});
}

// The checks go from the general to the particular, and the first that fails decides which message
// is shown: no alliance, then the wrong phase, then no declared war.
void ActivityToySoldierHqView::OnClickGo() {
    const auto tell = [](const char* key) { UIManager::CreateConfirmAlert(Lang::GetString(key)); };
    if (!Me().IsInAlliance()) return tell("toyadventure13");  // "Join an alliance first."
    // The button follows the phase up to a second late, so it may be pressed when the fight is over.
    if (mActivity->GetPhase() != Phase::Fight) return tell("toy_soldier_not_now");
    // At 0 it isn't known whether his alliance has declared war: then the server decides.
    if (mActivity->FightBuildingId < 0) return tell("toy_soldier_not_declared");
    mActivity->GotoFight();
}

// ---- the rewards ----

// Shows one building of each tier, the largest first.
void ActivityToySoldierHqView::ShowTierRewards() {
    // The item's title and picture depend on its place in this list being its tier. That holds
    // because firstOfTier rises: a short building list can drop tiers from the end only. With 3
    // buildings, indexes 0 and 1 exist and 4 doesn't, so tiers 0 and 1 are shown.
    RefList<BuildingModel> tiers;
    for (int32_t tier = 0; tier < std::ssize(mTiers); ++tier)
        if (firstOfTier[tier] < std::ssize(mActivity->Buildings))
            tiers.push_back(mActivity->Buildings[firstOfTier[tier]]);
    ShowItems<ToySoldierTierItem>(
        mTierRewards, tiers,
        [](ToySoldierTierItem& item, const Ref<BuildingModel>& building, int tier) { item.ShowTier(*building, tier); });
}

// On the bar, each goal's mark stands in the middle of its part. The last goal fills the bar.
void ActivityToySoldierHqView::ShowGoals() {
    const RefList<ScoreGoalModel>& goals = mActivity->PlayerGoals;
    const int64_t score = mActivity->PlayerScore;
    std::vector<RewardBarMark> marks;
    std::vector<BarFill::Point> points;
    for (size_t i = 0; i < goals.size(); ++i) {
        // Four goals stand at 0.125, 0.375, 0.625 and 0.875. Without goals the loop doesn't run,
        // so there is no division by zero.
        const double middle = (static_cast<double>(i) + 0.5) / static_cast<double>(goals.size());
        const bool isLast = i + 1 == goals.size();
        marks.push_back({.Goal = goals[i]->Score, .At = middle});
        // The mark of the last goal stays at its middle, 0.875 of four, but its fill point is 1,
        // so reaching it leaves no empty rest behind the mark.
        points.push_back({static_cast<double>(goals[i]->Score), isLast ? 1 : middle});
    }
    mProgress->ShowMarks(score, marks, BarFill::Steps(static_cast<double>(score), points));
    ShowItems<ToySoldierGoalItem>(mGoals, goals, [score](ToySoldierGoalItem& item, const Ref<ScoreGoalModel>& goal) {
        item.ShowGoal(*goal, score);
    });
}

}  // namespace ToySoldierHq

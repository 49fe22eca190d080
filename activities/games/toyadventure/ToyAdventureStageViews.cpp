/*
 * Two pages draw themselves from the activity's data and hold no copy of it: one raises a level
 * with energy, the other collects task rewards up to the last stage. Both subscribe when they are
 * initialized and tie those subscriptions to Disposables(). A click goes out as a request through
 * the activity. The level page then plays its bar and redraws, while the task page redraws when
 * TasksChanged fires.
 */
#include "activities/games/toyadventure/ToyAdventureStageViews.h"

#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace ToyAdventure {

// ---- the level ----

ToyAdventureStageUpgradeView::ToyAdventureStageUpgradeView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureStageUpgradeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("toyadventure15"));  // "Stage Level"
}

void ToyAdventureStageUpgradeView::OnBind(Binder& node) {
    // Must match the names in RefreshView's effects array, which is indexed by a label's place in
    // mEffects: a fourth label would read past its end.
    constexpr size_t effects = 3;
    const auto showLevels = [] {
        OpenAlert<SmallMoreDetailView>({ViewLayer::Tips})->SetAnalyzor(ToyAdventureStagePreviewAnalyzor());
    };
    node("mLblLv", mLevel)("mLevelBar", mProgress)("mConsumeNum", mCost);
    node("Effects/Effect{0}/LblEffect", mEffects, effects)("Effects/BtnEffectHelp", showLevels);
    node("Bottom/mBtnUpgrade", mUpgradeButton, &ToyAdventureStageUpgradeView::OnClickUpgrade);
}

void ToyAdventureStageUpgradeView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    // RefreshView is called only from here and from PlayEffect, so this subscription also has to
    // fill the labels for the first time.
    mActivity->DataProvider.CurEnergy.Subscribe({this, &ToyAdventureStageUpgradeView::RefreshView})
        .AddTo(Disposables());
}

void ToyAdventureStageUpgradeView::RefreshView() {
    const auto row = mActivity->DataProvider.GetCurLevelCfg();
    if (!row) return;
    const int32_t energy = mActivity->DataProvider.CurEnergy.Value();
    // A row with Need_Exp 0 is the highest level: the cost is hidden, the next bonuses are left
    // out, the bar stands full and the button is disabled.
    const bool canRise = row->Need_Exp > 0;
    const std::string energyText =
        energy < row->Need_Exp ? Format("<color=\"red\">{0}</color>", energy) : std::to_string(energy);
    mLevel->SetText(Lang::GetString(Lang::Level, row->Id));
    mCost->SetActive(canRise);
    // "Energy"
    mCost->SetText(Lang::Labelled(Lang::GetString("toyadventure19"), energyText + "/" + std::to_string(row->Need_Exp)));
    const char* effects[] = {"toyadventure_attack", "toyadventure_defence", "toyadventure_life"};
    for (size_t i = 0; i < mEffects.size(); ++i) {
        // Buff is a fraction shared by all three effects, so 0.5 is shown as 50 percent in each
        // line.
        std::string text = Format("{0} +{1}%", Lang::GetString(effects[i]), row->Buff * 100);
        if (canRise) text += Format("  <color=#6CC24A>> +{0}%</color>", row->Buff_Nextlv * 100);
        mEffects[i]->SetText(text);
    }
    // The bar fills only while the level rises.
    mProgress->SetValue(canRise ? 0 : 1);
    mUpgradeButton->SetButtonText(Lang::GetString(canRise ? Lang::Upgrade : 121987));  // "Highest level"
    mUpgradeButton->SetInteractable(canRise);
}

// The button stays enabled when energy is short, so the shortfall is explained here. Having
// exactly Need_Exp is enough.
void ToyAdventureStageUpgradeView::OnClickUpgrade() {
    const auto row = mActivity->DataProvider.GetCurLevelCfg();
    if (!row) return;
    // "Energy"
    if (mActivity->DataProvider.CurEnergy.Value() < row->Need_Exp)
        return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::NeedMore, Lang::GetString("toyadventure19"))));
    mActivity->SendStageLevelUp({this, &ToyAdventureStageUpgradeView::PlayEffect});
}

// Runs as the callback of SendStageLevelUp. The bar fills in 0.62 seconds and rests for 0.35, so
// this redraw comes 0.97 seconds after the start. It puts the bar back to 0, or leaves it full at
// the highest level.
void ToyAdventureStageUpgradeView::PlayEffect() {
    constexpr double riseSeconds = 0.62, secondsAtEnd = 0.35;
    // Another rise may begin while the bar still moves; without this, two tweens would set the
    // same slider.
    Tween::KillAll(mProgress);
    const auto show = [slider = mProgress.Raw()](float value) { slider->SetValue(value); };
    Tween::Sequence()
        ->Append(Tween::Value<float>(mProgress, 0, 1, riseSeconds, {mProgress, show}))
        ->AppendInterval(secondsAtEnd)
        ->AppendCallback({this, &ToyAdventureStageUpgradeView::RefreshView});
}

// ---- the tasks ----

ToyAdventureTaskView::ToyAdventureTaskView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureTaskView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("toyadventure16"));  // "Adventure Tasks"
}

void ToyAdventureTaskView::OnBind(Binder& node) {
    node("mLblLv", mLevel)("mStages", mStages)("mTableView", mTasks)("mRwd", mStageRewards);
    node("Bottom/mBtnStageRwd", mStageRewardButton, &ToyAdventureTaskView::OnClickStageReward);
}

void ToyAdventureTaskView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    const auto claim = [this](const Ref<IActivityRewardItemDataAdapter>& row) {
        mActivity->GetTaskRwd(*Cast<ToyAdventureTaskModel>(row));
    };
    const auto onState = [this](EnumToyAdventureState state) {
        if (state != EnumToyAdventureState::InAdventure) Close();
    };
    mTasks->SetUp(*mActivity, {this, claim});
    // Subscribed before GetTaskList asks, so that its answer can't be missed.
    mActivity->TasksChanged.Subscribe({this, &ToyAdventureTaskView::RefreshView}).AddTo(Disposables());
    mActivity->GetTaskList();
    mActivity->TeamState.Subscribe({this, onState}).AddTo(Disposables());
}

void ToyAdventureTaskView::RefreshView() {
    RefreshTop();
    mTasks->ShowTasks(mActivity->TaskViewModel.Tasks);
    RefreshBottom();
}

// The first stage has no mark, so goals and value are one less than the stage. At stage 3 the bar
// stands at 2, with the marks of 2 and 3 claimed and those of 4 and 5 open. Once all is over, the
// value is 4 and every mark is claimed.
void ToyAdventureTaskView::RefreshTop() {
    constexpr int32_t highest = 5;
    const ToyAdventureTaskViewModel& model = mActivity->TaskViewModel;
    const int32_t level = model.IsOver() ? highest : model.CurLv;
    mLevel->SetText(Lang::GetString("toyadventure_stage", GetQualityName(level)));
    std::vector<RewardBarMark> marks;
    for (int32_t stage = 2; stage <= highest; ++stage)
        marks.push_back({.Goal = stage - 1, .IsClaimed = level >= stage, .Text = GetQualityName(stage)});
    mStages->ShowMarks(level - 1, marks);
}

void ToyAdventureTaskView::RefreshBottom() {
    const ToyAdventureTaskViewModel& model = mActivity->TaskViewModel;
    constexpr size_t maxCards = 6;
    mStageRewards->SetRewards(model.StageRwd, /*side=*/88, maxCards);
    // This holds for both uses of the button, so the adventure can't be ended from here before
    // IsAllReceived is true.
    mStageRewardButton->SetInteractable(model.IsAllReceived());
    mStageRewardButton->SetButtonText(
        Lang::GetString(model.IsOver() ? "toyadventure_end" : "toyadventure_stage_reward"));
}

void ToyAdventureTaskView::OnClickStageReward() {
    const ToyAdventureTaskViewModel& model = mActivity->TaskViewModel;
    // The reward is claimed at once, but ending the adventure asks for a confirmation first.
    if (!model.IsOver()) return mActivity->GetTaskStageRwd();
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("toyadventure75"),  // "This ends the adventure of your..."
                                           {mActivity, &ActivityToyAdventure::SendTerminate});
}

}  // namespace ToyAdventure

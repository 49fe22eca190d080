/*
 * Draws a track's page from its activity and turns taps into the activity's commands. The view
 * keeps no progress of its own except the level it last scrolled to: a command goes out, the
 * activity fires Refresh, and RefreshView redraws the top, the tasks, the levels and the red
 * points from the activity's fields. The level cells ask the activity for rewards directly.
 * Whether he has the pack decides the look of the top, what the buy button sells and what a locked
 * reward says.
 */
#include "activities/tasks/gentlesecret/ActivityGentleSecretView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/BattlefieldPassRewardItem.h"
#include "activities/common/rewards/LevelScoreBar.h"
#include "activities/tasks/gentlesecret/ActivityGentleSecret.h"
#include "activities/tasks/gentlesecret/ActivityGentleSecretDialog.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/views/ItemStoreBuy.h"
#include "city/rewards/RewardItemFactory.h"
#include "effects/GameEffectGeneralProvider.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/bars/UIActionProvider.h"

namespace GentleSecret {

namespace {

using Activity = ActivityGentleSecretActivity;

// One row of the level list, with the free reward and the one that needs the pack.
class ActivityGentleSecretCell : public UIItem {
public:
    // Sets every part on each call, whether shown or hidden, so nothing of an earlier level stays
    // behind when a row is bound again.
    void Binding(const Ref<ActivityGentleSecretModel>& level, const Ref<Activity>& activity) {
        mActivity = activity;
        mLevel = level;
        // Stripes the list: levels 1, 3 and 5 have the background, 2 and 4 don't.
        mBackground->SetActive(level->Id % 2 == 1);
        mLevelNumber->SetText(std::to_string(level->Id));
        Show(mFirstReward, level->First, Activity::FirstReward);
        Show(mSecondReward, level->Second, Activity::SecondReward);
        mFirstGap->SetActive(!level->First.Info);
        mSecondGap->SetActive(!level->Second.Info);
    }

private:
    void OnBind(Binder& node) override {
        node("mSpr9Bg", mBackground)("m_num", mLevelNumber)("mItem1", mFirstReward)("mItem2", mSecondReward);
        node("m_itemBG1", mFirstGap)("m_itemBG2", mSecondGap);
    }

    // Without Info there is nothing to draw, so the item is hidden before anything reads the
    // reward. Binding then shows the gap in its place.
    void Show(const Ref<BattlefieldPassRewardItem>& item, const ActivityGentleSecretModel::Reward& reward,
              Activity::RewardKind kind) {
        using enum ActivityGentleSecretRwdModel::SecretState;
        item->SetActive(bool(reward.Info));
        if (!reward.Info) return;
        // The two flags tell the three states apart: out of reach gives false and false, claimable
        // false and true, claimed true and true.
        item->SetData(reward.Info, reward.State == Received, reward.State != CantReceive);
        item->SetGray(reward.State == Received);
        // A claimed reward gets an empty callback and ignores taps. One that is out of reach keeps
        // its callback, since the tap then explains why.
        item->SetClickCallBack(reward.State == Received ? Callback<>(nullptr)
                                                        : Callback<>(this, [this, kind] { OnClickItem(kind); }));
    }

    void OnClickItem(Activity::RewardKind kind) {
        const bool isSecond = kind == Activity::SecondReward;
        const ActivityGentleSecretModel::Reward& reward = isSecond ? mLevel->Second : mLevel->First;
        // Claimed rewards have no callback from Show, so a state other than CantReceive means here
        // that the reward can be claimed.
        if (reward.State != ActivityGentleSecretRwdModel::CantReceive)
            return mActivity->SendGetRwdCmd(kind, mLevel->Id);
        // The missing pack is named before the missing level. Without the pack, a tap on the
        // second reward of level 5 shows NotUnlocked even if he is at level 2; with the pack it
        // shows NotYet. The first reward gives NotYet in both cases.
        const bool isLocked = isSecond && !mActivity->Unlock;
        ToastOf(isLocked ? mActivity->Track.NotUnlocked : mActivity->Track.NotYet);
    }

    Ref<Activity> mActivity;
    Ref<ActivityGentleSecretModel> mLevel;
    Ref<Node> mBackground, mFirstGap, mSecondGap;  // gaps: in place of rewards that a level lacks
    Ref<StyledText> mLevelNumber;
    Ref<BattlefieldPassRewardItem> mFirstReward, mSecondReward;
};

// The end of the list, below the last level.
class ActivityGentleSecretEndCell : public UIItem {};

}  // namespace

ActivityGentleSecretView::ActivityGentleSecretView(const Ref<ActivityGentleSecretActivity>& activity)
    : mActivity(activity) {}

void ActivityGentleSecretView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Top/m_bg", mPoster)("Top/Texts/Stage/m_lblStage", mTrackName);
    node("Top/m_bg/m_icon", mStageIcon);
    node("Top/Texts/Level/mLevel", mLevelBar);
    node("Top/m_btnBuy", mBuyButton, &ActivityGentleSecretView::OnClickBuy)("mTab", mTabs);
    node("mTabNode1", mLevelTab)("mTabNode1/Titles/m_lblTitle2", mFirstColumnTitle);
    node("mTabNode1/Titles/m_lblTitle3", mSecondColumnTitle)("mTabNode1/mLevels", mLevels);
    node("mTabNode2", mTaskTab)("mTabNode2/m_lblTaskCount", mTaskCount)("mTabNode2/mTasks", mTasks);
    node("mTabNode2/Bottom/m_lblTip", mChangesLeft);
    // Both buttons share one handler, because RefreshTasks shows the one that fits the price and
    // the command is the same.
    node("mTabNode2/Bottom/mBtnRefresh", mChangeButton, &ActivityGentleSecretView::OnClickChangeTasks);
    node("mTabNode2/Bottom/mBtnFree", mFreeChangeButton, &ActivityGentleSecretView::OnClickChangeTasks);
}

// Subscribes before it asks the server, so the answer finds a listener. Until then the page is
// drawn from what the activity already holds.
void ActivityGentleSecretView::OnInitializeComponent() {
    const SecretTrack& track = mActivity->Track;
    mTime->SetGameActivity(mActivity);
    mFirstColumnTitle->SetText(Lang::GetString(track.Name));
    mSecondColumnTitle->SetText(Lang::GetString(track.SuperName));
    // The titles must stay in the order of the Tab enum, as ShowTab and the red points use its
    // values as indexes.
    mTabs->InitTabs({Lang::GetString(Lang::Rewards), Lang::GetString("battlefield_pass_7")});  // "Tasks"
    mTabs->onTabChanged.AddListener({this, &ActivityGentleSecretView::ShowTab});
    // A task belongs to no level, so the level is 0 and the task's id says what is claimed.
    const auto claim = [event = mActivity.Raw()](const ActivityGentleSecretRwdModel& task) {
        event->SendGetRwdCmd(Activity::TaskReward, /*level=*/0, task.Id);
    };
    mTasks->SetUp(*mActivity, ClaimOrGo<ActivityGentleSecretRwdModel>({mActivity, claim}));
    mActivity->Refresh.Subscribe({this, &ActivityGentleSecretView::RefreshView}).AddTo(Disposables());
    ShowTab(Levels);
    RefreshView();
    mActivity->SendGetInfoCmd();
}

// Shows one tab's content and hides the other's. It sends nothing and redraws nothing, since
// RefreshView keeps both tabs up to date, even the hidden one.
void ActivityGentleSecretView::ShowTab(int32_t index) {
    mActivity->SetSafeBound(index == Tasks ? EShowSafeBound::enDoubleSafeBound : EShowSafeBound::enUpSafeBound);
    mLevelTab->SetActive(index == Levels);
    mTaskTab->SetActive(index == Tasks);
}

void ActivityGentleSecretView::RefreshView() {
    RefreshTop();
    RefreshTasks();
    ShowLevels();
    mTabs->SetRedPoint(Levels, mActivity->HasLevelReward());
    mTabs->SetRedPoint(Tasks, mActivity->HasTaskReward());
}

// The list moves only when he has reached another level.
void ActivityGentleSecretView::ShowLevels() {
    RowList rows;
    // Each row's callback holds its own references to the level and the activity, so it doesn't
    // depend on this loop's variables.
    for (const Ref<ActivityGentleSecretModel>& level : mActivity->Levels)
        rows.Add<ActivityGentleSecretCell>(
            [level, event = mActivity](ActivityGentleSecretCell& row) { row.Binding(level, event); });
    // The closing row is added just below real levels, so an activity without levels gives an
    // empty list.
    if (rows.Count() > 0) rows.Add<ActivityGentleSecretEndCell>([](ActivityGentleSecretEndCell&) {});
    ShowRows(mLevels, rows);
    const int32_t level = mActivity->Lv;
    // The range is tested first, so a level of 0 or one beyond the list leaves mScrolledLevel
    // untouched. The exchange then stores the new level and compares the old one: at level 5 the
    // first refresh turns -1 into 5 and scrolls to index 4, and the next one finds 5 and leaves
    // the list where the player moved it. The rows have to be in place before this.
    if (level >= 1 && level <= std::ssize(mActivity->Levels) && std::exchange(mScrolledLevel, level) != level)
        mLevels->ScrollToCellIndex(level - 1);
}

void ActivityGentleSecretView::RefreshTop() {
    const SecretTrack& track = mActivity->Track;
    const bool isSuper = mActivity->Unlock;
    mPoster->SetHotImageId(isSuper ? track.SuperPicture : track.Picture);
    mStageIcon->SetSprite(SpriteCollectionManager::GetSprite(isSuper ? "GentleSecretSuperIcon" : "GentleSecretIcon"));
    mTrackName->SetText(Lang::GetString(isSuper ? track.SuperName : track.Name));
    mTrackName->SetStyle(isSuper ? TextStyleEnum::KEL_Yellow_W2_Small_ : TextStyleEnum::KEL_Blue_Small_);
    mBuyButton->SetButtonText(Lang::GetString(isSuper ? 164810 : 164802));  // "Buy points", "Get the pack"
    mLevelBar->ShowLevel(mActivity->Lv, isSuper ? LevelScoreBar::DigitStyle::Golden : LevelScoreBar::DigitStyle::Blue);
    // NeedScore is 0 until the activity has been filled. The bar's score then stays as it is
    // instead of showing a share of nothing.
    if (mActivity->NeedScore > 0) mLevelBar->ShowScore(mActivity->CurScore, mActivity->NeedScore);
}

void ActivityGentleSecretView::RefreshTasks() {
    const Activity& event = *mActivity;
    mTasks->ShowTasks(event.Tasks);
    // "You have done all tasks.", "Tasks done: {0}/{1}"
    mTaskCount->SetText(event.IsMaxTask ? Lang::GetString(164807)
                                        : Lang::GetString(164806, event.CurTask, event.MaxTaskNum));
    mChangesLeft->SetText(Lang::GetString(164832, event.UpdateNum, event.UpdateCount));  // "You can change your..."
    // Green while a bonus lets him change them more often. The numbers that the server sends include it.
    const GameEffectGeneralProvider& effects = GameEffects();
    const bool hasMore = effects.GetEffectValue(GameEffect::GENTLE_SECRET_REFRESH_FREE_NUM).FloatValue() != 0;
    mChangesLeft->SetColorOverride(hasMore ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
    // An exchange needs both a task that isn't done and an exchange that is left. Both buttons
    // follow this, whatever the price.
    const bool canChange = event.CanRefresh() && event.UpdateNum > 0;
    mChangeButton->SetSpriteName("ui_gold");
    mChangeButton->SetNumberText(std::to_string(event.GoldNum));
    mChangeButton->SetInteractable(canChange);
    // The price picks the button: 0 shows the free one, 100 shows the one with the gold icon and
    // its number. They are never shown together.
    mChangeButton->SetActive(event.GoldNum > 0);
    mFreeChangeButton->SetInteractable(canChange);
    mFreeChangeButton->SetActive(event.GoldNum == 0);
}

// The button first sells the pack, and then points.
void ActivityGentleSecretView::OnClickBuy() {
    if (!mActivity->Unlock) return ActivityGentleSecretDialog::Open(mActivity);
    // At the last level ScoreToTheEnd is 0 or less, which would make no sense as the panel's
    // largest count.
    if (mActivity->Lv >= mActivity->MaxLv) return ToastOf(164831);  // "You have reached the limit."
    OfferPoints();
}

// Opens the shop panel for points. The currency icon and the held amount must come from the same
// choice of vouchers or gold, or the panel would weigh the price against the wrong purse.
void ActivityGentleSecretView::OfferPoints() {
    const Activity& event = *mActivity;
    const bool isForVouchers = event.BuyScoreByPoint;
    // Read once, when the panel opens.
    const int64_t held = (isForVouchers ? Me().ToyPoints : Me().Gold).Value();
    // Captures a reference to the activity and not the view, so a purchase from the panel doesn't
    // depend on this page still being there.
    const auto buy = [event = mActivity](int32_t count, const Callback<bool>& onDone) {
        event->SendGetScoreCmd(count, onDone);
    };
    const Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    // MaxCount ends the purchase at the last level. At level 3 of 10, with 40 of 100 points, it is
    // (10 - 3) * 100 - 40 = 660.
    panel->InitStoreBuy({.Item = RewardItemFactory::CreateRewardItem(event.Track.Score, 1, ""),
                         .From = mBuyButton->GetNode()->Position(),
                         .Currency = IconSpriteName(isForVouchers ? IconType::VoucherCoins : IconType::Gold),
                         .Price = event.ScorePrice,
                         .Held = held,
                         .Buy = buy,
                         .MaxCount = event.ScoreToTheEnd()});
    panel->SetTitle(Lang::GetString(164810));  // "Buy points"
}

// Checks the tasks first and the gold second, and sends the command when both pass. The free
// button comes here too: its price is 0, so the gold check doesn't stop a player without gold.
void ActivityGentleSecretView::OnClickChangeTasks() {
    // Our game server then sends no tasks, which disables the buttons. Live ones may send some.
    if (mActivity->CurTask >= mActivity->MaxTaskNum) return ToastOf(164807);  // "You have done all tasks."
    // "Not enough gold"
    if (Me().Gold.Value() < mActivity->GoldNum) return ToastOf("E100001");
    mActivity->RefreshTaskCmd();
}

}  // namespace GentleSecret

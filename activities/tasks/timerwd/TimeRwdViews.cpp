/*
 * Shows two windows around one TimeRwdOperation, which holds the data and sends the commands. The
 * full-screen one lists the day's milestones, counts down to the next rewards and tells the state
 * of the throne's treasure; the alert shows one item and asks whether to claim it. A view sends a
 * command and reacts when the activity raises PanelChanged or CargoClaimed. One countdown label
 * drives all that depends on time, since its tick calls OnTimer.
 */
#include "activities/tasks/timerwd/TimeRwdViews.h"

#include "activities/battles/thronetreasure/ThroneTreasures.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/timerwd/TimeRwdOperation.h"
#include "activities/tasks/timerwd/TimeRwds.h"
#include "app/specs/GameHelpSpec.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace TimeRwd {

// ---- the milestones ----

TimeRwdView::TimeRwdView() : mActivity(GetActivity<TimeRwdOperation>()) {}

void TimeRwdView::Open() {
    UIManager::CreateActionBarView<TimeRwdView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void TimeRwdView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(251082));  // "Online Rewards"
}

// "The longer you play in a day, the more you get. All rewards reset at..."
void TimeRwdView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString(165610)); }

void TimeRwdView::OnBind(Binder& node) {
    // Chest and magnifier share this handler. It asks ShouldShowEnter at the click, not while
    // binding, so a state that changes in between still leads to the window that fits.
    const auto showTreasure = [] {
        if (ThroneTreasure::ShouldShowEnter()) return ThroneTreasure::ShowChest();
        ThroneTreasure::ShowRewards();
    };
    node("Time/RefreshTime", mTimeLeft)("OnlineTime", mOnlineTime);
    node("Content", mMilestones)("NoReward", mEmptyHint);
    node("TrestureChest", mTreasure, showTreasure)("TrestureChest/Normal", mClosedChest);
    node("TrestureChest/Reward", mOpenChest)("TrestureChest/Magnifier", mMagnifier, showTreasure);
    node("TrestureChest/Texts/CountDownTime", mChestTime)("TrestureChest/Texts/Des", mChestState);
}

void TimeRwdView::OnInitializeComponent() {
    mMilestones->ButtonStyle = ButtonStyleEnum::SmallTextButtonGreen;
    // OnTimer looks at this flag: without a plan ShowChest does not run.
    mTreasure->SetActive(ThroneTreasure::HasPlan());
    const bool isThere = NextRewardTime().has_value();  // without the event he comes for the throne's treasure
    mMilestones->SetActive(isThere);
    mEmptyHint->SetActive(!isThere);
    // Set before the branch below, because both cases need the ticks.
    mTimeLeft->OnTick = {this, [this](int32_t) { OnTimer(); }};
    if (!isThere) {  // without rewards the label stays empty, but its ticks update the treasure's times
        mTimeLeft->Pattern = "";
        return mTimeLeft->For(TimeHelper::ONE_DAY);
    }
    // The rows come from ShowPanel, which passes TimeRwdModel objects, so the cast holds. A row of
    // another type would make it null before the dereference.
    const auto claim = [this](const ActivityTaskList::Task& row) { mActivity->SendReward(*Cast<TimeRwdModel>(row)); };
    mMilestones->SetUp(*mActivity, {this, claim});
    mTimeLeft->Pattern = Lang::GetString(165612);  // "New rewards in {0}"
    mTimeLeft->Write = [](int32_t seconds) { return TimeHelper::GetGameSampleTimeHMSString(seconds); };
    // Subscribe first, then ask, so that the reply finds its listener.
    mActivity->PanelChanged.Subscribe({this, &TimeRwdView::ShowPanel}).AddTo(Disposables());
    mActivity->SendGetPanelInfoCmd();
    ShowDayEnd();  // neither the end of the day nor the treasure needs the reply
}

void TimeRwdView::ShowPanel() {
    // Sorts a copy, so the activity's own list keeps its order.
    auto milestones = mActivity->Milestones;
    SortByKey(milestones, [](const Ref<TimeRwdModel>& milestone) { return milestone->Status; });
    mMilestones->ShowTasks(milestones);
    const int64_t next = mActivity->NextRewardTime + 1;  // it was rounded down
    // The time must still be ahead. With NextRewardTime 1000, `next` is 1001: at second 1000 it is
    // stored, at 1001 it becomes 0. Otherwise the OnTimer call below would ask again at once, and
    // a reply with an old time would set off request after request.
    mAskAt = next > TimeHelper::GetWorldTimestampInSec() && ComesBeforeEnd(next, mActivity->Info.EndTime) ? next : 0;
    ShowDayEnd();
    OnTimer();
}

// Runs while the window opens and again after each reply, so every call sets the label afresh.
void TimeRwdView::ShowDayEnd() {
    const int64_t midnight = EndOfToldDay();
    // If AskForNext returns true, nothing is left to do. Otherwise the label counts down to the
    // end of the event itself.
    if (AskForNext(*mTimeLeft, midnight, *mActivity, {this, &TimeRwdView::AskAnew})) return;
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");  // no new rewards come after the last day's
    mTimeLeft->Until(mActivity->Info.EndTime);
}

namespace {

// Zero and negative values are signals, not durations. Minutes are rounded down: 59 seconds give
// 0, 119 give 1.
std::string OnlineToday(int64_t seconds) {
    constexpr int32_t minute = 60;
    if (seconds == 0) return "";                       // not asked yet
    if (seconds < 0) return Lang::GetString(165614);   // "Today's time isn't known"
    return Lang::GetString(165613, seconds / minute);  // "Online today: {0}..."
}

std::string TimeLeft(const char* key, int64_t end) {
    // Only the difference is narrowed to 32 bits below; the world times stay 64 bits wide.
    const int64_t seconds = end - TimeHelper::GetWorldTimestampInSec();
    return Lang::GetString(key, TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(seconds)));
}

}  // namespace

void TimeRwdView::OnTimer() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    mOnlineTime->SetText(OnlineToday(mActivity->OnlineTime()));
    if (mTreasure->IsActive()) ShowChest();
    if (mAskAt == 0 || now < mAskAt) return;
    // Cleared before asking: the label may tick again before the reply arrives, and each such tick
    // would send another request. ShowPanel sets the next time.
    mAskAt = 0;
    AskAnew();
}

void TimeRwdView::AskAnew() { mActivity->SendGetPanelInfoCmd(); }

// Shows the state of the throne's treasure.
void TimeRwdView::ShowChest() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    const auto current = ThroneTreasure::GetCurrentReward();
    // A current treasure goes before an announced one.
    const auto chest = current ? current : ThroneTreasure::GetNextReward();
    const int64_t opens = chest ? chest->Opens() : 0, closes = chest ? chest->Closes() : 0;
    // The opening second counts, the closing one does not: with 100 and 200 it is open at 199 but
    // not at 200. Without a chest both are 0, so the second test fails and it shows as closed.
    const bool isOpen = opens <= now && now < closes;
    // Visible in just those cases where a click leads to the rewards instead of the chest.
    mMagnifier->SetActive(!ThroneTreasure::ShouldShowEnter());
    mClosedChest->SetActive(!isOpen);
    mOpenChest->SetActive(isOpen);
    mChestState->SetText(
        Lang::GetString(isOpen ? 165615 : 165608));  // "The treasure is open!", "The throne's treasure..."
    if (!chest) return mChestTime->SetText(Lang::GetString(165611));  // "No treasure is announced"
    mChestTime->SetText(isOpen ? TimeLeft("challenge_attack_time", closes) : TimeLeft("challenge_ready_time", opens));
}

// ---- the cargo ----

TimeRwdShowView::TimeRwdShowView() : mActivity(GetActivity<TimeRwdOperation>()) {}

void TimeRwdShowView::Open() { OpenAlert<TimeRwdShowView>()->Alert()->SetClickBGClose(true); }

void TimeRwdShowView::OnBind(Binder& node) {
    node("m_picNode", mCard)("m_nameLabel", mName)("m_desLabel", mDescription);
    // The button only sends the claim. Closing is left to the CargoClaimed event.
    node("m_btnOk", [this] { mActivity->SendTimeRwdCommand(); });
}

void TimeRwdShowView::OnInitializeComponent() {
    constexpr Vector2 cardSize{108, 108};
    constexpr size_t fields = 3;  // "goods", the item, how many
    // Subscribed before the reward text is checked, so that the alert also closes after a claim
    // when no card could be drawn.
    mActivity->CargoClaimed.Subscribe({this, &TimeRwdShowView::CloseAlert}).AddTo(Disposables());
    // "goods,200,5" means 5 pieces of item 200; the factory takes the number before the item. The
    // parts are views into RewardInfo, so that text must not change while they are in use.
    const std::vector<std::string_view> parts = Split(mActivity->RewardInfo, ',');
    if (parts.size() != fields || parts[0] != "goods") return;  // live servers may send another kind without a card
    const Ref<ItemPresenterInfo> item = RewardItemFactory::CreateRewardItem(
        EnumRewardType::R_GOODS, TypeExtension::ToInt(std::string(parts[2])), std::string(parts[1]));
    mCard->SetContext(item);
    mCard->SetContextScaleSize(cardSize);
    mName->SetText(item->Name());
    mDescription->SetText(item->Desc());
}

}  // namespace TimeRwd

/*
 * Runs the main screen's quest line and the hint about a locked chapter. A change of the quests,
 * the chapter or the main building's level leads to QuestBar::ShowView, which prefers an open
 * chapter, then a recommended quest, then a text that all is done; each of these ends in ShowTask.
 * A tap makes the choice anew from the current data, not from what was last drawn. The guide hand
 * is checked once a second as well as on each redraw, from mIsClaimable, mIdleSeconds and the
 * state of the screen.
 */
#include "progression/quests/views/QuestBar.h"

#include "city/buildings/BuildingDataProvider.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/Animator.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "progression/quests/views/ChapterTaskAniView.h"
#include "progression/quests/views/ChapterTaskView.h"
#include "progression/quests/views/QuestParts.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "settings/PreferenceTypes.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/cells/GuideHand.h"

namespace {

// The fallback can be null as well, so both callers check the result.
Ref<QuestModel> RecommendedQuest() {
    const Ref<QuestModel> quest = Quests().QuestDataController.GetRecommendQuestModel();
    return quest ? quest : Quests().QuestDataController.GetNNormalQuestModel();
}

}  // namespace

void QuestBar::OnBind(Binder& node) {
    node("questNormalBg", mOpenBackground, &QuestBar::OnClick);
    node("questCompleteBg", mDoneBackground, &QuestBar::OnClick);
    node("touchNode", mTouchArea, &QuestBar::OnClick);
    node("touchNode/busyIndicator", mBusy);
    node("name", mName);
}

void QuestBar::OnInitializeComponent() {
    // Without the quest system nothing is subscribed and mGuideHand stays unset, which is why
    // ShowView makes the same check before it draws.
    if (!Systems().Quest()) return;
    // The hand has to exist before FollowQuests, which calls ShowView at once, and that reaches
    // mGuideHand through ShowTask.
    mGuideHand = AddSubitemToNode<GuideHand>(mTouchArea);
    mGuideHand->Hide();
    FollowQuests({this, [this] { ShowView(); }}, Disposables());
    MessageBroker::Receive<SettingNotify>({this, [this] { UpdateVisibility(); }}).AddTo(Disposables());
    // Some of what PointsHere asks about, such as idle time, a running jump or an open alert,
    // sends no signal to the bar, so the hand is decided again every second.
    const auto eachSecond = [this] {
        ++mIdleSeconds;
        mGuideHand->SetActive(PointsHere());
    };
    Timer::Every(1, {this, eachSecond}).AddTo(Disposables());
    InputFilterProperty& input = LayerFinderProperty<UIViewLayer>::TryFindLayer()->Inputfilter();
    input.ClickNum.Subscribe({this, [this] { mIdleSeconds = 0; }}).AddTo(Disposables());
}

bool QuestBar::ShowView() {
    if (!Systems().Quest()) return false;
    if (Quests().ChapterQuestController.IsChapterOpen()) {
        ShowChapter();
        return true;
    }
    const Ref<QuestModel> quest = RecommendedQuest();
    if (!quest) {
        ShowTask(Lang::GetString("quest_all_done"), /*isClaimable=*/false);
        return false;
    }
    // Assigning to the SerialDisposable ends the subscription to the quest shown before, so that
    // an older quest's claim can't switch the busy mark of this one.
    mClaimSubscription = quest->IsClaiming.Subscribe({this, &QuestBar::ShowClaiming});
    ShowTask(quest->GetName(), quest->State == QuestState::COMPLETE);
    return true;
}

void QuestBar::ShowChapter() {
    const ChapterQuestController& chapter = Quests().ChapterQuestController;
    const RefList<QuestModel> quests = chapter.QuestModels();
    const auto count = [&](QuestState state) {
        return std::ranges::count(quests, state, [](auto& each) { return each->State; });
    };
    // Quests already claimed (REWARD) count as progress, but only those still to be claimed
    // (COMPLETE) light the bar. With 2 to claim, 3 claimed and 8 in all, the line ends in (5/8)
    // and the done background shows, as 2 > 0.
    const auto claimable = count(QuestState::COMPLETE);
    ShowTask(Format("[{0}] {1} ({2}/{3})", chapter.Title(), Lang::GetString(chapter.CurrentChapterConfig->Name),
                    claimable + count(QuestState::REWARD), quests.size()),
             claimable > 0);
}

void QuestBar::ShowTask(const std::string& name, bool isClaimable) {
    mName->SetText(name);
    // Set before PointsHere is asked below, because that reads it.
    mIsClaimable = isClaimable;
    mDoneBackground->SetActive(isClaimable);
    mOpenBackground->SetActive(!isClaimable);
    // A redraw brings up the hand only for a reward. The hand for an idle player is left to the
    // next tick of the timer.
    mGuideHand->SetActive(isClaimable && PointsHere());
}

void QuestBar::ShowClaiming(bool isClaiming) {
    mBusy->SetActive(isClaiming);
    // Hides the hand at once instead of at the next tick; PointsHere then refuses while mBusy is
    // active.
    if (isClaiming) mGuideHand->Hide();
}

void QuestBar::OnClick() {
    if (Quests().ChapterQuestController.IsChapterOpen())
        OpenChapter();
    else
        ClaimOrGoToRecommended();
}

void QuestBar::ClaimOrGoToRecommended() {
    const Ref<QuestModel> quest = RecommendedQuest();
    if (!quest) return;
    // An unfinished quest sends him to the place where he can work on it; only a COMPLETE one goes
    // on to the claim.
    if (quest->State != QuestState::COMPLETE) return QuestGoSpec::GetQuestJumper(*quest->Config).Goto();
    Quests().QuestDataController.SendQuestRewardCommand(
        quest, {this, [this] { Root()->Get<Animator>()->SetTrigger("ClickReward"); }});
}

// A chapter introduces itself the first time.
void QuestBar::OpenChapter() {
    const std::string key = Quests().ChapterQuestController.IntroKey();
    // A stored 0 leads to the introduction, except during the tutorial, where the chapter's window
    // opens directly. The key is only read here, not written.
    if (UserDefaultSecured::GetIntForKeyWithUserId(key) == 0 && !GuideProvider::IsInTutorial())
        return ChapterTaskAniView::Open();
    Quests().ShowChapterTaskView();
    mGuideHand->Hide();
}

// The hand points a beginner at a reward, and at the bar itself once he has done nothing for a while.
bool QuestBar::PointsHere() const {
    constexpr int32_t lastLevelWithHand = 4, lastLevelForBar = 3, secondsUntilBar = 5;
    if (GuideProvider::IsInTutorial() || !MayPoint() || mBusy->IsActive()) return false;
    const int32_t level = City().GetMaxLvOfBuildByType(EnumBuildingType::MAIN);
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    // A level below 1 is refused as well. There may be no jump controller, so it is tested before
    // its RunningJumper.
    if (level < 1 || level > lastLevelWithHand || (jumps && jumps->RunningJumper)) return false;
    if (auto top = UIManager::GetTopActionBarView(); top && top->GetAccompanyingAlertCount() > 0) return false;
    // A reward is enough up to level 4, while the idle rule ends at level 3. At level 4 after 10
    // quiet seconds without a reward the answer is no; at level 3 after 5 seconds it is yes.
    return mIsClaimable || (mIdleSeconds >= secondsUntilBar && level <= lastLevelForBar);
}

void ChapterTaskUIMainItem::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    // This background is active only while nothing can be claimed, whereas the touch area below
    // serves both states of the bar.
    mGuide.AddIdentify(mOpenBackground, {Chaptertaskuimainitem_4131000});
    mGuide.AddIdentify(mTouchArea,
                       {Chaptertaskuimainitem_4121300, Chaptertaskuimainitem_10302030, Chaptertaskuimainitem_10306030,
                        Chaptertaskuimainitem_10311030, Chaptertaskuimainitem_10310030, Chaptertaskuimainitem_10304030,
                        Chaptertaskuimainitem_10305030, Chaptertaskuimainitem_10307030, Chaptertaskuimainitem_10308030,
                        Chaptertaskuimainitem_10309030});
}

// ---- the hint ----

bool ChapterTaskUnlockUIMainItem::VisibleCondition() const {
    if (!Systems().Quest()) return false;
    const ChapterQuestController& chapter = Quests().ChapterQuestController;
    // The hint needs all three: a locked chapter, no tap on the hint yet (OnClickHint sets the
    // flag) and the player's own setting for quest tips.
    return chapter.IsChapterTaskLocked() && !chapter.ChapterTaskLockEnterHideFlag &&
           GetPreferValue(EnumUserPreference::QuestTip);
}

void ChapterTaskUnlockUIMainItem::OnBind(Binder& node) {
    node("mBgImage", &ChapterTaskUnlockUIMainItem::OnClickHint);
    node("mLblHint", mHint);
}

void ChapterTaskUnlockUIMainItem::OnInitializeComponent() {
    if (!Systems().Quest()) return;
    // The level, the chapter's data and the settings can each change the text or the condition, so
    // every signal refreshes both.
    const auto show = [this] {
        ShowView();
        UpdateVisibility();
    };
    Quests().ChapterQuestController.DataChangeObservable.Subscribe({this, show}).AddTo(Disposables());
    City().BaseLevel.Subscribe({this, show}).AddTo(Disposables());
    MessageBroker::Receive<SettingNotify>({this, show}).AddTo(Disposables());
}

void ChapterTaskUnlockUIMainItem::ShowView() {
    // Without a chapter row the label keeps its last text.
    if (const auto row = Quests().ChapterQuestController.CurrentChapterConfig)
        // "The next chapter begins at...". The text has a place behind the level, too, which stays empty.
        mHint->SetText(Lang::GetString(164883, row->Unlock_Lv, ""));
}

void ChapterTaskUnlockUIMainItem::OnClickHint() {
    // Once this is set VisibleCondition is false, so a later signal doesn't bring the hint back
    // after Hide.
    Quests().ChapterQuestController.ChapterTaskLockEnterHideFlag = true;
    OpenAlert<ChapterTaskView>();
    Hide();
}

/*
 * Runs the window with the tabs for main quests, daily quests and achievements.
 * OnInitializeComponent sets up the tabs, the check that guards the daily one and the badges, then
 * selects the first tab; from there each change of tab reaches OnTab, which replaces the page in
 * mContent. The pages look after their own data, while this window keeps only the badges and the
 * daily lock up to date.
 */
#include "progression/quests/views/TaskEntranceView.h"

#include "city/buildings/BuildingDataProvider.h"
#include "config/types/GuideTarget.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/AchievementView.h"
#include "progression/quests/views/DailyQuestViewII.h"
#include "progression/quests/views/QuestParts.h"
#include "progression/quests/views/QuestView.h"
#include "progression/tutorial/QuestJumperController.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {
// The values index both the tabs and the badges, so they must match the order of the titles given
// to InitTabs. TaskTabCount is also the number of badges to bind.
enum TaskTab { MainQuestsTab, DailyQuestsTab, AchievementsTab, TaskTabCount };

bool HasDailyQuests() { return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::MRRW); }

// Besides answering, this shows a toast when the daily quests are locked, so it suits only moments
// when the player is heading there. HasDailyQuests is the silent form.
bool HasDailyQuestsOrTells() {
    constexpr int32_t duringChapters = 5;  // whatever the server's level is
    // While chapters are active the toast names level 5; otherwise it names the level from the
    // unlock data.
    if (HasDailyQuests()) return true;
    // "Opens at Command Centre level {0}"
    ToastOf("artsmonster_levels_open_desc5", Quests().ChapterQuestController.IsChapterTaskActive()
                                                 ? duringChapters
                                                 : Unlocks().GetNewUnlockLevel(EnumUnlockType::MRRW));
    return false;
}
}  // namespace

void TaskEntranceView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("rts_name_995237"));  // "Quests"
}

void TaskEntranceView::OnBind(Binder& node) {
    node("Tabs/mTopTab", mTabs);
    node("Tabs/Badge{0}", mBadges, TaskTabCount);
    node("Tabs/DailyLock", mDailyLock);
    node("mContent", mContent);
}

void TaskEntranceView::OnInitializeComponent() {
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    // True when a running jump brought the player here for the daily quests. Both the controller
    // and the jumper can be absent.
    const bool isForDaily = jumps && jumps->RunningJumper && jumps->RunningJumper->LeadsToDailyQuests;
    mTabs->InitTabs({Lang::GetString("task_entrance_task"), Lang::GetString("task_entrance_daily_quest"),
                     Lang::GetString("task_entrance_achievement")});
    Ptr<Node> dailyTab = mTabs->GetTabTextComponent(DailyQuestsTab)->GetNode()->Parent();
    mGuide.AddIdentify(dailyTab, {Idientify_Index_Enum::Taskentranceview_30130400});
    AddButton(dailyTab, [] {});  // so that the tutorial can point at it
    // Other tabs pass without a test. A locked daily tab is refused, and the toast tells why.
    mTabs->PreToggleOnCheck = [](int32_t tab) { return tab != DailyQuestsTab || HasDailyQuestsOrTells(); };
    mTabs->onTabChanged.AddListener({this, &TaskEntranceView::OnTab});
    // The check and the listener are in place before this, as the first selection puts the first
    // page into mContent through OnTab. isForDaily is tested first, so opening the window for
    // another reason shows no toast. A jump to locked daily quests ends on the main quests.
    mTabs->Select(isForDaily && HasDailyQuestsOrTells() ? DailyQuestsTab : MainQuestsTab, /*force=*/true);

    // Follows the level while the window is open, so the lock goes away without reopening it.
    City().BaseLevel.Subscribe({this, [this] { mDailyLock->SetActive(!HasDailyQuests()); }}).AddTo(Disposables());

    QuestRedDotInfo& counts = *Quests().RedDotInfo;
    ShowCount(MainQuestsTab, counts.NormalRedDotNumber);
    ShowCount(DailyQuestsTab, counts.DailyRedDotNumber);
    ShowCount(AchievementsTab, counts.AchievementRedDotNumber);
}

void TaskEntranceView::ShowCount(int32_t tab, ReactiveProperty<int32_t>& count) {
    // Binds the count straight to the badge for as long as the window lives. The at() throws for a
    // tab that has no badge.
    count.Subscribe({mBadges.at(tab).Raw(), &UIRedPointDigital::SetDigital}).AddTo(Disposables());
}

void TaskEntranceView::OnTab(int32_t index) {
    // The old page goes before the new one is made, so that mContent holds one page at a time.
    // Returning to a tab builds its page afresh.
    RemoveSubitemsFromNode(mContent);
    using enum EProviderType;  // the social bar leads to the phone's own achievements
    ActionProvider->SetType(index == AchievementsTab ? TITLE_BACK_SOCIAL_MUTEX : TITLE_BACK_NORMALBG_MUTEX, *this);
    ActionProvider->SetTitle(Lang::GetString("rts_name_995237"));  // "Quests"
    switch (index) {
        case MainQuestsTab: AddSubitemToNode<QuestView>(mContent); break;
        case DailyQuestsTab: AddSubitemToNode<DailyQuestViewII>(mContent); break;
        case AchievementsTab: AddSubitemToNode<AchievementView>(mContent); break;
        default: throw std::out_of_range("index");
    }
}

/*
 * Saves the step at which the player is, frees him from steps that are stuck, and tells the
 * stories around battles. A stuck step gets a time of patience, after which its lesson is
 * repeated, a rule from a table is applied, or an alert leads to a new login. Stories wait in a
 * queue that is told one by one, and the result of a battle is sent only when the queue is empty.
 */
#include "progression/tutorial/core/GuideController.h"

#include "app/platform/GMTracker.h"
#include "config/combat/BattleTables.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "net/SFSCommand.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TowerLessons.h"
#include "progression/tutorial/story/PlotViewCCB.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIYesNoAlert.h"

namespace {

// Holds the GameUid, so that accounts on the same device don't go on at each other's step.
std::string SavedStepKey() { return User().GameUid + "guideStep"; }

constexpr int32_t beforeTheBattle = 1, afterTheBattle = 2;

// What happens when a step doesn't find its target, for targets that are sometimes missing. The numbers are their
// Param_Index (config/guide/GuideTables.cpp). In the sections that players see, only 4132100 occurs.
enum ActionWithoutTarget { ToMainView = 1, EndNewer = 2, NextStep = 4, StopSection = 8 };
// The actions are bits that add up: ToMainView | NextStep is 1 + 4 = 5, so 7000550 closes the
// windows and then goes on. A step that isn't listed gets the alert.
constexpr struct MissingTarget {
    int32_t paramIndex, actions;
} missingTargets[] = {
    {4121500, ToMainView | EndNewer | StopSection},
    {4132100, NextStep},
    {25110500, NextStep},
    {7000550, ToMainView | NextStep},
    {7000740, ToMainView | NextStep},
    {10301040, ToMainView | NextStep},
    {7231000, ToMainView | StopSection},
    {7260500, ToMainView | StopSection},
    {10120100, StopSection},
};

}  // namespace

GuideController::GuideController(GuideSystem& system) : KelSystemController(system) {}

// ---- the saved step ----

void GuideController::OnPushInit(const SFSObject& user) { CurrentId = user.EnsureGetUtfString("guideStep2"); }

void GuideController::SaveIdToLocal(int32_t guideId) {
    CurrentId = std::to_string(guideId);
    UserDefaultSecured::SetStringForKey(SavedStepKey(), CurrentId);
    UserDefaultSecured::Flush();
}

void GuideController::ClearSaveId() {
    CurrentId.clear();
    // Without a saved step there is nothing to erase, which spares the write and the flush.
    if (GetIdFromLocal().empty()) return;
    UserDefaultSecured::SetStringForKey(SavedStepKey(), "");
    UserDefaultSecured::Flush();
}

std::string GuideController::GetIdFromLocal() const { return UserDefaultSecured::GetStringForKey(SavedStepKey()); }

// ---- a step that is stuck ----

void GuideController::ShowInterruptView(int32_t paramIndex) {
    constexpr double patienceSeconds = 15;
    // While the alert is open no new wait begins, so a step can't stack a second alert on the
    // first.
    if (!mInterruptView)
        mInterruptTimer = Timer::After(patienceSeconds, {this, [this, paramIndex] { OnPatienceOver(paramIndex); }});
}

void GuideController::CloseInterruptView() {
    mInterruptTimer.Dispose();
    // The member is emptied before Close is called, so anything that Close sets off finds no alert
    // here and can't close it twice.
    if (const Ref<UIView> alert = std::exchange(mInterruptView, nullptr)) alert->Close();
}

void GuideController::OnPatienceOver(int32_t paramIndex) {
    // What the step waits for may come with the new data, once the line is back.
    if (!Systems().Net()->SFS().IsConnected()) return ShowInterruptView(paramIndex);
    // The order counts: a lesson that can be repeated is saved before the table may skip or stop
    // it, and only if both decline does the player see the alert.
    if (RepeatLostUpgrade() || HandleSpecialStepId(paramIndex)) return;
    const auto leave = [this] {
        // Has to come before the login, which replaces the guide's system. The alert is left alone
        // because this runs as the answer to it.
        mParentSystem.GuideExecutive.StopCurrentSection(/*closeInterruptView=*/false);
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home,
                             "GuideController.ShowInterruptView");
        GuideProvider::EndGuideInNewer();
    };
    // "The lesson can't continue..."
    mInterruptView = UIManager::CreateCustomConfirmAlert(Lang::GetString(152000) + Format("[{0}]", paramIndex),
                                                         {this, leave}, "", {ViewLayer::Cover});
    GMTrackerUtils::TrackNotFoundGuide(paramIndex);
}

bool GuideController::HandleSpecialStepId(int32_t paramIndex) {
    const auto known = std::ranges::find(missingTargets, paramIndex, &MissingTarget::paramIndex);
    if (known == std::end(missingTargets)) return false;
    // The windows are closed first, so that the next step starts from the main view.
    if (known->actions & ToMainView) UIManager::BackToUIMain();
    if (known->actions & EndNewer) GuideProvider::HandleNewerEnd();
    if (known->actions & NextStep) mParentSystem.ForceGoNextStep();
    if (known->actions & StopSection) mParentSystem.GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
    return true;
}

// ---- stories ----

template <class Table, class Matches>
void GuideController::TellOnce(const std::string& key, Matches matches) {
    // The key is set before anything is told. A story therefore counts as told even if the game is
    // closed in the middle of it, or if no row matches.
    if (UserDefaultSecured::GetBoolForKey(key)) return;
    UserDefaultSecured::SetBoolForKey(key, true);
    UserDefaultSecured::Flush();
    // Must be read before the loop adds to the queue; afterwards it would be true for a first
    // story as well, and nobody would start it.
    const bool isTelling = !mStoriesToTell.empty();
    for (const auto& row : Table::DataList()) {
        if (!matches(row)) continue;
        // Only the first row that matches is used. Its ids are separated by commas and empty ones
        // are dropped, so "12,,13" adds two stories.
        for (const auto& id : Split(row.Rts_Plot_Id, ','))
            if (!id.empty()) mStoriesToTell.emplace_back(id);
        break;
    }
    // If a story is on the screen, its callback reaches the new ones later. Otherwise this starts
    // them, or, if none was found, sends a waiting result at once.
    if (!isTelling) StartRTSStoryGuide();
}

void GuideController::StartRTSStoryGuidePre(int32_t levelId) {
    TellOnce<Rts_Plot_SpecifyConfig>(Format("RTSStroyBegin_{0}_{1}", levelId, User().GameUid), [=](const auto& row) {
        return row.Rts_Id == levelId && row.Rts_Seat == beforeTheBattle;
    });
}

// The stories after battles are in a table of their own, which is still empty here.
void GuideController::StartRTSStoryGuideEnd(int32_t levelId) {
    TellOnce<Rts_Plot_Specify_ChapterConfig>(
        Format("RTSStroyEnd_{0}_{1}", levelId, User().GameUid),
        [=](const auto& row) { return row.Rts_Id == levelId && row.Rts_Seat == afterTheBattle; });
}

void GuideController::StartRTSPlugStoryGuidePre(int32_t chapterId, int32_t posId) {
    TellOfPlug("RTS_Plug_StroyBegin_{0}_{1}", chapterId, posId, beforeTheBattle);
}

void GuideController::StartRTSPlugStoryGuideEnd(int32_t chapterId, int32_t posId) {
    TellOfPlug("RTS_Plug_StroyEnd_{0}_{1}", chapterId, posId, afterTheBattle);
}

// The seat is part of the match but not of the number in the key; the two key formats, Begin and
// End, keep the stories before and after a battle apart.
void GuideController::TellOfPlug(const char* keyFormat, int32_t chapterId, int32_t posId, int32_t seat) {
    const std::string key = UserDefaultSecured::KeyForUserId(Format(keyFormat, chapterId, posId));
    TellOnce<Rts_Plug_Plot_SpecifyConfig>(key, [=](const auto& row) {
        return row.Rts_Chapter_Id == chapterId && row.Rts_Pos_Id == posId && row.Rts_Seat == seat;
    });
}

void GuideController::StartRTSStoryGuide() {
    if (mStoriesToTell.empty()) {
        CurRTSStoryID.clear();
        // Taken out of the member before it is sent, so that the next empty queue doesn't send the
        // same result again.
        if (const Ref<SFSCommand> result = std::exchange(RTSResultCmd, nullptr)) result->Send();
        return;
    }
    CurRTSStoryID = mStoriesToTell.front();
    const auto afterStory = [this] {
        // Removed only when the story is over, so the queue isn't empty while one is shown.
        // TellOnce relies on that to see that a story is being told.
        mStoriesToTell.pop_front();
        StartRTSStoryGuide();
    };
    PlotViewCCB::Open(RTS_STORY_GUIDE, {this, afterStory});
}

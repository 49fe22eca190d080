/*
 * Keeps one detector's decision in step with what hangs over its building. Decide asks OnDecide
 * whether the detector may appear, by the rules of its table row, and SetShown turns a changed
 * answer into one call of Show or Remove. Detectors of the same group compete through the
 * building's HudStateChecker, so a decision can also hide a rival. Clicks are remembered by time
 * in the detector, and for the campaign's bubbles in RTSBubbleChecker, which keeps some of it in
 * memory and the last day on the device.
 */
#include "city/buildings/hud/BSDetector.h"

#include <map>
#include <set>

#include "city/buildings/control/BuildController.h"
#include "city/buildings/hud/DetectorRows.h"
#include "city/buildings/hud/HudRules.h"
#include "engine/core/Slot.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "scene/core/SceneSystem.h"

BSDetector::BSDetector(DetectorKind kind, BuildingLogic& target)
    : Kind(kind), Target(target), mRow(DetectorRow::Of(kind)) {
    // Clears the clicks of the whole campaign, not only those of this kind; the days stored on the
    // device stay.
    if (mRow.Bubble && mRow.Bubble->Root == BuildingBubbleType::RTS) RTSBubbleChecker::Forget();
    if (kind == DetectorKind::RefugeEffect && target.IsOwn()) HudRules::Buildings().BuildController().GetRefugeInfo();
}

StateCheckerGroup BSDetector::Group() const { return mRow.Group; }

void BSDetector::Decide() { SetShown(OnDecide()); }

bool BSDetector::OnDecide() {
    if (!Target.BModel() || !Target.BuildingRenderer() || Systems().Scene()->IsInVisitLayer()) return false;
    // Comes before CanShow, so a row can freeze the present state, shown or hidden, although its
    // condition has changed.
    if (mRow.KeepsState && mRow.KeepsState(*this)) return mIsShown;
    if (!mRow.CanShow(*this)) return false;
    const Ref<BSDetector> rival = Target.HudStateChecker().CurrentActiveDetector(mRow.Group);
    if (!rival || rival.Raw() == this) return !IsClickedAway();
    // On equal priority the one already shown keeps its place: 5 against 5 waits, 6 against 5
    // takes over.
    if (rival->mRow.Priority >= mRow.Priority) return false;
    // The rival must go before this one is shown: its Remove takes away the building's bubble,
    // which would otherwise be the new one.
    rival->SetShown(false);
    return true;
}

bool BSDetector::IsClickedAway() const {
    if (mLastClickedTimestampSeconds == 0) return false;
    // The enum's value counts seconds: with 60, a click at 1000 hides until 1059, and at 1060 the
    // bubble may return.
    return mRow.IgnoreTime == EnumIgnoreTime::Never ||
           HudRules::Now() - mLastClickedTimestampSeconds < static_cast<int32_t>(mRow.IgnoreTime);
}

void BSDetector::SetShown(bool show) {
    // Without this, the decision of the next second would add the bubble's listener again.
    if (mIsShown == show) return;
    mIsShown = show;
    if (show)
        Show();
    else
        Remove();
}

void BSDetector::Reset() {
    mLastClickedTimestampSeconds = mLastOutputTime = 0;
    SetShown(false);
}

void BSDetector::Show() {
    if (Ptr<HudBuildingBubble> bubble = mRow.Bubble ? Target.Huds.TryGetBubble() : nullptr) {
        if (*mRow.Bubble->Icon) bubble->SetIcon(mRow.Bubble->Icon);
        bubble->SetBubbleBgStyle(mRow.Bubble->Style);
        if (mRow.Bubble->Root != BuildingBubbleType::None)
            bubble->SetCustomRootName(static_cast<int32_t>(Target.BModel()->Type), Target.BModel()->Pos,
                                      static_cast<int32_t>(mRow.Bubble->Root));
        if (mRow.Click) bubble->CallBack.AddListener({this, &BSDetector::Click});
        bubble->TriggerType = mRow.Bubble->Trigger;
        if (mRow.Dress) mRow.Dress(Target, *bubble);
    }
    if (mRow.Switch) mRow.Switch(Target, true);
}

void BSDetector::Remove() {
    if (mRow.Bubble) Target.Huds.RemoveHud(HomeBuildingHudType::Head_Clickable_Bubble);
    if (mRow.Switch) mRow.Switch(Target, false);
}

// Hides the bubble at once. Other detectors can't use its place until the next decision.
void BSDetector::Click() {
    // Keeps this object alive to the end, even if the row's handler drops the last other
    // reference.
    const Ref<BSDetector> held = this;
    mLastClickedTimestampSeconds = HudRules::Now();
    // Goes round SetShown, so mIsShown stays true until Decide changes it.
    if (mIsShown && mRow.IgnoreTime != EnumIgnoreTime::None) Remove();
    if (mRow.Click && Target.BModel()) mRow.Click(*this);
}

// ---- the campaign's bubbles ----

namespace RTSBubbleChecker {
namespace {

struct Clicks {
    std::set<RtsBuildingBubbleType> SinceCreation;
    std::map<RtsBuildingBubbleType, std::string> LastDays;  // as far as they were read from the device
};
Slot<Clicks> clicks;

std::string KeyOfLastDay(RtsBuildingBubbleType type) { return Format("Bubble_{0}", EnumText(type)); }

}  // namespace

bool GetClickBubbleStatus(RtsBuildingBubbleType type) { return clicks->SinceCreation.contains(type); }

bool GetClickBubbleFlag(RtsBuildingBubbleType type) {
    const auto [lastDay, isNew] = clicks->LastDays.try_emplace(type);
    if (isNew) lastDay->second = UserDefaultSecured::GetStringForKey(KeyOfLastDay(type));
    return lastDay->second == HudRules::GameDay();
}

void SaveClickBubbleFlag(RtsBuildingBubbleType type) {
    // Drops the day held in memory, so that the next GetClickBubbleFlag reads the one stored
    // below.
    clicks->LastDays.erase(type);
    clicks->SinceCreation.insert(type);
    UserDefaultSecured::SetStringForKey(KeyOfLastDay(type), HudRules::GameDay());
    UserDefaultSecured::Flush();
}

void Forget() { clicks.Get() = {}; }

}  // namespace RTSBubbleChecker

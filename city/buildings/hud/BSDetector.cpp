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
    if (mRow.Bubble && mRow.Bubble->Root == BuildingBubbleType::RTS) RTSBubbleChecker::Forget();
    if (kind == DetectorKind::RefugeEffect && target.IsOwn()) HudRules::Buildings().BuildController().GetRefugeInfo();
}

StateCheckerGroup BSDetector::Group() const { return mRow.Group; }

void BSDetector::Decide() { SetShown(OnDecide()); }

bool BSDetector::OnDecide() {
    if (!Target.BModel() || !Target.BuildingRenderer() || Systems().Scene()->IsInVisitLayer()) return false;
    if (mRow.Ignore && mRow.Ignore(*this)) return mIsShown;
    if (!mRow.CanShow(*this)) return false;
    const Ref<BSDetector> rival = Target.HudStateChecker().CurrentActiveDetector(mRow.Group);
    if (!rival || rival.Raw() == this) return !IsClickedAway();
    if (rival->mRow.Priority >= mRow.Priority) return false;
    rival->SetShown(false);
    return true;
}

bool BSDetector::IsClickedAway() const {
    if (mLastClickedTimestampSeconds == 0) return false;
    return mRow.IgnoreTime == EnumIgnoreTime::Never ||
           HudRules::Now() - mLastClickedTimestampSeconds < static_cast<int32_t>(mRow.IgnoreTime);
}

void BSDetector::SetShown(bool show) {
    if (std::exchange(mIsShown, show) != show) show ? Show() : Remove();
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
    const Ref<BSDetector> held = this;
    mLastClickedTimestampSeconds = HudRules::Now();
    if (mIsShown && mRow.IgnoreTime != EnumIgnoreTime::None) Remove();
    if (mRow.Click && Target.BModel()) mRow.Click(*this);
}

// ---- the campaign's bubbles ----

namespace RTSBubbleChecker {
namespace {

struct Clicks {
    std::set<RtsBuildingBubbleType> ClickStatus;
    std::map<RtsBuildingBubbleType, std::string> CacheSaveValue;  // the days of the last clicks
};
Slot<Clicks> clicks;

std::string GetSaveKey(RtsBuildingBubbleType type) { return Format("Bubble_{0}", EnumText(type)); }

}  // namespace

bool GetClickBubbleStatus(RtsBuildingBubbleType type) { return clicks->ClickStatus.contains(type); }

bool GetClickBubbleFlag(RtsBuildingBubbleType type) {
    const auto [known, isNew] = clicks->CacheSaveValue.try_emplace(type);
    if (isNew) known->second = UserDefaultSecured::GetStringForKey(GetSaveKey(type));
    return known->second == HudRules::GameDay();
}

void SaveClickBubbleFlag(RtsBuildingBubbleType type) {
    clicks->CacheSaveValue.erase(type);
    clicks->ClickStatus.insert(type);
    UserDefaultSecured::SetStringForKey(GetSaveKey(type), HudRules::GameDay());
    UserDefaultSecured::Flush();
}

void Forget() { clicks.Get() = {}; }

}  // namespace RTSBubbleChecker

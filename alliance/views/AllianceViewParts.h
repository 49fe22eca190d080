#pragma once
// What the sources of the alliance's views share. No header includes it.

#include "alliance/core/AllianceCommon.h"
#include "engine/reactive/MessageBroker.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/effects/AdvancedImage.h"

enum class EnumAllianceSetting : int32_t;
enum class Section_Index_Enum : int32_t;

namespace Alliances {

constexpr int32_t MaxTextLength = 180;  // of a declaration or an announcement

template <class VIEW>
Ref<VIEW> OpenView() {
    return UIManager::CreateActionBarView<VIEW>();
}

void ShowIcon(Ptr<AdvancedImage> image, const std::string& sprite);
void TurnArrow(Ptr<Node> arrow, bool isOpen);
void MirrorRowsForArabic(Ptr<Node> column);
void ShowPrice(Ptr<IconNumberButton> button, int32_t gold);  // 0: free
void AllowLongText(Ptr<InputField> input);

std::string LanguageName(const AllianceModel& alliance);
inline std::string MemberCount(const AllianceModel& alliance) {
    return Format("{0}/{1}", alliance.CurMember, alliance.MaxMember);
}
inline bool IsLively(const AllianceModel& alliance) {
    return System().AllianceMgr.AllianceLivelySwitch && alliance.LivnessFlag;
}
inline void ExplainLively() { System().AllianceMgr.ShowAllianceLivenessTips(); }
// Starts that lesson of the tutorial, unless this player has had it: `key` and his uid name the stored flag.
void TeachOnce(const std::string& key, Section_Index_Enum lesson);
void ShowScience(int32_t id);  // the page of one research
// What a setting's heading unfolds; none for the ranks' rights, which have a page of their own.
Ref<UIItem> MakeSettingPanel(EnumAllianceSetting setting);
int32_t SecondsUntilGifts();  // until a new alliance would give him gifts; 0: at once

}  // namespace Alliances

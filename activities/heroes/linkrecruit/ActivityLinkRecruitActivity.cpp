/*
 * Decides which of two events one activity class stands for, and picks its texts and its page to
 * match. The type separates the allies from the anniversary. For the anniversary, a client switch
 * and an empty festival together select the Chinese texts. The name is set once all systems are
 * ready, while the tip is worked out at each call.
 */
#include "activities/heroes/linkrecruit/ActivityLinkRecruitActivity.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/heroes/linkrecruit/ActivityLinkRecruitView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "player/config/DataConfigModel.h"
#include "ui/core/UIObject.h"

namespace LinkRecruit {

ACTIVITY_MAKER(ActivityLinkRecruitActivity)

bool ActivityLinkRecruitActivity::IsForAllies() const {
    return ActivityType() == EnumActivityEventType::kEventTypeLinkRecruit;
}

// The anniversary's event has a type that is named after Christmas.
bool ActivityLinkRecruitActivity::HasChineseTexts() const {
    return ActivityType() == EnumActivityEventType::kEventTypeChristmas2019Recruit && Info.Festival.empty() &&
           Tuning().Switch.ClientSwitches.AnniversaryCn;
}

void ActivityLinkRecruitActivity::OnAllSystemInitEnd() {
    // The base class goes first, so that the name set below is the one that stays.
    GameActivity::OnAllSystemInitEnd();
    if (HasChineseTexts()) Info.Name = "anniversay_recruitment_1_cn";
}

std::string ActivityLinkRecruitActivity::GetTipStr() {
    // "The allies on show can be recruited here while the event lasts."
    if (IsForAllies()) return Lang::GetString("link_recruit_3");
    // With the switch on and no festival, the fixed Chinese key is used. With a festival, or with
    // the switch off, the text is looked up through Info.
    return HasChineseTexts() ? Lang::GetString("anniversay_recruitment_3_cn")
                             : Info.GetLangString("anniversay_recruitment_3");  // "Heroes who celebrate the..."
}

Ref<UIItem> ActivityLinkRecruitActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    // Each call makes a new page, which is added below the given parent and returned to the
    // caller.
    const auto page = Make<ActivityLinkRecruitView>(this);
    container.AddSubItemInstanceToNode(page, parent);
    return page;
}

}  // namespace LinkRecruit

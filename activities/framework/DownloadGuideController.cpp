/*
 * Registers a pop for entering home that starts the tutorial's download section. IsAutoPopup is
 * handed over with it as the condition, and ShowPopupView as the action.
 */
#include "activities/framework/DownloadGuideController.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

void DownloadGuideController::OnLoaded() {
    UIManager::AutoPopManager().AddPop({EnumPopType::DownloadGuide,
                                        OnEnterHome,
                                        {this, &DownloadGuideController::ShowPopupView},
                                        {this, &DownloadGuideController::IsAutoPopup}});
}

bool DownloadGuideController::IsAutoPopup() const {
    constexpr int32_t fromLevel = 6;
    // Level 6 itself counts: without the stored flag, 5 gives false and 6 gives true. Once the
    // flag is set, the level no longer matters.
    return !UserDefaultSecured::GetBoolForKey(ShownKey) && BaseLevel() >= fromLevel;
}

void DownloadGuideController::ShowPopupView() {
    Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Download);
}

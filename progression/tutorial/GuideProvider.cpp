#include "progression/tutorial/GuideProvider.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/core/Slot.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "settings/SettingSystem.h"

namespace {
Slot<bool> inNewer;
}

bool GuideProvider::IsInTutorial() {
    Ptr<GuideSystem> guide = Systems().Guide();
    return guide.WasSet() && guide->CurrentGuideType != 0 && guide->CurrentStepId != 0;
}

bool GuideProvider::IsNewerBegin() {
    Ptr<SettingSystem> settings = Systems().Setting();
    return settings.WasSet() && settings->IsFirstLoginGame;
}

bool GuideProvider::IsRTSUnlockInPQ4Switch() {
    Ptr<PlayerSystem> player = Systems().Player();
    return !player || Systems().Building()->BaseLevel() >= player->DataConfig.Switch.ItemSwitch.RTSUnlockLevel;
}

bool GuideProvider::IsInNewer() { return inNewer.Get(); }

void GuideProvider::BeginGuideInNewer() { inNewer.Get() = true; }

void GuideProvider::EndGuideInNewer() {
    inNewer.Get() = false;
    if (Ptr<SettingSystem> settings = Systems().Setting(); settings.WasSet()) settings->IsFirstLoginGame = false;
}

void GuideProvider::StopTutorial() {
    if (!IsInTutorial()) return;
    EndGuideInNewer();
    Systems().Guide()->GuideExecutive.StopCurrentSection(true);
}

#include "worldmap/tools/WorldMapCrashController.h"

#include "net/Command.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/tutorial/GuideSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"

using CityState = CurPlayerWorldInfo::EnumPlayerWorldMapCityState;

void WorldMapCrashController::CheckAndShowCrashView() {
    const Ptr<CurPlayerWorldInfo> city = mParentSystem.DataRef().CurrentPlayerWorldInfo();
    if (city && city->WorldMapCityState == CityState::Destoried) ShowCrashView();
}

void WorldMapCrashController::ShowCrashView() {
    Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
    if (mQuestion) return;  // still open after a short loss of the line
    const auto alert = UIManager::CreateCustomConfirmAlert(Lang::GetString(108679),  // "Your city has been..."
                                                           {this, &WorldMapCrashController::SendRebuildCommand});
    alert->SetClickBGClose(false);
    alert->SetSpecialCloseType(CloseTypeNone);
    mQuestion = alert;
}

void WorldMapCrashController::SendRebuildCommand() {
    Command request("world.user.rcr");
    mParentSystem.ShowsMovedCity(request).Waiting().Send({this, &WorldMapCrashController::OnRebuilt});
}

// A reply without the new place leaves everything as it was: he is asked again at the next login.
void WorldMapCrashController::OnRebuilt(const SFSObject& reply) {
    const int64_t point = reply.EnsureGetLong("point");
    const Ptr<CurPlayerWorldInfo> city = mParentSystem.DataRef().CurrentPlayerWorldInfo();
    if (point <= 0 || !city) return;
    reply.Take("cityDefValue", city->CityDefValue).TakeSeconds("lastCityDefTime", city->LastCityDefTime);
    city->WorldMapCityState = CityState::Normal;
    city->SelfLocationId = point;
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(point);
    ToastOf(108877, Format("{0},{1}", place.x, place.y));  // "Your city has been rebuilt at {0}."
}

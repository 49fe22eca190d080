/*
 * Fetches another player's city by uid and turns the reply into models that the Visit scene can
 * show. The controller keeps two kinds of data: seats and special buildings, made at loading and
 * kept until unloading, and what belongs to one visit, which ParseData() replaces and Clear()
 * drops. A visit runs from SendVisitInHomeCommand() through ParseData() to the change of scene.
 */
#include "city/buildings/VisitBuildingController.h"

#include "app/KelSystemManager.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/HomeGroundSpec.h"

void GetPlayerVisitInfoCommand::OnConstructBody(SFSObject& body) {
    body.PutUtfString("uid", Uid);
    if (LocationId != -1) body.PutLong("pid", LocationId);
}

void VisitBuildingController::OnLoaded() {
    for (EnumBuildingType type : {EnumBuildingType::GameBox, EnumBuildingType::HeroPlace,
                                  EnumBuildingType::HelpAndSupport, EnumBuildingType::CrazyRobot})
        SpeBuildings.Set(type, BuildingModelFactory::CreateSpeBuildingModel(type));
    for (const PositionConfigLine& line : PositionConfig::DataList())
        PosModelDict.Set(line.Position, Make<PosModel>(line));
}

void VisitBuildingController::OnUnloaded() {
    Clear();
    PosModelDict.Clear();
    SpeBuildings.Clear();
}

void VisitBuildingController::Clear() {
    AllBuildingModel.Clear();
    LocationId = mBirthdayStart = mBirthdayEnd = 0;
    BattleFieldId = 0;
    ShowPlaneId = -1;
    CrazyRobotId.clear();
    SkinHome = 0;
    if (Ptr<PlayerSystem> player = mParentSystem.Manager().Player()) player->VisitPersonalDecoProvider.Clear();
}

void VisitBuildingController::SendVisitInHomeCommand(const std::string& uid) {
    auto command = Make<GetPlayerVisitInfoCommand>(uid);
    command->ShowWaitingInterface = command->LeadsOn = true;
    command->Send({this, &VisitBuildingController::ParseData});
}

// The resets come before the reading, so that a reply without buildings, plane or birthday doesn't
// leave those of the last city.
void VisitBuildingController::ParseData(const SFSObject& reply) {
    AllBuildingModel.Clear();  // of the city visited before
    ShowPlaneId = -1;
    mBirthdayStart = mBirthdayEnd = 0;
    if (SFSArray buildings = reply.GetSFSArray("building")) InitBuildingData(buildings);
    reply.Take("plane_id", ShowPlaneId).Take("skin_home", SkinHome);
    if (Ptr<PlayerSystem> player = mParentSystem.Manager().Player(); player != nullptr)
        player->VisitPersonalDecoProvider.ParseInitData(reply);
    if (SFSObject birthday = reply.GetSFSObject("birthday_info"))
        birthday.Read("st", mBirthdayStart).Read("et", mBirthdayEnd);
    CrazyRobotId = "10100";  // the first robot, unless the reply names another
    reply.Take("robot_id", CrazyRobotId);
    // Without the ground's assets it stops here: the data are filled in, but IsNew isn't set and
    // no change of scene is asked for.
    if (!HomeGroundSpec::EnsureAssetsReady(SkinHome, /*showView=*/true)) return;
    IsNew = true;
    mParentSystem.Manager().Scene()->TrySwitchScene(SceneType::Visit);
}

// Leaves out buildings that are packed, have no seat, stand above seat 73 or have an itemId that
// isn't a number; position 0 passes. The key is made of type and position, so a second entry with
// the same key is read into the model already there.
void VisitBuildingController::InitBuildingData(const SFSArray& buildings) {
    constexpr int32_t lastSeat = 73;  // those above belong to the tower defence, and -1 is none
    for (const SFSObject& building : buildings.Objects()) {
        const std::optional<int32_t> id = ParseNumber<int32_t>(building.EnsureGetUtfString("itemId"));
        const int32_t pos = building.EnsureGetInt("pos");
        const bool isPacked = building.EnsureGetInt("opType") == static_cast<int32_t>(EnumServerOpType::PACKED);
        if (!id || pos > lastSeat || pos == -1 || isPacked) continue;
        const auto type = static_cast<EnumBuildingType>(*id);
        const int32_t key = BuildingModel::GetBuildingKey(type, pos);
        if (!AllBuildingModel.Has(key)) AllBuildingModel.Set(key, BuildingModelFactory::Create(type));
        AllBuildingModel.Get(key)->ParseData(building);
    }
}

// Both ends are excluded. Without a birthday both are 0, and `now < 0` makes it false.
bool VisitBuildingController::IsInBirthDay() const {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    return mBirthdayStart < now && now < mBirthdayEnd;
}

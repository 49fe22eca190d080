#pragma once
// Another player's city, from the server's data. When these arrive, the scene changes to it; there he can only look
// around.

#include "city/buildings/BuildingSystem.h"
#include "net/SFSCommand.h"

struct GetPlayerVisitInfoCommand : SFSCommand {
    std::string Uid;
    int64_t LocationId;  // of the city on the world map; with -1, which all callers leave, the server looks for it
    explicit GetPlayerVisitInfoCommand(std::string uid, int64_t locationId = -1)
        : SFSCommand("get.user.visit.info"), Uid(std::move(uid)), LocationId(locationId) {}
    void OnConstructBody(SFSObject& body) override;
};

class VisitBuildingController : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    int64_t LocationId = 0;     // the city's place on the world map: the way back leads there
    int32_t BattleFieldId = 0;  // the battlefield with that map, as WorldMapJumper takes it
    OrderedMap<int32_t, Ref<BuildingModel>> AllBuildingModel;  // by building key
    OrderedMap<int32_t, Ref<PosModel>> PosModelDict;           // seats by their numbers
    OrderedMap<EnumBuildingType, Ref<BuildingModel>> SpeBuildings;
    int32_t ShowPlaneId = -1;  // not seen at present: SpeBuildings has no plane
    int32_t SkinHome = 0;      // of the ground
    std::string CrazyRobotId;  // the skin of his robot
    bool IsNew = false;        // the data have come, but no scene shows them yet

    void SendVisitInHomeCommand(const std::string& uid);
    bool IsInBirthDay() const;
    void Clear();

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    void ParseData(const SFSObject& reply);
    void InitBuildingData(const SFSArray& buildings);

    int64_t mBirthdayStart = 0, mBirthdayEnd = 0;  // ms
};

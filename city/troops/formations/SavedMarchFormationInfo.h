#pragma once
// Saved formations. The server stores the player's own ones and his teams in events; the device stores the heroes that
// he sent last.

#include "airforce/core/AirforceTypes.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"

class BaseTileModel;
class FormationContext;
class HeroCardInfo;
class MarchContext;

enum class EnumFormationPartType { None = 0, Hero = 2, Plane = 4, Army = 8 };

struct InvalidFormationPart {
    std::string ItemId;  // id of the hero, plane or kind of soldiers
    EnumFormationPartType PartType;
};

class SavedMarchFormationInfo : public ISFSModel {
public:
    int32_t Index = 0;
    std::vector<std::string> HeroList;  // uuids, by seat
    EnumPlaneType Plane = EnumPlaneType::None;
    bool AirplaneMarch = true;  // the plane goes with the formation
    OrderedMap<std::string, int32_t> TroopCountMap;

    // ---- as the server told them, to be sent back ----
    std::optional<std::string> HeroListString, TroopListString;
    int32_t TroopNum = 0;

    // ---- of teams ----
    RefList<HeroCardInfo> HeroCardInfos;  // in the world arena, including other players' heroes
    int64_t Power = 0;

    void ParseFrom(const SFSObject& data) override;
    void ParseFromLadder(const SFSObject& data);
    void ParseFromPeakBattle(const SFSObject& data);
    void ParseFromSinglePVP(const SFSObject& data) { ParseFromPeakBattle(data); }
    void ParseFromWorldArena(const SFSObject& data);  // unlike the others, it replaces the current content

    SFSObject ToSfsObject() const;
    static SFSObject ToSfsObject(const FormationContext& context);
    static SFSObject ToSfsObjOnlyHeroes(int32_t index, const std::vector<std::string>& heroUuids);

    // ---- an event's own team: what the march screen chose, and how it is sent ("heroes", "soldiers", "plane_id") ----
    void TakeTeam(const MarchContext& march, int64_t power);
    SFSObject ToTeam() const;

    // ---- for a team that was never set ----
    void InitPeakBattleDefuntFormation();
    void InitSinglePVPDefuntFormation();
    void InitWorldArenaBattleDefuntFormation(const std::vector<std::string>& heroList, EnumPlaneType planeType);
    void ClearTroop();

    bool IsFormationNotEmpty() const;
    std::vector<InvalidFormationPart> TryGetInvalidParts() const;  // what can't march now: heroes, the plane, soldiers
    static Ptr<HeroCardInfo> FindHero(int32_t specId, int32_t minLevel, int32_t minRankLevel, int32_t minStar);

private:
    void ParsePlaneAndSoldiers(const SFSObject& team);
};

// The heroes sent last, one record for each kind of target (HeroMarchLocalFormation.cpp).
namespace HeroMarchLocalFormation {
std::string FormationRecordKey(BaseTileModel& target);
RefList<HeroCardInfo> GetHeroFormationList(BaseTileModel& target);  // only those who are idle
void SaveFormationRecord(BaseTileModel& target, const RefList<HeroCardInfo>& heroes);
}  // namespace HeroMarchLocalFormation

/*
 * Converts formations between the server's records and the hero list, plane and troop counts that
 * the client works with. Saved formations pack heroes and soldiers into strings, which are also
 * kept raw, and the member ToSfsObject() sends those raw strings back. Teams of events use arrays
 * and objects instead, and their readers share ParsePlaneAndSoldiers. TakeTeam and ToTeam carry a
 * team from the march screen into a request. The remaining code fills default teams and finds the
 * parts that can't march now.
 */
#include "city/troops/formations/SavedMarchFormationInfo.h"

#include "city/buildings/BuildingDataProvider.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "engine/text/Format.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroListMgr.h"
#include "worldmap/marches/MarchContext.h"

namespace {

// The one writer of the keys that ParseFrom reads, so a change to a key must be made in both
// places. ParseFrom does not read "am".
SFSObject FormationRecord(int32_t index, EnumPlaneType plane, int32_t total, const std::optional<std::string>& heroes,
                          const std::optional<std::string>& troops, bool planeMarches) {
    SFSObject record;
    record.PutInt("idx", index);
    record.PutInt("pi", static_cast<int32_t>(plane));
    record.PutInt("fn", total);               // of soldiers
    record.EnsurePutUtfString("h", heroes);   // uuids: "a:b"
    record.EnsurePutUtfString("fm", troops);  // "107000,300|107100,20|"
    record.PutBool("am", planeMarches);
    return record;
}

}  // namespace

void SavedMarchFormationInfo::ParseFrom(const SFSObject& data) {
    EnumPlaneType plane = Plane;
    data.Take("idx", Index).Take("pi", plane).Take("fn", TroopNum);
    // A number that names no plane is dropped, and the previous plane stays.
    if (IsNamed(plane)) Plane = plane;

    if (data.ContainsKey("h")) {
        HeroListString = data.EnsureGetUtfString("h");
        // Appends without clearing, so ParseFrom expects a new object, as HandleTroopFormationData
        // gives it. Empty pieces are skipped: "a::b" gives two heroes, just like "a:b".
        for (std::string_view uuid : Split(*HeroListString, ':'))
            if (!uuid.empty()) HeroList.emplace_back(uuid);
    }
    if (data.ContainsKey("fm")) {
        TroopListString = data.EnsureGetUtfString("fm");
        // Kinds without an army model stay out of the map but remain in TroopListString, so
        // sending the formation back still includes them. If only 107000 is known,
        // "107000,300|107100,20|" gives one entry, with 300.
        for (const auto& [id, count] : ParsePairs<int32_t>(*TroopListString, '|', ','))
            if (OwnTroops().GetArmyModelById(std::to_string(id))) TroopCountMap[std::to_string(id)] = count;
    }
}

void SavedMarchFormationInfo::ParseFromLadder(const SFSObject& data) {
    ParseFromPeakBattle(data);
    // Must follow the shared parser, which resets Plane to None before it reads the same key.
    data.Read("plane_id", Plane);  // if it is missing: the first plane here, none in other teams
}

// A hero of a team is told by "s", his kind, "l", his level, "r", his rank, and "t", his stars.
void SavedMarchFormationInfo::ParseFromPeakBattle(const SFSObject& data) {
    // A hero for whom FindHero has no match is left out, so HeroList can be shorter than the array
    // that was sent.
    for (const SFSObject& each : data.GetSFSArray("heroes").Objects())
        if (const Ptr<HeroCardInfo> hero = FindHero(each.EnsureGetInt("s"), each.EnsureGetInt("l"),
                                                    each.EnsureGetInt("r"), each.EnsureGetInt("t")))
            HeroList.push_back(hero->UUID);
    ParsePlaneAndSoldiers(data);
}

void SavedMarchFormationInfo::ParseFromWorldArena(const SFSObject& data) {
    ClearTroop();
    // ClearTroop doesn't empty this list, and without this line the old cards would stay in front
    // of the new ones.
    HeroCardInfos.clear();
    for (const SFSObject& each : data.GetSFSArray("heroes").Objects()) {
        const std::string uuid = each.EnsureGetUtfString("uuid");
        Ref<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid);
        if (!hero) {
            // The player's own card is preferred, with its current values. For a hero he doesn't
            // have, a card is built from the values in the team and marked as coming from others.
            hero = Make<HeroCardInfo>(each.EnsureGetInt("s"), EnumHeroDataSource::Others);
            hero->UUID = uuid;
            hero->SetStar(each.EnsureGetInt("t"));
            hero->SetLevel(each.EnsureGetInt("l"));
            hero->SetRankLevel(each.EnsureGetInt("r"));
        }
        // Both lists grow together, so one position means the same hero in each.
        HeroList.push_back(uuid);
        HeroCardInfos.push_back(hero);
    }
    ParsePlaneAndSoldiers(data);
    data.Read("power", Power);
}

void SavedMarchFormationInfo::ParsePlaneAndSoldiers(const SFSObject& team) {
    // Reset first, so that a plane from an earlier read doesn't survive a team that comes without
    // one.
    Plane = EnumPlaneType::None;
    team.Take("plane_id", Plane);
    for (const SFSValue& each : team.GetSFSObject("soldiers"))
        if (const std::string id(each.Key()); OwnTroops().GetArmyModelById(id)) TroopCountMap[id] = each.ToInt();
}

// These teams come without uuids, with the heroes' values from when they were saved: a hero may have improved since.
Ptr<HeroCardInfo> SavedMarchFormationInfo::FindHero(int32_t specId, int32_t minLevel, int32_t minRankLevel,
                                                    int32_t minStar) {
    // The values are lower limits, and the first match wins, with the heroes of this kind tried
    // before the limited ones. A hero saved at level 50 is found again at 60, but a card at 40
    // doesn't match.
    HeroCards candidates = OwnHeroes().GetHeroesOfKind(specId);
    // These cards are not chosen by kind, which is why the loop compares the id as well.
    const HeroCards limited = OwnHeroes().GetCanUsedLimitHeroCardInfos(/*filterIdle=*/false);
    candidates.insert(candidates.end(), limited.begin(), limited.end());
    for (const Ref<HeroCardInfo>& hero : candidates)
        if (hero->Id == specId && hero->Level() >= minLevel && hero->RankLevel() >= minRankLevel &&
            hero->Star() >= minStar)
            return hero;
    return nullptr;
}

// A formation that is sent back has "am" set, even if it was first saved with heroes only, which clears it.
SFSObject SavedMarchFormationInfo::ToSfsObject() const {
    // Heroes and soldiers go out as they were received: later changes to HeroList or TroopCountMap
    // don't show up here, while Index and Plane are taken from the current fields.
    return FormationRecord(Index, Plane, TroopNum, HeroListString, TroopListString, /*planeMarches=*/true);
}

SFSObject SavedMarchFormationInfo::ToSfsObject(const FormationContext& context) {
    std::string troops;
    // Each pair ends with its separator, the last one included, as in the format noted in
    // FormationRecord.
    for (const auto& [id, count] : context.GetBuffParamSelectedTroops()) troops += Format("{0},{1}|", id, count);
    const Ptr<AirplaneInfo> plane = context.AirplaneInfo.Value();
    return FormationRecord(context.MarchParam->FormationIndex, plane ? plane->Config.PlaneType : EnumPlaneType::None,
                           context.TotalSoldierCount(), Join(context.GetHeroUids(), ":"), troops,
                           /*planeMarches=*/true);
}

SFSObject SavedMarchFormationInfo::ToSfsObjOnlyHeroes(int32_t index, const std::vector<std::string>& heroUuids) {
    return FormationRecord(index, EnumPlaneType::None, 0, Join(heroUuids, ":"), "", /*planeMarches=*/false);
}

void SavedMarchFormationInfo::TakeTeam(const MarchContext& march, int64_t power) {
    ClearTroop();
    HeroCardInfos = march.SelectedHeroIds;
    for (const Ref<HeroCardInfo>& hero : HeroCardInfos) HeroList.push_back(hero->UUID);
    // Kinds with a count of 0 or without an army model don't become part of the team.
    for (const auto& [id, count] : march.SelectedTroops)
        if (count > 0 && OwnTroops().GetArmyModelById(id)) TroopCountMap[id] = count;
    // Text that is no number becomes None, and a number that names no plane leaves the None set by
    // ClearTroop, so both end without a plane.
    const EnumPlaneType plane{
        ParseNumber<int32_t>(march.AirplaneId).value_or(static_cast<int32_t>(EnumPlaneType::None))};
    if (IsNamed(plane)) Plane = plane;
    Power = power;
}

SFSObject SavedMarchFormationInfo::ToTeam() const {
    SFSArray heroes;
    SFSObject soldiers, team;
    // Here the heroes are plain uuids, while the readers above take objects with fields, so the
    // result is not in a form that they read.
    for (const std::string& uuid : HeroList) heroes.AddUtfString(uuid);
    for (const auto& [id, count] : TroopCountMap) soldiers.PutInt(id, count);
    team.PutSFSArray("heroes", heroes);
    team.PutSFSObject("soldiers", soldiers);
    if (Plane != EnumPlaneType::None) team.PutUtfString("plane_id", std::to_string(static_cast<int32_t>(Plane)));
    return team;
}

void SavedMarchFormationInfo::InitPeakBattleDefuntFormation() {
    // Comes before the plane is set, because this call ends by setting Plane to None.
    InitSinglePVPDefuntFormation();
    Plane = EnumPlaneType::Vampire;  // the first plane, which all players get
}

void SavedMarchFormationInfo::InitSinglePVPDefuntFormation() {
    // The default teams add to HeroList without emptying it, so they need an object without
    // heroes; otherwise the old ones would stay in the first seats.
    for (const Ref<HeroCardInfo>& hero : OwnHeroes().GetStrongestHeroes(FormationContext::TeamHeroSlots))
        HeroList.push_back(hero->UUID);
    Plane = EnumPlaneType::None;
}

void SavedMarchFormationInfo::InitWorldArenaBattleDefuntFormation(const std::vector<std::string>& heroList,
                                                                  EnumPlaneType planeType) {
    HeroList.insert(HeroList.end(), heroList.begin(), heroList.end());
    Plane = planeType;
}

// Leaves Index, HeroCardInfos, TroopNum and the raw strings alone. A caller that refills the team
// must replace the cards itself, as TakeTeam and ParseFromWorldArena do.
void SavedMarchFormationInfo::ClearTroop() {
    Power = 0;
    Plane = EnumPlaneType::None;
    HeroList.clear();
    TroopCountMap.Clear();
}

bool SavedMarchFormationInfo::IsFormationNotEmpty() const {
    // A kind listed with 0 soldiers is no content, so a formation that holds only such entries is
    // still empty.
    return !HeroList.empty() || Plane != EnumPlaneType::None ||
           std::ranges::any_of(TroopCountMap, [](const auto& troop) { return troop.second > 0; });
}

std::vector<InvalidFormationPart> SavedMarchFormationInfo::TryGetInvalidParts() const {
    std::vector<InvalidFormationPart> parts;
    // Only heroes who are found and busy are reported; a uuid that GetHeroByUUID doesn't find is
    // passed over.
    for (const std::string& uuid : HeroList)
        if (const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid); hero && !hero->IsIdle())
            parts.push_back({std::to_string(hero->Id), EnumFormationPartType::Hero});
    if (const auto plane = Formations::Planes().GetAirplaneInfo(static_cast<int32_t>(Plane)); plane && !plane->IsIdle())
        parts.push_back({plane->Config.IDStr, EnumFormationPartType::Plane});
    // Compares with the soldiers who are free: if 300 are wanted, 200 free ones put the kind on
    // the list, and exactly 300 don't.
    for (const auto& [id, count] : TroopCountMap)
        if (const Ptr<ArmyModel> army = OwnTroops().EnsureGetArmyModel(id); army && army->Free.Value() < count)
            parts.push_back({id, EnumFormationPartType::Army});
    return parts;
}

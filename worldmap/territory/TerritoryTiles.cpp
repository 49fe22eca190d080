/*
 * Keeps the map's fortresses, mines and super weapons up to date from three sources: the map's own
 * data through Parse, pushes through ParseFromPush, and detail replies through
 * ParseTileDetailModel, which hands the building inside the reply to ParseFromPush. The sources
 * name their fields differently, so a new field may have to be read in more than one place.
 * TileOwnerType is derived from the ids and names, which is why ResetOwnerType follows once they
 * are read.
 */
#include "worldmap/territory/TerritoryTiles.h"

#include "app/localization/Lang.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "worldmap/core/WorldMapDataRefController.h"

// ---- all of them ----

bool AllianceBuildingTileModel::IsAlliance() const {
    // A player without an alliance has an empty id, which would equal that of a building nobody
    // owns; the first test rules that out.
    return !AllianceId.empty() && AllianceId == Me().AllianceId.Value();
}

// With the abbreviation ABC and level 3 this gives "(ABC)", the localized word for level, "3" and
// the building's name.
std::string AllianceBuildingTileModel::Title() const {
    return Format("({0}){1} {2} {3}", AllianceShortName, Lang::GetString("heroLevel_name"), Level, BuildingName());
}

void AllianceBuildingTileModel::ResetOwnerType() {
    TileOwnerType = IsAlliance() ? EnumTileOwnerType::PlayerAlliance : EnumTileOwnerType::PlayerOther;
}

// Some replies contain the building beside its garrison. Only those say who holds it.
Ref<TileDetailModel> AllianceBuildingTileModel::ParseTileDetailModel(const SFSObject& reply) {
    // The garrison is read from the reply as a whole, so this happens even if the reply contains
    // no building.
    Area().Parse(reply);
    const SFSObject building = reply.GetSFSObject("territory");
    if (!building) return DetailModel;
    ParseFromPush(building);
    // Without this object the holder known before stays. The owner type is worked out again
    // because the names are set after ParseFromPush has done so.
    if (const SFSObject holder = building.GetSFSObject("owner")) {
        OwnerName = holder.EnsureGetUtfString("name");
        OwnerAllianceId = holder.EnsureGetUtfString("allianceId");
        ResetOwnerType();
    }
    return DetailModel;
}

// ---- a fortress ----

std::string AllianceAreaTileModel::BuildingName() const { return Lang::GetString(Lang::Fortress); }
// Only live servers shield a fortress.
bool AllianceAreaTileModel::IsInProtect() const { return ProtectStampInSec > TimeHelper::GetWorldTimestampInSec(); }

void AllianceAreaTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    reader.Take("id", LocationId).Take("tlv", Level).Take("tcount", TerritoryCount).Take("tuid", Uuid);
    reader.Take("taid", AllianceId).Take("tabbr", AllianceShortName).Take("ticon", AllianceFlag);
    reader.Take("tstat", Area().AreaState).Take("tpt", ProtectStampInSec).Take("tet", EndTime).Take("trange", Range);
    // When it was founded: where two fortresses claim a tile, the older one has it.
    TakeSecondsAsMs(reader, "3dst", StartTimestampInMilliSec);
    // Two empty ids are equal, so a fortress without an owner skips the call and isn't marked as
    // another player's.
    if (AllianceId != Uuid) ResetOwnerType();  // nobody's fortress has neither
}

// The abbreviation, flag, protection, end time and range aren't read here, so this method leaves
// them to Parse.
void AllianceAreaTileModel::ParseFromPush(const SFSObject& push) {
    push.Take("pointId", LocationId).Take("level", Level).Take("count", TerritoryCount).Take("uid", Uuid);
    push.Take("allianceId", AllianceId).Take("stat", Area().AreaState);
    TakeSecondsAsMs(push, "3dst", StartTimestampInMilliSec);
    DetailModel->ParseFrom(push);
    ResetOwnerType();
}

// ---- a mine ----

std::string AllianceAreaMineTileModel::BuildingName() const {
    return AreaMineSpec::GetSuperMineNameByType(ResourceType);
}

// The player's own name is tested before the alliance, so a mine he holds counts as his own even
// though it is also his alliance's. With neither a match nor an alliance the type stays as it was.
// The name is published in every case, so whoever watches it also learns that it was cleared.
void AllianceAreaMineTileModel::ResetOwnerType() {
    if (!OwnerName.empty() && OwnerName == ParentSystem.DataRef().MyName())
        TileOwnerType = EnumTileOwnerType::PlayerSelf;
    else if (!AllianceId.empty())
        AllianceBuildingTileModel::ResetOwnerType();
    ReactiveOwnerName.SetValue(OwnerName);
}

void AllianceAreaMineTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    reader.Take("taid", AllianceId).Take("tabbr", AllianceShortName).Take("ticon", AllianceFlag).Take("o", OwnerName);
    reader.Take("tlv", Level).Take("truid", Uuid).Take("tres", ResourceType).Take("trstat", Area().AreaState);
    Area().ParseAreaMine(reader);
    ResetOwnerType();
}

// What stands beside the mine in a reply isn't about it.
Ref<TileDetailModel> AllianceAreaMineTileModel::ParseTileDetailModel(const SFSObject& reply) {
    // The holder needs no step of its own here, because ParseFromPush reads it for a mine.
    if (const SFSObject mine = reply.GetSFSObject("territory")) ParseFromPush(mine);
    return DetailModel;
}

void AllianceAreaMineTileModel::ParseFromPush(const SFSObject& push) {
    push.Take("pointId", LocationId).Take("allianceId", AllianceId).Take("allianceAbbr", AllianceShortName);
    push.Take("o", OwnerName).Take("level", Level).Take("uid", Uuid).Take("resType", ResourceType);
    push.Take("stat", Area().AreaState);
    // This comes after "o" was taken, so if both are present the name in the object wins. It is
    // also the only source here for the holder's alliance.
    if (const SFSObject holder = push.GetSFSObject("owner")) {
        OwnerName = holder.EnsureGetUtfString("name");
        OwnerAllianceId = holder.EnsureGetUtfString("allianceId");
    }
    DetailModel->ParseFrom(push);
    ResetOwnerType();
}

// ---- a super weapon ----

int32_t AllianceWeaponTileModel::EffectValue(GameEffect effect) const {
    // An effect the weapon lacks counts as 0. The search doesn't add an entry, as indexing the map
    // would.
    const auto found = Effects.find(effect);
    return found == Effects.end() ? 0 : found->second;
}

std::string AllianceWeaponTileModel::BuildingName() const {
    // An item missing from the configuration gets the general name for a super weapon.
    const auto kind = Alliance_ScienceConfig::GetDataById(ItemId);
    return kind ? Lang::GetString(kind->Name) : Lang::GetString(Lang::SuperWeapon);
}

// The end is exclusive: at the very second of EndTime the weapon is no longer valid.
bool AllianceWeaponTileModel::IsValideToPresent() const {
    return ItemId != 0 && TimeHelper::GetWorldTimestampInSec() < EndTime;
}

void AllianceWeaponTileModel::ParseEffects(std::string_view text) {
    // Clearing first drops effects that the new text no longer lists; an empty list of pairs
    // leaves the weapon with none.
    Effects.clear();
    for (const auto& [effect, value] : ParsePairs(text)) Effects[static_cast<GameEffect>(effect)] = value;
}

void AllianceWeaponTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    reader.Take("tlv", Level).Take("taid", AllianceId).Take("tabbr", AllianceShortName).Take("tuid", Uuid);
    reader.Take("tsid", ItemId).Take("tstat", Area().AreaState).Take("tet", EndTime).Take("trd", Range);
    reader.Take("al_sc_para2", Para2);
    ParseEffects(reader.EnsureGetString("tef"));
    ResetOwnerType();
}

// Uses the short keys of Parse, unlike the pushes for a fortress or a mine. The abbreviation isn't
// taken, so the one already known remains in the title.
void AllianceWeaponTileModel::ParseFromPush(const SFSObject& push) {
    push.Take("tid", LocationId).Take("tlv", Level).Take("taid", AllianceId).Take("tuid", Uuid).Take("tsid", ItemId);
    push.Take("tstat", Area().AreaState).Take("tet", EndTime).Take("trd", Range).Take("al_sc_para2", Para2);
    ParseEffects(push.EnsureGetUtfString("tef"));
    DetailModel->ParseFrom(push);
    ResetOwnerType();
}

/*
 * Reads the server's short keys into the fields of each kind of tile and answers questions about
 * time, owner and protection from them. A derived Parse calls that of its base first, so the
 * place, times and owner are known before its own keys are read. Some fields have watchers who are
 * told during Parse, so what they read has to be set before. ParseTileDetailModel handles the
 * separate reply with a tile's details, and for cities and camps gives null when nobody is there
 * any more.
 */
#include "worldmap/core/tiles/TileModels.h"

#include <algorithm>

#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/battles/throne/ThroneActivities.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/localization/Lang.h"
#include "config/combat/MonsterTables.h"
#include "config/general/KingdomTables.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"

int64_t BaseTileModel::LeftRefreshTimeInMilliSec() const {
    // Negative once the time is over, but also for a tile without an end, whose timestamp is 0.
    // IsValideToPresent tells these two apart.
    return RefreshTimestampInMilliSec - TimeHelper::GetWorldTimestampInMilliSec();
}

bool BaseTileModel::IsValideToPresent() const {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    // Both ends are included: with a start of 1000 and an end of 5000, the tile shows from 1000 to
    // 5000 and is gone at 5001. An end of 0 or less means that it stays.
    return StartTimestampInMilliSec <= now && (RefreshTimestampInMilliSec <= 0 || RefreshTimestampInMilliSec >= now);
}

void BaseTileModel::Parse(const IDataReader& reader) {
    reader.Take("i", LocationId);
    TakeSecondsAsMs(reader, "st", StartTimestampInMilliSec);
    TakeSecondsAsMs(reader, "rt", RefreshTimestampInMilliSec);
}

// ---- owners ----

void HaveOwnerTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    OwnerName = reader.EnsureGetString("o");
    AllianceId = reader.EnsureGetString("ai");
    AllianceShortName = reader.EnsureGetString("asn");
    AllianceName = reader.EnsureGetString("afn");
    AllianceFlag = reader.EnsureGetString("aic");
    OccupiedServerId = reader.EnsureGetString("sid");  // a city sends a status there
    if (AllianceFlag.empty()) AllianceFlag = "Ocean";  // as for any alliance without a flag
    // Needs the owner's name and alliance from above, and comes before the reactive values so that
    // their watchers find the right owner type. The fields of a derived class aren't read yet at
    // that moment.
    ResetOwnerType();
    ReactiveOwnerName.SetValue(OwnerName);
    ReactiveAllianceName.SetValue(AllianceName);
}

void HaveOwnerTileModel::ResetOwnerType() {
    // The order matters: the player's own tile also carries his alliance, and must be found by
    // name first. Empty alliance ids are not compared, or all players without an alliance would
    // count as allies. TileModelManager::ResetOwners calls this again when the player's alliance
    // changes, as no new tile data need come then.
    const CurrentPlayerModel& player = Me();
    if (!HasOwner())
        TileOwnerType = EnumTileOwnerType::PlayerNone;
    else if (OwnerName == player.Name.Value())  // most tiles don't tell their owner's uid
        TileOwnerType = EnumTileOwnerType::PlayerSelf;
    else if (!AllianceId.empty() && AllianceId == player.AllianceId.Value())
        TileOwnerType = EnumTileOwnerType::PlayerAlliance;
    else
        TileOwnerType = EnumTileOwnerType::PlayerOther;
}

bool HaveOwnerTileModel::IsFriend() const { return ParentSystem.DataRef().IsFriend(AllianceId); }

// ---- cities and camps ----

void CityTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    // The owner's name is read a second time, into PlayerName, which the map shows and under which
    // the details are filed.
    reader.Take("uid", Uid).Take("o", PlayerName).Take("l", Level).Take("officer", Officer);
    // These stay in seconds, to be compared with GetWorldTimestampInSec. The milliseconds below
    // are divided before the cast because they don't fit into 32 bits: 1700000000000 becomes
    // 1700000000.
    reader.Take("pt", ProtectStampInSec).Take("ft", FireStampInSec).Take("pt_resource", ResourceProtectedTimeInSec);
    // The end of the shield again, in milliseconds: if both are sent, this one counts.
    if (reader.Contains("time")) ProtectStampInSec = static_cast<int32_t>(reader.EnsureGetLong("time") / 1000);
    reader.Take("sid", StatusId)
        .Take("set", StatusTime)
        .Take("userType", UserType)
        .Take("hascaptured", CapturedHeroCount);
    reader.Take("st_id", StrongholdId).Take("fdt", FirstDT).Take("troop_design_show", WeaponDress);
    reader.Take("b_skin", BSkin).Take("b_name", BName).Take("b_illustrated", BIllustrated);
    reader.Take("cksid", OldServerId).Take("cksrt", CrossServerEndTimestampInSec).Take("cross", CrossToOtherServer);
    reader.Take("4k_camp", CampId);
}

Ref<TileDetailModel> CityTileModel::ParseTileDetailModel(const SFSObject& reply) {
    const auto detail = ParsedDetail<PlayerTileDetailModel>(reply);
    if (detail->Uid.empty()) return nullptr;  // the city has moved away meanwhile
    // Only after the check for an owner, so that an empty reply doesn't replace what is known
    // about this player.
    ParentSystem.PlayerController().AddOrUpdatePlayer(PlayerName, detail);
    return detail;
}

// For the shield, the resource protection and the fire alike, the second of the end no longer
// counts, and a stamp of 0 means that there is none.
bool CityTileModel::IsInProtect() const { return ProtectStampInSec > TimeHelper::GetWorldTimestampInSec(); }
bool CityTileModel::IsInResourceProtect() const {
    return ResourceProtectedTimeInSec > TimeHelper::GetWorldTimestampInSec();
}
bool CityTileModel::IsInFire() const { return FireStampInSec > TimeHelper::GetWorldTimestampInSec(); }

std::string CityTileModel::PlayerNameForPresent() const {
    constexpr int32_t longest = 13;
    const std::string name = TileOwnerType == EnumTileOwnerType::PlayerSelf
                                 ? Lang::GetString("my_ship")
                                 : WorldMapSpec::FormattedStringByLength(PlayerName, longest);
    // The server's number is added after the name has been shortened, so it is never cut off. A
    // city from server 12 shows as its name followed by #12, the player's own included.
    return IsFromOtherBattleField() ? Format("{0}#{1}", name, OldServerId) : name;
}

bool CityTileModel::IsCrossEnemy() const {
    // Cities that came from the same server as the player are no enemies, though they too are from
    // another battle field.
    return IsFromOtherBattleField() && OldServerId != User().CrossServerSrcServerId &&
           IsActivityOpen(EnumActivityEventType::kEventTypeMoreKill);
}

bool CityTileModel::ShowCrossEnemyFlag() const {
    if (!IsFromOtherBattleField() || OldServerId == ParentSystem.GetHomeServerId() ||
        PlayerName == ParentSystem.DataRef().MyName())
        return false;
    // May be null when there is no such activity. The first event below marks every city that got
    // this far, while the throne war marks only those from its target kingdoms.
    const auto war = GetActivity<Throne::ActivityCrossKillThrone>();
    // kEventTypeFourKingdoms isn't KEventTypeFourKing, the event in activities/battles/fourking.
    return IsActivityOpen(EnumActivityEventType::kEventTypeFourKingdoms) ||
           (war && war->IsOpenAndContainKillBehaviour() &&
            Systems().Activity()->GetActivityThroneController().IsActivityThroneTargetKingdom(OldServerId));
}

void CampTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    reader.Take("l", Level);
}

Ref<TileDetailModel> CampTileModel::ParseTileDetailModel(const SFSObject& reply) {
    const auto detail = ParsedDetail<CampTileDetailModel>(reply);
    return detail->Uid.empty() ? nullptr : detail;  // its troops have left meanwhile
}

// ---- fields ----

void ResourceTileModel::Parse(const IDataReader& reader) {
    constexpr int32_t firstWithDrops = 100, lastWithDrops = 103;
    HaveOwnerTileModel::Parse(reader);
    reader.Take("v", ResValue).Take("t1", CitySubType).Take("l", Level);
    // In milliseconds here, while a city keeps the same key in seconds.
    TakeSecondsAsMs(reader, "pt_resource", ProtectStampInMilliSec);
    int32_t subType = NumberOrZero(CitySubType);
    RewardID = 0;  // another field may have grown in the place of the last
    // Sub-types 100 to 103 are the fields 0 to 3 with a reward added. For "102" the reward is
    // looked up with 102, and only then does the sub-type become 2. A plain "2" gives the same
    // resource without a reward, and so does a missing row.
    if (subType >= firstWithDrops && subType <= lastWithDrops) {
        if (const auto row = New_ResourceConfig::GetConfigLineFast(Level, subType)) RewardID = row->Reward;
        subType -= firstWithDrops;
    }
    ResourceType = static_cast<EnumWorldResourceType>(subType);
    // Comes last, so that watchers read the finished field. It is raised at each Parse, even if no
    // value has changed.
    DataChangeObservable.OnNext(LocationId);
}

Ref<TileDetailModel> ResourceTileModel::ParseTileDetailModel(const SFSObject& reply) {
    // The details are also kept in the model until the next reply. The :: is needed because the
    // member has the same name as the type and hides it.
    return ResourceTileDetailModel = ParsedDetail<::ResourceTileDetailModel>(reply);
}

bool ResourceTileModel::IsInProtect() const {
    return ProtectStampInMilliSec > TimeHelper::GetWorldTimestampInMilliSec();
}

// ---- monsters ----

void FieldMonsterTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    // The id comes as text. If it can't be read as a number, the monster keeps the one it had.
    MonsterId = ParseNumber<int32_t>(reader.EnsureGetString("t1")).value_or(MonsterId);
    reader.Take("zht", AttackTimeTotal).Take("mmhp", TotalHp);
    reader.Take("mchp", CurrentHp);  // last: those who watch it also read the total
}

Ref<TileDetailModel> FieldMonsterTileModel::ParseTileDetailModel(const SFSObject& reply) {
    return ParsedDetail<FieldMonsterDetailModel>(reply);
}

std::vector<ArmyType> FieldMonsterTileModel::GetConfigLimitArmyTypes() const {
    const auto row = Field_Monster_FancyConfig::GetDataById(MonsterId);
    if (!row) return {};
    const auto onlyType = static_cast<ArmyType>(row->Only_Army_Type);
    // An empty list means that there is no limit, not that no army may go. It results from a
    // missing row as well as from a number that is no named army type.
    if (!IsNamed(onlyType)) return {};
    return {onlyType};
}

bool FieldMonsterTileModel::CheckCanTroopArmyType(ArmyType armyType) const {
    const std::vector<ArmyType> allowed = GetConfigLimitArmyTypes();
    return allowed.empty() || std::ranges::count(allowed, armyType);
}

void LargeMonsterTileModel::Parse(const IDataReader& reader) {
    FieldMonsterTileModel::Parse(reader);
    // Read after the base class has told the watchers of the health, so they can't count on the
    // new reward yet.
    reader.Take("csr", RewardStr);
}

// Sets the id alone and leaves health and times as they were. Unlike Parse, it turns an unreadable
// id into 0.
void LargeMonsterTileModel::ParseFromMassModel(std::string_view bossId) { MonsterId = NumberOrZero(bossId); }

// Among the giants only goblins, which are summoned, come and go with their times.
bool LargeMonsterTileModel::IsValideToPresent() const {
    // Without a row the monster is treated like any that isn't a goblin, and its health alone
    // decides.
    const auto row = Largemoster_MapmailConfig::GetDataById(MonsterId);
    if (row && row->IsGoblin() && !BaseTileModel::IsValideToPresent()) return false;
    return CurrentHp.Value() >= 0;  // at 0 it stands until the server takes it away
}

// ---- the rest ----

EmptyTileModel::EmptyTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::Empty) {
    // Gives the tile a server even when no data follow. When ProcessTile makes the model, it then
    // sets the server that the data came from.
    ServerId = system.NavigateController().CurrentLookAtBattleFieldId;
}

void UnsupportedTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    // ProcessTile has replaced the type by Unsupported, so this is where the one that the server
    // sent is kept.
    reader.Take("t", OriginalTileType);
}

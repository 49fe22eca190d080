/*
 * Turns the data of a scouting mail into the model that the report shows.
 * MailDetectReportInfoModel::ParseFrom reads the plain fields, hands nested blocks to the
 * ParseFrom of their own structs, and then gives the base class its turn. RefreshContent picks
 * titles and texts by the kind of place, so it needs PointType, ContentsId and MailUserInfo to be
 * filled by then. Troops and traps stay in the order they arrived until one of the sort methods is
 * called.
 */
#include "social/reports/ScoutReport.h"

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/combat/ArmsTables.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Sort.h"
#include "net/data/SFSDataHelper.h"
#include "social/mail/ReportEquipment.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumTileType;

// Leaves the block unset when the key is missing, which is how a view learns that the target hid
// this part. A block that already exists is parsed into and not replaced, so it isn't reset to
// defaults before a second parse.
template <class MODEL>
void TakeBlock(const SFSObject& data, const char* key, std::optional<MODEL>& block) {
    const SFSObject found = data.GetSFSObject(key);
    if (!found) return;
    if (!block) block.emplace();
    block->ParseFrom(found);
}

// Orders by the kind's Id alone, using the given comparison; the numbers of troops play no part.
void SortByKind(MailDetectArms& arms, int32_t (*compare)(int32_t, int32_t)) {
    SortBy(arms, [compare](const MailDetectArmsModel& a, const MailDetectArmsModel& b) { return compare(a.Id, b.Id); });
}

// Empty for anything that is no list.
MailDetectArms ReadArms(const SFSValue& list) {
    MailDetectArms arms;
    if (!list.Is<SFSArray>()) return arms;
    for (const SFSObject& each : list.As<SFSArray>().Objects()) arms.emplace_back().ParseFrom(each);
    return arms;
}

// Keeps one entry for each effect. Two bonuses of 3 and 5 on the same effect end as a single entry
// of 8; the first is stored whole, and later ones add only their EffectValue.
void AddBonus(OrderedMap<GameEffect, MailAirforceScienceModel>& sum, const MailAirforceScienceModel& bonus) {
    if (MailAirforceScienceModel* known = sum.Find(bonus.EffectId))
        known->EffectValue += bonus.EffectValue;
    else
        sum.Set(bonus.EffectId, bonus);
}

// Gives a text key, not the text, because RefreshContent swaps the key in one case before it looks
// it up. The arena matters only for the throne.
const char* TitleOfPlace(EnumTileType place, bool isOfArena) {
    switch (place) {
        case Throne: return isOfArena ? "1055672" : "105708";  // "The arena's throne", "The throne"
        case Trebuchet: return "105709";                       // "The turret"
        case AllianceArea: return "115356";                    // "The alliance's fortress"
        case AllianceWeapon: return "161071";                  // "The super weapon"
        default: return "105527";                              // "Scouted place"
    }
}

// Raiders are named by a fixed text unless NoDef is 1. For a super weapon, the weapon's own name
// takes the place of the user's, behind the same alliance tag.
std::string NameOfTarget(const MailUserInfo& user, EnumTileType place) {
    if (user.NoDef != 1 && place == NpcComing) return Lang::GetString(161420);  // "the raiders"
    const std::string name = place == AllianceWeapon ? Lang::GetString(Lang::SuperWeapon) : user.Name;
    const std::string target = WorldMapSpec::GetFormattedPlayerNameFlat(user.Abbr, name);
    // An undefended fortress has no player's name to show, so its number within the alliance is
    // appended. The number is at least 1: a Count of 0 reads as fortress 1, a Count of 3 as
    // fortress 3.
    const bool isFortress = user.NoDef == 1 && name.empty() && place == AllianceArea;
    return isFortress ? target + Lang::GetString(Lang::FortressOf, std::max(user.Count, 1)) : target;
}

}  // namespace

// ---- what a scout sees ----

// The game server sends "num" with "id" or "armyId". Live servers may send the other names.
void MailDetectArmsModel::ParseFrom(const SFSObject& data) {
    // Several keys fill the same field, which relies on Take leaving a field alone when its key is
    // absent. If two of them are present, the later one in the chain wins.
    data.Take("num", Num).Take("count", Num).Take("armyNum", Num);
    data.Take("id", Id).Take("armyId", Id).Take("about", About);
}

void MailDefenceModel::ParseFrom(const SFSObject& data) {
    data.Take("total", Total).Take("about", About).Take("fight", Fight).Take("arms", Arms).Take("forts", Forts);
}

void MailDetectHeroModel::ParseFrom(const SFSObject& data) {
    data.Take("specId", SpecId).Take("sType", SType).Take("show_rank", ShowRank).Take("star", Star);
    data.Take("level", Level).Take("rank", Rank).Take("show_specId", ShowSpecid);
}

// The id and value must be read first, since the display text, the name and the config row are all
// looked up from them. An effect without a config row counts as no battle effect.
void MailDetectEffectModel::ParseFrom(const SFSObject& data) {
    data.Take("i", Id).Take("v", Value);
    const GameEffectGeneralProvider& effects = GameEffects();
    const GameEffect effect{Id};
    DisplayValue = effects.GetEffectDisplayValue(effect, Value);
    Name = effects.GetGameEffectName(effect);
    const auto row = Game_EffectConfig::GetDataById(Id);
    IsBattleEffect = row && row->Scout_Report == 1;
}

void MailScienceModel::ParseFrom(const SFSObject& data) { data.Take("level", Level).Take("id", Id); }

// A strengthening that the config doesn't know keeps its Id and Level, but gets no icon or name
// from here.
void MailSoldierStrengthModel::ParseFrom(const SFSObject& data) {
    data.Take("i", Id).Take("l", Level);
    const auto row = Soldier_StrengthConfig::GetDataById(Id);
    if (!row) return;
    Icon = row->Icon;
    Name = Lang::GetString(row->Name);
}

void MailResourceModel::ParseFrom(const SFSObject& data) {
    using enum EnumRewardType;
    // The game server tells wood, stone, iron and food, and only from the stores. Live servers may send the others.
    constexpr std::pair<const char*, EnumRewardType> kinds[] = {
        {"exp", R_EXP},       {"power", R_POWER}, {"wood", R_WOOD},
        {"stone", R_STONE},   {"iron", R_IRON},   {"food", R_FOOD},
        {"silver", R_SILVER}, {"chip", R_CHIP},   {"army_crystal", R_ArmyCrystal},
    };
    data.Take("cityDefValue", CityDefValue).Take("cityDefMax", CityDefMax).Take("glory", Glory);
    data.Take("isResourceShieldState", IsResourceShieldState).Take("glory_not_collected", GloryNotCollected);
    // Emptied first, so that parsing again doesn't list a resource twice.
    ListResource.clear();
    // The order of the table is the order of the list.
    for (const auto& [key, type] : kinds) {
        const MailDetectResourceModel stock{type, data.EnsureGetInt(key),
                                            data.EnsureGetInt(key + std::string("_not_collected"))};
        // One of the two amounts is enough: wood of 0 in the stores with 500 in the fields is
        // listed, while 0 and 0 is dropped.
        if (stock.Value >= 1 || stock.NotCollected >= 1) ListResource.push_back(stock);
    }
}

void MailReinAboutModel::ParseFrom(const SFSObject& data) { data.Take("total", Total).Take("about", About); }

void MailAirForceTacticsModel::ParseFrom(const SFSObject& data) {
    // The sums are rebuilt only when the key is there, so data without it leaves the earlier ones
    // standing. Clearing them first matters because AddBonus adds: without it, a second parse
    // would double each total.
    if (data.ContainsKey("science")) {
        std::vector<std::string> researches;
        data.Take("science", researches);
        Sciences.Clear();
        // Researches come as texts and are parsed one by one, unlike the board's components, which
        // Take reads straight into models.
        for (const std::string& text : researches) {
            MailAirforceScienceModel science;
            science.ParseFrom(text);
            AddBonus(Sciences, science);
        }
    }
    if (data.ContainsKey("tetris")) {
        std::vector<MailDetectAirforceTetrisModel> board;
        data.Take("tetris", board);
        Tetris.Clear();
        for (const MailDetectAirforceTetrisModel& component : board) AddBonus(Tetris, component);
    }
}

// ---- the scout's report ----

MailDetectReportInfoModel::MailDetectReportInfoModel() = default;

// Empty data changes nothing, not even in the base class. The base's ParseFrom comes last, so
// whatever it does already finds the fields of this class filled.
void MailDetectReportInfoModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    data.Take("sand_coin", SandCoin).Take("pointId", PointId).Take("name", Name).Take("noDef", NoDef);
    data.Take("level", Level).Take("count", Count).Take("ckf", Ckf).Take("supplies_num", SuppliesNum);
    data.Take("parts_num", PartsNum).Take("defence_npc", DefenceNpc).Take("hero", Heros).Take("science", Sciences);
    data.Take("rein_detail", ReinDetails).Take("troop_design", WeaponDesigns).Take("army_heighten", SoldierStrength);
    data.Take("office", Officer).Take("robot", Robots).Take("skin", Skins).Take("user", MailUserInfo);
    if (data.ContainsKey("air_force_equip")) AirForceEquips = ReadReportEquipment(data.GetSFSArray("air_force_equip"));
    if (const SFSArray helpers = data.GetSFSArray("rein_about_detail")) {
        ReinAboutDetails.clear();
        // An element that is no list still adds an empty entry, so the positions here keep
        // matching those in the data.
        for (const SFSValue& troops : helpers) ReinAboutDetails.push_back(ReadArms(troops));
    }
    TakeBlock(data, "rein_about", ReinAboutModel);
    TakeBlock(data, "resource", Resource);
    TakeBlock(data, "defence", Defence);
    TakeBlock(data, "air_force_tactics", AirForceTactics);
    TakeBlock(data, "fort", Fort);
    MailInfoModel::ParseFrom(data);
}

// The flag is tested before the base's call, because this class doesn't set it: if the base raises
// it, a later test would skip the troops in Defence.
void MailDetectReportInfoModel::SortArmsList() {
    if (mIsArmySorted) return;
    MailInfoModel::SortArmsList();
    if (Defence) SortByKind(Defence->Arms, SortArmy);
}

// Works like SortArmsList, but with its own flag, so troops and traps can be sorted independently.
void MailDetectReportInfoModel::SortFortList() {
    if (mIsFortSorted) return;
    MailInfoModel::SortFortList();
    if (Fort) SortByKind(Fort->Forts, SortArmy);
}

// The base goes first, and the texts set here then replace its own.
void MailDetectReportInfoModel::RefreshContent(const SFSObject& data) {
    MailInfoModel::RefreshContent(data);
    if (ContentsId == "114005") {  // the target was protected
        // The kind of place is overwritten, so whoever reads PointType after this sees a protected
        // target and no longer the place itself.
        PointType = static_cast<int32_t>(MailDetectReportProtect);
        CellTitle = FromName = Title = Lang::GetString(114102);       // "Scouting failed"
        CellDesc = ShowContent = Contents = Lang::GetString(114005);  // "This place is shielded: your scouts could..."
        return;
    }
    FromName = Lang::GetString(Lang::ScoutReport);
    const EnumTileType place{PointType};
    // The world map is asked only for a throne; for other places the first test already settles
    // it.
    const bool isOfArena = place == Throne && Systems().WorldMap()->DataRef().IsCrossArenaServer(ActualServerId);
    const char* title = TitleOfPlace(place, isOfArena);
    const bool isAlliances = place == AllianceArea || place == AllianceWeapon;
    // An alliance's places get no text here. The arena's throne is called simply the throne, while
    // CellTitle below keeps the arena's title.
    ShowContent = isAlliances ? "" : Lang::GetString(isOfArena ? "105708" : title);  // "The throne"
    // Without the target's user there is nobody to name, so CellTitle and CellDesc stay as the
    // base left them.
    if (!MailUserInfo) return;
    CellTitle = Lang::GetString(title);
    CellDesc = Lang::GetString(114101, AsTyped(NameOfTarget(*MailUserInfo, place)));  // "What your scouts saw at {0}"
}

}  // namespace Mail

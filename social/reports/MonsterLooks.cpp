// How the monsters of reports (CollectingReports.h) are called, and their pictures. Each kind has a table of its own.

#include "app/localization/Lang.h"
#include "config/combat/MonsterTables.h"
#include "social/reports/CollectingReports.h"
#include "worldmap/TileType.h"

namespace Mail {

namespace {

using enum EnumMailType;
using enum EnumTileType;

// Level 5 and the name "Wolf" give "Lv.5 Wolf".
std::string WithLevel(int32_t level, const std::string& name) { return Format("Lv.{0} {1}", level, name); }

// Some tables name their texts by a string, others by another kind of key, such as a number. Only
// a string can be empty, and it then gives an empty text without a lookup. The test has to be made
// at compile time, as a number has no empty().
template <class KEY>
std::string TextOf(KEY key) {
    if constexpr (std::is_same_v<KEY, std::string_view>)
        return key.empty() ? "" : Lang::GetString(key);
    else
        return Lang::GetString(key);
}

// How a monster looks if its kind has no rule of its own, or if it is missing in the kind's table.
struct Fallback {
    // These stay empty, and the level 0, if Field_Monster_FancyConfig doesn't know the monster
    // either.
    std::string Name, Icon;
    int32_t Level = 0;
};
Fallback FallbackOf(int32_t id) {
    const auto row = Field_Monster_FancyConfig::GetDataById(id);
    return row ? Fallback{TextOf(row->Name), std::string(row->Monster_Icon), row->Level} : Fallback{};
}

// An unknown kind keeps the usual name and borrows the picture of the first kind.
MonsterLook FirecrackerLook(int32_t kind, const std::string& usualName) {
    switch (kind) {
        case 1: return {Lang::GetString("zodiac_desc_8"), "worldtiles/150", 120};   // "Firecracker"
        case 2: return {Lang::GetString("zodiac_desc_9"), "worldtiles/151", 120};   // "Firecrackers"
        case 3: return {Lang::GetString("zodiac_desc_11"), "worldtiles/152", 120};  // "Great Firecracker"
        default: return {usualName, "worldtiles/150", 120};
    }
}

// Live servers may report any of these. Ours has no thieves, Easter monsters or firecrackers.
MonsterLook ThiefLook(const MailMonsterDefModel& target, const std::string& usualName) {
    const auto thief = Christmas_ThiefConfig::GetDataById(target.Id);
    // The name from the thief's own table goes before the usual one. The cases below use it where
    // they have no better name.
    const std::string name = thief ? TextOf(thief->Name) : usualName;
    switch (target.WorldType) {
        case EasterMonster: {
            const auto row = Easter_MonsterConfig::GetDataById(1);  // they all look like the first
            // Without a row only the name is set: the picture stays empty and IconSize keeps its
            // default of 130.
            return row ? MonsterLook{TextOf(row->Name), std::string(row->Img)} : MonsterLook{name};
        }
        case EasterBoss: {
            const auto row = Easter_MonsterConfig::GetDataById(target.Id);
            return row ? MonsterLook{TextOf(row->Name), std::string(row->Img), 180} : MonsterLook{name};
        }
        case ChristmasBoss: {
            const auto row = Christmas_MonsterConfig::GetDataById(target.Id);
            // The row only decides the name and level here; the picture is the same with or
            // without it.
            return {row ? WithLevel(row->Level, TextOf(row->Name)) : name, "snowman_icon_christmas", 120};
        }
        case FirecrackerResource: return FirecrackerLook(target.SubWorldType, name);
        case AlienDefendWall: return {Lang::GetString("alien_defend13"), "alien_defend_wall", 120};   // "Alien Wall"
        case AlienDefendCenter: return {Lang::GetString("alien_defend10"), "alien_defend_box", 120};  // "Alien Crate"
        case ElfGiftWorldType: return {name, "elfgift_icon", 120};
        default: return {name, "thief_bust"};
    }
}

// The level and the name are chosen separately. A level of 1 or more in the report wins, then the
// boss's row, then the fallback: with 0 in the report and 12 in the row, the name starts with
// "Lv.12". The name comes from the row or the fallback, whichever level was taken.
MonsterLook WorldBossLook(const MailMonsterReportModel& report, int32_t id, const Fallback& usual) {
    const auto row = World_BossConfig::GetDataById(id);
    const int32_t usualLevel = row ? row->Level : usual.Level;
    return {WithLevel(report.Level >= 1 ? report.Level : usualLevel, row ? TextOf(row->Name) : usual.Name),
            "world_boss_bust"};
}

// `row` may be none.
template <class ROW>
MonsterLook LookWithLevel(const ROW& row, const Fallback& usual) {
    return row ? MonsterLook{WithLevel(row->Level, TextOf(row->Name)), std::string(row->Monster_Icon)}
               : MonsterLook{WithLevel(usual.Level, usual.Name)};
}

MonsterLook LookOf(const MailMonsterReportModel& report) {
    // A report without a target is treated as one with id 0, so the kinds whose look is fixed
    // still get their name and picture.
    const MailMonsterDefModel target = report.DefModel.value_or(MailMonsterDefModel());
    const Fallback usual = FallbackOf(target.Id);
    switch (report.Type) {
        case MAIL_NEW_WORLD_BOSS: return WorldBossLook(report, target.Id, usual);
        case MAIL_LARGE_MONSTER_ATTACK: return LookWithLevel(Largemoster_MapmailConfig::GetDataById(target.Id), usual);
        case MAIL_ALLIANCE_BOSS_ATTACK: {
            // This takes two steps: the target's id leads to the boss, and the boss's Monsterid to
            // the row with name, level and picture. If either is missing, the usual look is taken.
            const auto boss = Alliance_Big_BossConfig::GetDataById(target.Id);
            return LookWithLevel(boss ? Alliance_Big_Boss_MonsterConfig::GetDataById(boss->Monsterid) : nullptr, usual);
        }
        case MAIL_THIEF: return ThiefLook(target, usual.Name);
        case MAIL_WEATHER:
            // "Rockfall"
            if (target.WorldType == WEATHER_STONE) return {Lang::GetString("weather01"), "weather_stone"};
            // "Raindrop"
            if (target.WorldType == WEATHER_RAINDROP) return {Lang::GetString("weather02"), "weather_raindrop"};
            // Other weather gets a name but no picture.
            return {usual.Name};
        case MAIL_NEW_YEAR_WISH_BOX: return {Lang::GetString("new_year_wish_box"), "newyearwishbox_icon2"};
        case MAIL_NEW_YEAR_WISH_MONSTER: return {Lang::GetString("new_year_wish_monster"), "newyearwishmonster_icon"};
        case MAIL_NEW_YEAR_ACTIVE: return {Lang::GetString(166239), "sanrenzu_icon"};  // "New Year's Tent"
        case MAIL_SMILE_BATTLE: return {Lang::GetString("joker_54"), "smile_icon"};    // "Smiley"
        default: return {usual.Name, usual.Icon};
    }
}

}  // namespace

// The look is worked out at the first call and then kept, so that call has to come after
// ParseFrom: a later change of Type, Level or DefModel no longer shows. The returned reference
// points into the report and ends with it.
const MonsterLook& MailMonsterReportModel::Look() const {
    if (!mLook) {
        // Pictures are known by ids without an extension, so four characters are cut from a name
        // such as "wolf.png", which leaves "wolf". This happens once, on the kept copy.
        mLook = LookOf(*this);
        // A table may give the name of a file.
        if (mLook->Icon.ends_with(".png")) mLook->Icon.resize(mLook->Icon.size() - 4);
    }
    return *mLook;
}

}  // namespace Mail

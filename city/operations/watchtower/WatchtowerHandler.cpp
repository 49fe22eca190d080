/*
 * Turns the marches heading for the player into texts for a list and a detail view, holding back
 * whatever the tower's flags don't reveal. Opening a tower stores its building key, and the later
 * non-static flag checks and queries answer for that tower, so ShowWatchtowerView has to come
 * first. The list gets one row per enemy. The detail starts with the bare enemy model, and each
 * flag adds its own part: names, position, hero skills or plane bonuses. The helpers above the
 * class methods hold no state between calls.
 */
#include "city/operations/watchtower/WatchtowerHandler.h"

#include "activities/alliances/turkey/TurkeyComingActivity.h"
#include "airforce/core/AirforceSpec.h"
#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/research/ScienceController.h"
#include "city/resources/ResourceModel.h"
#include "config/combat/PlaneTables.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/GameEffectSpec.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/behaviour/HeroBehaviorFilterFactory.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillCalculateSpec.h"
#include "ui/ViewParts.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/watchtower/ArrivalTexts.h"
#include "worldmap/march_views/watchtower/EnemyInfoDetailView.h"
#include "worldmap/march_views/watchtower/WatchtowerView.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"

namespace {

using Method = EnumMarchMethodType;
using Target = EnumTileType;

// ---- what a march is called ----

struct MarchLabel {
    // Key of the language text; it stays a key until RowOf or GetEnemyInfoDetailData looks it up.
    const char* key;
    bool isWarning = false;
};
// One method with its two labels, since the list and the detail can differ: a rally has "115132"
// in the list but "108608" in the detail.
struct MarchKind {
    Method method;
    MarchLabel inList, inDetail;
};
// Stands in for a method without a row in marchKinds, so LabelOf has a text for any number the
// server sends.
constexpr MarchKind otherMarch = {Method::Default, {"108607"}, {"108607"}};  // "Attack"
constexpr MarchKind marchKinds[] = {
    {Method::MethodBattle, {"108607"}, {"108607", true}},                 // "Attack"
    {Method::MethodScout, {"108605", true}, {"108605", true}},            // "Scout"
    {Method::MethodDeal, {"108606", true}, {"108606", true}},             // "Trade"
    {Method::MethodRally, {"115132"}, {"108608", true}},                  // "Rally", "Rally attack"
    {Method::MethodUnion, {"sience_Mass_name", true}, {"108582", true}},  // "Joining a rally"
    {Method::MethodYuanSolider, {"108586", true}, {"108586", true}},      // "Reinforcement"
    {Method::MethodShipMarch, {"251005"}, {"251005"}},                    // "Airship"
    {Method::MethodShipBomb, {"251005"}, {"251005"}},
    {Method::MethodShipGoHome, {"251005"}, {"251005"}},
    {Method::MethodBigSmashCenter, {"pve_event_30", true}, {"108607"}},  // "Centre", "Attack"
};

// The model keeps its type and target as plain numbers; these two casts are where they become
// enums for the comparisons below.
Method MethodOf(const EnemyModel& enemy) { return static_cast<Method>(enemy.Type); }
Target TargetOf(const EnemyModel& enemy) { return static_cast<Target>(enemy.DefType); }

// Turkeys have no player behind them, so their name is made from the wave number and not from
// alliance and player name.
std::string AttackerName(const EnemyModel& enemy) {
    // "Turkeys, wave {0}"
    if (MethodOf(enemy) == Method::MethodTurkeyComing) return Lang::GetString(164307, enemy.TurkeyTurn);
    return WorldMapSpec::GetFormattedPlayerNameFlat(enemy.Abbr, enemy.Name);
}

// Allies who march to a building of the alliance are reinforcements.
MarchLabel LabelOf(const EnemyModel& enemy, MarchLabel MarchKind::* place) {
    // The member pointer chooses the column, so one search serves both places. Example:
    // MethodScout with &MarchKind::inList gives "108605" with a warning, while a method that isn't
    // found falls back to otherMarch.
    const MarchKind* kind = std::ranges::find(marchKinds, MethodOf(enemy), &MarchKind::method);
    MarchLabel label = (kind == std::end(marchKinds) ? otherMarch : *kind).*place;
    const Target target = TargetOf(enemy);
    // Replaces the text alone; isWarning keeps the value from the row of the method.
    if (ArrivalTexts::ComesFromAnAlly(enemy) &&
        (target == Target::AllianceArea || target == Target::Tower || target == Target::Banner))
        label.key = "108586";  // "Reinforcement"
    return label;
}

// ---- the attacker's planes ----

// Sums up effects that have the same name.
class EffectSums {
public:
    // The name is the key, so different effects that read the same to the player become one line.
    // Effects without a name are dropped. Example: 5 and 3 under one name end as "+8%".
    void Add(GameEffect effect, float value, bool byShortName) {
        const std::string name =
            byShortName ? GameEffectSpec::ShortEffectName(effect) : GameEffectSpec::EffectName(effect);
        if (!name.empty()) mSums[name] += value;
    }

    // Formats after all values are in, because the sums are needed as numbers until then.
    EnemyInfoDetailData::Effects Texts() const {
        EnemyInfoDetailData::Effects texts;
        for (const auto& [name, sum] : mSums) texts.Set(name, Format("+{0}%", sum));
        return texts;
    }

private:
    OrderedMap<std::string, float> mSums;
};

// Keeps effects that work in fights between players, which is what an approaching march means
// here.
bool CountsInAFight(GameEffect effect) {
    return AirforceSpec::IsEffectWorkOnBehavior(effect, EnumBehaviorType::BehaviorType_PVP);
}

void AddSciences(EnemyInfoDetailData& detail) {
    constexpr int32_t namedByItsName = 1811800;  // the servers know this exception; our table has no such row
    for (const std::string& text : detail.Model->AirForceSciences) {  // id|level|percent
        const std::vector<std::string_view> parts = Split(text, '|');
        // The text must have exactly three parts. "7|3|15" shows "+15%" for science 7; the level
        // in the middle isn't shown. A science without a row is skipped as well.
        if (parts.size() != 3) continue;
        if (const auto row = Air_Force_ScienceConfig::GetDataById(NumberOrZero(parts[0])))
            detail.AirForceScienceList.emplace_back(
                Lang::GetString(row->Id == namedByItsName ? row->Name : row->Description),
                Format("+{0}%", NumberOrZero(parts[2])));
    }
}

void AddComponents(EnemyInfoDetailData& detail) {
    for (const std::string& id : detail.Model->AirForceTetrisList) {
        // The sums start anew for each component, so equal effects of two components stay in
        // separate entries. A component with no named effect or no row gives no entry.
        EffectSums sums;
        if (const auto row = Tetris_MaterialConfig::GetDataById(NumberOrZero(id)))
            for (auto [effect, value] : row->EffectDict) sums.Add(effect, value, /*byShortName=*/false);
        if (auto texts = sums.Texts(); !texts.IsEmpty()) detail.AirForceTetrisList.push_back(std::move(texts));
    }
}

// Works out one piece of equipment. Without a row, the line keeps its id and level but has no
// effects and no series, and AddEquipment then leaves it out.
EnemyInfoDetailData::Equip EquipLine(const EnemyAirForceEquip& equip) {
    EnemyInfoDetailData::Equip line{NumberOrZero(equip.SpecID), equip.SLevel};
    const auto row = Air_Force_Equip_2Config::GetDataById(line.EquipID);
    if (!row) return line;
    // Strengthening scales the piece's own and its rolled effects alike. If it adds 0.2, the
    // factor is 1.2 and an effect of 10 counts as 12.
    const float factor = 1 + AirforceSpec::GetAfEquipStrengthenEffectAdd(*row, equip.SLevel);
    EffectSums sums;
    for (auto [effect, value] : row->EffectDict)
        if (CountsInAFight(effect)) sums.Add(effect, factor * value, /*byShortName=*/true);
    for (const std::string& id : equip.Idts)  // rolled effects always count
        if (const auto rolled = Airforce_Equip_Identification_BaseConfig::GetDataById(NumberOrZero(id)))
            sums.Add(static_cast<GameEffect>(rolled->Effect_Id), factor * rolled->Effect_Num, /*byShortName=*/true);
    line.EquipDict = sums.Texts();
    // The series stays empty unless its effect is enabled, and AddEquipment counts only pieces
    // with a series towards the bonus.
    if (AirforceSpec::IsSeriesEffectEnable(*row)) line.Serie = row->Serie;
    return line;
}

// What so many pieces of one series add together.
EnemyInfoDetailData::Effects SeriesEffects(const std::string& series, int32_t pieces) {
    // Bonuses of a series are cumulative: with steps at 2 and 4 pieces, 3 pieces get the first
    // step and 4 pieces get both. The series has to be one that the table knows.
    EffectSums sums;
    for (const auto& [needed, effects] : Air_Force_Equip_SerieConfig::GetDataBySerie(series)->NumToEffectDict) {
        if (needed > pieces) continue;
        // Each value is cut to a whole number before it is added, not the sum afterwards: 2.7 and
        // 2.6 give 4, not 5.
        for (auto [effect, value] : effects)
            if (CountsInAFight(effect)) sums.Add(effect, std::trunc(value), /*byShortName=*/true);
    }
    return sums.Texts();
}

void AddEquipment(EnemyInfoDetailData& detail) {
    // Pieces per series, filled while the single pieces are listed. The bonuses can't be worked
    // out until that loop is over, because they depend on the final count.
    OrderedMap<std::string, int32_t> pieces;
    for (const EnemyAirForceEquip& equip : detail.Model->AirForceEquipList) {
        const EnemyInfoDetailData::Equip line = EquipLine(equip);
        if (!line.Serie.empty()) ++pieces[line.Serie];
        // A piece with an enabled series is listed even if it has no effect of its own to show.
        if (!line.Serie.empty() || !line.EquipDict.IsEmpty()) detail.AirForceEquipList.push_back(line);
    }
    for (const auto& [series, count] : pieces)
        if (auto texts = SeriesEffects(series, count); !texts.IsEmpty())
            detail.AirForceEquipSerieList.push_back(std::move(texts));
}

// ---- his heroes ----

SkillParams GetHeroSkillParamList(const std::vector<HeroesModel>& heroes) {
    // Builds a temporary card for each enemy hero and collects its base skills, each together with
    // the hero it belongs to.
    SkillParams params;
    for (const HeroesModel& record : heroes) {
        const auto hero = Make<HeroCardInfo>(NumberOrZero(record.SpecId), EnumHeroDataSource::Others);
        // A hero that our configuration doesn't know has no skills to offer, so he is passed over.
        if (hero->Config.IsUnknow) continue;
        // Level, star and rank come from the enemy's record and are set before the skills are
        // read, so that the card describes his hero and not a fresh one.
        hero->SetLevel(record.Level);
        hero->SetStar(record.Star);
        hero->SetRankExp(record.RankExp);
        hero->SetRankLevel(record.Rank);
        for (const Ref<BaseSkill>& skill : hero->Skill->GetBaseSkill()) params.emplace_back(*skill, *hero);
    }
    return params;
}

// What the heroes' skills add in a march on a city.
SkillValues SkillValuesOf(const std::vector<HeroesModel>& heroes) {
    // The filter is fixed to a march on a city, whatever the real target is. The hero count passed
    // on includes heroes that GetHeroSkillParamList skips.
    const auto filter = HeroBehaviorFilterFactory::CreateBehaviorMarch({.TitleType = EnumTileType::City});
    return HeroSkillCalculateSpec::CalculateSkillAdd(*filter, static_cast<int32_t>(heroes.size()),
                                                     GetHeroSkillParamList(heroes));
}

}  // namespace

// The key is stored before the view is created, so the view's questions are answered for this
// tower. Without a model nothing opens and the previous key stays.
void BuildOperationWatchtowerHandler::ShowWatchtowerView(Ptr<BuildingModel> model) {
    if (!model) return;
    mBuildingKey = model->BuildingKey;
    UIManager::CreateActionBarView<WatchtowerView>();
}

void BuildOperationWatchtowerHandler::ShowEnemyDetailInfo(const EnemyInfoCellData& data) {
    if (data.Model) EnemyInfoDetailView::Open(GetEnemyInfoDetailData(data.Model));
}

// Towers have one of three flags for it.
bool BuildOperationWatchtowerHandler::RevealsPosition() const {
    // Any one of them is enough. They are plain numbers because ShowFlag has no names for them.
    constexpr int32_t flags[] = {2, 5, 9};
    return std::ranges::any_of(flags, [this](int32_t flag) { return IsContains(flag); });
}

// Para1 is split into whole numbers, so "1;3;22" contains 3 and 22 but not 2. A key without a
// building reveals nothing.
bool BuildOperationWatchtowerHandler::IsContains(int32_t flag, int32_t buildKey) {
    const Ptr<BuildingModel> tower = City().TryGetModelWithBuildingKey(buildKey);
    return tower && std::ranges::count(ParseNumbers(tower->Para1, ';'), flag);
}

// Builds new rows on each call, in the order in which the controller keeps the enemies; each row
// refers to its enemy for ShowEnemyDetailInfo.
std::vector<EnemyInfoCellData> BuildOperationWatchtowerHandler::GetEnemyInfoCellDataList() const {
    const auto& enemies = Systems().WorldMap()->EnemyController().Enemies;
    std::vector<EnemyInfoCellData> rows;
    for (int i = 0; i < enemies.Count(); ++i) rows.push_back(RowOf(enemies[i]));
    return rows;
}

EnemyInfoCellData BuildOperationWatchtowerHandler::RowOf(const Ref<EnemyModel>& enemy) const {
    const Method method = MethodOf(*enemy);
    const MarchLabel label = LabelOf(*enemy, &MarchKind::inList);
    // Fills the first three fields by their order in the struct: Model, Name, Pic. Reordering them
    // there would break this line.
    EnemyInfoCellData row{enemy, AttackerName(*enemy), enemy->Pic};
    row.IsWarning = label.isWarning;
    if (method == Method::MethodTurkeyComing) {
        // The picture from the march stays if no turkey head is found for this march.
        if (const std::string head = TurkeyHeadOf(enemy->Uid); !head.empty()) row.Pic = head;
    } else if (method == Method::MethodRally) {
        // A rally has two title lines and leaves TimeLabel empty; the other marches, turkeys
        // aside, do the reverse.
        row.TitleLabel0 = Lang::GetString(label.key);
        row.TitleLabel1 = Lang::GetString(129056);  // "Marching"
    } else {
        row.TimeLabel = Lang::GetString(label.key);
    }
    // Rallies and MethodHeiqishi show their countdown even if the tower lacks the flag for it.
    // Other rows get a text in place of the time.
    row.IsTicking = IsContains(SHOWFLAG_Countdown) || method == Method::MethodRally || method == Method::MethodHeiqishi;
    if (!row.IsTicking) row.ProgressBarStr = ArrivalTexts::WithoutTimeInList(*enemy);
    return row;
}

EnemyInfoDetailData BuildOperationWatchtowerHandler::GetEnemyInfoDetailData(const Ref<EnemyModel>& enemy) const {
    // Starts with nothing but the model. A part whose flag is missing keeps its default, an empty
    // text or list, so the view can tell that it isn't revealed.
    EnemyInfoDetailData detail{enemy};
    if (IsContains(SHOWFLAG_HeroSpec) && !enemy->Heros.empty()) detail.HeroEffectList = SkillValuesOf(enemy->Heros);
    if (IsContains(SHOWFLAG_Attacker)) {
        // The same enemy can read differently here than in RowOf, because this takes the detail
        // column of marchKinds.
        const MarchLabel label = LabelOf(*enemy, &MarchKind::inDetail);
        detail.EnemyName = AttackerName(*enemy);
        detail.EnemyLevel = enemy->Level;
        detail.EnemyMarchInfo = Lang::GetString(label.key);
        detail.IsWarning = label.isWarning;
    }
    if (RevealsPosition()) {
        // The march stores its place as a single id, which is split into map coordinates for the
        // text.
        const RapidVector2Int position = WorldMapSpec::LocationIdToLogicPosition(enemy->LocationId);
        detail.Pos = Format("x:{0}, y:{1}", position.x, position.y);
    }
    if (IsContains(SHOWFLAG_AirplaneScience)) AddSciences(detail);
    if (IsContains(SHOWFLAG_AirplanePlugin)) AddComponents(detail);
    if (IsContains(SHOWFLAG_AirplaneEquip)) AddEquipment(detail);
    return detail;
}

TurkeyComingAttackData BuildOperationWatchtowerHandler::GetTurkeyComingActivityData() {
    const TurkeyComing::ChooseModel choice = TurkeyComing::CurrentChoice();
    // Before the first wave only IsStarted is filled, and the other fields keep their defaults.
    // Later, AttackTimes 3 with MaxWave 3 makes WasLast true, while 2 of 3 leaves it false.
    if (choice.AttackTimes < 1) return {choice.IsOpen};
    // "Wave {0}"
    return {choice.IsOpen, Lang::GetString("164255_morvane", choice.AttackTimes), choice.NextAttackTime,
            choice.AttackTimes >= choice.MaxWave};
}

// Makes a new piece on each call, so setting its level touches no piece that the player owns. An
// id that isn't a number becomes 0.
Ref<AirplaneEquipInfo> BuildOperationWatchtowerHandler::GetAirplaneEquip(const std::string& equipID, int32_t sLevel) {
    const auto piece = Make<AirplaneEquipInfo>(NumberOrZero(equipID));
    piece->StrengthenLevel.SetValue(sLevel);
    return piece;
}

Ptr<ScienceModel> BuildOperationWatchtowerHandler::GetScienceModelByID(int32_t scienceID) {
    return Systems().Science()->Controller().GetScienceModelByID(scienceID);
}

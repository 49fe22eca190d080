/*
 * Turns a compact text table into lookup lists: for an attribute, the effects that feed it, in the
 * order in which they are written. The constructor does the whole work. It sends the rows of the
 * table, and then texts assembled in code for rallies and training costs, through AddEffects,
 * which has ParseEntry turn each piece into an EffectContainer. Last it notes which attributes
 * have a formula of their own. After that the two maps are just read, so returned pointers stay
 * valid as long as the mapper. An unknown kind, area or calculation throws during construction,
 * not later in a calculation.
 */
#include "effects/AttributeEffectMapper.h"

#include <sstream>
#include <stdexcept>

#include "effects/CustomizedFormulas.h"
#include "engine/text/Parse.h"

// An effect is written as its kind and its id:
//
//   G1897             a game effect                     B55     what the table of building levels adds
//   O11               an office's effect                F4      a figure of the buildings themselves, as the barracks' speed
//   S17[ATK]          a skill of heroes who guard       H15     an effect of a march's heroes
//                     that area
//   G1837/1838        the first attribute of the row has 1837, the second 1838
//   G88:Add           merges by another calculation than that of the row
//
// Formulas ask for an effect by its place in the list: so a new one goes to the end. The ids are the server's, also
// those that look wrong, such as 101010 and the 2286 in two rows.
namespace {

// One text serves several attributes that differ in some ids. It is parsed anew for each
// attribute, whose position in the list picks the id where an entry offers several between
// slashes. Reordering the attributes therefore means reordering those ids in every entry of the
// row.
struct Row {
    std::vector<AttributeType> attributes;
    CalculationType calculation;
    // Places count from 0: in the row of TrapTrainCost, G1933 is 0, G1713 is 1, G1716 is 2 and
    // S20[ATK] is 3. GetValueByIndex is asked for these numbers.
    const char* effects;
};

// Built at the first call and kept until the program ends. The texts stay unparsed here, so a slip
// in one compiles and shows when the mapper is constructed. The order of the rows carries no
// meaning; the order within a row does.
const std::vector<Row>& Rows() {
    using enum AttributeType;
    using enum CalculationType;
    // Ids between slashes follow the order of the row's attributes, which need not be the order of
    // the numbers. In the row of WoodOutPut, stone is the second attribute: it takes G51, O16 and
    // S12 from the three entries with slashes, and shares G1900 and G1850 with the other
    // resources.
    static const std::vector<Row> rows = {
        // clang-format off
        {{FootArmyTrainCost, RideArmyTrainCost, BowArmyTrainCost, CarArmyTrainCost}, Devided, "G1897 G1713 G1715 S17[ATK] G1837/1838/1839/1840 G1933 G2322 G2323 G2324 G2325"},
        {{TrapTrainCost}, Devided, "G1933 G1713 G1716 S20[ATK]"},
        {{FootArmyTrainLimit, RideArmyTrainLimit, BowArmyTrainLimit, CarArmyTrainLimit}, Multiply, "F4:InsideAdd S3[ATK] G1167 O11 S79/80/81/82[ATK]:Add S83[ATK]:Add G1169 G131"},
        {{WallTrapMaxCapacity}, Multiply, "S55[DEF] G1988 G88:Add"},
        {{WoodOutPut, StoneOutPut, IronOutPut, FoodOutPut}, Multiply, "G1900 G50/51/52/53 G1850 O2/16/15/1 S10/12/11/9[ECO]"},
        {{SprayPaintOutPut}, Multiply, "G1991 S230[ECO]"},
        {{WoodCollectSpeed, StoneCollectSpeed, IronCollectSpeed, FoodCollectSpeed}, Multiply, "G65 G153/156/155/154 O4"},
        {{BuildReduceCostWood, BuildReduceCostStone, BuildReduceCostIron, BuildReduceCostFood}, MultiplySub, "O19 G207 S226[ECO]:Devided G2047/2048/2049/2046 G2043/2044/2045/2042:Subtract"},
        {{MarchQueue}, Add, "G55 O32 B55"},
        {{WorldMarchMaxSoldier}, Multiply, "G8 O31 S108[ATK] G56 G2052 O25 O35 S107[TEC] H15:Add B56:Add"},
        {{BuildFreeTime}, Add, "G1168 S113[ECO]"},
        {{BuildSpeed}, Devided, "G68 S97[TEC] O5"},
        {{ProtectedResource}, Multiply, "G72:InsideAdd G38 S109[TEC] G2191"},
        {{FootArmyFoodCost, RideArmyFoodCost, BowArmyFoodCost, CarArmyFoodCost}, Devided, "G1721/1722/1723/1724 G64 S111[TEC]"},
        {{FootArmyTrainTime, RideArmyTrainTime, BowArmyTrainTime, CarArmyTrainTime}, Devided, "F2 G113/114/115/116 O7 S13/14/15/16[ATK] G66 G1934"},
        {{TrapTrainTime}, Devided, "F3 O18 S19[ATK] G67"},
        {{ArmyTrainMaxCount}, Multiply, "G1167 O11 G131:Add"},
        {{CityDefenseMaxValue}, Add, "G125 S56[DEF]"},
        {{DefenseFacilityBattleCapcity}, Multiply, "G1741 O26 B1741"},
        {{TechResearchSpeed}, Devided, "O6 G69 B69 S101[TEC] G1913"},
        {{TechResearchWoodCost, TechResearchStoneCost, TechResearchIronCost, TechResearchFoodCost}, Devided, "G1939/1942/1941/1940:MultiplySub G1717 G1912 O20 S256[TEC] B1717:MultiplySub"},
        {{TechFreeTime}, Customize, "G1856 S257[TEC]"},
        {{CureSoldierWoodCost, CureSoldierStoneCost, CureSoldierIronCost, CureSoldierFoodCost}, MultiplySub, "G108 G1935/1938/1937/1936 S2[ECO]:Devided"},
        {{HospitalSoldierCapcity}, Add, "G73 G57:Multiply O12:Multiply F1 S78[ECO]:Multiply S274[ECO] G2153"},
        {{CureSoldierTime}, Devided, "G121 S1[ECO]"},
        {{FootArmyLoad, RideArmyLoad, BowArmyLoad}, Multiply, "G78 G1825 O3 G1729/1730/1731"},
        {{CarArmyLoad}, Multiply, "G78 G1825 G1871 O3 G1732"},
        {{FootArmyAtk, RideArmyAtk, BowArmyAtk, CarArmyAtk}, Multiply, "G1827:Add B1011/1013/1015/1017 B2021/2022/2023/2024 B6 B1824 O8 G1836 G1824 G1010 G1011/1013/1015/1017 O24/23/22/21 G1898 G6 G2150"},
        {{CarArmyAtkOnTrap}, Multiply, "G1207 G1208"},
        {{FootArmyDefense, RideArmyDefense, BowArmyDefense, CarArmyDefense}, Multiply, "G1828:Add G1834 G1824 G1030 G1031/1033/1035/1037 B1031/1033/1035/1037 B2021/2022/2023/2024 B7 B1824 O9 O24/23/22/21 S152/155/158/161[DEF] G1899 G7 G2151"},
        {{FootArmyHP, RideArmyHP, BowArmyHP, CarArmyHP}, Multiply, "G1829:Add B1041/1043/1045/1047 B2021/2022/2023/2024 B5 B1824 O10 G1835 G1824 G1050 G1041/1043/1045/1047 O24/23/22/21 G2051 G5 G2152"},
        {{DefenderAtk}, Multiply, "G1857 G1220 G1921 O28 S57[DEF] S117[DEF] S290[DEF]"},
        {{DefenderDefense}, Multiply, "G1857 G1230 G1921 O29 S58[DEF] S115[DEF] S185[DEF] S290[DEF]"},
        {{DefenderHP}, Multiply, "G1857 G2036 G1921 O30 S59[DEF] S149[DEF] S118[DEF] S290[DEF]"},
        {{AllianceMemberMax}, Add, "G141 B2121:Multiply"},
        {{AllianceHelpTime}, Add, "S102[TEC]:Multiply G142 B142"},
        {{AllianceTeamMax}, Multiply, "O25 S107[TEC] G144:Add B1815:Add B144"},
        {{AllianceTradeMax}, Multiply, "F5 G140:Add O13"},
        {{AllianceTradeRate}, Add, "F6 G139:Subtract"},
        {{ArmyEfficiency}, Add, "G64 S111[TEC]"},
        {{WorldMarchTime}, Devided, "G60 G59 G81 G75 G58 G1696 G1822 G74 B75 B58 G95"},
        {{HeroMarchViewTime}, Devided, "H1 H2 G2009 G1826 G1925 G1890 G4000 O33 G1928 G2059 G2278 G2321 G2443"},
        {{RTroopMarchSpeed}, Multiply, "G60 O33"},
        {{HELP_ARMY_ALL_BUFF}, Multiply, "G2030 B2030"},
        {{FootArmyBeHurt}, Multiply, "G1071 G1918"},
        {{BowArmyDamage}, Multiply, "G1065 G1066"},
        {{DefFacility2FootArmyHurt, DefFacility2RideArmyHurt, DefFacility2BowArmyHurt}, Multiply, "G1591/1593/1595 G1592/1594/1596"},
        {{DefFacilityAttack}, Multiply, "G1692 O27"},
        {{SHELTER_CAPACITY}, Multiply, "G1993 S228[ECO]"},
        {{ADD_FORMATION}, Add, "B2125 G2125"},
        {{SPRAY_PAINT_SKILL_BOOK_REDUCE}, Subtract, "G2099 G2464:Devided"},
        {{SCIENCE_NEED_POINT_BUILDING, SCIENCE_NEED_POINT_FIGHT}, Devided, "G1943/1944 B1943/1944 S209/208[TEC]:Customize S322[TEC]:Customize"},
        {{ReduceEnemyAttack, ReduceEnemyDefence, ReduceEnemyHp}, Multiply, "G2016/2017/2018 S238/239/240[DEF]"},
        {{SPRAY_USE_REDUCE}, Devided, "S282[ECO] G2463"},
        {{OFFICE_ADD_EFFECT_PLANE_6}, Multiply, "O92 G2181 G2336"},
        {{OFFICE_ADD_EFFECT_PLANE_8}, Multiply, "O93 G2341"},
        {{HeroSpace}, Add, "G1681"},
        {{AllianceHelpNum}, Add, "G161"},
        {{HeroGuardSoltEconomics}, Add, "G1601"},
        {{HeroGuardSoltAttack}, Add, "G1602"},
        {{HeroGuardSoltDefense}, Add, "G1603"},
        {{HeroGuardSoltTechnology}, Add, "G1604"},
        {{HeroMarchSolt}, Add, "G1611"},
        {{Hero_Quick_Fire}, Add, "G1746"},
        {{Hero_Quick_Compose}, Add, "G1747"},
        {{Hero_Quick_RankCompose}, Add, "G1748"},
        {{StaminaUpperLimit}, Add, "G1682"},
        {{LIGHTING_STRIKE_FREE_0}, Add, "G1820"},
        {{LIGHTING_STRIKE_FREE_1}, Add, "G1744"},
        {{LIGHTING_STRIKE_FREE_2}, Add, "G1745"},
        {{LIGHTING_STRIKE_FREE_3}, Add, "G1819"},
        {{RTS_Fight_Energy}, Add, "G2050"},
        {{CRUSADE_APPEND1}, Add, "G2073"},
        {{CRUSADE_APPEND2}, Add, "G2080"},
        {{CRUSADE_APPEND3}, Add, "G2081"},
        {{CRUSADE_APPEND4}, Add, "G2082"},
        {{ADD_AIR_FORCE_POINT}, Add, "B2122"},
        {{ADD_AIR_FORCE_CHANCE}, Add, "B2123"},
        {{RESOURCE_SHIELD}, Add, "G2132"},
        {{ROOKIE_LOSE_SHIELD}, Add, "G2133"},
        {{HELP_ALLY_SHIELD}, Add, "G2134"},
        {{ORDER_SHIELD}, Add, "G2135"},
        {{BATTLEFLAG_TIME_UP}, Add, "S280[ECO]"},
        {{TD_CRITICAL_HIT_PROBABILITY}, Add, "G3013"},
        {{TD_TECHNOLOGY_CRITICAL_HIT_DAMAGE}, Add, "G3014"},
        {{TD_BOSS_CRITICAL_HIT_PROBABILITY}, Add, "G3017"},
        {{BarrackTrainMaxCount}, Multiply, "O11"},
        {{FootArmyStrengthenAtk}, Multiply, "G1733"},
        {{RideArmyStrengthenAtk}, Multiply, "G1734"},
        {{BowArmyStrengthenAtk}, Multiply, "G1735"},
        {{CarArmyStrengthenAtk}, Multiply, "G1736"},
        {{RobotSupplyAtk}, Multiply, "G1827"},
        {{RobotSupplyDef}, Multiply, "G1828"},
        {{RobotSupplyHp}, Multiply, "G1829"},
        {{AllianceTradeSpeed}, Multiply, "O14"},
        {{MassAtk}, Multiply, "G2037"},
        {{MassDef}, Multiply, "G2038"},
        {{MassHP}, Multiply, "G2039"},
        {{MassAll}, Multiply, "G2040"},
        {{HeroExpCardValue}, Multiply, "G2025"},
        {{HeroRankExpCardValue}, Multiply, "G2027"},
        {{HeroRecruitGoldCost}, Multiply, "G1738"},
        {{BuyGoodsGoldCost}, Multiply, "G1739"},
        {{StaminaRecoverIntervalTime}, Multiply, "G106"},
        {{MarchSpeed}, Multiply, "G1742"},
        {{RAtkFieldMonsterMarchSpeed}, Multiply, "G59"},
        {{RideArmyDamage}, Multiply, "G101010"},
        {{DefFacilityReduceDamage}, Multiply, "G1860"},
        {{CrossServerAtk}, Multiply, "G1791"},
        {{CrossServerDef}, Multiply, "G1792"},
        {{CrossServerHp}, Multiply, "G1793"},
        {{ALLIANCE_ADD_ATK}, Multiply, "G2055"},
        {{ALLIANCE_ADD_DEF}, Multiply, "G2056"},
        {{ALLIANCE_ADD_HP}, Multiply, "G2057"},
        {{HERO_RANK_CHIP_REDUCE}, Multiply, "G2097"},
        {{MAGIC_EIGHT_CHIP_INCREASE}, Multiply, "G2102"},
        {{BRAVE_ACTION_INCREASE}, Multiply, "G2103"},
        {{BREAK_EQUIPMENT_COIN_INCREASE}, Multiply, "G2104"},
        {{STRENGTHEN_ENEMY_NO_FIGHT}, Multiply, "G2175"},
        {{STRENGTHEN_ATK_ENEMY_LOWER_ATTRIBUTE}, Multiply, "G2176"},
        {{STRENGTHEN_DEF_ENEMY_LOWER_ATTRIBUTE}, Multiply, "G2177"},
        {{STRENGTHEN_DARK_ASSASSIN_SKILL_EFFECT}, Multiply, "G2188"},
        {{STRENGTHEN_GEEK_SKILL_EFFECT}, Multiply, "G2189"},
        {{STRENGTHEN_INTEL_EXPERT_SKILL_EFFECT}, Multiply, "G2190"},
        {{STRENGTHEN_DEVELOPMENT_AIR_SCIENCE}, Multiply, "G2178"},
        {{STRENGTHEN_WAR_AIR_SCIENCE}, Multiply, "G2186"},
        {{STRENGTHEN_MARCH_AIR_SCIENCE}, Multiply, "G2187"},
        {{DEV_AREA_AIR_FORCE_TECH_IMPROVE}, Multiply, "S308[ECO]"},
        {{RTS_CAT_HP_UP}, Multiply, "B2286"},
        {{RTS_CAVALRY_HP_UP}, Multiply, "B2284"},
        {{RTS_INFANTRY_HP_UP}, Multiply, "B2286"},
        {{RTS_ARCHER_DAMAGE_UP}, Multiply, "B2285"},
        {{STRENGTHEN_FIGHT_CAVALRY_ATTRIBUTES}, Multiply, "B2291"},
        {{STRENGTHEN_FIGHT_ARCHER_ATTRIBUTES}, Multiply, "B2292"},
        {{STRENGTHEN_FIGHT_INFANTRY_CAR_ATTRIBUTES}, Multiply, "B2293"},
        {{OFFICE_ADD_EFFECT_PLANE_2}, Multiply, "O85"},
        {{OFFICE_ADD_EFFECT_PLANE_4}, Multiply, "O86"},
        {{OFFICE_ADD_EFFECT_PLANE_7}, Multiply, "O87"},
        {{OFFICE_ADD_EFFECT_PLANE_5}, Multiply, "O91"},
        {{OFFICER_GLORY_MATERIAL_EXP_IMPROVE}, Multiply, "G2350"},
        {{SCORE_ACTIVITY_SCORE_IMPROVE}, Multiply, "G2367"},
        {{TD_ADD_ATK_RANGE}, Multiply, "G3003"},
        {{TD_INSPIRE}, Multiply, "G3004"},
        {{TD_EXHILARATING}, Multiply, "G3005"},
        {{TD_WEAKNESS_STRESS}, Multiply, "G3006"},
        {{TD_ADK_EXACT}, Multiply, "G3007"},
        {{TD_MACHINE_GUN_INJURIES}, Multiply, "G3008"},
        {{TD_DAMAGE_PROLONGATION}, Multiply, "G3009"},
        {{TD_FREEZING_TIME}, Multiply, "G3010"},
        {{TD_MULTIPLE_SHELLS}, Multiply, "G3011"},
        {{TD_SINGLE_TARGET_CHANGE_SCOPE}, Multiply, "G3012"},
        {{TD_PROPS_CONSUMPTION}, Multiply, "G3021"},
        {{CityDefenseFireSpeed}, Devided, "G122"},
        {{HeroEvolveMaterialCost}, Devided, "G2026"},
        {{StaminaCostWorldBoss}, Devided, "G1821"},
        {{StaminaCostLargeMonster}, Devided, "G1823"},
        {{StaminaCostPerFieldMonster1}, Devided, "G2072"},
        {{StaminaCostPerFieldMonster2}, Devided, "G2075"},
        {{StaminaCostPerFieldMonster3}, Devided, "G2078"},
        {{StaminaCostPerFieldMonster4}, Devided, "G2079"},
        {{METAL_IMPROVE}, Devided, "G2156"},
        {{TACTICAL_EXERCISE_POINT_REDUCE}, Devided, "G2095"},
        {{BLACK_MARKET_COIN_REDUCE}, Devided, "G2096"},
        {{COMMAND_LEVEL_REDUCE}, Devided, "G2098"},
        {{OFFICE_REDUCE_CD_PLANE_2}, Devided, "O76"},
        {{OFFICE_REDUCE_CD_PLANE_4}, Devided, "O77"},
        {{OFFICE_REDUCE_CD_PLANE_7}, Devided, "O78"},
        {{OFFICE_REDUCE_CD_PLANE_5}, Devided, "O82"},
        {{OFFICE_REDUCE_CD_PLANE_6}, Devided, "O83"},
        {{OFFICE_REDUCE_CD_PLANE_8}, Devided, "O84"},
        {{EFFECTIVE_TROOP_DESIGN_UPGRADE}, Devided, "G2460"},
        {{StaminaCostFieldMonster}, Subtract, "G2054"},
        {{DRAWING_EXPEND_REDUCE}, Subtract, "G2100"},
        {{SHOVEL_EXPEND_REDUCE}, Subtract, "G2101"},
        {{REFORM_SHOVEL_EXPEND_REDUCE}, Subtract, "G2349"},
        {{TD_AUTOMATIC_SYNTHESIS_TIME}, Subtract, "G3022"},
        {{CRUSADE_CONTROL}, Customize, "G2068"},
        {{CRUSADE_FREE_QUEUE}, Customize, "G2070"},
        {{HERO_PRISON_VALUE_EFFECT}, Customize, "S293[ECO]"},
        {{TD_ADD_ATK}, Customize, "G3000"},
        {{TD_ADD_CHIP_CRITICAL_HIT_DAMAGE}, Customize, "G3001"},
        {{TD_ADD_ATK_SPEED}, Customize, "G3002"},
        {{TD_BOSS_BLOOD_LOSS}, Customize, "G3015"},
        {{TD_MONSTER_BLOOD_LOSS}, Customize, "G3016"},
        {{TD_FLIGHT_UNIT_DAMAGE}, Customize, "G3018"},
        {{TD_SKILL_CHARGE}, Customize, "G3023"},
        {{TD_BUY_TURRET_GOLD}, Customize, "G3024"},  // clang-format on
    };
    return rows;
}

// Reads what stands behind the colon. A refused name throws, because falling back to the row's
// calculation would let a misspelt suffix change results without a sign.
CalculationType ParseCalculation(std::string_view name) {
    CalculationType type;
    if (ParseEnum(name, type)) return type;
    throw std::logic_error("an attribute row names the calculation " + std::string(name));
}

// Translates the letters in brackets. The match is exact, and an unknown code throws instead of
// leaving the area at its initial value.
EnumHeroGuradArea ParseArea(std::string_view code) {
    constexpr std::pair<const char*, EnumHeroGuradArea> areas[] = {{"ECO", EnumHeroGuradArea::AREA_ECONOMICS},
                                                                   {"TEC", EnumHeroGuradArea::AREA_TECHNOLOGY},
                                                                   {"ATK", EnumHeroGuradArea::AREA_ATTACK},
                                                                   {"DEF", EnumHeroGuradArea::AREA_DEFENSE}};
    for (const auto& [text, area] : areas)
        if (code == text) return area;
    throw std::logic_error("an attribute row names the area " + std::string(code));
}

// Sets the category together with the one id field that belongs to it; readers pick the field by
// the category, so the two must match. The number is cast without being compared with the enum,
// which lets ids through that have no name there.
void SetEffect(EffectContainer& container, char kind, int32_t id) {
    switch (kind) {
        case 'G':
            container.category = EffectCategory::kGameEffect;
            container.gameEffect = static_cast<GameEffect>(id);
            return;
        case 'O':
            container.category = EffectCategory::kOfficeEffect;
            container.officeEffect = static_cast<OfficeEffect>(id);
            return;
        case 'S':
            container.category = EffectCategory::kGarrisonEffect;
            container.heroSkillEffect = static_cast<SkillAddType>(id);
            return;
        case 'B':
            container.category = EffectCategory::kBuildLevelEffect;
            container.buildLevelEffect = static_cast<BuildLevelEffect>(id);
            return;
        case 'F':
            container.category = EffectCategory::kFunBuildEffect;
            container.funBuildEffect = static_cast<FunBuildEffect>(id);
            return;
        case 'H':
            container.category = EffectCategory::kHeroMarchEffect;
            container.heroMarchEffect = static_cast<HeroMarchEffect>(id);
            return;
        // The message starts from a std::string because a char added to a plain literal would move
        // the pointer. A new kind needs a case here and one in
        // BuffComputationSystem::OtherEffectValue, or it contributes nothing.
        default: throw std::logic_error(std::string("an attribute row names the kind ") + kind);
    }
}

// "S79/80/81/82[ATK]:Add" for the attribute at this position of its row.
EffectContainer ParseEntry(std::string entry, size_t position, CalculationType calculation) {
    // Strips the entry from its end: first the calculation, then the area, until the letter and
    // the ids are left. At position 2 the example above yields Add, AREA_ATTACK and, out of the
    // four ids, 81 as a kGarrisonEffect.
    EffectContainer container;
    container.calculationType = calculation;
    // The colon has to go before the bracket: cutting at the bracket first would drop the
    // calculation along with the area, and S83[ATK]:Add would merge by its row's Multiply.
    if (size_t colon = entry.find(':'); colon != std::string::npos) {
        container.calculationType = ParseCalculation(std::string_view(entry).substr(colon + 1));
        entry.resize(colon);
    }
    // Three characters are read from behind the bracket, and the closing one is ignored. An entry
    // without brackets keeps the initial garrisonArea, which matters for S alone, since just
    // kGarrisonEffect is looked up by area.
    if (size_t bracket = entry.find('['); bracket != std::string::npos) {
        container.garrisonArea = ParseArea(std::string_view(entry).substr(bracket + 1, 3));
        entry.resize(bracket);
    }
    // Drops the kind's letter. The pieces are views into entry, so entry must not be changed from
    // here on.
    const std::vector<std::string_view> ids = Split(std::string_view(entry).substr(1), '/');
    // A single id is shared: G1933 goes to the four costs of its row. With several, the position
    // decides, so G1721/1722/1723/1724 gives 1721 at position 0 and 1723 at position 2.
    const size_t place = ids.size() == 1 ? 0 : position;
    // Catches a row that has gained an attribute while one of its entries still lists the old ids:
    // with three ids, position 3 throws here instead of reading past the end.
    if (place >= ids.size()) throw std::logic_error("an attribute row has too few ids in " + entry);
    // entry[0] exists, as substr(1) above throws for an empty entry.
    SetEffect(container, entry[0], ParseNumber<int32_t>(ids[place]).value());
    return container;
}

// The game effect that follows the first one after so many steps.
std::string GameEntry(GameEffect first, int32_t steps = 0, const char* suffix = "") {
    // Starts with a space, so that entries can be strung together as they are; a space in front of
    // a whole text is skipped when AddEffects cuts it up.
    return " G" + std::to_string(static_cast<int32_t>(first) + steps) + suffix;
}

// Attributes of rallies and of training costs have consecutive numbers.
AttributeType Following(AttributeType first, int32_t steps) {
    // Relies on the declaration of AttributeType: a value inserted among the rally or training
    // attributes there would shift the effects of those behind it to other attributes, and the
    // compiler would accept it.
    return static_cast<AttributeType>(static_cast<int32_t>(first) + steps);
}

// The twelve attributes of rallies: attack, defence and health of each kind of troops. B2040 raises only the first of
// them, as on the server.
std::string RallyEffects(int32_t index) {
    // The index runs by kind of troops and, within it, by attack, defence and health. So index % 3
    // picks the bonus for that figure of any troops, and index itself the bonus for these troops.
    // Index 4, defence of the second kind, gets MASS_ATK + 1, MASS_ALL and MASS_INFANTRY_ATK + 4.
    std::string effects = GameEntry(GameEffect::MASS_ATK, index % 3) + GameEntry(GameEffect::MASS_ALL) +
                          GameEntry(GameEffect::MASS_INFANTRY_ATK, index);
    // Appended last, so that places 0 to 2 mean the same for the twelve attributes.
    return index == 0 ? effects + " B2040" : effects;
}

// Training costs by troop (cavalry, chariots, archers, infantry) and resource (wood, food, iron, stone).
std::string TrainingCostEffects(int32_t index) {
    // Follows the order of the sixteen training attributes, cavalry first, and not that of the
    // table above, where infantry leads.
    constexpr GameEffect ofTroops[] = {
        GameEffect::RIDE_ARMY_TRAIN_RESOURCE_REDUCE, GameEffect::CAR_ARMY_TRAIN_RESOURCE_REDUCE,
        GameEffect::BOW_ARMY_TRAIN_RESOURCE_REDUCE, GameEffect::FOOT_ARMY_TRAIN_RESOURCE_REDUCE};
    // Four resources per kind of troops: index 6 gives troop 1 and resource 2, the iron of
    // chariots; index 15 gives 3 and 3, the stone of infantry.
    const int32_t troop = index / 4, resource = index % 4;
    // Mixes what several costs share with what one has alone. For index 6 the specific entries are
    // ofTroops[1], two effects that lie 2 steps from their first, for iron, and one that lies 6
    // steps from its first, for just this pair of troop and resource. Entries without a suffix get
    // Devided from the constructor.
    std::string effects = "G1897 G1713:MultiplySub G1715 S17[ATK]" + GameEntry(ofTroops[troop]) + " G1933" +
                          GameEntry(GameEffect::CHRISTMAS_GIFT_CARD_WOOD, resource) +
                          GameEntry(GameEffect::TRAINING_CAV_WOOD_REDUCE, index) +
                          GameEntry(GameEffect::TRAINING_SOLDIERS_WOOD_REDUCE, resource, ":MultiplySub");
    // Concerns index 1, 5, 9 and 13. The entry goes behind the nine common ones, so places 0 to 8
    // hold the same kind of effect in the sixteen lists.
    return resource == 1 ? effects + " G2563" : effects;  // an event makes food free, and nothing else
}

}  // namespace

void AttributeEffectMapper::AddEffects(AttributeType attribute, size_t position, CalculationType calculation,
                                       const std::string& effects) {
    // Creates an empty list when the attribute is new, so a list with entries is the sign that an
    // earlier row has claimed it.
    std::vector<EffectContainer>& list = mAttributes[attribute];
    // Also catches a clash between the table and the attributes counted up by Following. Without
    // it the second text would be appended, and the general formula would merge both.
    if (!list.empty()) throw std::logic_error(EnumText(attribute) + " has two rows");
    std::istringstream entries(effects);
    for (std::string entry; entries >> entry;) list.push_back(ParseEntry(entry, position, calculation));
}

AttributeEffectMapper::AttributeEffectMapper() {
    for (const Row& row : Rows())
        for (size_t position = 0; position < row.attributes.size(); ++position)
            AddEffects(row.attributes[position], position, row.calculation, row.effects);
    constexpr int32_t rallyAttributes = 12, trainingCosts = 16;
    // Position 0 suits because the assembled texts hold one id per entry; what differs between the
    // attributes is already in the text made for i.
    for (int32_t i = 0; i < rallyAttributes; ++i)
        AddEffects(Following(AttributeType::MassInfantryAtk, i), /*position=*/0, CalculationType::Add, RallyEffects(i));
    // Devided is the default here as in the table's rows of training costs, so such reductions add
    // up in the divisor: 0.25 and 0.25 make it 1.5.
    for (int32_t i = 0; i < trainingCosts; ++i)
        AddEffects(Following(AttributeType::TRAINING_CAV_WOOD_REDUCE, i), /*position=*/0, CalculationType::Devided,
                   TrainingCostEffects(i));
    // The map keeps the address of the formula inside its row. Hence the loop by reference, as the
    // address of a copy would dangle, and hence the rows of CustomizedFormulas() must outlive the
    // mapper. emplace keeps the first entry and reports a second one, which throws instead of
    // being dropped.
    for (const CustomizedFormulaRow& row : CustomizedFormulas())
        for (AttributeType attribute : row.attributes)
            if (!mFormulas.emplace(attribute, &row.formula).second)
                throw std::logic_error(EnumText(attribute) + " has two formulas");
}

// Null for an attribute that has no row; BuffComputationSystem then merges nothing instead of
// failing.
const std::vector<EffectContainer>* AttributeEffectMapper::GetEffectContainerByAttrType(AttributeType type) const {
    auto found = mAttributes.find(type);
    return found == mAttributes.end() ? nullptr : &found->second;
}

// Null tells BuffComputationSystem::Compute to take the general formula. An attribute may have
// both a formula and a list, and then the formula can fetch entries of the list by their place.
const CustomizedFormula* AttributeEffectMapper::TryGetCustomizedFormula(AttributeType type) const {
    auto found = mFormulas.find(type);
    return found == mFormulas.end() ? nullptr : found->second;
}

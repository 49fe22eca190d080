/*
 * Builds the list of power categories, each with its present value and the ways to raise it. A
 * fixed table pairs each row with a condition taken from the switches, and the rows whose
 * condition holds are copied out in the table's order. Nothing is kept between calls.
 */
#include "player/power/FightingPowerCellConfig.h"

#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"

std::vector<FightingPowerCellConfig> FightingPowerCellConfig::CellConfigs() {
    using enum FightingCellType;
    using enum FightEnhanceType;
    // The values are read out as plain numbers, so the cells are a snapshot: after a change of
    // power or switches, CellConfigs has to be called again.
    const PowerModel& power = Me().PowerModel;
    const SwitchModel& switches = Tuning().Switch;
    // One switch governs three rows: heroes on guard, heroes in office and the commander. Rows
    // that list no ways to raise them, such as AirForce, get an empty SubCellConfigs, and
    // CanExpand is false for them.
    const bool heroes = !switches.ItemSwitch.TowerDefence_HideHeroSwitch;
    // clang-format off
    const std::pair<bool, FightingPowerCellConfig> rows[] = {
        {true, {"105024", Army, power.ArmyPower.Value(),  // "Troop power"
                // "Unlock stronger troops", "Train troops"
                {{"fightinginfonew_tip_army1", "ImpPower_01", TagArmyUnlock}, {"161424", "ImpPower_02", TagArmyTrain}}}},
        {true, {"105025", Building, power.BuildingPower.Value(),  // "Building power"
                {{"fightinginfonew_tip_building1", "ImpPower_03", TagBuildingUpgrade}}}},  // "Upgrade buildings"
        {!switches.ItemSwitch.TowerDefence_HideScienceSwitch, {"105026", Science, power.SciencePower.Value(),
                {{"achievement_category_name_3", "ImpPower_04", TagScienceResearch}}}},  // "Research"
        {!switches.ItemSwitch.TowerDefence_HideAirforceSwitch,
                {"airforce_power_text", AirForce, power.AirForcePower.Value() + power.EquipPower.Value()}},
        {true, {"105027", Defence, power.FortPower.Value(),  // "Trap power"
                {{"fightinginfonew_tip_defence1", "ImpPower_05", TagDefenceUnlock},  // "Unlock stronger traps"
                 {"fightinginfonew_tip_defence2", "ImpPower_06", TagDefenceBuild}}}},  // "Build traps"
        {heroes, {"105155", GarrisonHero, power.GarrisonHeroPower.Value()}},  // "Power of heroes on guard"
        {heroes, {"105154", CabinetHero, power.CabinetHeroPower.Value()}},  // "Power of heroes in office"
        {heroes, {"105022", Hero, power.PlayerPower.Value(),  // "Commander power"
                // "Recruit heroes", "Upgrade heroes"
                {{"161400", "ImpPower_07", TagHeroRecruit}, {"161402", "ImpPower_06", TagHeroUpgrade},
                 {"fightinginfonew_tip_hero3", "ImpPower_09", TagHeroPromote}}}},  // "Promote heroes"
        {switches.BigBookModel.IsUnlock(), {"bigbook_power_desc", BigBook, power.BigBookPower.Value()}},
    };
    // clang-format on
    std::vector<FightingPowerCellConfig> cells;
    // Hidden rows are built too and dropped only here. Of the nine, six remain if only the heroes
    // are hidden.
    for (const auto& [isShown, cell] : rows)
        if (isShown) cells.push_back(cell);
    return cells;
}

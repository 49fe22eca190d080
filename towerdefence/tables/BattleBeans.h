#pragma once
// The tables of the battle. Chances and bonuses are ten-thousandths, distances and scales thousandths, times
// milliseconds; a name is the number N of the text "td_N". Lists have "|" between entries and "+" inside them. Columns
// that no code names, such as t_unlock_equip1, have no effect: they are there because the files have them.

#include "towerdefence/tables/BeanBase.h"

namespace TD {

// A stage; its id is its number. t_abname is the row of t_globalBean that names its map, t_active_func the function
// that it opens (SaveManager).
TD_TABLE(t_mapBean, (Int, t_id), (Int, t_cost), (Int, t_name), (Int, t_abname), (Words, t_spaw_monster), (Int, t_boss),
         (Words, t_boss_award), (Words, t_award), (Words, t_award_tech), (Words, t_active_area), (Int, t_active_func),
         (Int, t_type))

// An elite stage, which opens when he has won a stage after t_normal_stage. t_use_towers: tower+level+star+seat|...
TD_TABLE(t_elitelevelBean, (Int, t_id), (Int, t_cost), (Int, t_name), (Words, t_thumbnail), (Int, t_abname),
         (Words, t_spaw_monster), (Int, t_boss), (Words, t_boss_award), (Words, t_award), (Words, t_award_tech_1),
         (Words, t_use_towers), (Words, t_elite_award), (Words, t_award_tech_2), (Int, t_money), (Int, t_normal_stage))

template <class Stage>  // a row of either table
bool HasBoss(const Stage& stage) {
    return stage.t_boss == 1;
}

// Single values, by the ids of Global.
TD_TABLE(t_globalBean, (Int, t_id), (Words, t_string), (Int, t_int))

// t_type is its family, t_atk_speed its shots in ten seconds, t_bj_gailv and t_bj_atk the chance and the bonus of a
// critical hit; t_unlock_attrN counts from star N on.
TD_TABLE(t_towerBean, (Int, t_id), (Int, t_name), (Int, t_des), (Int, t_type), (Int, t_quality), (Words, t_icon),
         (Words, t_res), (Int, t_scale), (Int, t_bullet), (Int, t_base_atk), (Int, t_shoot_range), (Int, t_atk_speed),
         (Int, t_bj_gailv), (Int, t_bj_atk), (Int, t_add_atk), (Int, t_add_atk_star), (Int, t_full_star),
         (Int, t_full_level), (Words, t_buff), (Int, t_drop_stage), (Words, t_unlock), (Int, t_unlock_attr5),
         (Int, t_unlock_attr10), (Int, t_unlock_attr15), (Int, t_unlock_attr20), (Int, t_unlock_attr30),
         (Words, t_unlock_equip1), (Words, t_unlock_equip2), (Words, t_unlock_equip3), (Words, t_unlock_equip4),
         (Int, t_bullet_type), (Int, t_sound), (Int, t_power))

// The price of a new tower, by the level at which towers are built.
TD_TABLE(t_towercostBean, (Int, t_id), (Int, t_base_cost), (Int, t_offline))

// With a t_aoe of 1 it hits all around.
TD_TABLE(t_bullet, (Int, t_id), (Words, t_effect_abname), (Words, t_hit_eff), (Int, t_move_speed), (Int, t_aoe),
         (Int, t_aoe_range), (Int, t_max_time))

// t_move_speed is in ten-thousandths of a unit a second. Hit points are the stage's. t_monster_type is a MonsterType; a
// t_move_type of 2 flies.
TD_TABLE(t_monsterBean, (Int, t_id), (Int, t_order), (Int, t_name), (Words, t_res), (Words, t_res_icon),
         (Words, t_res_drawing), (Words, t_vlog_text), (Int, t_blood_text), (Words, t_speed_text), (Int, t_shape_text),
         (Int, t_describe_text), (Int, t_scale), (Int, t_monster_type), (Int, t_move_type), (Int, t_move_speed),
         (Words, t_dead_eff))

// A world skill.
TD_TABLE(t_skillBean, (Int, t_id), (Words, t_effect_abname), (Words, t_skill_icon), (Int, t_skill_name), (Int, t_desc),
         (Int, t_atk_type), (Int, t_hurt_hp), (Int, t_hurt_interval), (Int, t_kill_small), (Words, t_buff),
         (Int, t_keep_time), (Int, t_use_count), (Int, t_add_hurt), (Int, t_max_level), (Words, t_charge))

// A chip at a level; its id is chip x 100 + level. Its effects are a PiecesEffType each.
TD_TABLE(t_piecesBean, (Int, t_id), (Int, t_level), (Int, t_eff_type), (Int, t_eff_type2), (Int, t_param1),
         (Words, t_param2), (Words, t_param3), (Words, t_param4), (Int, t_up_exp), (Int, t_con_exp))

// A fixed part, and three groups to draw from: id+count+weight|... With a t_duplicate_removal of 1 nothing comes twice.
// The row is for the stages from t_limit1 to t_limit_max, and group N is drawn from stage t_limitN on.
TD_TABLE(t_rewardBean, (Int, t_id), (Words, t_fixed_reward), (Int, t_number1), (Int, t_duplicate_removal1),
         (Words, t_reward_group1), (Int, t_limit1), (Int, t_number2), (Int, t_duplicate_removal2),
         (Words, t_reward_group2), (Int, t_limit2), (Int, t_number3), (Int, t_duplicate_removal3),
         (Words, t_reward_group3), (Int, t_limit3), (Int, t_limit_max))

TD_TABLE(t_soundBean, (Int, t_id), (Words, t_name), (Words, t_res_assetname), (Words, t_res_abname))

// The units of the columns.
inline float Seconds(int32_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }
inline float Units(int32_t thousandths) { return static_cast<float>(thousandths) / 1000; }
inline float Share(int32_t tenThousandths) { return static_cast<float>(tenThousandths) / 10000; }

namespace Global {
enum Id : int32_t {
    BuffEffects = 18,    // path|path|..., one for each BuffType
    SkillCooldown = 23,  // seconds
    IdleAreaCount = 31,
    BuildTowerMaxLevel = 34,
    HurtColors = 39,  // code+code+...
    Chapters = 43,    // first stage+last stage|...
    LanguageVersion = 45,
    SpecialTowerChance = 49  // in ten-thousandths
};
inline int32_t Int(int32_t id) { return t_globalBean::GetConfig(id)->t_int; }
inline const std::string& Words(int32_t id) { return t_globalBean::GetConfig(id)->t_string; }
}  // namespace Global

// The bundle of the map that a stage's t_abname means; empty when it means none. The table has "scene/map_xuedi.jpg"
// for "scene/map_xuedi_prefab.jpg".
inline std::string MapBundle(int32_t abname) {
    Ptr<const t_globalBean> row = t_globalBean::GetConfig(abname);
    const size_t ending = row ? row->t_string.find(".jpg") : std::string::npos;
    return ending == std::string::npos ? "" : std::string(row->t_string).insert(ending, "_prefab");
}

}  // namespace TD

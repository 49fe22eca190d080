#pragma once
// The tables that the guide and the windows read.

#include "towerdefence/tables/BeanBase.h"

namespace TD {

// A step of the guide; its id is group x 100 + its number there. With t_finish_step_style 0, a tap on its target ends
// it; otherwise GuideManager::StepEnd does. t_step_state is a StepState (GuideManager.cpp), t_shape a GuideMaskShape.
// A 1 as t_arrow_type shows the other arrow, as t_jump it offers to skip the step after some taps beside its target, as
// t_close_pop it closes windows first.
TD_TABLE(t_guideBean, (Int, t_id), (Words, t_op_desc), (Int, t_shape), (Int, t_arrow_x), (Int, t_arrow_y),
         (Int, t_desc_x), (Int, t_desc_y), (Int, t_desc), (Int, t_arrow_type), (Int, t_finish_step_style),
         (Int, t_step_state), (Int, t_jump), (Int, t_next_group_id), (Int, t_close_pop), (Words, t_dialog_ids))

// A line that the guide speaks; with a t_symmetric of 1 from the left.
TD_TABLE(t_dialogueBean, (Int, t_id), (Int, t_des), (Words, t_res), (Int, t_symmetric), (Int, t_note))

// Only t_name and t_icon are read.
TD_TABLE(t_itemBean, (Int, t_id), (Int, t_name), (Words, t_icon), (Int, t_desc), (Int, t_type), (Int, t_quality),
         (Int, t_stack), (Int, t_eff_id), (Int, t_max_level), (Words, t_show_in_shop), (Int, t_child_type),
         (Int, t_pieces_limit_count), (Words, t_pieces_suit_tower), (Words, t_resource_reward))

// Only t_duration is read: how many seconds a battle skill lasts.
TD_TABLE(t_buildingupBean, (Int, t_id), (Int, t_building_id), (Int, t_level), (Int, t_time), (Words, t_building_limit),
         (Words, t_cost), (Words, t_stock), (Words, t_res_protect), (Words, t_des), (Words, t_des2),
         (Words, t_unlcok_building), (Int, t_duration), (Int, t_power), (Words, t_turret_attribute_1),
         (Int, t_turret_attribute_2))

}  // namespace TD

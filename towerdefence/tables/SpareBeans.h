/*
 * Declares row types whose columns follow the order of the file's cells, since ReadCells takes the
 * cells one after another: leaving out or moving a column shifts those after it, and a row with
 * fewer cells than columns throws. A declaration loads nothing; GetConfig or GetKeys would do
 * that. The task table spells out both of its types with TD_BEAN, because TD_TABLE gives the twins
 * the same columns.
 */
#pragma once
// The tables that belong to the format, but that the game doesn't read.

#include "towerdefence/tables/BeanBase.h"

namespace TD {

// DataManager::Init tries this table's file by its name and keeps the cells as text, so that check
// doesn't pass through this type or its columns.
TD_TABLE(t_tableBean, (Int, t_id), (Words, t_csv))

TD_TABLE(t_buffBean, (Int, t_id), (Int, t_eff_type), (Words, t_param))

TD_TABLE(t_boxBean, (Int, t_id), (Words, t_award), (Words, t_award_box), (Words, t_award_tech))

TD_TABLE(t_goods, (Int, t_id), (Words, t_group), (Int, t_refresh_number))

TD_TABLE(t_languageBean, (Int, t_id), (Words, t_content_cn), (Words, t_content_en), (Words, t_content_jp),
         (Words, t_content_kr))

TD_TABLE(t_buildBean, (Int, t_id), (Int, t_name), (Int, t_des), (Words, t_icon), (Words, t_res), (Int, t_limit),
         (Int, t_max_number), (Words, t_menu), (Int, t_open_function), (Words, t_icon_small), (Words, t_menu_icon),
         (Int, t_max_level), (Words, t_towers))

TD_TABLE(t_buildPlaceBean, (Int, t_id), (Words, t_building_id), (Int, t_size))

TD_TABLE(t_towerUpBean, (Int, t_id), (Int, t_level), (Int, t_item_id), (Int, t_tower_use), (Int, t_tower_money))

TD_TABLE(t_towerMasterBean, (Int, t_id), (Int, t_desc), (Int, t_tower_count), (Int, t_star), (Int, t_attr_type),
         (Int, t_attr_value))

TD_TABLE(t_shop, (Int, t_id), (Int, t_type), (Int, t_order), (Words, t_goods), (Int, t_refresh),
         (Int, t_refresh_number), (Int, t_free_time), (Int, t_limit_day), (Int, t_card_number), (Int, t_limit_stage))

TD_TABLE(t_signBean, (Int, t_id), (Words, t_reward), (Words, t_begin_time), (Words, t_end_time))

// The two twins have different types for t_desc.
TD_BEAN(t_taskBean, t_taskBean, (Int, t_id), (Int, t_type), (Int, t_weight), (Int, t_front), (Int, t_next),
        (Int, t_condition_type), (Words, t_desc), (Words, t_paramter), (Words, t_reward), (Words, t_type_icon))
TD_BEAN(t_taskBeanHF, t_taskBean, (Int, t_id), (Int, t_type), (Int, t_weight), (Int, t_front), (Int, t_next),
        (Int, t_condition_type), (Int, t_desc), (Words, t_paramter), (Words, t_reward), (Words, t_type_icon))

}  // namespace TD

#pragma once
// Bindings of screens that the tower defence has neither a window nor a template for.

#include "towerdefence/windows/Binding.h"

namespace TD {

TD_VIEW(v_bag_wnd, (Button, m_close_btn), (Node, m_toggle_root), (Image, m_mask), (Image, m_tables),
        (Node, m_ui_common_header), (Node, m_ItemPrefab), (Node, m_Content), (Image, m_useback), (Text, m_txtname),
        (Button, m_usebtn), (Image, m_point), (Node, m_use_poit_array), (Text, m_usedesc))

TD_VIEW(v_lobby_main_wnd, (Text, m_name), (Image, m_fill), (Text, m_vip_level), (Node, m_bottom_layout),
        (Slider, m_exp), (Node, m_bottom_menu), (Node, m_auto_fight), (Button, m_battle_mode))

TD_VIEW(v_rank_wnd, (Button, m_close_btn), (Node, m_toggle_root), (Toggle, m_Toggle1), (Node, m_loop_list),
        (Image, m_myran_item), (Text, m_name), (Text, m_value_txt), (Image, m_rank_image), (Text, m_rank_txt),
        (Button, m_change_name_btn), (Image, m_mask), (Text, m_not_text), (Node, m_ItemPrefab2), (Node, m_ItemPrefab3),
        (Node, m_ItemPrefab4))

TD_VIEW(v_building_menu_wnd, (Button, m_cancel), (Button, m_ok), (Text, m_name), (Button, m_click_slot2),
        (Button, m_click_slot0), (Button, m_click_slot1), (Button, m_click_slot3), (Image, m_circle_bg))

TD_VIEW(v_battle_award_wnd, (Button, m_btnGet))

}  // namespace TD

/*
 * Declares typed sets of controls through which code can reach the parts of a screen, and has no
 * logic of its own. A struct derived from v_base_wnd lists its controls with TD_CONTROLS and can
 * hold further views, while TD_VIEW alone declares one with nothing nested. Nesting only scopes
 * the name of a type: no outer view has a member of a nested type, so each cell needs a view
 * object of its own. Names such as v_ItemPrefab1 recur with different controls and mean something
 * only together with the outer name. A prefix like m_img or m_txt isn't a reliable guide to a
 * control's type either.
 */
#pragma once
// Bindings of screens that the tower defence has neither a window nor a template for. A nested one binds a cell or a
// panel of its outer one, and is bound by itself. So far only a test binds any.

#include "engine/ui/text/InputField.h"
#include "towerdefence/game/ui/LoomUI.h"
#include "towerdefence/windows/Binding.h"
#include "ui/lists/TableView.h"

namespace TD {

// ---- home, lobby and entry ----

struct v_home_main_wnd : v_base_wnd {
    // m_car_simple and m_car_detail are plain nodes here. The progress and the buttons of a detail
    // are reached only through v_pro_car_detail. The images ending in Red and Red2 are separate
    // controls, so changing one leaves its partner as it is.
    TD_CONTROLS(v_home_main_wnd, (Button, m_btnCoin), (Button, m_btnReturn), (Button, m_btnCarSimple),
                (Node, m_car_simple_array), (Node, m_car_detail_array), (Node, m_car_simple), (Node, m_car_detail),
                (Node, m_car_root), (Image, m_detail_mask), (Text, m_txtFight), (Text, m_txtFightTip),
                (Node, m_ui_common_header), (Node, m_ui_common_bottom), (Image, m_imgGetTowerRed),
                (Image, m_imgGetTowerRed2), (Image, m_ImageTaskRed), (Image, m_ImageTaskRed2), (Image, m_guide_mask),
                (Image, m_luiimage_1))
    TD_VIEW(v_pro_car_detail, (LUIProgress, m_progress), (Button, m_btnUse), (Button, m_btnSpeedUp),
            (Text, m_txtCarInfo), (Text, m_txtCanUse), (Image, m_imgTimeType), (Node, m_uiIdle), (Node, m_uiBusy))
};

// v_auto_fight and v_bottom_menu hold the same text and button but are different types, so a
// function written for one doesn't accept the other.
struct v_lobby_main_wnd : v_base_wnd {
    // m_battle_mode is a Button itself, whereas m_auto_fight and m_bottom_menu are nodes whose
    // buttons are found in the nested views.
    TD_CONTROLS(v_lobby_main_wnd, (Text, m_name), (Image, m_fill), (Text, m_luitext_2), (Text, m_vip_level),
                (Node, m_bottom_layout), (LUIProgress, m_exp), (Node, m_bottom_menu), (Node, m_auto_fight),
                (Button, m_battle_mode))
    TD_VIEW(v_auto_fight, (Text, m_txt), (Button, m_button))
    TD_VIEW(v_bottom_menu, (Text, m_txt), (Button, m_button))
};

struct v_choose_role_wnd : v_base_wnd {
    // The panel, the show and the anchor of the role are nodes, which can be placed, shown or
    // hidden but have no text or picture. The button for choosing is in v_Head, once for each head
    // that is bound.
    TD_CONTROLS(v_choose_role_wnd, (Image, m_imgBg), (Text, m_txtTitle), (Button, m_btnStart), (TableView, m_role_list),
                (Image, m_imgViewport), (Node, m_right_panel), (Node, m_role_show), (Node, m_role_anchor),
                (Image, m_luiimage_1))
    TD_VIEW(v_Head, (Image, m_imgChoose), (Image, m_imgIcon), (Button, m_btnChoose))
};

// One of the two views here that need InputField; the other is v_use_confirm_wnd.
TD_VIEW(v_change_name_wnd, (InputField, m_input), (Button, m_btnOk), (Button, m_btnClose), (Text, m_luitext_1),
        (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_3))

TD_VIEW(v_connect_network_wnd, (Text, m_txtInfo), (Button, m_btnLogin))

struct v_room_select_wnd : v_base_wnd {
    // There are three levels: this screen, a v_ItemPrefab1 and the v_item entries inside that.
    // m_ItemPrefab1 is only a node, and having it doesn't bind the view of the same name.
    TD_CONTROLS(v_room_select_wnd, (Button, m_btnCreate), (Button, m_btnRefresh), (Button, m_btnJoin),
                (Button, m_btnClose), (TableView, m_room_list), (Node, m_ItemPrefab1), (Text, m_txtStage),
                (Text, m_luitext_1))
    struct v_ItemPrefab1 : v_base_wnd {
        // Holds nothing but the container of its entries. The star, the name and the choice mark
        // belong to a single entry, so each one needs its own v_item.
        TD_CONTROLS(v_ItemPrefab1, (Node, m_array))
        TD_VIEW(v_item, (Image, m_imgIcon), (Text, m_txtStar), (Text, m_txtName), (Image, m_imgChoose),
                (Button, m_button))
    };
};

// The joystick and the dragger are bound as plain nodes, so this view gives no access to whatever
// handles the touches on them.
TD_VIEW(v_fighting_scene_layout_wnd, (Button, m_btnClose), (Button, m_btnSelectBuilding), (Text, m_txtTitle),
        (Node, m_joystick), (Node, m_layout_dragger))

struct v_result_wnd : v_base_wnd {
    // m_ScrollView_LeftToRight is a TableView in spite of its name. A v_ItemPrefab1 has just an
    // icon and one text, so the title and the three buttons are found only out here.
    TD_CONTROLS(v_result_wnd, (Image, m_imgBg), (Button, m_btnReturn), (Button, m_btnAds), (Button, m_btnNext),
                (Text, m_txtTitle), (Text, m_luitext_1), (TableView, m_ScrollView_LeftToRight), (Image, m_luiimage_1))
    TD_VIEW(v_ItemPrefab1, (Image, m_imgIcon), (Text, m_txt))
};

// There is no close button to wire up, only m_btnGet.
TD_VIEW(v_battle_award_wnd, (Button, m_btnGet))

TD_VIEW(v_outline_getmoney_wnd, (Text, m_txtMsg), (Text, m_txtNum), (Text, m_txtNum1), (Text, m_txtNum2),
        (Button, m_btnOk), (Button, m_btnClose), (Text, m_luitext_1), (Image, m_luiimage_1))

struct v_full_screen_bg_style0_wnd : v_base_wnd {
    // The same panel is named twice: as a ToggleGroup here, and as the view v_title_table, which
    // reaches the toggle inside it.
    TD_CONTROLS(v_full_screen_bg_style0_wnd, (ToggleGroup, m_title_table))
    struct v_title_table : v_base_wnd {
        // A title has two labels, m_LabelNormal and m_LabelCheck. A caption has to be written to
        // both, or the other one keeps its old text.
        TD_CONTROLS(v_title_table, (Toggle, m_title_template))
        TD_VIEW(v_title_template, (Text, m_LabelNormal), (Text, m_LabelCheck))
    };
};

// ---- buildings ----

struct v_build_main_wnd : v_base_wnd {
    // The only LUITable among these bindings. As in v_title_template, the caption of a tab is in
    // two texts, and both have to be set.
    TD_CONTROLS(v_build_main_wnd, (Button, m_btnClose), (Image, m_imgBg), (Text, m_txtTitle), (Image, m_luiimage_1),
                (LUITable, m_ItemTabs))
    TD_VIEW(v_title0, (Text, m_checkLabel), (Text, m_normalLabel))
};

// Has the same outline as v_build_tree_list_wnd, and its cell has the same name. The two cell
// types differ, though: this one has no model.
struct v_build_house_list_wnd : v_base_wnd {
    TD_CONTROLS(v_build_house_list_wnd, (TableView, m_list))
    TD_VIEW(v_ItemPrefab1, (Button, m_button), (Image, m_imgIcon), (Text, m_txtName))
};

struct v_build_tree_list_wnd : v_base_wnd {
    // A cell has both a model node and an icon. If it is filled again for another row, both have
    // to be settled, or the earlier row shows through.
    TD_CONTROLS(v_build_tree_list_wnd, (TableView, m_list))
    TD_VIEW(v_ItemPrefab1, (Image, m_model_mask), (Node, m_model), (Button, m_button), (Text, m_txtName),
            (Image, m_imgIcon))
};

struct v_building_choose_wnd : v_base_wnd {
    // m_txtName occurs on the screen and again in each item, as two different controls. The icon
    // of an item is a RawImage, unlike the Image icons of the two lists above.
    TD_CONTROLS(v_building_choose_wnd, (Text, m_txtName), (Text, m_txtDesc), (Text, m_txtCondition),
                (Text, m_txtCanNum), (Button, m_btnBuild), (Button, m_btnClose), (Node, m_item_array), (Node, m_scroll),
                (Node, m_ui_common_header))
    TD_VIEW(v_building_item, (Image, m_imgChoose), (Image, m_imgLock), (Button, m_btnChoose), (Text, m_txtCount),
            (Text, m_txtName), (RawImage, m_imgIcon))
};

// m_layout has no nested view to go with it, so what stands in it has to be bound with a type from
// elsewhere.
TD_VIEW(v_building_detail_wnd, (Text, m_txtName), (Text, m_txtDesc), (Node, m_layout), (Button, m_btnClose),
        (Button, m_btnDetails), (Node, m_ui_common_header), (Text, m_luitext_1))

struct v_building_levelup_wnd : v_base_wnd {
    // Two cell types are nested, and nothing here says which container holds which. m_btnBuilding
    // is in v_icon_item and m_btnJump in v_level_up_item, so binding a cell with the wrong type
    // would look for controls of the other.
    TD_CONTROLS(v_building_levelup_wnd, (Text, m_txtName), (Text, m_txtDesc), (Node, m_layout), (Node, m_base_desc),
                (Text, m_txtNextLevel), (Text, m_txtLevelUp), (Text, m_txtFull), (Text, m_txtTime), (Text, m_luitext_1),
                (Button, m_btnLevelUp), (Button, m_btnNow), (Image, m_imgCoin), (Text, m_txtCost),
                (Node, m_can_levelup), (Node, m_content), (Image, m_unmask), (Image, m_black_hole_mask),
                (Node, m_ui_common_header), (Button, m_btnClose))
    TD_VIEW(v_icon_item, (Button, m_btnBuilding), (Text, m_txtName), (RawImage, m_imgIcon))
    TD_VIEW(v_level_up_item, (Image, m_imgCha), (Image, m_imgGou), (Button, m_btnJump), (Text, m_txtCondition),
            (RawImage, m_imgIcon), (Image, m_imgBg))
};

// The slots are listed in the order 2, 0, 1, 3, so they must be taken by name and not by place.
// They are single members, and a loop over them needs an array of its own.
TD_VIEW(v_building_menu_wnd, (Button, m_cancel), (Text, m_luitext_1), (Button, m_ok), (Text, m_name),
        (Button, m_click_slot2), (Button, m_click_slot0), (Button, m_click_slot1), (Button, m_click_slot3),
        (Image, m_luiimage_1), (Image, m_circle_bg))

struct v_building_message_wnd : v_base_wnd {
    // m_imgLevel is a RawImage on the screen but an Image in a cell, so one function can't take
    // both by type. m_array_attr also exists at both levels, once for the screen and once for each
    // cell.
    TD_CONTROLS(v_building_message_wnd, (Text, m_txtName), (RawImage, m_imgLevel), (Text, m_txtLevel),
                (Node, m_array_attr), (Image, m_imgTabHead), (TableView, m_level_list), (Button, m_btnClose))
    TD_VIEW(v_ItemPrefab, (Image, m_imgLevel), (Node, m_array_attr), (Text, m_txtLevel), (Image, m_imgBg))
};

// The description, the time and the cost have the same names on the screen and in v_time_item.
// Code that handles both at once must keep the two views apart.
struct v_building_timeuse_wnd : v_base_wnd {
    // The time is shown twice, by m_txtTime and by m_proTime, so both should be filled from the
    // same value. In a cell, m_btnUse and m_btnUseCoin are separate buttons, and each needs its
    // own handler.
    TD_CONTROLS(v_building_timeuse_wnd, (Text, m_txtName), (Text, m_txtDesc), (Text, m_txtTime),
                (LUIProgress, m_proTime), (Button, m_btnNow), (Text, m_txtCost), (Image, m_luiimage_1),
                (TableView, m_item_list), (Button, m_btnClose))
    TD_VIEW(v_time_item, (Text, m_txtDesc), (Text, m_txtCount), (Text, m_txtTime), (Button, m_btnUse),
            (Button, m_btnUseCoin), (Text, m_txtCost), (RawImage, m_imgIcon), (Image, m_imgIconBg),
            (Image, m_luiimage_1))
};

// Its one button is called m_button, so code that expects an m_btnClose, as its neighbours have,
// doesn't fit.
TD_VIEW(v_building_tip_wnd, (Image, m_imgBg), (Text, m_txtTitle), (Text, m_txtMsg), (Image, m_imgIcon),
        (Button, m_button))

TD_VIEW(v_home_build_result_wnd, (Text, m_txtInfo0), (Text, m_txtInfo1), (Image, m_luiimage_1), (Image, m_luiimage_2),
        (Image, m_luiimage_3))

struct v_paotasheshi_wnd : v_base_wnd {
    // v_TowerBuild has the same controls as the one in v_tower_growup_wnd but is a type of its
    // own, so a change to the panel may have to be made in both.
    TD_CONTROLS(v_paotasheshi_wnd, (Node, m_TowerBuild), (Image, m_mask))
    TD_VIEW(v_TowerBuild, (Image, m_imgTitle), (Text, m_txtTitle), (Image, m_imgBg), (Node, m_build_item),
            (Node, m_area_item))
};

// ---- towers and pieces ----

TD_VIEW(v_build_item, (Text, m_txtStar), (Text, m_txtPro), (Text, m_txtCount), (Text, m_txtName), (Image, m_imgQuality),
        (Image, m_imgUpgrade), (RawImage, m_imgTower), (LUIProgress, m_proTower), (Button, m_btnItem),
        (Image, m_imgFull), (Image, m_luiimage_1), (Image, m_luiimage_2))

TD_VIEW(v_TowerItem, (Text, m_txtStar), (Text, m_txtPro), (Text, m_txtCount), (Text, m_txtName), (Image, m_imgQuality),
        (Image, m_imgUpgrade), (RawImage, m_imgTower), (LUIProgress, m_proTower), (Image, m_imgChoose),
        (Button, m_btnItem), (Image, m_imgFull), (Image, m_luiimage_1), (Image, m_luiimage_2))

struct v_tower_growup_wnd : v_base_wnd {
    // Two cell types are nested beside one table, so a row has to be bound with the one that fits
    // its template. m_txtTitle shows why that matters: it is a Text in v_TowerBuild and an Image
    // in v_TowerType.
    TD_CONTROLS(v_tower_growup_wnd, (TableView, m_list), (Image, m_luiimage_1))
    TD_VIEW(v_TowerBuild, (Image, m_imgTitle), (Text, m_txtTitle), (Image, m_imgBg), (Node, m_build_item),
            (Node, m_area_item))
    TD_VIEW(v_TowerType, (Text, m_txtStar), (Button, m_btnLeft), (Button, m_btnRight), (TableView, m_tower_list),
            (Image, m_imgTitle), (Image, m_txtTitle), (Image, m_imgBg), (Image, m_luiimage_1), (Node, m_pieces_array),
            (Button, m_btnMaster))
};

struct v_tower_star_choose_wnd : v_base_wnd {
    // v_TowerType repeats that of v_tower_growup_wnd control for control, but here the screen has
    // a single node m_TowerType and no table around it.
    TD_CONTROLS(v_tower_star_choose_wnd, (Image, m_mask), (Node, m_TowerType))
    TD_VIEW(v_TowerType, (Text, m_txtStar), (Button, m_btnLeft), (Button, m_btnRight), (TableView, m_tower_list),
            (Image, m_imgTitle), (Image, m_txtTitle), (Image, m_imgBg), (Image, m_luiimage_1), (Node, m_pieces_array),
            (Button, m_btnMaster))
};

// m_imgTitle is a Text, whatever its prefix says. The members for values, added values and their
// bars are numbered 0 to 2, while those for infos, info numbers and stars go from 0 to 4. They
// aren't listed in order (star 3 comes before star 2), so match them by number.
TD_VIEW(v_tower_star_wnd, (Image, m_luiimage_1), (Image, m_luiimage_4), (RawImage, m_imgHead), (Image, m_luiimage_6),
        (Image, m_luiimage_2), (Text, m_txtInfo4), (Text, m_txtInfo3), (Text, m_txtInfo0), (Text, m_txtInfo2),
        (Text, m_txtInfo1), (Button, m_btnClose), (Image, m_luiimage_7), (Text, m_luitext_1),
        (Image, m_luiimage_4_new1), (Text, m_txtCurFight), (Text, m_txtNextFight), (Text, m_txtHurtName),
        (Text, m_txtValue0), (LUIProgress, m_pro2), (Text, m_txtValue2), (LUIProgress, m_pro_add2),
        (Text, m_txtAddValue2), (LUIProgress, m_pro_add0), (LUIProgress, m_pro_add1), (Text, m_txtAddValue0),
        (Text, m_txtAddValue1), (LUIProgress, m_pro1), (Text, m_txtValue1), (LUIProgress, m_pro0),
        (Image, m_luiimage_9), (Text, m_txtTowerCount), (Button, m_btnActive), (Text, m_luitext_17),
        (Button, m_btnUpStar), (Text, m_txtMoneyCount), (Text, m_txtProTower), (Image, m_luiimage_19),
        (Text, m_txtStarLevel), (LUIProgress, m_proTower), (Text, m_txtPro0), (Text, m_txtPro2), (Text, m_txtPro1),
        (Text, m_imgTitle), (Text, m_txtDesc), (Image, m_luiimage_star0), (Image, m_luiimage_star1),
        (Image, m_luiimage_star3), (Image, m_luiimage_star2), (Image, m_luiimage_star4), (Text, m_txtInfoNum0),
        (Text, m_txtInfoNum2), (Text, m_txtInfoNum1), (Text, m_txtInfoNum3), (Text, m_txtInfoNum4))

TD_VIEW(v_tower_star_up_wnd, (Text, m_txtStar), (Text, m_txtValue0), (Text, m_txtValue1), (Text, m_txtValue2),
        (Text, m_txtAddValue0), (Text, m_txtAddValue1), (Text, m_txtAddValue2), (RawImage, m_imgIcon),
        (Text, m_imgTitle), (Text, m_luitext_1), (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_3),
        (Button, m_btnClose))

TD_VIEW(v_tower_build_level_wnd, (RawImage, m_imgHead), (Text, m_txtTowerCount), (Text, m_txtMoneyCount),
        (Button, m_btnUpStar), (Text, m_txtProTower), (LUIProgress, m_proTower), (Text, m_txtStarLevel),
        (Text, m_txtBuildLevel), (Text, m_imgTitle), (Text, m_luitext_2), (Image, m_luiimage_1), (Image, m_luiimage_2),
        (Image, m_luiimage_3), (Image, m_luiimage_4), (Image, m_btnFull), (Button, m_btnClose))

TD_VIEW(v_tower_build_pos_wnd, (RawImage, m_imgHead), (Text, m_txtTowerCount), (Text, m_txtMoneyCount),
        (Button, m_btnUpStar), (Text, m_txtProTower), (LUIProgress, m_proTower), (Text, m_txtStarLevel),
        (Text, m_txtBuildLevel), (Text, m_imgTitle), (Text, m_luitext_2), (Image, m_luiimage_1), (Image, m_luiimage_2),
        (Image, m_luiimage_3), (Image, m_luiimage_4), (Text, m_luitext_1), (Image, m_btnFull), (Button, m_btnClose))

struct v_tower_master_wnd : v_base_wnd {
    // m_imgActive and m_imgGray are two independent images of a line, so code that switches its
    // state has to set both.
    TD_CONTROLS(v_tower_master_wnd, (Node, m_line_array), (Image, m_luiimage_1), (Image, m_luiimage_2),
                (Button, m_btnClose))
    TD_VIEW(v_master_line, (Text, m_txtDesc0), (Text, m_txtDesc1), (Image, m_imgActive), (Image, m_imgGray))
};

// A piece lies two steps below the screen: in a v_ItemPrefab, and there in its m_array. Its index
// therefore splits into a row and a place. With four to a row, for example, piece 9 is in row 2 at
// place 1, all counted from zero.
struct v_tower_pieces_equip_wnd : v_base_wnd {
    // The four toggles are single members beside their group, so a filter has to map each one to
    // its meaning by itself. m_proExp and m_proExpNext are two bars, and setting one doesn't move
    // the other.
    TD_CONTROLS(v_tower_pieces_equip_wnd, (ToggleGroup, m_ToggleGroup), (Toggle, m_ToggleAll), (Toggle, m_Toggle1),
                (Toggle, m_Toggle2), (Toggle, m_Toggle3), (TableView, m_pieces_list), (Text, m_txtNoPieces),
                (RawImage, m_imgIcon), (Image, m_imgType), (Text, m_txtName), (Text, m_txtLevel), (Text, m_txtDesc),
                (LUIProgress, m_proExp), (LUIProgress, m_proExpNext), (Text, m_txtExp), (Text, m_txtAddLevel),
                (Node, m_effect), (Node, m_special), (Node, m_exchange), (Button, m_btnOk), (Button, m_btnUnequip),
                (Button, m_btnClose), (Image, m_imgTitle), (Image, m_luiimage_3), (Image, m_luiimage_3_new1),
                (Image, m_luiimage_3_new2), (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_4),
                (Image, m_luiimage_5), (Image, m_luiimage_6), (Text, m_luitext_1))
    struct v_ItemPrefab : v_base_wnd {
        // The marks for new, chosen and locked are separate images. Filling an entry has to settle
        // each of them, also when it is to be hidden.
        TD_CONTROLS(v_ItemPrefab, (Node, m_array))
        TD_VIEW(v_Item, (Button, m_btnChoose), (Image, m_imgNew), (Image, m_imgChoose), (Image, m_imgLock),
                (Image, m_imgType), (Text, m_txtName), (RawImage, m_imgIcon))
    };
};

// Resembles v_tower_pieces_equip_wnd without the list, the toggles and the second experience bar.
// Code shared with that screen can't count on m_proExpNext, m_effect or m_special.
TD_VIEW(v_tower_pieces_selop_wnd, (RawImage, m_imgIcon), (Image, m_imgType), (Text, m_txtName), (Text, m_txtLevel),
        (Text, m_txtDesc), (LUIProgress, m_proExp), (Text, m_txtExp), (Node, m_exchange), (Button, m_btnOk),
        (Button, m_btnUnequip), (Button, m_btnClose), (Image, m_imgTitle), (Image, m_luiimage_1), (Image, m_luiimage_2),
        (Image, m_luiimage_3), (Image, m_luiimage_4), (Image, m_luiimage_5))

TD_VIEW(v_onepieces, (Button, m_button), (Image, m_imgIcon), (Image, m_imgType), (Image, m_imgTypeBg),
        (Text, m_txtLevel), (Text, m_txtName), (Text, m_txtCount), (Text, m_txtLock), (Node, m_lock), (Image, m_imgAdd),
        (Image, m_imgBg), (Node, m_active_effect))

// ---- tech ----

struct v_keji_wnd : v_base_wnd {
    // A cell has two lock images, so hiding m_imgLock0 alone may leave it looking locked.
    // m_active_effect is a node, to be shown or hidden as a whole.
    TD_CONTROLS(v_keji_wnd, (Node, m_cell_array), (Node, m_ui_common_header))
    TD_VIEW(v_keji_cell, (Image, m_imgLock0), (Image, m_imgLock1), (Text, m_txtLevel), (RawImage, m_imgIcon),
            (Button, m_button), (Node, m_active_effect))
};

struct v_keji_pieces_equip_wnd : v_base_wnd {
    // Close to v_tower_pieces_equip_wnd, but with no toggles and no m_imgType. The text called
    // m_txtAddLevel there is missing here, and m_txtLevelUp is found instead, so a template over
    // both views has to keep clear of these.
    TD_CONTROLS(v_keji_pieces_equip_wnd, (TableView, m_pieces_list), (Text, m_txtNoPieces), (RawImage, m_imgIcon),
                (Text, m_txtName), (Text, m_txtLevel), (Text, m_txtDesc), (LUIProgress, m_proExp),
                (LUIProgress, m_proExpNext), (Text, m_txtExp), (Text, m_txtLevelUp), (Node, m_effect),
                (Node, m_special), (Node, m_exchange), (Button, m_btnOk), (Button, m_btnUnequip), (Button, m_btnClose),
                (Image, m_imgTitle), (Image, m_luiimage_3), (Image, m_luiimage_1), (Image, m_luiimage_2),
                (Image, m_luiimage_4), (Image, m_luiimage_5), (Image, m_luiimage_6), (Text, m_luitext_1))
    struct v_ItemPrefab : v_base_wnd {
        // v_Item shares its name with the one for tower pieces but not its controls: it has two
        // lock images, and neither m_imgNew nor m_imgType.
        TD_CONTROLS(v_ItemPrefab, (Node, m_array))
        TD_VIEW(v_Item, (Button, m_btnChoose), (Text, m_txtName), (Image, m_imgChoose), (RawImage, m_imgIcon),
                (Image, m_imgLock0), (Image, m_imgLock1))
    };
};

// The numbered images are 1, 2, 4 and 5, so code that goes through them can't assume an unbroken
// run. Unlike v_tower_pieces_selop_wnd, it has no m_imgType.
TD_VIEW(v_keji_pieces_selop_wnd, (RawImage, m_imgIcon), (Text, m_txtName), (Text, m_txtLevel), (Text, m_txtDesc),
        (LUIProgress, m_proExp), (Text, m_txtExp), (Node, m_exchange), (Button, m_btnOk), (Button, m_btnUnequip),
        (Button, m_btnClose), (Image, m_imgTitle), (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_4),
        (Image, m_luiimage_5))

// ---- items and shop ----

struct v_bag_wnd : v_base_wnd {
    // There is no TableView here, and m_tables is an Image. Code that fills m_Content would have
    // to make the rows itself, as ShowInCopies does for other windows. The use button and its
    // description exist once for the screen, so they have to follow the selected item.
    TD_CONTROLS(v_bag_wnd, (Button, m_close_btn), (Node, m_toggle_root), (Image, m_mask), (Image, m_tables),
                (Image, m_luiimage_4), (Text, m_luitext_1), (Image, m_luiimage_1), (Text, m_luitext_1_new1),
                (Image, m_luiimage_2), (Node, m_ui_common_header), (Node, m_ItemPrefab), (Node, m_Content),
                (Image, m_useback), (Text, m_txtname), (Button, m_usebtn), (Image, m_luiimage_3), (Image, m_point),
                (Node, m_use_poit_array), (Text, m_usedesc))
    struct v_ItemPrefab : v_base_wnd {
        // m_itemcnt and m_txtrescnt are two texts of the same cell, and each has to be set or
        // cleared. The mark of the selection is m_selecticon, a RawImage, not the m_imgChoose of
        // many other cells.
        TD_CONTROLS(v_ItemPrefab, (Node, m_array))
        TD_VIEW(v_itemcell, (Text, m_itemcnt), (RawImage, m_itemicon), (RawImage, m_selecticon), (Text, m_txtrescnt),
                (Image, m_itemback))
    };
};

// There are two close buttons, m_btnClose and m_btnClose2. Both need a handler, or one of them
// does nothing when pressed.
TD_VIEW(v_item_get_wnd, (Text, m_txtMoney), (Text, m_txtDiamond), (Button, m_btnOpenAward), (Node, m_model),
        (Node, m_item_array), (Node, m_content), (Button, m_btnClose), (Button, m_btnClose2), (Image, m_luiimage_1),
        (Image, m_luiimage_2), (Image, m_luiimage_3), (Image, m_luiimage_4), (Text, m_luitext_1), (Text, m_luitext_2))

struct v_resitem_quick_use_wnd : v_base_wnd {
    // Here v_ItemPrefab is the entry itself and not a row with an m_array, as it is in v_bag_wnd.
    // Each entry has its own m_usebtn, so its handler has to capture which item it belongs to.
    TD_CONTROLS(v_resitem_quick_use_wnd, (Node, m_toggle_root), (TableView, m_item_list), (Button, m_close_btn),
                (Image, m_luiimage_1), (Image, m_luiimage_2))
    TD_VIEW(v_ItemPrefab, (Image, m_useback), (Text, m_usedesc), (Button, m_usebtn), (RawImage, m_selecticon),
            (RawImage, m_itemicon), (Text, m_itemcnt), (Text, m_txtrescnt), (Image, m_itemback))
};

// What is typed into m_input is text. Code that wants a number from it has to settle what an empty
// field means, and has to write the result back after m_btnAdd changes it.
TD_VIEW(v_use_confirm_wnd, (InputField, m_input), (Button, m_btnAdd), (Text, m_txtDesc), (Button, m_btnUse),
        (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_3), (Image, m_luiimage_4))

struct v_shop_wnd : v_base_wnd {
    // The members ending in 0 and 1 form two boxes, each with an image, texts and buttons for
    // free, buy and sold out. These three are separate controls, so showing one means hiding the
    // other two. Of the nested cells, v_diamond_item and v_lingjian_item have the same controls,
    // while v_keji_item has no m_txtCount but a type, a level and a name.
    TD_CONTROLS(v_shop_wnd, (TableView, m_keji_loop_list), (TableView, m_lingjian_loop_list),
                (TableView, m_diamond_loop_list), (TableView, m_ScrollView), (TableView, m_topboxlist),
                (Image, m_imgBox0), (Image, m_imgBox1), (Text, m_txtBox0), (Text, m_txtBox1), (Text, m_txtDiamond),
                (Text, m_txtReward), (Button, m_btnFree0), (Button, m_btnFree1), (Button, m_btnBuy0),
                (Button, m_btnBuy1), (Button, m_btnSoldOut0), (Button, m_btnSoldOut1), (Button, m_btnClose),
                (Text, m_txtClaims0), (Text, m_txtClaims1), (Text, m_txtRefresh0), (Text, m_txtRefresh1),
                (Image, m_openlimit), (Image, m_lingjianlimit), (Image, m_kejiopenlimit), (Text, m_txtOpenLimit),
                (Text, m_txtLingjianLimit), (Text, m_txtKejiLimit), (Image, m_biaoti), (Image, m_imgLeft),
                (Text, m_buy_money_txt), (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_3),
                (Image, m_luiimage_4), (Image, m_luiimage_5), (Image, m_luiimage_6), (Image, m_luiimage_7),
                (Image, m_luiimage_8), (Image, m_luiimage_9), (Text, m_luitext_1))
    TD_VIEW(v_diamond_item, (Button, m_btnBuy), (Button, m_btnFree), (Button, m_btnSoldOut), (Text, m_txtCount),
            (RawImage, m_imgIcon), (Image, m_imgBg))
    TD_VIEW(v_lingjian_item, (Button, m_btnBuy), (Button, m_btnFree), (Button, m_btnSoldOut), (Text, m_txtCount),
            (RawImage, m_imgIcon), (Image, m_imgBg))
    TD_VIEW(v_keji_item, (Button, m_btnBuy), (Button, m_btnFree), (Button, m_btnSoldOut), (RawImage, m_imgIcon),
            (Image, m_imgBg), (Image, m_imgType), (Image, m_imgTypeBg), (Text, m_txtDesc), (Text, m_txtLevel),
            (Text, m_txtName))
};

// m_buy_icon is a Button in spite of its name. The contents are two pairs, a picture and a text
// each, so for a single content the second pair has to be hidden as a whole.
TD_VIEW(v_shop_confirm_wnd, (Text, m_txtName), (Image, m_imgType), (Image, m_imgTypeBg), (RawImage, m_imgIcon),
        (Text, m_txtDesc), (Image, m_imgCost), (Text, m_txtCost), (RawImage, m_imgContent0), (RawImage, m_imgContent1),
        (Text, m_txtContent0), (Text, m_txtContent1), (Button, m_buy_icon), (Button, m_btnFree), (Button, m_btnClose),
        (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_3), (Text, m_luitext_1))

// ---- tasks, sign-in, ranks and collection ----

struct v_main_task_wnd : v_base_wnd {
    // m_progress is a Slider, not a LUIProgress. world_skill_wnd fills such a slider with a
    // quotient, so 3 of 4 would be 0.75. A cell has m_btnGet and m_btnJump, and both handlers need
    // the task that the cell shows.
    TD_CONTROLS(v_main_task_wnd, (TableView, m_task_list), (Node, m_ItemPrefab1), (Node, m_ui_common_header))
    TD_VIEW(v_ItemPrefab1, (Image, m_imgClaim), (Text, m_txtClaimed), (Text, m_txtDesc), (Slider, m_progress),
            (Text, m_txtProgress), (Image, m_imgClick), (RawImage, m_itemicon), (Image, m_itemback), (Text, m_itemcnt),
            (Text, m_txtrescnt), (Node, m_reward_array), (Button, m_btnGet), (Button, m_btnJump), (Text, m_txtGet))
};

// The spellings "dialy" and "achivement" are part of the names, so a search for the usual ones
// finds nothing.
struct v_dialy_wnd : v_base_wnd {
    // The two cell types have the same controls but stay separate types, so shared filling code
    // has to be a template. Neither has a Button: m_imgClick is an Image, and the only buttons
    // here belong to the screen.
    TD_CONTROLS(v_dialy_wnd, (Button, m_btnGetAll), (Text, m_txtGetAll), (TableView, m_dialy_loop_list),
                (TableView, m_achivement_loop_list), (Node, m_ItemPrefab1), (Node, m_ui_common_header))
    TD_VIEW(v_ItemPrefab1, (Image, m_imgClaim), (Text, m_txtClaimed), (Text, m_txtDesc), (Slider, m_progress),
            (Text, m_txtProgress), (Image, m_imgClick), (RawImage, m_itemicon), (Image, m_itemback), (Text, m_itemcnt))
    TD_VIEW(v_ItemPrefab2, (Image, m_imgClaim), (Text, m_txtClaimed), (Text, m_txtDesc), (Slider, m_progress),
            (Text, m_txtProgress), (Image, m_imgClick), (RawImage, m_itemicon), (Image, m_itemback), (Text, m_itemcnt))
};

// The icon, the description, the mask and m_imgGot exist on the screen as well as in each
// v_item_cell1. Marking a day as received in its cell therefore leaves the screen's own set
// unchanged.
struct v_sign_wnd : v_base_wnd {
    // m_btnGet is here and not in the cells, so its handler has to know by itself which day it is
    // for.
    TD_CONTROLS(v_sign_wnd, (Node, m_ceil_bg), (Node, m_item_cell1), (Button, m_btnGet), (Text, m_txtGet),
                (RawImage, m_imgIcon), (Text, m_txtDesc), (Image, m_imgGot), (Image, m_mask), (Button, m_btnClose),
                (Image, m_luiimage_1), (Image, m_luiimage_2), (Image, m_luiimage_3), (Image, m_luiimage_4),
                (Image, m_luiimage_5), (Image, m_luiimage_6), (Image, m_luiimage_7), (Text, m_luitext_1))
    TD_VIEW(v_item_cell1, (Text, m_txtDay), (RawImage, m_imgIcon), (Text, m_txtDesc), (Text, m_txtLevel),
            (Image, m_imgType), (Image, m_imgTypeBg), (Image, m_mask), (Image, m_imgGot), (Image, m_imgCanGet),
            (Image, m_luiimage_1), (Image, m_luiimage_2))
};

// The four cell types are alike down to the last control. They are still unrelated types, so one
// function for all ranks has to be a template.
struct v_rank_wnd : v_base_wnd {
    // m_name, m_value_txt, m_rank_txt and m_rank_image are the screen's own and have namesakes in
    // every row. Of the templates, numbers 2 to 4 are bound as nodes, and number 1 has no member
    // here.
    TD_CONTROLS(v_rank_wnd, (Button, m_close_btn), (Node, m_toggle_root), (Toggle, m_Toggle1), (TableView, m_loop_list),
                (Image, m_myran_item), (Text, m_name), (Text, m_value_txt), (Image, m_rank_image), (Text, m_rank_txt),
                (Button, m_change_name_btn), (Image, m_mask), (Image, m_luiimage_7), (Image, m_luiimage_3),
                (Image, m_luiimage_4), (Image, m_luiimage_5), (Text, m_not_text), (Node, m_ItemPrefab2),
                (Node, m_ItemPrefab3), (Node, m_ItemPrefab4))
    TD_VIEW(v_ItemPrefab1, (Text, m_value_txt), (Text, m_rank_txt), (Text, m_name), (Image, m_rank_image),
            (Image, m_bg1))
    TD_VIEW(v_ItemPrefab2, (Text, m_value_txt), (Text, m_rank_txt), (Text, m_name), (Image, m_rank_image),
            (Image, m_bg1))
    TD_VIEW(v_ItemPrefab3, (Text, m_value_txt), (Text, m_rank_txt), (Text, m_name), (Image, m_rank_image),
            (Image, m_bg1))
    TD_VIEW(v_ItemPrefab4, (Text, m_value_txt), (Text, m_rank_txt), (Text, m_name), (Image, m_rank_image),
            (Image, m_bg1))
};

struct v_collect_wnd : v_base_wnd {
    // m_imgLeft and m_imgRight are Images. The only Button is m_btnClose, so turning a page can't
    // be wired to a button of this view.
    TD_CONTROLS(v_collect_wnd, (TableView, m_page_list), (Node, m_ItemPrefab1), (Image, m_imgSmallDot),
                (Image, m_imgBigDot), (Text, m_txt), (Image, m_imgLeft), (Image, m_imgRight), (Image, m_imgBg0),
                (Image, m_imgBg1), (Button, m_btnClose))
    struct v_ItemPrefab1 : v_base_wnd {
        // One level between the page list and the entries: the name, the icon and the marks are in
        // v_itemCell. m_imgNew and m_imgBoss are independent, so an entry may show both and each
        // has to be set.
        TD_CONTROLS(v_ItemPrefab1, (Node, m_itemCell))
        TD_VIEW(v_itemCell, (Image, m_imgBg), (Image, m_luiimage_1), (Image, m_luiimage_2), (Text, m_txtName),
                (RawImage, m_imgIcon), (Image, m_imgNew), (Image, m_imgBoss))
    };
};

struct v_collect_list_wnd : v_base_wnd {
    // One level less than v_collect_wnd: here v_ItemPrefab1 is the entry itself. It has no button,
    // so this view offers only m_btnClose for clicks.
    TD_CONTROLS(v_collect_list_wnd, (Text, m_txt), (TableView, m_list), (Button, m_btnClose))
    TD_VIEW(v_ItemPrefab1, (Text, m_txtStar), (Image, m_imgIcon), (Text, m_txtName))
};

// Another Button that is called an icon.
TD_VIEW(v_collect_op_tip_wnd, (Button, m_tool_icon))

// ---- for trying things out ----

struct v_TestBridgeUI_Popup_wnd : v_base_wnd {
    // Two independent toggle groups, so a choice in one has to be read apart from that in the
    // other.
    TD_CONTROLS(v_TestBridgeUI_Popup_wnd, (ToggleGroup, m_group0), (ToggleGroup, m_group1), (Image, m_luiimage_1))
    struct v_panel : v_base_wnd {
        // The panel has two buttons of its own, and v_inner a third called m_button, which can't
        // be reached from here. The anchors of the inner part are plain nodes.
        TD_CONTROLS(v_panel, (Button, m_button0), (Button, m_button1))
        TD_VIEW(v_inner, (Button, m_button), (Node, m_anchor0), (Node, m_anchor1))
    };
};

struct v_testlist_Popup_wnd : v_base_wnd {
    // A list of lists: the screen's table is m_list, and the view of its cells contains another
    // table.
    TD_CONTROLS(v_testlist_Popup_wnd, (TableView, m_list))
    struct v_ItemPrefab1_c_1 : v_base_wnd {
        // Each cell has its own m_small_list, whose entries are bound with v_ItemPrefab1_c_2. If a
        // cell is filled again for another row, its inner list has to be filled again too, or it
        // keeps the entries of the earlier one.
        TD_CONTROLS(v_ItemPrefab1_c_1, (Image, m_imgIcon), (Image, m_imgStar), (Text, m_txtName), (Text, m_txtStar),
                    (Text, m_txtDesc), (TableView, m_small_list))
        TD_VIEW(v_ItemPrefab1_c_2, (Text, m_txt))
    };
};

}  // namespace TD

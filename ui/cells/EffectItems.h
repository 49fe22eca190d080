#pragma once
// Lights that a view hangs on one of its nodes to draw attention there. They play as long as they live:
//
//   mGlow = AddSubitemToNode<btn_effects>(mBtnJoin->Root());

#include "ui/core/UIObject.h"

#define UI_EFFECT_ITEM(Class, bundle) \
    class Class : public UIItem {     \
    public:                           \
        Class() {                     \
            SetName(#Class);          \
            SetAsset(bundle);         \
        }                             \
    };

// Turning rings. No view hangs them on a node: a picture that is being downloaded shows the green one by itself
// (HotImageDownloader), and the yellow one is spare.
UI_EFFECT_ITEM(BusyIndicatorGreenCircle, "uicommon/prefab/busyindicatorgreencircle.assetbundle")
UI_EFFECT_ITEM(BusyIndicatorYellowCircle, "uicommon/prefab/busyindicatoryellowcircle.assetbundle")
// A frame around a button, and a light that sweeps over it.
UI_EFFECT_ITEM(btn_effects, "uieffects/prefab/btn_effects.assetbundle")
// A hand that taps on it.
UI_EFFECT_ITEM(button_hand, "uieffects/prefab/button_hand.assetbundle")
// A gloss that sweeps over a button.
UI_EFFECT_ITEM(Effect_BtnGlossyLight, "uieffecttemp/prefab/effect_btnglossylight.assetbundle")
// A star that lights up.
UI_EFFECT_ITEM(E_AirplaneUpgradeStarCell_dianliang,
               "uieffecttemp/prefab/e_airplaneupgradestarcell_dianliang.assetbundle")
// Behind a golden bubble over a building.
UI_EFFECT_ITEM(E_HudBuildingBubble_guangquan, "uieffecttemp/prefab/e_hudbuildingbubble_guangquan.assetbundle")
// Behind a recipe that can be made.
UI_EFFECT_ITEM(E_NewYearStickerRecipeCell_guangxiao,
               "uieffecttemp/prefab/e_newyearstickerrecipecell_guangxiao.assetbundle")
// Around what a guide points at.
UI_EFFECT_ITEM(E_UI_jituanjun, "uieffecttemp/prefab/e_ui_jituanjun.assetbundle")
// Where a finger has tapped the ground.
UI_EFFECT_ITEM(E_UI_dianji, "uieffecttemp/prefab/e_ui_dianji.assetbundle")
// Glitter on the gold of the top bar.
UI_EFFECT_ITEM(E_UI_shangchenganniu, "uieffecttemp/prefab/e_ui_shangchenganniu.assetbundle")
// The star that carries a gain of power.
UI_EFFECT_ITEM(E_zhandoulitisheng_fly, "toastview/prefab/e_zhandoulitisheng_fly.assetbundle")

#undef UI_EFFECT_ITEM

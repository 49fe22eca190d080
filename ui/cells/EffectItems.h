#pragma once
// Lights that a view hangs on one of its nodes to draw attention there. They play as long as they live:
//
//   mGlow = AddSubitemToNode<btn_effects>(mBtnJoin->Root());

#include "ui/core/UIObject.h"

// Turning rings. No view hangs them on a node: a picture that is being downloaded shows the green one by itself
// (HotImageDownloader), and the yellow one is spare.
class BusyIndicatorGreenCircle : public UIItem {};
class BusyIndicatorYellowCircle : public UIItem {};
// A frame around a button, and a light that sweeps over it.
class btn_effects : public UIItem {};
// A hand that taps on it.
class button_hand : public UIItem {};
// A gloss that sweeps over a button.
class Effect_BtnGlossyLight : public UIItem {};
// A star that lights up.
class E_AirplaneUpgradeStarCell_dianliang : public UIItem {};
// Behind a golden bubble over a building.
class E_HudBuildingBubble_guangquan : public UIItem {};
// Behind a recipe that can be made.
class E_NewYearStickerRecipeCell_guangxiao : public UIItem {};
// Around what a guide points at.
class E_UI_jituanjun : public UIItem {};
// Where a finger has tapped the ground.
class E_UI_dianji : public UIItem {};
// Glitter on the gold of the top bar.
class E_UI_shangchenganniu : public UIItem {};
// The star that carries a gain of power.
class E_zhandoulitisheng_fly : public UIItem {};

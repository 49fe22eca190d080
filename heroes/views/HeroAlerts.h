#pragma once
// Alerts about heroes that other features open.

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

class AbsHeroBehaviorDataProvider;
class AbsSkill;
class ItemPresenterInfo;
class UIActionBarBaseView;

// More room for heroes, for gold (160052) or by a higher VIP level (w10047). Title 160054 and text 160051 take the number.
struct HeroBuySpaceAlert {
    enum class EnumButtonType { Buy = 0, UpgradeVIP = 1 };
    static void Open(int32_t buyNum, int32_t needGold, Callback<EnumButtonType> onClicked) { Unbuilt(); }
};

struct HeroMaterialAlert {
    static void Open(ItemPresenterInfo& info) { Unbuilt(); }
};

struct HeroSkillInfoAlert {
    static void Open(AbsSkill& skill) { Unbuilt(); }
};

// It goes with the given view.
struct CommonHeroChangeView {
    static void Open(UIActionBarBaseView& view, AbsHeroBehaviorDataProvider& provider, ItemPresenterInfo& target) {
        Unbuilt();
    }
};

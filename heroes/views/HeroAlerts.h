#pragma once
// Alerts about heroes that other features open.

#include "engine/core/Callback.h"
#include "heroes/core/HeroDefines.h"

class HeroMaterialCardInfo;
class ItemPresenterInfo;
struct MarchTargetInfo;

// More room for heroes, for gold or by a higher VIP level.
struct HeroBuySpaceAlert {
    enum class EnumButtonType { Buy = 0, UpgradeVIP = 1 };
    static void Open(int32_t buyNum, int32_t needGold, Callback<EnumButtonType> onClicked);
};

// Makes more of a material from the one below it.
struct HeroMaterialAlert {
    static void Open(HeroMaterialCardInfo& material);
};

// How many of a hero are to be made of the pieces.
struct HeroCardCompoundDlg {
    static void Open(HeroCardInfo& hero, Callback<int32_t> onConfirmClicked);
};

// What the heroes of a march give together.
struct HeroAttributesView {
    static void Open(const MarchTargetInfo& target, const HeroCards& heroes);
    static void OpenForEditFormation(const HeroCards& heroes);  // without a target
};

#pragma once
// A hero on a card.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroCardInfo.h"
#include "ui/core/UIObject.h"

enum class EnumHeroSmallCardStyle {
    NormalStyle,
    BorderIconOnlyStyle,
    NoBorderIconOnlyStyle,
    BorderIconNoRank,
    BorderIconNoLvNoStar = 9,
    BorderIconOnlyRank = 11
};

class HeroCardSmall : public UIItem {
public:
    void SetCardStyle(EnumHeroSmallCardStyle style) { Unbuilt(); }
    void SetContext(const Ref<ItemPresenterInfo>& info) { Unbuilt(); }
    void OnDefaultClickedHandler() { Unbuilt(); }
    void SetRecommend(bool isRecommend) { Unbuilt(); }
};

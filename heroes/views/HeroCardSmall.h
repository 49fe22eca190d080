#pragma once
// A hero on a card.

#include "engine/core/Unbuilt.h"
#include "ui/core/UIObject.h"

enum class EnumHeroSmallCardStyle { NormalStyle, BorderIconOnlyStyle, NoBorderIconOnlyStyle, BorderIconNoRank };

class HeroCardSmall : public UIItem {
public:
    void SetCardStyle(EnumHeroSmallCardStyle style) { Unbuilt(); }
    void SetRecommend(bool isRecommend) { Unbuilt(); }
};

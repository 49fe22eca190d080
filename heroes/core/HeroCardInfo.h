#pragma once
// One hero: of the player, of another, or of the handbook.

#include "engine/core/Unbuilt.h"
#include "engine/math/Vector.h"
#include "ui/items/ItemPresenterInfo.h"

enum class EnumHeroDataSource { HandBook = 1, PreviewHero = 4, Others = 5 };

class HeroCardInfo : public ItemPresenterInfo {
public:
    HeroCardInfo(int32_t specId, EnumHeroDataSource dataSource) { Id = specId; }

    int32_t StationId = 0;                                                                   // where he stands guard
    bool IsUsing = false, IsSelected = false, IsCanUsed = false, IsDefaultHeroIcon = false;  // as the player's head

    int32_t Star() const { return Unbuilt(); }
    int32_t Level() const { return Unbuilt(); }
    void SetRankLevel(int32_t level) { Unbuilt(); }
    Vector3 GetHeadRect() const { return Unbuilt(), Vector3(); }
    Vector3 Get5StarHeadRect() const { return Unbuilt(), Vector3(); }
};

namespace HeroConst {
inline int32_t MaxRankLevel() { return Unbuilt(); }
}  // namespace HeroConst

namespace HeroDynamicConfig {
inline bool IsRelatedHeroes(int32_t specId, int32_t otherSpecId) { return Unbuilt(); }
}  // namespace HeroDynamicConfig

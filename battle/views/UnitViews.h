#pragma once
// What the battle's view shows over units: life bars, numbers and clocks. Each follows a node of the unit's model.

#include "engine/core/Unbuilt.h"
#include "ui/core/UIObject.h"

class HeroCardInfo;
enum class EnumEffectType;

// Of an attacker: green, yellow or red.
class RTSLifeBar : public UIItem {
public:
    static Ref<RTSLifeBar> Follow(Ptr<Node> point) { return Unbuilt(), nullptr; }  // HudView::CreateHud
    void SetLife(float share) { Unbuilt(); }
};

// Of a defender. An enemy's hero shows his card until he is hit.
class RTSUnitLifeBar : public UIItem {
public:
    static Ref<RTSUnitLifeBar> Follow(Ptr<Node> point) { return Unbuilt(), nullptr; }
    void SetLife(float share) { Unbuilt(); }  // in red
    void ShowHeroCard(Ptr<HeroCardInfo> hero) { Unbuilt(); }
};

namespace RTSBattleView {
// A number that rises and goes (JumpHpItem), out of its pool.
inline void ShowJumpHp(Ptr<Node> point, const std::string& number, bool isLoss, EnumEffectType type) { Unbuilt(); }
// One for each key: a later call starts it anew.
inline void CreateSkillClock(Ptr<Node> follow, float duration, const std::string& key) { Unbuilt(); }
// At a place. With `exclusive` there is one for each key.
inline void CreateSkillClock(const Vector3& place, float duration, bool exclusive, const std::string& key) { Unbuilt(); }
}  // namespace RTSBattleView

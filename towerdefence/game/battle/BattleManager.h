#pragma once
// The one battle that is fought, and its time, which stands while it is paused.

#include "towerdefence/game/battle/IBattle.h"

namespace TD {

enum class BattleType { None = 0, Normal = 1, Elite = 2 };
enum class PlayState { None = -1, Play = 0, Pause = 1 };

namespace BattleManager {

void Init(BattleType battleType);  // of the save's stage
void Destroy();
void UpdateRender();

Ptr<IBattle> GetBattle();
BattleType GetBattleType();
// Without a battle, too: the city's windows show the figures that towers have in normal ones.
inline bool IsNormal() { return GetBattleType() != BattleType::Elite; }

void Pause();  // one flag, not a count
void Play();
PlayState GetPlayState();
float GetBattleTime();
void Restart();  // begins the battle's time anew

// The game has no home of its own, so its battle always shows.
inline bool IsInHome() { return false; }
inline bool IsInBattle() { return !IsInHome(); }
void SwitchBattle();  // shows the map and the towers' levels again

// A new one of the common effects, which ends with the battle at the latest. None for an unknown name.
Ref<Node> GetTemplate(const std::string& name, const Vector3& place);

}  // namespace BattleManager

class Entity : public Counted {
public:
    virtual void PlayAnimation(const std::string& ani) = 0;
    virtual Ptr<Node> GetShowObj() const = 0;
    virtual Vector3 GetPosition() const = 0;
    virtual void SetPosition(const Vector3& position) = 0;
    virtual void SetVisiable(bool visiable) = 0;

protected:
    static constexpr int ModelLayer = 8;  // any that the camera of field.template shows
};

}  // namespace TD

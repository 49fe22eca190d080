#pragma once
// The shots that fly. Bullets and their explosions are hidden when they are over, and used again.

#include <map>

#include "towerdefence/game/monsters/Boom.h"
#include "towerdefence/game/monsters/Buff.h"
#include "towerdefence/tables/BattleBeans.h"

namespace TD {

class Bullet;
class Monster;
class Tower;

// The values of t_bullet_type.
enum class Flight {
    Straight = 0,
    Arc = 1,
    Drop = 2,    // rises, and falls where its target was
    InPlace = 3  // hits at once
};

struct Shot {
    Ptr<Tower> tower;
    const std::vector<BuffData>* buffs;  // the tower's
    double attack;                       // the tower's
    Ptr<Monster> defender;
    Vector3 start, forward, landing;
};

class BulletManager {
public:
    BulletManager();

    void Emit(const t_bullet& cfg, const Shot& shot);
    void Update();
    void Clear();    // all is hidden
    void Destroy();  // all goes

private:
    void ShowBoom(const std::string& abName, const Vector3& place);
    void PutAway(const Ref<Bullet>& bullet);

    RefList<Bullet> mFlyingBullets;
    RefList<Boom> mShownBooms;
    std::map<int32_t, RefList<Bullet>> mSpareBullets;
    std::map<std::string, RefList<Boom>> mSpareBooms;
};

}  // namespace TD

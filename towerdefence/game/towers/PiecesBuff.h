#pragma once
// What the chips in the save do in normal battles: those on a family of towers, and those of technology. No server
// sends any now: the chips on the city's tower bases count through Save_MasterTower.

#include "towerdefence/tables/BattleBeans.h"

namespace TD {

class Tower;

enum class PiecesEffType : int32_t {
    g攻击力增加 = 0,        // attack
    b芯片暴击伤害增加 = 1,  // critical damage; without effect
    s攻击速度增加 = 2,      // attack speed
    j攻击距离增加 = 3,      // range
    gw鼓舞 = 4,             // inspire: after 30 shots the towers around shoot faster
    zf振奋 = 5,             // rouse: ... or harder
    rd弱点针对 = 6,         // against monsters below a quarter of their hit points
    jz精准打击 = 7,         // against those above three quarters
    jq机枪伤害 = 8,         // for each further machine gun that fights
    ph伤害延长 = 9,         // flames last longer
    bs冰冻时间 = 10,        // frost lasts longer
    pd炮弹多颗 = 11,        // a cannon may fire three shells
    fw单目标改范围 = 12,    // flames and frost hit an area
    // Of technology only.
    bj暴击概率 = 13,          // critical chance
    bj科技暴击伤害 = 14,      // critical damage
    HPBoss血量减少 = 15,      // bosses have fewer hit points
    HP小怪血量减少 = 16,      // small monsters have fewer
    BGLBoss暴击概率 = 17,     // critical chance against bosses
    fx飞行单位伤害 = 18,      // damage to flying monsters
    lx离线收益 = 19,          // earnings while he is away
    dl高级道具掉落几率 = 20,  // chance of better items
    xh道具消耗 = 21,          // fewer items are used up
    sj自动合成时间 = 22,      // time of automatic merging
    jn技能充能 = 23,          // skills charge faster
    jb购买炮塔金币 = 24       // towers cost less
};

// One effect, which all towers of a family share.
class PiecesBuff {
public:
    static constexpr float MoreShellsRate = 0.5f;  // the chance that effect 11 fires them

    PiecesBuff() = default;
    PiecesBuff(PiecesEffType type, const t_piecesBean& chip);

    float Add() const;  // a fraction; seconds for 9 and 10; the number in the table for 13, 17 and 22
    double Add(double hp, double maxHp) const;  // for what depends on a monster's hit points
    void OnAttack(const Tower& owner);          // inspire and rouse count the shots

private:
    PiecesEffType mType{};
    int32_t mParam = 0, mAttackCount = 0;
    double mBurstEnd = 0;
};

namespace PiecesBuffManager {
void UpdatePiecesBuff();  // for each effect, the first chip counts
Ptr<PiecesBuff> GetTowerPiecesBuff(int32_t family, PiecesEffType effectType);
}  // namespace PiecesBuffManager

// Outside normal battles all is none or 0. Only GetDaojuDiaoLuo has a reader yet, and nobody calls UpdateKeJiBuff.
namespace KeJiBuffManager {
void UpdateKeJiBuff();
Ptr<PiecesBuff> GetKeJiBuff(PiecesEffType type);
float GetValue(PiecesEffType type);
inline float GetBossHPSub() { return GetValue(PiecesEffType::HPBoss血量减少); }
inline float GetMonsterHPSub() { return GetValue(PiecesEffType::HP小怪血量减少); }
inline float GetBossBJGL() { return GetValue(PiecesEffType::BGLBoss暴击概率); }  // critical chance against bosses
inline float GetFlyHurt() { return GetValue(PiecesEffType::fx飞行单位伤害); }
inline float GetLXSY() { return GetValue(PiecesEffType::lx离线收益); }                  // earnings while he is away
inline float GetDaojuDiaoLuo() { return GetValue(PiecesEffType::dl高级道具掉落几率); }  // chance of better items
inline float GetSupplyUseSub() { return GetValue(PiecesEffType::xh道具消耗); }
inline int32_t GetAutoTowerTime() { return static_cast<int32_t>(GetValue(PiecesEffType::sj自动合成时间)); }
inline float GetSkillGainEnery() { return GetValue(PiecesEffType::jn技能充能); }
inline float GetBuyTowerSub() { return GetValue(PiecesEffType::jb购买炮塔金币); }
}  // namespace KeJiBuffManager

}  // namespace TD

/*
 * Reads the chips in the save into two tables, one keyed by tower family and effect, the other by
 * effect alone, and works out what an effect adds. The update functions rebuild a table from
 * scratch; the getters hand out pointers into it, so a pointer from before an update must not be
 * used after it. An entry holds more than its number: it counts shots and remembers when a burst
 * ends, which a rebuild also sets back.
 */
#include "towerdefence/game/towers/PiecesBuff.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD {
namespace {

constexpr int32_t shotsForBurst = 30;
constexpr double burstSeconds = 5;

Slot<std::map<std::pair<int32_t, PiecesEffType>, PiecesBuff>> towerChips;  // by family and effect
Slot<std::map<PiecesEffType, PiecesBuff>> researchChips;

Ptr<const t_piecesBean> RowOf(const Save_ItemInfo& chip) {
    // Chip and level share one key: chip 12 at level 3 reads row 1203. Levels must stay below 100,
    // or they would run into the next chip's rows.
    return t_piecesBean::GetConfig(chip.m_CfgId * 100 + chip.m_Level);
}

bool Suits(PiecesEffType effect, int32_t family) {
    using enum PiecesEffType;
    switch (effect) {
        case jq机枪伤害: return family == Family::MachineGun;
        case ph伤害延长: return family == Family::Flame;
        case bs冰冻时间: return family == Family::Frost;
        case pd炮弹多颗: return family == Family::Cannon;
        case fw单目标改范围: return family == Family::Flame || family == Family::Frost;
        // Effects 0 to 7 suit whatever family has the chip; those of technology, from 13 up, fail
        // here.
        default: return effect >= g攻击力增加 && effect <= jz精准打击;
    }
}

void AddTowerChip(int32_t family, const t_piecesBean& row) {
    // Both effects of a row take their number from t_param2, and an effect that is there already
    // is kept.
    for (PiecesEffType effect : {PiecesEffType(row.t_eff_type), PiecesEffType(row.t_eff_type2)})
        if (Suits(effect, family)) towerChips->try_emplace({family, effect}, effect, row);
}

void AddResearchChip(const t_piecesBean& row) {
    using enum PiecesEffType;
    const auto effect = PiecesEffType(row.t_eff_type);
    if (effect >= HPBoss血量减少)  // of these the last chip counts, of the others the first
        (*researchChips)[effect] = {effect, row};
    else if (effect >= bj暴击概率 || effect == g攻击力增加 || effect == s攻击速度增加 || effect == j攻击距离增加)
        researchChips->try_emplace(effect, effect, row);
}

}  // namespace

PiecesBuff::PiecesBuff(PiecesEffType type, const t_piecesBean& chip)
    : mType(type), mParam(NumberOrZero(chip.t_param2)) {}

float PiecesBuff::Add() const {
    using enum PiecesEffType;
    switch (mType) {
        // The asking gun is part of the count: one gun adds nothing, four add three shares.
        case jq机枪伤害: return Share(mParam) * static_cast<float>(Tower::GetFightJiQiangCount() - 1);
        case ph伤害延长:
        case bs冰冻时间: return Seconds(mParam);
        case bj暴击概率:
        case BGLBoss暴击概率:
        case sj自动合成时间: return static_cast<float>(mParam);
        default: return Share(mParam);
    }
}

double PiecesBuff::Add(double hp, double maxHp) const {
    const double lifeShare = hp / maxHp;
    // Exactly a quarter or three quarters doesn't count. With 20 of 100 hit points left and a
    // parameter of 1500, effect 6 gives 0.15 and effect 7 gives 0. Types other than 6 are treated
    // as 7.
    const bool counts = mType == PiecesEffType::rd弱点针对 ? lifeShare < 0.25 : lifeShare > 0.75;
    return counts ? mParam / 10000.0 : 0;
}

void PiecesBuff::OnAttack(const Tower& owner) {
    // Shots during a burst don't count, so the next thirty begin after it.
    if (Clock::RealTime() < mBurstEnd) return;
    ++mAttackCount;
    if (mAttackCount < shotsForBurst) return;
    mAttackCount = 0;
    mBurstEnd = Clock::RealTime() + burstSeconds;
    const float range = owner.GetRange();
    for (const Ref<Tower>& tower : Tower::GetTowers())
        if (Distance(tower->GetPosition(), owner.GetPosition()) <= range)
            tower->StartBoost(mType == PiecesEffType::gw鼓舞 ? Tower::Inspire : Tower::Rouse, Share(mParam),
                              burstSeconds, tower == &owner ? 0 : 100);  // its own glow first
}

void PiecesBuffManager::UpdatePiecesBuff() {
    towerChips->clear();
    for (const auto& [family, chips] : SaveManager::GetSaveData().m_PiecesData.m_Pieces)
        for (const auto& [place, chip] : chips)
            if (Ptr<const t_piecesBean> row = RowOf(chip)) AddTowerChip(family, *row);
}

Ptr<PiecesBuff> PiecesBuffManager::GetTowerPiecesBuff(int32_t family, PiecesEffType effectType) {
    const auto found = towerChips->find({family, effectType});
    return found != towerChips->end() && BattleManager::IsNormal() ? &found->second : nullptr;
}

void KeJiBuffManager::UpdateKeJiBuff() {
    researchChips->clear();
    for (const auto& [group, pieces] : SaveManager::GetSaveData().m_Save_KeJiPieces.m_Pieces)
        for (const auto& [place, piece] : pieces)
            if (Ptr<const t_piecesBean> row = RowOf(piece)) AddResearchChip(*row);
}

Ptr<PiecesBuff> KeJiBuffManager::GetKeJiBuff(PiecesEffType type) {
    const auto found = researchChips->find(type);
    return found != researchChips->end() && BattleManager::IsNormal() ? &found->second : nullptr;
}

float KeJiBuffManager::GetValue(PiecesEffType type) {
    Ptr<PiecesBuff> chip = GetKeJiBuff(type);
    return chip ? chip->Add() : 0;
}

}  // namespace TD

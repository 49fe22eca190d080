/*
 * Applies timed effects to a monster and reuses their visuals. A Buff takes an effect from the
 * spare ones of its type or clones a new one, Update moves it along with the monster and deals the
 * periodic damage, and the destructor puts it back. For Slow and Freeze, Update only shows the
 * effect, as the monster reads their values itself.
 */
#include "towerdefence/game/monsters/Buff.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD {
namespace {
Slot<std::map<BuffType, RefList<Node>>> spareBuffEffects;
}

std::vector<BuffData> BuffData::Parse(std::string_view text) {
    std::vector<BuffData> buffs;
    for (std::string_view entry : Split(text, '|')) {
        std::vector<int32_t> fields = ParseNumbers(entry, '+');
        // Missing fields become 0 and extra ones are dropped: "1+3000" gives type 1 and value
        // 3000, without time or interval.
        fields.resize(4);
        buffs.push_back({BuffType(fields[0]), fields[1], fields[2], fields[3]});
    }
    return buffs;
}

Buff::Buff(const BuffData& data, Ptr<Tower> tower)
    : m_Type(data.type),
      m_Value(Share(data.value)),
      m_StartTime(BattleManager::GetBattleTime()),
      m_KeepTime(Seconds(data.keep_time)),
      mInterval(Seconds(data.interval)) {
    if (!tower) return;
    mTowerAttack = tower->GetAtk();
    for (PiecesEffType effect : {PiecesEffType::ph伤害延长, PiecesEffType::bs冰冻时间})
        if (Ptr<PiecesBuff> chip = PiecesBuffManager::GetTowerPiecesBuff(tower->GetFamily(), effect))
            m_KeepTime += chip->Add();
}

// Its effect shows from the first frame in which it has the monster's place.
void Buff::OnMade() {
    if (RefList<Node>& spare = (*spareBuffEffects)[m_Type]; !spare.empty()) {
        mEffect = std::move(spare.back());
        return spare.pop_back();
    }
    const std::vector<std::string_view> paths = Split(Global::Words(Global::BuffEffects), '|');
    // Types count from 1, paths from 0. A type of 0 wraps to a huge index, which the size check
    // refuses.
    const size_t index = static_cast<size_t>(m_Type) - 1;
    if (index >= paths.size() || paths[index].empty()) return;
    if (const Ref<Template> effect = ABLoader::LoadTemplate(std::string(paths[index]))) {
        mEffect = effect->Clone(Main::GameMainObject());
        mEffect->SetActive(false);
    }
}

Buff::~Buff() {
    if (!mEffect) return;
    mEffect->SetActive(false);
    (*spareBuffEffects)[m_Type].push_back(mEffect);
}

void Buff::Destroy() {
    for (const auto& [type, effects] : std::exchange(*spareBuffEffects, {}))
        for (const Ref<Node>& effect : effects) ::Destroy(effect);
}

bool Buff::IsOver() const { return BattleManager::GetBattleTime() - m_StartTime >= m_KeepTime; }

void Buff::Update(Monster& defender) {
    if (mEffect) {
        mEffect->SetPosition(defender.GetPosition());
        mEffect->SetActive(true);
    }
    // The first call hurts at once, as there is no earlier time to wait from.
    if (m_Type != BuffType::Hurt || (mLastDamageTime && Clock::GameTime() - *mLastDamageTime < mInterval)) return;
    mLastDamageTime = Clock::GameTime();
    // An attack of 50 and a value of 2500 give 50 * 0.25 = 12.5, cut to 12. This can kill the
    // monster, which drops its buffs, so the caller must hold a reference to this one.
    DamageCal::Cal(std::trunc(mTowerAttack * m_Value), &defender, Family::MachineGun, /*isBJ=*/false);
}

}  // namespace TD

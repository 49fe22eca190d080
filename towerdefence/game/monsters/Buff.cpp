#include "towerdefence/game/monsters/Buff.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD {
namespace {
Slot<std::map<BuffType, RefList<Node>>> m_BuffEffs;
}

std::vector<BuffData> BuffData::Parse(std::string_view text) {
    std::vector<BuffData> buffs;
    for (std::string_view entry : Split(text, '|')) {
        std::vector<int32_t> fields = ParseNumbers(entry, '+');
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
    mFight = tower->GetAtk();
    for (PiecesEffType effect : {PiecesEffType::ph伤害延长, PiecesEffType::bs冰冻时间})
        if (Ptr<PiecesBuff> chip = PiecesBuffManager::GetTowerPiecesBuff(tower->GetFamily(), effect))
            m_KeepTime += chip->Add();
}

// Its effect shows from the first frame in which it has the monster's place.
void Buff::OnMade() {
    if (RefList<Node>& spare = (*m_BuffEffs)[m_Type]; !spare.empty()) {
        mEff = std::move(spare.back());
        return spare.pop_back();
    }
    const std::vector<std::string_view> paths = Split(Global::Words(Global::BuffEffects), '|');
    const size_t index = static_cast<size_t>(m_Type) - 1;
    if (index >= paths.size() || paths[index].empty()) return;
    if (const Ref<Template> effect = ABLoader::LoadTemplate(std::string(paths[index]))) {
        mEff = effect->Clone(Main::GameMainObject());
        mEff->SetActive(false);
    }
}

Buff::~Buff() {
    if (!mEff) return;
    mEff->SetActive(false);
    (*m_BuffEffs)[m_Type].push_back(mEff);
}

void Buff::Destroy() {
    for (const auto& [type, effects] : std::exchange(*m_BuffEffs, {}))
        for (const Ref<Node>& effect : effects) ::Destroy(effect);
}

bool Buff::IsOver() const { return BattleManager::GetBattleTime() - m_StartTime >= m_KeepTime; }

void Buff::Update(Monster& defender) {
    if (mEff) {
        mEff->SetPosition(defender.GetPosition());
        mEff->SetActive(true);
    }
    if (m_Type != BuffType::Hurt || (mLastTime && Clock::GameTime() - *mLastTime < mInterval)) return;
    mLastTime = Clock::GameTime();
    DamageCal::Cal(std::trunc(mFight * m_Value), &defender, Family::MachineGun, /*isBJ=*/false);
}

}  // namespace TD

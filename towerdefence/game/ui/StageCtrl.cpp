#include "towerdefence/game/ui/StageCtrl.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/tables/BattleBeans.h"

namespace TD {

void StageCtrl::ListFields(Fields& f) {
    f("slots", m_StageDatas)("fightBoss", m_FightBoss)("seconds", m_MoveTime)("currentScale", m_Scale);
    f("x", m_PositionX)("xLeft", m_PositionXLeft)("xRight", m_PositionXRight);
}

void StageCtrl::Init(int32_t stage) {
    mCurrentStage = stage;
    mIsSliding = false;
    Pose(0);
    ShowStages();
}

void StageCtrl::ChangeStage(int32_t stage) {
    if (stage == mCurrentStage) return ShowStages();
    m_FightBoss->SetActive(false);  // it leads to the stage after the saved one, which has changed already
    Pose(0);
    mSlideBegan = Clock::GameTime();
    mIsSliding = true;
    mGoesUp = stage > std::exchange(mCurrentStage, stage);
}

void StageCtrl::OnUpdate() {
    if (!mIsSliding) return UpdateBossHint();
    const auto passedSeconds = static_cast<float>(Clock::GameTime() - mSlideBegan);
    passedSeconds < m_MoveTime ? Pose(passedSeconds / m_MoveTime) : Init(mCurrentStage);
}

void StageCtrl::Pose(float share) {
    GetNode()->SetAnchoredPosition(
        {Lerp(m_PositionX, mGoesUp ? m_PositionXLeft : m_PositionXRight, share), GetNode()->AnchoredPosition().y});
    m_StageDatas.at(currentSlot)->m_Root->SetLocalScale(Vector3::One * Lerp(m_Scale, 1.0f, share));
    m_StageDatas.at(currentSlot + (mGoesUp ? 1 : -1))->m_Root->SetLocalScale(Vector3::One * Lerp(1.0f, m_Scale, share));
}

// Only stages of this map show.
void StageCtrl::ShowStages() {
    Ptr<const t_mapBean> current = t_mapBean::GetConfig(mCurrentStage);
    bool isBossNext = false;
    for (int32_t stage = mCurrentStage - currentSlot; const Ref<StageData>& slot : m_StageDatas) {
        Ptr<const t_mapBean> row = stage > 0 ? t_mapBean::GetConfig(stage) : nullptr;
        const bool shows = row && current && row->t_abname == current->t_abname, isBoss = shows && HasBoss(*row);
        slot->SetActive(shows);
        slot->m_Root->SetActive(shows);
        slot->m_Text->SetText(shows && !isBoss ? std::to_string(stage) : "");
        slot->m_BossFlag->SetActive(isBoss);
        slot->m_AwardFlag->SetActive(isBoss);
        slot->m_ActiveFlag->SetActive(shows && !isBoss && stage == mCurrentStage);
        isBossNext |= isBoss && stage == mCurrentStage + 1 && stage == SaveManager::GetBattleData().m_MaxStage + 1;
        ++stage;
    }
    m_FightBoss->SetActive(isBossNext);
    UpdateBossHint();
}

// The hint to call the boss: only while the game runs at double speed, when it is worth trying.
void StageCtrl::UpdateBossHint() {
    if (Ptr<Node> hint = m_FightBoss->Find("clickBoss"))
        hint->SetActive(m_FightBoss->IsActive() &&
                        SaveManager::GetBattleData().IsSkillRunning(EnumBattleSkillType::DoubleSpeed));
}

}  // namespace TD

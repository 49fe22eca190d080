/*
 * Shows a strip of neighbouring stages and slides it when the stage changes. ChangeStage takes
 * over the new number at once but leaves the old ones on display while OnUpdate moves the strip by
 * game time. At the end OnUpdate calls Init, which puts the strip back and writes the new numbers
 * in the same step, so the jump isn't seen. Init also has to come first, to fill the slots.
 */
#include "towerdefence/game/ui/StageCtrl.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/core/SaveManager.h"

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
    // This has to run before mGoesUp changes: if a slide is cut short, the neighbour that was
    // growing is found by the old direction and gets its scale of 1 back.
    Pose(0);
    mSlideBegan = Clock::GameTime();
    mIsSliding = true;
    // The exchange stores the new stage and yields the old one, so going from 7 to 8 compares 8 >
    // 7 and goes up.
    mGoesUp = stage > std::exchange(mCurrentStage, stage);
}

void StageCtrl::OnUpdate() {
    if (!mIsSliding) return UpdateBossHint();
    const auto passedSeconds = static_cast<float>(Clock::GameTime() - mSlideBegan);
    // A move time of 0 ends the slide here at once, without a division by it.
    if (passedSeconds < m_MoveTime)
        Pose(passedSeconds / m_MoveTime);
    else
        Init(mCurrentStage);
}

// The current slot shrinks while the neighbour that takes its place grows. Halfway up, with the
// default fields, x is -49.35 and both have a scale of about 1.168.
void StageCtrl::Pose(float share) {
    GetNode()->SetAnchoredPosition(
        {Lerp(m_PositionX, mGoesUp ? m_PositionXLeft : m_PositionXRight, share), GetNode()->AnchoredPosition().y});
    m_StageDatas.at(currentSlot)->m_Root->SetLocalScale(Vector3::One * Lerp(m_Scale, 1.0f, share));
    m_StageDatas.at(currentSlot + (mGoesUp ? 1 : -1))->m_Root->SetLocalScale(Vector3::One * Lerp(1.0f, m_Scale, share));
}

void StageCtrl::ShowStages() {
    // At stage 10 the five slots stand for 7, 8, 9, 10 and 11.
    for (int32_t stage = mCurrentStage - currentSlot; const Ref<StageData>& slot : m_StageDatas) {
        ShowStage(*slot, stage);
        ++stage;
    }
    const int32_t next = mCurrentStage + 1;
    Ptr<const t_mapBean> nextRow = FindOnThisMap(next);
    // The boss can be called just from the edge of the progress: with a saved maximum of 9, only
    // while stage 9 is the current one and 10 has a boss on the same map.
    m_FightBoss->SetActive(nextRow && HasBoss(*nextRow) && next == SaveManager::GetBattleData().m_MaxStage + 1);
    UpdateBossHint();
}

// A boss stage shows its flags in place of a number, even when it is the current one.
void StageCtrl::ShowStage(StageData& slot, int32_t stage) {
    Ptr<const t_mapBean> row = FindOnThisMap(stage);
    const bool isBoss = row && HasBoss(*row), isNumber = row && !isBoss;
    slot.SetActive(row != nullptr);
    slot.m_Root->SetActive(row != nullptr);
    slot.m_Text->SetText(isNumber ? std::to_string(stage) : "");
    slot.m_BossFlag->SetActive(isBoss);
    slot.m_AwardFlag->SetActive(isBoss);
    slot.m_ActiveFlag->SetActive(isNumber && stage == mCurrentStage);
}

// Stages below 1 have no row, which matters for the slots before the first stages. If the current
// stage has no row itself, nothing is found and all slots are hidden.
Ptr<const t_mapBean> StageCtrl::FindOnThisMap(int32_t stage) const {
    Ptr<const t_mapBean> current = t_mapBean::GetConfig(mCurrentStage);
    Ptr<const t_mapBean> row = stage > 0 ? t_mapBean::GetConfig(stage) : nullptr;
    return row && current && row->t_abname == current->t_abname ? row : nullptr;
}

// The hint to call the boss: only while the game runs at double speed, when it is worth trying.
void StageCtrl::UpdateBossHint() {
    if (Ptr<Node> hint = m_FightBoss->Find("clickBoss"))
        hint->SetActive(m_FightBoss->IsActive() &&
                        SaveManager::GetBattleData().IsSkillRunning(EnumBattleSkillType::DoubleSpeed));
}

}  // namespace TD

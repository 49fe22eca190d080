#pragma once
// The strip of stages: three before the current one, that one, and the next. It slides with its old numbers, and then
// snaps back with the new ones.

#include "engine/ui/text/Text.h"
#include "towerdefence/tables/BattleBeans.h"

namespace TD {

class StageData : public Component {
public:
    Ref<Node> m_Root, m_BossFlag, m_ActiveFlag, m_AwardFlag;
    Ref<Text> m_Text;

    void ListFields(Fields& f) override {
        f("root", m_Root)("text", m_Text)("boss", m_BossFlag)("current", m_ActiveFlag)("award", m_AwardFlag);
    }
};

class StageCtrl : public Component {
public:
    RefList<StageData> m_StageDatas;  // five
    Ref<Node> m_FightBoss;            // a button, with a hint "clickBoss" in it
    float m_MoveTime = 1, m_Scale = 1.3367f;
    float m_PositionX = 0.3f, m_PositionXLeft = -99, m_PositionXRight = 99;

    void Init(int32_t stage);
    void ChangeStage(int32_t stage);  // at the start of each further battle, even on the same stage

    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    static constexpr int32_t currentSlot = 3;

    void Pose(float share);  // of a slide
    void ShowStages();
    void ShowStage(StageData& slot, int32_t stage);
    Ptr<const t_mapBean> FindOnThisMap(int32_t stage) const;  // none on another map: such stages don't show
    void UpdateBossHint();

    int32_t mCurrentStage = 0;
    bool mIsSliding = false, mGoesUp = true;
    double mSlideBegan = 0;
};

}  // namespace TD

#pragma once
// The first tab of a throne event's page.

#include "activities/battles/throne/KingScoreModels.h"
#include "ui/core/UIObject.h"

namespace Throne {

// The servers that take part: two against each other, two teams, or each for itself.
class ActivityServerView : public UIItem {
public:
    void InitActivityServerView(EnumThroneType throneType, const ActivityThroneModel& model);

private:
    void OnBind(Binder& node) override;
    void OnQuestion();

    Ref<Node> mSides, mLeft, mRight, mFree;
    EnumThroneType mThroneType = EnumThroneType::None;
};

// What the winners get.
class ActivityBuffView : public UIItem {
public:
    void InitActivityBuffView(const std::string& buffs);

private:
    void OnBind(Binder& node) override;

    Ref<Node> mBuffs;
};

}  // namespace Throne

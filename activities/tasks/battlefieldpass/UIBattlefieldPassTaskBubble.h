#pragma once
// A bubble over the main screen that briefly shows his progress with a task of the pass. He can hide it for the day.

#include "engine/ui/controls/Selectable.h"
#include "ui/core/UIObject.h"

namespace BattlefieldPass {

struct TaskProgress;

class UIBattlefieldPassTaskBubble : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void FollowPass();
    void ShowProgress(const TaskProgress& task);

    Ref<StyledText> mTask;
    Ref<Toggle> mHideToggle;
    SerialDisposable mNewsSubscription, mHideTimer;
};

}  // namespace BattlefieldPass

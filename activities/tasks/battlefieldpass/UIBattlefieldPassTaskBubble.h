#pragma once
// A bubble over the main screen that briefly shows his progress with a task of the pass. He can hide it for the day.

#include "engine/ui/controls/Selectable.h"
#include "ui/core/UIObject.h"

namespace BattlefieldPass {

class BattlefieldPassActivity;
struct TaskNews;

class UIBattlefieldPassTaskBubble : public UIItem {
public:
    UIBattlefieldPassTaskBubble();
    ~UIBattlefieldPassTaskBubble() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowNews(const TaskNews& task);

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<StyledText> mLblTask;
    Ref<Toggle> mToggle;
    SerialDisposable mTimer;
};

}  // namespace BattlefieldPass

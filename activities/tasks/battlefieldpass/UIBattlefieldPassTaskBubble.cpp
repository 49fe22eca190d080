#include "activities/tasks/battlefieldpass/UIBattlefieldPassTaskBubble.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"

namespace BattlefieldPass {

UIBattlefieldPassTaskBubble::UIBattlefieldPassTaskBubble() : mActivity(GetActivity<BattlefieldPassActivity>()) {
    SetAsset("activity");
}
UIBattlefieldPassTaskBubble::~UIBattlefieldPassTaskBubble() = default;

void UIBattlefieldPassTaskBubble::OnBind(Binder& node) { node("mLblTask", mLblTask)("mToggle", mToggle); }

void UIBattlefieldPassTaskBubble::OnInitializeComponent() {
    mToggle->SetChecked(!mActivity->CanShowBubble());
    mToggle->Changed.AddListener({this, [this](bool isHidden) { mActivity->SetCanShowBubble(!isHidden); }});
    mActivity->BattlefieldPassTaskData.Subscribe({this, &UIBattlefieldPassTaskBubble::ShowNews}).AddTo(Disposables());
}

void UIBattlefieldPassTaskBubble::ShowNews(const TaskNews& task) {
    constexpr double shown = 2.5;
    mLblTask->SetText(Format("{0}\n{1}/{2}", Format(Lang::GetString(task.NameId), task.TotalProgress), task.CurProgress,
                             task.TotalProgress));
    mToggle->SetChecked(false);  // he may have hidden it on another day
    Show();
    mTimer = Timer::After(shown, {this, &UIBattlefieldPassTaskBubble::Hide});
}

}  // namespace BattlefieldPass

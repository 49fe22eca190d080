#include "progression/quests/views/DailyQuestViewIIRewardItem.h"

#include "engine/anim/Animator.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

void DailyQuestViewIIRewardItem::OnBind(Binder& node) {
    node("Box/mSprRewardBox", mSprRewardBox);
    node("Box/mLblRewardPoint", mLblRewardPoint);
    node("Box/mLblAmount", mLblAmount);
    node("Box/mSprClaimed", mSprClaimed);
}

void DailyQuestViewIIRewardItem::OnInitializeComponent() {
    AddButton(Root(), {this, [this] { mOnClick(); }});
}

void DailyQuestViewIIRewardItem::ShowView(const DailyQuestViewIIRewardItemAdapter& adapter) {
    mOnClick = adapter.OnClickCallback;
    mLblRewardPoint->SetText(adapter.Text);
    mLblAmount->SetText(adapter.Amount);
    mSprRewardBox->SetHotImageId(adapter.Icon);
    ImageExtension::SetGrayForUI(mSprRewardBox, adapter.IsClaimed);
    mSprClaimed->SetActive(adapter.IsClaimed);
    WhileBound().Clear();
    if (!adapter.IsComplete) return;
    PlayPointChangeAnim();
    Timer::Every(2, {this, &DailyQuestViewIIRewardItem::PlayPointChangeAnim}).AddTo(WhileBound());
}

void DailyQuestViewIIRewardItem::PlayPointChangeAnim() { Root()->Get<Animator>()->SetTrigger("PointChange"); }

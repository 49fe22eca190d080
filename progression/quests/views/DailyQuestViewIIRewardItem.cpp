#include "progression/quests/views/DailyQuestViewIIRewardItem.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Animator.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"

void DailyQuestViewIIRewardItem::OnBind(Binder& node) {
    node("Box/mSprRewardBox", mSprRewardBox);
    node("Box/mLblRewardPoint", mLblRewardPoint);
}

void DailyQuestViewIIRewardItem::OnInitializeComponent() {
    AddButton(Root(), {this, [this] { mOnClick(); }});
}

void DailyQuestViewIIRewardItem::ShowView(const DailyQuestViewIIRewardItemAdapter& adapter) {
    mOnClick = adapter.OnClickCallback;
    mLblRewardPoint->SetText(adapter.Text);
    mSprRewardBox->SetSprite(SpriteCollectionManager::GetSprite(adapter.Icon));
    WhileBound().Clear();
    if (!adapter.IsComplete) return;
    PlayPointChangeAnim();
    Timer::Every(2, {this, &DailyQuestViewIIRewardItem::PlayPointChangeAnim}).AddTo(WhileBound());
}

void DailyQuestViewIIRewardItem::PlayPointChangeAnim() { Root()->Get<Animator>()->SetTrigger("PointChange"); }

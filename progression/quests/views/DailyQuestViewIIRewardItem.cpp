/*
 * Fills one reward box from an adapter. ShowView may run repeatedly on the same item, so each call
 * replaces what the previous adapter left: texts, icon, grey tint, tap callback and the repeating
 * hop.
 */
#include "progression/quests/views/DailyQuestViewIIRewardItem.h"

#include "engine/anim/Animator.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

void DailyQuestViewIIRewardItem::OnBind(Binder& node) {
    node("Box/mSprRewardBox", mBox);
    node("Box/mLblRewardPoint", mText);
    node("Box/mLblAmount", mAmount);
    node("Box/mSprClaimed", mClaimedMark);
}

void DailyQuestViewIIRewardItem::OnInitializeComponent() {
    // The button reads mOnClick at the moment of the tap, so ShowView can swap the callback
    // without a new button.
    mButton = AddButton(Root(), {this, [this] { mOnClick(); }});
}

void DailyQuestViewIIRewardItem::ShowView(const DailyQuestViewIIRewardItemAdapter& adapter) {
    mOnClick = adapter.OnClickCallback;
    mButton->SetEnabled(bool(mOnClick));
    mText->SetText(adapter.Text);
    mAmount->SetText(adapter.Amount);
    mBox->SetHotImageId(adapter.Icon);
    ImageExtension::SetGrayForUI(mBox, adapter.IsClaimed);
    mClaimedMark->SetActive(adapter.IsClaimed);
    // This must come before the early return, or a box that is no longer complete would go on
    // hopping.
    WhileBound().Clear();
    if (!adapter.IsComplete) return;
    constexpr double secondsBetweenHops = 2;
    PlayPointChangeAnim();
    Timer::Every(secondsBetweenHops, {this, &DailyQuestViewIIRewardItem::PlayPointChangeAnim}).AddTo(WhileBound());
}

void DailyQuestViewIIRewardItem::PlayPointChangeAnim() { Root()->Get<Animator>()->SetTrigger("PointChange"); }

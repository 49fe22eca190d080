/*
 * Shows one reward of a task's box as an icon with its name and amount; OnBind fetches the parts
 * from the prefab and has to run before the other methods use them.
 */
#include "alliance/cooperation/tasks/AllianceTaskBoxInfoCell.h"

#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

void AllianceTaskBoxInfoCell::OnBind(Binder& node) {
    node("mNodeReward", mItemPresenter)("m_infoTTF", mNameText)("m_numTTF", mCountText);
}

void AllianceTaskBoxInfoCell::Binding(const Ref<ItemPresenterInfo>& reward) {
    mItemPresenter->SetContext(reward, EnumPresenterStyle::BorderIconOnlyStyle);
    mItemPresenter->SetSize({80, 80});
    mNameText->SetText(reward->Name());
    // 1000 with a multiple of 2 reads "1,000*2".
    mCountText->SetText(reward->Multiple < 1 ? Format("{0:N0}", reward->Count.Value())
                                             : Format("{0:N0}*{1}", reward->Count.Value(), reward->Multiple));
}

void AllianceTaskBoxInfoCell::SetItemCardClickActive(bool isActive) { mItemPresenter->SetClickActive(isActive); }

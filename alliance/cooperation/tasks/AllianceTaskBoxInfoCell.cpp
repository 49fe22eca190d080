#include "alliance/cooperation/tasks/AllianceTaskBoxInfoCell.h"

#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

void AllianceTaskBoxInfoCell::OnBind(Binder& node) {
    node("mNodeReward", mItemPresenter)("m_infoTTF", mInfoTTF)("m_numTTF", mNumTTF);
}

void AllianceTaskBoxInfoCell::Binding(const Ref<ItemPresenterInfo>& reward) {
    mItemPresenter->SetContext(reward, EnumPresenterStyle::BorderIconOnlyStyle);
    mItemPresenter->SetSize({80, 80});
    mInfoTTF->SetText(reward->Name());
    mNumTTF->SetText(reward->Multiple < 1 ? Format("{0:N0}", reward->Count.Value())
                                          : Format("{0:N0}*{1}", reward->Count.Value(), reward->Multiple));
}

void AllianceTaskBoxInfoCell::SetItemCardClickActive(bool isActive) { mItemPresenter->SetClickActive(isActive); }

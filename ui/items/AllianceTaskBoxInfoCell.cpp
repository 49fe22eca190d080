/*
 * Fills one reward row with a small card, a name and an amount.
 */
#include "ui/items/AllianceTaskBoxInfoCell.h"

#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

void AllianceTaskBoxInfoCell::OnBind(Binder& node) {
    node("mNodeReward", mCard)("m_infoTTF", mName)("m_numTTF", mCount);
}

void AllianceTaskBoxInfoCell::Binding(const Ref<ItemPresenterInfo>& reward) {
    mCard->SetContext(reward, EnumPresenterStyle::BorderIconOnlyStyle);
    mCard->SetSize({80, 80});
    mName->SetText(reward->Name());
    // A count of 5 shows as "5" when Multiple is 0, as "5*1" when it is 1 and as "5*3" when it is
    // 3.
    mCount->SetText(reward->Multiple < 1 ? Format("{0:N0}", reward->Count.Value())
                                         : Format("{0:N0}*{1}", reward->Count.Value(), reward->Multiple));
}

void AllianceTaskBoxInfoCell::SetItemCardClickActive(bool isActive) { mCard->SetClickActive(isActive); }

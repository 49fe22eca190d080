/*
 * Shows one kind of troops with arrows to its neighbours and a slider for dismissing some.
 * ShowView opens the view and also serves the arrows, so it resets what the former kind left
 * behind. From then on the count in Free sets the slider's range, and the slider's value decides
 * whether the button works.
 */
#include "city/troops/views/SoldierInfoView.h"

#include "city/operations/PanelSources.h"
#include "ui/ViewParts.h"
#include "ui/cells/SlideBars.h"
#include "ui/cells/SoldierInfoNode.h"
#include "ui/effects/ImageExtension.h"

void SoldierInfoView::OnBind(Binder& node) {
    const std::string frame = "AlertViewContentTemplate1/";
    node(frame + "Title/txt_Title", mTitle);
    node(frame + "Head/m_iconSp", mIcon);
    node(frame + "Head/mBtnLeftTroop", mLeftButton, [this] { ShowView(mLeftArmyModel, mTroops); });
    node(frame + "Head/mBtnRightTroop", mRightButton, [this] { ShowView(mRightArmyModel, mTroops); });
    node(frame + "m_numTxt", mOwnedCount);
    node(frame + "soldierInfo", mSoldierInfo);
    node(frame + "progressBar", mSlider);
    node(frame + "Bottom/m_okBtn", mDismissButton, [this] {
        // "Dismiss these soldiers? You get nothing back.", "Tear down these traps? You get nothing back."
        UIManager::CreateConfirmAlert(Lang::GetString(mArmyModel->isArmy ? 102317 : 102318),
                                      {this, &SoldierInfoView::Dismiss});
    });
}

// Both parameters must be taken by value: the arrows pass mLeftArmyModel or mRightArmyModel and
// mTroops, which are overwritten below.
void SoldierInfoView::ShowView(Ref<ArmyModel> model, RefList<ArmyModel> armyDatas) {
    if (!model) return;
    mArmyModel = model;
    mTroops = std::move(armyDatas);
    FindNeighbours();
    mLeftButton->SetActive(bool(mLeftArmyModel));
    mRightButton->SetActive(bool(mRightArmyModel));
    mTitle->SetText(model->GetName());
    mIcon->SetHotImageId(model->getIcon());
    ImageExtension::SetGrayForUI(mIcon->GetNode(), model->IsLock());
    mSoldierInfo->RefreshSoldierInfoView(model);
    mDismissButton->SetButtonText(Lang::GetString(model->isArmy ? 102135 : 115343));  // "Dismiss", "Tear down"
    mSlider->SetValueChangeListener({this, [this](int32_t count) { mDismissButton->SetInteractable(count > 0); }});
    mSlider->SetValue(0);
    // Ends the watch on the former kind, whose count would otherwise keep changing this slider.
    Disposables().Clear();
    model->Free.Subscribe({this, &SoldierInfoView::ShowFree}).AddTo(Disposables());
}

// A kind found in the list stays within it: the first has no left arrow, even if a lower level
// exists.
void SoldierInfoView::FindNeighbours() {
    const auto place = std::ranges::find(mTroops, mArmyModel->Id, &ArmyModel::Id);
    mLeftArmyModel = mRightArmyModel = nullptr;
    if (place != mTroops.end()) {
        if (place != mTroops.begin()) mLeftArmyModel = *std::prev(place);
        if (std::next(place) != mTroops.end()) mRightArmyModel = *std::next(place);
    } else if (!mArmyModel->ArmsConfig->IsSpec11Army() && !mArmyModel->ArmsConfig->IsChristmasArmy()) {
        // The others aren't levels of one kind, though their ids are in one line.
        mLeftArmyModel = OwnTroops().GetArmyModelPreviousLevel(*mArmyModel);
        mRightArmyModel = OwnTroops().GetArmyModelNextLevel(*mArmyModel);
    }
}

// Troops may come home or leave while he chooses: what he has chosen stays, as far as they are there.
void SoldierInfoView::ShowFree(int32_t free) {
    mOwnedCount->SetText(Lang::GetString(Lang::Have, NumberText(free, "N0")));
    mSlider->SetSliderRange(0, std::max(free, 0));
    // After the range, so that the old choice, say 50, is measured against the new maximum, say
    // 30.
    mSlider->SetValue(mSlider->Value());
    mDismissButton->SetInteractable(mSlider->Value() > 0);
}

void SoldierInfoView::Dismiss() {
    // Read on confirmation, not when the question was asked, since troops may have left in
    // between.
    const int32_t count = mSlider->Value();
    if (count <= 0) return;
    OwnTroops().SendFireArmy(*mArmyModel, count);
    mSlider->SetValue(0);
}

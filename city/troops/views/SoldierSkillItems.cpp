/*
 * Shows skills as icons that can explain themselves in a tip. SoldierSpecialTrainingSkillItem
 * leaves its tap to the owner through OnClickCell, while SoldierSkillItem opens ShowTip by itself.
 * ShowTip in turn puts a SoldierSpecialTrainingSkillItem into the tip as its picture.
 */
#include "city/troops/views/SoldierSkillItems.h"

#include "city/operations/PanelSources.h"
#include "ui/ViewParts.h"
#include "ui/alerts/TipDialogs.h"

std::vector<SpecialTrainSkillItemModel> SpecialTrainSkillItemModel::All(bool showNumber) {
    std::vector<SpecialTrainSkillItemModel> all;
    // Inserting at the front turns the order round: rows 1, 2, 3 come out as 3, 2, 1. The models
    // point at the table's rows and hold no copies.
    for (const Special_Train_SkillConfigLine& row : Special_Train_SkillConfig::DataList())
        if (row.Goods != 0) all.insert(all.begin(), {&row, showNumber});
    return all;
}

void SoldierSpecialTrainingSkillItem::OnBind(Binder& node) {
    node("mSprSkill", mIcon, [this] { OnClickCell(); });
    node("mSprSelected", mSelectedMark);
    node("mLblToolNum", mItemCount);
}

void SoldierSpecialTrainingSkillItem::Binding(const SpecialTrainSkillItemModel& model, bool isSelected) {
    mIcon->SetHotImageId(std::string(model.Config->Icon));
    mSelectedMark->SetActive(isSelected);
    mItemCount->SetActive(model.ShowNumber);
    mItemCount->SetText(std::to_string(Bag().GetItemCount(model.Config->Goods)));
}

// Event troops differ in two skills; the other combinations take the texts from the skill's row.
void SoldierSpecialTrainingSkillItem::ShowTip(Ptr<const Special_Train_SkillConfigLine> skill, bool isOfEventTroops) {
    constexpr int32_t battleSpirit = 830101, thickSkin = 830102;
    const Ref<CommonObjectTipView> tip = OpenAlert<CommonObjectTipView>();
    if (isOfEventTroops && skill->Id == battleSpirit)
        tip->ShowView(Lang::GetString("161474a"), Lang::GetString("161475a"));  // "Battle Spirit", "These troops..."
    else if (isOfEventTroops && skill->Id == thickSkin)
        tip->ShowView(Lang::GetString("161476a"), Lang::GetString("161477a"));  // "Thick Skin", "These troops..."
    else
        tip->ShowView(Lang::GetString(skill->Name), Lang::GetString(skill->Desc));
    // ShowNumber stays false here, so the tip shows no item count.
    tip->AddSubitemToNode<SoldierSpecialTrainingSkillItem>(tip->IconNode())->Binding({skill}, /*isSelected=*/false);
}

void SoldierSkillItem::OnBind(Binder& node) {
    node("mSprSkill", mIcon, [this] {
        if (mSkill) SoldierSpecialTrainingSkillItem::ShowTip(mSkill, mIsOfEventTroops);
    });
}

void SoldierSkillItem::SetData(int32_t skillId, bool isOfEventTroops) {
    // An id without a row leaves mSkill null, and a tap then opens nothing.
    mSkill = Special_Train_SkillConfig::GetDataById(skillId);
    mIsOfEventTroops = isOfEventTroops;
    if (mSkill) mIcon->SetHotImageId(std::string(mSkill->Icon));
}

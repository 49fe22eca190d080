#include "city/troops/views/SoldierCell.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/alerts/UIAlertBody.h"

void SoldierCell::OnBind(Binder& node) {
    node("m_nodeIcon", mIconImage, &SoldierCell::OnClick);
    node("m_nodeLevel", mLevelImage);
    node("mNodeSpecialTrain", mNodeSpecialTrain);
}

void SoldierCell::SetDataWhenUsedByInfoView(Ptr<const ArmsConfigLine> line) {
    mLine = line;
    mIconImage->SetSprite(SpriteCollectionManager::GetSprite(line->GetHeadIcon()));
    RomanIconSpec::getRomanSprite(line->Level, mLevelImage, line->IsChristmasArmy() || line->IsSpec11Army());
    const auto training = Special_Train_SkillConfig::GetDataById(line->Special_Train_Skill);
    mNodeSpecialTrain->GetNode()->SetActive(bool(training));
    if (training) mNodeSpecialTrain->SetSprite(SpriteCollectionManager::GetSprite(std::string(training->Icon)));
}

void SoldierCell::OnClick() {
    OnSelect();
    if (DetailFlag && mLine) PopupDetailView(mLine);
}

void SoldierCell::PopupDetailView(Ptr<const ArmsConfigLine> line) {
    std::string text = Lang::GetString(line->Description);
    if (const auto training = Special_Train_SkillConfig::GetDataById(line->Special_Train_Skill))
        text += Format("\n<color=#ffa500ff>{0}</color>", Lang::GetString(training->Desc));
    const Ref<CommonObjectTipView> tip = OpenAlert<CommonObjectTipView>();
    tip->ShowView(Lang::GetString(line->Name), text);
    tip->AddSubitemToNode<SoldierCell>(tip->IconNode())->SetDataWhenUsedByInfoView(line);
}

void TroopCellCommon::OnBind(Binder& node) {
    node("m_iconNode", mSoldier);
    node("m_numLabel", mNumberLabel);
}

void TroopCellCommon::setData(const ArmyModel& model) {
    mSoldier->DetailFlag = true;
    mSoldier->SetDataWhenUsedByInfoView(model.ArmsConfig);
    mNumberLabel->SetText(Format("{0:N0}", model.Free.Value()));
}

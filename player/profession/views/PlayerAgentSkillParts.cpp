/*
 * Draws skills as cells and handles picking them on a page. A model gives a state, either forced
 * or worked out from its skill, and the cell turns that state into visible parts and greyness. A
 * cell with a skill listens to its level and redraws itself, so learning or upgrading needs no
 * call from outside. The page passes clicks on and, in Select mode, keeps the picked cells in
 * order.
 */
#include "player/profession/views/PlayerAgentSkillParts.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

using AgentSkillState = PlayerAgentSkillModel::AgentSkillState;

AgentSkillState PlayerAgentSkillModel::State() const {
    // A forced state wins over the skill's own. Without a skill there is nothing to work out, so
    // the forced one is returned even if it is None.
    if (OverrideState != AgentSkillState::None || !AgentNormalSkill) return OverrideState;
    if (AgentNormalSkill->IsActived()) return AgentSkillState::Normal;
    return AgentNormalSkill->UpgradeCondition.IsUnlocked() ? AgentSkillState::Unlearned : AgentSkillState::Locked;
}

PlayerAgentSkillModels PlayerAgentSkillModel::ConvertAgentNormalSkillModelList(
    const RefList<::AgentNormalSkill>& skills, AgentSkillState overrideState) {
    PlayerAgentSkillModels models;
    for (const auto& skill : skills) models.push_back({skill, overrideState});
    return models;
}

// ---- one ----

void PlayerAgentSkillCell::OnBind(Binder& node) {
    node("mSprSkillBG", mBackground)("mSprSkill", mIcon)("mSprLvBG", mLevelBackground)("mSprLvBG/mLblSkillLv", mLevel);
    node("mSprLock", mLock)("mSprSelect", mSelectedMark)("mSprAdd", mAddMark);
    node("mBtnArea", [this] { OnCellClicked(this); });
}

void PlayerAgentSkillCell::SetData(const PlayerAgentSkillModel& model) {
    mModel = model;
    // Cells are reused, so the old subscription has to end first, or the former skill's level
    // would still redraw this cell. Filling the cell relies on the new subscription calling back
    // with the current level, as nothing else calls RefreshSkillData.
    mLevelListener.Dispose();
    if (model.AgentNormalSkill)
        mLevelListener = model.AgentNormalSkill->Level.Subscribe({this, &PlayerAgentSkillCell::RefreshSkillData});
    else
        SetState(model.State());
}

void PlayerAgentSkillCell::RefreshSkillData() {
    SetState(mModel.State());
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(mModel.AgentNormalSkill->Icon()));
    mLevel->SetText(std::to_string(mModel.AgentNormalSkill->Level.Value()));
}

// For example, LockedAdd gives a grey background with a lock and neither icon, level nor plus,
// while Unlearned keeps icon and level but turns them grey.
void PlayerAgentSkillCell::SetState(AgentSkillState state) {
    using enum AgentSkillState;
    const bool isPlace = state == Add || state == LockedAdd;
    mBackground->SetActive(state != Add);
    mIcon->SetActive(!isPlace);
    mLevelBackground->SetActive(!isPlace && state != Locked);
    mLock->SetActive(state == Locked || state == LockedAdd);
    mAddMark->SetActive(state == Add);
    for (const Ref<AdvancedImage>& image : {mBackground, mIcon, mLevelBackground})
        ImageExtension::SetGrayForUI(image, state == Unlearned || state == Locked || state == LockedAdd);
}

// ---- ten ----

void PlayerAgentSkillListPage::OnBind(Binder& node) {
    node("mNodeSkill{0}/Cell", mSkills, slots)("mNodeSkill{0}/mLblSkillName", mNames, slots);
}

void PlayerAgentSkillListPage::SetOperationMode(OperationMode mode, size_t selectableCount) {
    mMode = mode;
    mSelectableCount = selectableCount;
    mSelectedSkills.clear();
}

void PlayerAgentSkillListPage::SetSkillList(const PlayerAgentSkillModels& skills) {
    for (size_t i = 0; i < std::min(slots, skills.size()); ++i) {
        // Each model here must have a skill; places without one belong in single cells.
        mNames[i]->SetText(skills[i].AgentNormalSkill->Name());
        mSkills[i]->SetData(skills[i]);
        mSkills[i]->OnCellClicked = {this, &PlayerAgentSkillListPage::OnSkillCellClicked};
    }
}

void PlayerAgentSkillListPage::OnSkillCellClicked(Ptr<PlayerAgentSkillCell> cell) {
    // Called before the selection changes, so a listener that reads SelectedSkills here still sees
    // the former one.
    OnCellClicked(cell);
    if (mMode == OperationMode::Click) return;
    if (cell->Model().State() == AgentSkillState::Unlearned) ToastOf(163228);  // "Learn this skill first."
    if (cell->Model().State() != AgentSkillState::Normal) return;
    const bool wasSelected = std::erase(mSelectedSkills, Ref(cell)) > 0;
    cell->SetAsSelect(!wasSelected);
    if (wasSelected) return;
    // With three selectable and A, B, C picked, a click on D unmarks A and leaves B, C, D. The
    // count must be at least 1, or front() would be read from an empty list.
    if (mSelectedSkills.size() >= mSelectableCount) {
        mSelectedSkills.front()->SetAsSelect(false);
        mSelectedSkills.erase(mSelectedSkills.begin());
    }
    mSelectedSkills.push_back(cell);
}

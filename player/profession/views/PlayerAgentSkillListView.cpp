#include "player/profession/views/PlayerAgentSkillListView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemModel.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/PlayerAgentHandlers.h"
#include "player/profession/gems/AgentGemControl.h"
#include "player/profession/gems/AgentGemView.h"
#include "player/profession/views/PlayerAgentSkillViews.h"
#include "player/profession/views/QualificationView.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

void PlayerAgentSkillListView::OnBind(Binder& node) {
    node("mNodeTabBtn", mBtnTab)("mNodeTabBtn/Gems/mRedPoint", mRedPoint);
    node("Content/Tab{0}", mContents, 3);
    const std::string skills = "Content/Tab1/", top = skills + "Top/";
    node(top + "mSprPoster", mSprPoster)(top + "Agent/mSprAgent", mSprAgent)(top + "Agent/mLblAgent", mLblAgent);
    node(top + "mBtnChangeAgent", [this] { OnChange(); });
    node(top + "Formula/mNodeSelectSkill{0}", mChoiceSkillCells, PlayerAgentEffectProvider::SLOT_NUM_SPEC_SKILL);
    node(top + "Formula/mNodeSpecialSkill", mNodeSpecialSkill);
    node(top + "Formula/mNodeSpecialSkill/mSprSpecialSkill", mSprSpecialSkill);
    node(top + "Formula/mNodeSpecialSkill/mSprSpecialSkillClickArea", &PlayerAgentSkillListView::OnClickSpecialSkill);
    node(skills + "Title/btnSkillsDetail", &PlayerAgentSkillListView::OnClickSkillDetails);
    node(skills + "mScrollContent", mSkillPage);
}

void PlayerAgentSkillListView::OnInitializeComponent() {
    mSkillPage->OnCellClicked = {this, &PlayerAgentSkillListView::OnSkillPageCellClicked};
    for (size_t slot = 0; slot < mChoiceSkillCells.size(); ++slot)
        mChoiceSkillCells[slot]->OnCellClicked = {this, [this, slot] { OnClickChooseSkill(slot); }};
    mBtnTab->InitTabs({Lang::GetString("agent_skill_title"), Lang::GetString("agent_qualifications"),
                       Lang::GetString("agent_gem_name")});
    mBtnTab->onTabChanged.AddListener({this, &PlayerAgentSkillListView::ShowTab});
    mBtnTab->Select(0, /*force=*/true);
    mBtnTab->SetActive(Tuning().Switch.ItemSwitch.AgentV2Swtich);
    const auto unlockSkills = [this](int32_t) {
        if (mCurrentPlayerAgentInfo) SetData();
    };
    Me().Level.ObserveChange().Subscribe({this, unlockSkills}).AddTo(Disposables());
    PlayerAgents()
        .AgentGemControl.IsUnEquipGem.Subscribe({this, [this](bool isUnEquip) { mRedPoint->SetActive(isUnEquip); }})
        .AddTo(Disposables());
}

void PlayerAgentSkillListView::SelectTabByIndex(int32_t index) { mBtnTab->Select(index); }

void PlayerAgentSkillListView::ShowTab(int32_t index) {
    for (int32_t tab = 0; tab < std::ssize(mContents); ++tab) mContents[tab]->SetActive(tab == index);
    if (!PlayerAgents().GetCurrentAgentInfo()) return;
    switch (static_cast<EnumPlayerAgentView>(index)) {
        case EnumPlayerAgentView::Skill:
            mSkillPage->SetSkillList(mAgentNormalSkills);  // he may have bought manuals on another tab
            break;
        case EnumPlayerAgentView::Special:
            if (!mQualificationView) mQualificationView = AddSubitemToNode<QualificationView>(mContents[index]);
            mQualificationView->RequestQualificationPanelData();
            break;
        case EnumPlayerAgentView::Gem:
            if (!mAgentGemView) mAgentGemView = AddSubitemToNode<AgentGemView>(mContents[index]);
            mAgentGemView->ShowView();
            break;
    }
}

// Each time: he may have changed his profession meanwhile.
void PlayerAgentSkillListView::OnShow() {
    UIItem::OnShow();
    const bool isOther = mCurrentPlayerAgentInfo != Ref(PlayerAgents().GetCurrentAgentInfo());
    mCurrentPlayerAgentInfo = PlayerAgents().GetCurrentAgentInfo();
    if (!mCurrentPlayerAgentInfo) return;
    SetData();
    if (isOther) ShowTab(mBtnTab->SelectedIndex());
}

void PlayerAgentSkillListView::SetData() {
    const PlayerAgentInfo& agent = *mCurrentPlayerAgentInfo;
    mSprPoster->SetHotImageId(agent.Poster);
    mSprAgent->SetSprite(SpriteCollectionManager::GetSprite(agent.Icon));
    mLblAgent->SetText(agent.Name);
    mAgentNormalSkills = PlayerAgentSkillModel::ConvertAgentNormalSkillModelList(agent.NormalSkillList);
    mSkillPage->SetSkillList(mAgentNormalSkills);
    RefreshActivationSkill();
    ImageExtension::SetGrayForChildren(mNodeSpecialSkill, !PlayerAgents().IsUnlcokSpecSkill());
}

void PlayerAgentSkillListView::RefreshActivationSkill() {
    using enum PlayerAgentSkillModel::AgentSkillState;
    const Ref<AgentSpecSkill>& special = mCurrentPlayerAgentInfo->CurUsingSpecSkill;
    mSprSpecialSkill->SetActive(bool(special));
    if (special) mSprSpecialSkill->SetSprite(SpriteCollectionManager::GetSprite(special->Icon()));
    const RefList<AgentNormalSkill> saved = PlayerAgents().AgentHandler.GetSkillListInSlot();
    for (size_t slot = 0; slot < mChoiceSkillCells.size(); ++slot) {
        const Ref<AgentNormalSkill> skill = slot < saved.size() ? saved[slot] : nullptr;
        const auto place = PlayerAgents().IsUnlockSpecSkillSlot(slot) ? Add : LockedAdd;
        mChoiceSkillCells[slot]->SetData({skill, skill ? None : place});
    }
}

Callback<bool> PlayerAgentSkillListView::RefreshWhenDone() {
    return {this, [this](bool isSuccess) {
                if (isSuccess) RefreshActivationSkill();
            }};
}

// ---- skills ----

void PlayerAgentSkillListView::OnSkillPageCellClicked(Ptr<PlayerAgentSkillCell> cell) {
    PlayerAgentSkillUpgradeView::Open(cell->Model(), {this, &PlayerAgentSkillListView::OnUpgradeAgentSkillConfirm});
}

void PlayerAgentSkillListView::OnUpgradeAgentSkillConfirm(const PlayerAgentSkillModel& model) {
    const Ref<AgentNormalSkill> skill = model.AgentNormalSkill;
    // Only if he has lost some since the window was opened: without them its button is disabled.
    if (!skill->UpgradeCondition.HasUnlockItem()) {
        const RefList<ItemInfo> needed = skill->UpgradeCondition.GetUpgradeNeedItems();
        std::vector<int32_t> ids;
        for (const Ref<ItemInfo>& item : needed) ids.push_back(item->Id);
        return PackOffers::AskToGet(needed.at(0)->Name(), PackOffers::Those(EnumIAPItemType::TriggerIapType10, ids));
    }
    const auto onUpgraded = [this] { mSkillPage->SetSkillList(mAgentNormalSkills); };  // books are spent
    PlayerAgents().AgentHandler.DoUpgradeAgenNormalSkill(skill->Id, {this, onUpgraded});
}

void PlayerAgentSkillListView::OnClickSkillDetails() {
    PlayerAgentSkillModels learned = mAgentNormalSkills;
    std::erase_if(learned, [](const auto& model) { return !model.AgentNormalSkill->IsActived(); });
    if (learned.empty()) return ToastOf(163235);  // "You haven't learned a skill yet."
    PlayerAgentSkillDesView::Open(learned);
}

// ---- the special one ----

void PlayerAgentSkillListView::OnClickChooseSkill(int slot) {
    const int32_t unlockLevel = PlayerAgents().GetUnlockLevelSpecSkillSlot(slot);
    if (Me().Level.Value() < unlockLevel) return ToastOf("Lord_level", unlockLevel);
    if (!PlayerAgents().IsUnlcokSpecSkill()) return ToastOf(161607);  // "All three places must be open first..."
    PlayerAgentSpecialSkillActivationView::Open(mAgentNormalSkills,
                                                {this, &PlayerAgentSkillListView::OnChoiceSkillActiveConfirm});
}

void PlayerAgentSkillListView::OnChoiceSkillActiveConfirm(const PlayerAgentSkillModels& skills) {
    PlayerAgentHandler::SkillIds ids;
    for (const PlayerAgentSkillModel& model : skills) ids.push_back(model.AgentNormalSkill->Id);
    PlayerAgents().AgentHandler.DoTryActiveSpecSkill(ids, RefreshWhenDone());
}

void PlayerAgentSkillListView::OnClickSpecialSkill() {
    if (!mCurrentPlayerAgentInfo) return;
    const RefList<AgentSpecSkill> skills = mCurrentPlayerAgentInfo->GetActiviedSpecSkillList();
    if (skills.empty()) return ToastOf(163229);  // "You have no special skill yet."
    const auto onChosen = [this](const Ref<AgentSpecSkill>& skill) {
        PlayerAgents().AgentHandler.DoChooseSpecSkill(skill->Id, RefreshWhenDone());
    };
    PlayerAgentSpecialSkillDesView::Open(skills, {this, onChosen});
}

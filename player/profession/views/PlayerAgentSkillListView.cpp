/*
 * Shows the profession the lord has and turns his clicks into requests to the profession's
 * handlers. OnShow takes the current profession into mAgent, SetData builds the skill models from
 * it, and ShowTab fills the page in front; until OnShow has found a profession, mAgent is empty.
 * Clicks on skills open windows that get a callback, the callback sends the request, and a success
 * redraws only the part concerned. The skill page, the places for chosen skills and the details
 * window all work from the same skill objects, so a new level reaches each of them.
 */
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
    node("mNodeTabBtn", mTabs)("mNodeTabBtn/Gems/mRedPoint", mRedDot);
    node("Content/Tab{0}", mPages, 3);
    const std::string skills = "Content/Tab1/", top = skills + "Top/";
    node(top + "mSprPoster", mPoster)(top + "Agent/mSprAgent", mAgentIcon)(top + "Agent/mLblAgent", mAgentName);
    node(top + "mBtnChangeAgent", [this] { OnChange(); });
    node(top + "Formula/mNodeSelectSkill{0}", mChosenSkills, PlayerAgentEffectProvider::SLOT_NUM_SPEC_SKILL);
    node(top + "Formula/mNodeSpecialSkill", mSpecialSkillPart);
    node(top + "Formula/mNodeSpecialSkill/mSprSpecialSkill", mSpecialSkillIcon);
    node(top + "Formula/mNodeSpecialSkill/mSprSpecialSkillClickArea", &PlayerAgentSkillListView::OnClickSpecialSkill);
    node(skills + "Title/btnSkillsDetail", &PlayerAgentSkillListView::OnClickSkillDetails);
    node(skills + "mScrollContent", mSkillPage);
}

void PlayerAgentSkillListView::OnInitializeComponent() {
    mSkillPage->OnCellClicked = {this, &PlayerAgentSkillListView::OnClickSkill};
    // The slot is captured by value, since the loop variable is gone by the time of a click.
    for (size_t slot = 0; slot < mChosenSkills.size(); ++slot)
        mChosenSkills[slot]->OnCellClicked = {this, [this, slot] { OnClickChooseSkill(slot); }};
    mTabs->InitTabs({Lang::GetString("agent_skill_title"), Lang::GetString("agent_qualifications"),
                     Lang::GetString("agent_gem_name")});
    // Added before the first Select, so that this selection can already reach ShowTab.
    mTabs->onTabChanged.AddListener({this, &PlayerAgentSkillListView::ShowTab});
    mTabs->Select(static_cast<int32_t>(EnumPlayerAgentView::Skill), /*force=*/true);
    // Hides only the bar of tabs; the skill page selected above stays in view.
    mTabs->SetActive(Tuning().Switch.ItemSwitch.AgentV2Swtich);
    // What is locked depends on the lord's level, so a new level draws the whole page again. The
    // level may change before OnShow has found a profession, hence the check.
    const auto unlockSkills = [this](int32_t) {
        if (mAgent) SetData();
    };
    Me().Level.ObserveChange().Subscribe({this, unlockSkills}).AddTo(Disposables());
    PlayerAgents()
        .AgentGemControl.IsUnEquipGem.Subscribe({this, [this](bool isUnEquip) { mRedDot->SetActive(isUnEquip); }})
        .AddTo(Disposables());
}

void PlayerAgentSkillListView::SelectTabByIndex(int32_t index) { mTabs->Select(index); }

// Switches the pages first, even when he has no profession; only filling them needs one. The
// qualification and gem views are created on the first visit to their tab and kept, but their data
// is requested or shown anew on each visit.
void PlayerAgentSkillListView::ShowTab(int32_t index) {
    for (int32_t tab = 0; tab < std::ssize(mPages); ++tab) mPages[tab]->SetActive(tab == index);
    if (!PlayerAgents().GetCurrentAgentInfo()) return;
    switch (static_cast<EnumPlayerAgentView>(index)) {
        case EnumPlayerAgentView::Skill:
            mSkillPage->SetSkillList(mAgentNormalSkills);  // he may have bought manuals on another tab
            break;
        case EnumPlayerAgentView::Special:
            if (!mQualificationView) mQualificationView = AddSubitemToNode<QualificationView>(mPages[index]);
            mQualificationView->RequestQualificationPanelData();
            break;
        case EnumPlayerAgentView::Gem:
            if (!mAgentGemView) mAgentGemView = AddSubitemToNode<AgentGemView>(mPages[index]);
            mAgentGemView->ShowView();
            break;
    }
}

// Each time: he may have changed his profession meanwhile.
void PlayerAgentSkillListView::OnShow() {
    UIItem::OnShow();
    // Must be compared before mAgent is overwritten in the next line. On the first show mAgent is
    // empty, so having a profession counts as a change.
    const bool isOther = mAgent != Ref(PlayerAgents().GetCurrentAgentInfo());
    mAgent = PlayerAgents().GetCurrentAgentInfo();
    if (!mAgent) return;
    SetData();
    // SetData has refreshed the skills, but an open qualification or gem tab would still show the
    // former profession. With the same profession this is skipped, and so is another request.
    if (isOther) ShowTab(mTabs->SelectedIndex());
}

void PlayerAgentSkillListView::SetData() {
    const PlayerAgentInfo& agent = *mAgent;
    mPoster->SetHotImageId(agent.Poster);
    mAgentIcon->SetSprite(SpriteCollectionManager::GetSprite(agent.Icon));
    mAgentName->SetText(agent.Name);
    // No state is forced, so each model works out its own from the skill whenever it is asked. The
    // list is kept because the skill tab, the details and the choice of a special skill use it
    // later.
    mAgentNormalSkills = PlayerAgentSkillModel::ConvertAgentNormalSkillModelList(agent.NormalSkillList);
    mSkillPage->SetSkillList(mAgentNormalSkills);
    ShowSpecialSkill();
    ImageExtension::SetGrayForChildren(mSpecialSkillPart, !PlayerAgents().IsUnlcokSpecSkill());
}

// Draws the special skill in use and the skills it is made from. Called alone after a successful
// request, and by SetData for everything else.
void PlayerAgentSkillListView::ShowSpecialSkill() {
    using enum PlayerAgentSkillModel::AgentSkillState;
    const Ref<AgentSpecSkill>& special = mAgent->CurUsingSpecSkill;
    mSpecialSkillIcon->SetActive(bool(special));
    if (special) mSpecialSkillIcon->SetSprite(SpriteCollectionManager::GetSprite(special->Icon()));
    const RefList<AgentNormalSkill> saved = PlayerAgents().AgentHandler.GetSkillListInSlot();
    for (size_t slot = 0; slot < mChosenSkills.size(); ++slot) {
        // The saved list may be shorter than the row of places. With two saved skills, slots 0 and
        // 1 show them, while slot 2 has no skill and gets Add if it is open, or LockedAdd if not.
        const Ref<AgentNormalSkill> skill = slot < saved.size() ? saved[slot] : nullptr;
        const auto place = PlayerAgents().IsUnlockSpecSkillSlot(slot) ? Add : LockedAdd;
        mChosenSkills[slot]->SetData({skill, skill ? None : place});
    }
}

// Shared by the requests for making and for choosing a special skill. After a failure the view
// stays as it was.
Callback<bool> PlayerAgentSkillListView::RefreshWhenDone() {
    return {this, [this](bool isSuccess) {
                if (isSuccess) ShowSpecialSkill();
            }};
}

// ---- skills ----

void PlayerAgentSkillListView::OnClickSkill(Ptr<PlayerAgentSkillCell> cell) {
    PlayerAgentSkillUpgradeView::Open(cell->Model(), {this, &PlayerAgentSkillListView::UpgradeSkill});
}

void PlayerAgentSkillListView::UpgradeSkill(const PlayerAgentSkillModel& model) {
    const Ref<AgentNormalSkill> skill = model.AgentNormalSkill;
    // Only if he has lost some since the window was opened: without them its button is disabled.
    if (!skill->UpgradeCondition.HasUnlockItem()) {
        // The offer is named after the first item needed, but looks for packs with any of them, as
        // all their ids are passed.
        const RefList<ItemInfo> needed = skill->UpgradeCondition.GetUpgradeNeedItems();
        std::vector<int32_t> ids;
        for (const Ref<ItemInfo>& item : needed) ids.push_back(item->Id);
        return PackOffers::AskToGet(needed.at(0)->Name(), PackOffers::Those(EnumIAPItemType::TriggerIapType10, ids));
    }
    const auto onUpgraded = [this] { mSkillPage->SetSkillList(mAgentNormalSkills); };  // books are spent
    PlayerAgents().AgentHandler.DoUpgradeAgenNormalSkill(skill->Id, {this, onUpgraded});
}

void PlayerAgentSkillListView::OnClickSkillDetails() {
    // A copy, because erasing from mAgentNormalSkills would also remove the skills from the page.
    PlayerAgentSkillModels learned = mAgentNormalSkills;
    std::erase_if(learned, [](const auto& model) { return !model.AgentNormalSkill->IsActived(); });
    if (learned.empty()) return ToastOf(163235);  // "You haven't learned a skill yet."
    PlayerAgentSkillDesView::Open(learned);
}

// ---- the special one ----

void PlayerAgentSkillListView::OnClickChooseSkill(int slot) {
    // The level for this very place is checked first, so he is told the nearest goal. Only when
    // this place is open can the message about the others appear.
    const int32_t unlockLevel = PlayerAgents().GetUnlockLevelSpecSkillSlot(slot);
    if (Me().Level.Value() < unlockLevel) return ToastOf("Lord_level", unlockLevel);
    if (!PlayerAgents().IsUnlcokSpecSkill()) return ToastOf(161607);  // "All three places must be open first..."
    PlayerAgentSpecialSkillActivationView::Open(mAgentNormalSkills,
                                                {this, &PlayerAgentSkillListView::MakeSpecialSkill});
}

void PlayerAgentSkillListView::MakeSpecialSkill(const PlayerAgentSkillModels& skills) {
    // The ids keep the order in which the skills were picked, as the selection appends each new
    // one at the end.
    PlayerAgentHandler::SkillIds ids;
    for (const PlayerAgentSkillModel& model : skills) ids.push_back(model.AgentNormalSkill->Id);
    PlayerAgents().AgentHandler.DoTryActiveSpecSkill(ids, RefreshWhenDone());
}

void PlayerAgentSkillListView::OnClickSpecialSkill() {
    // The icon can be bound before OnShow has found a profession.
    if (!mAgent) return;
    // Offers the ones already activated, so choosing here switches between them; new ones come
    // from MakeSpecialSkill.
    const RefList<AgentSpecSkill> skills = mAgent->GetActiviedSpecSkillList();
    if (skills.empty()) return ToastOf(163229);  // "You have no special skill yet."
    const auto onChosen = [this](const Ref<AgentSpecSkill>& skill) {
        PlayerAgents().AgentHandler.DoChooseSpecSkill(skill->Id, RefreshWhenDone());
    };
    PlayerAgentSpecialSkillDesView::Open(skills, {this, onChosen});
}

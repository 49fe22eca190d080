/*
 * Builds the windows in which the player learns or upgrades a profession's skill, picks the skills
 * for a special one, and reads what skills do. Each static Open creates its window and fills it
 * with the caller's models; where there is something to choose, it also stores the caller's
 * callback, and a press hands the choice back through that. In the picking window a press on
 * confirm turns the selection into a sorted formula and looks up the special skill it makes. A
 * second alert asks for confirmation only if there is one; otherwise the choice goes straight to
 * the callback.
 */
#include "player/profession/views/PlayerAgentSkillViews.h"

#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "effects/GameEffectSpec.h"
#include "player/models/PlayerModel.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/PlayerAgentHandlers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

// ---- learning one ----

void PlayerAgentSkillUpgradeView::Open(const PlayerAgentSkillModel& model, Callback<PlayerAgentSkillModel> onConfirm) {
    const auto body = OpenAlert<PlayerAgentSkillUpgradeView>();
    // RefreshView dereferences mModel.AgentNormalSkill, so the model has to be in place before the
    // level subscription below can call it.
    body->mModel = model;
    body->mOnConfirmClicked = std::move(onConfirm);
    model.AgentNormalSkill->Level.Subscribe({body, &PlayerAgentSkillUpgradeView::RefreshView})
        .AddTo(body->Disposables());
}

void PlayerAgentSkillUpgradeView::OnBind(Binder& node) {
    LordUpgradeView::OnBind(node);
    node("InfoNode/mNodeIcon", mUpgradedSkill);
    // The press only hands mModel to the callback. Nothing here closes the window; once the
    // skill's Level changes, the subscription made in Open redraws it.
    node("mLayerBottom/mBtnConfirm", mConfirmButton, [this] { mOnConfirmClicked(mModel); });
}

void PlayerAgentSkillUpgradeView::RefreshView() {
    AgentNormalSkill& skill = *mModel.AgentNormalSkill;
    const auto effectText = [&](float value) { return GameEffectSpec::EffectValueFormat(skill.GameEffectId, value); };
    mUpgradedSkill->SetData(mModel);
    // At the top level there is no next effect: the text stays empty and the next level's value
    // isn't asked for.
    ShowUpgrade({.Name = skill.Name(),
                 .Desc = skill.Desc(),
                 .Effect = effectText(skill.GameEffectValue),
                 .NextEffect = mModel.IsMaxLevel() ? "" : effectText(skill.GetNextLvGameEffectValue()),
                 .MoreInfos = skill.GetUpgradeMoreInfos()});

    // The commander level makes the first row and each needed item one more. An item of which the
    // player has 3 and needs 5 reads "3/5" and counts as not met.
    const UpgradeCondition& needs = skill.UpgradeCondition;
    // "Commander level "
    std::vector<LordCondition> rows = {
        {"icon_exp", Lang::GetString(105298) + std::to_string(needs.UnlockLv), Me().Level.Value() >= needs.UnlockLv}};
    for (const Ref<ItemInfo>& item : needs.GetUpgradeNeedItems()) {
        // The bag is read anew on each redraw, but only Level is subscribed to here, so a change
        // in the bag alone doesn't run this again.
        const int64_t has = Bag().GetItemCount(item->Id), needed = item->Count.Value();
        rows.push_back({item->Icon(), item->Name(), has >= needed, Format("{0}/{1}", has, needed)});
    }
    ShowConditions(rows);
    mConfirmButton->SetButtonText(
        Lang::GetString(skill.IsActived() ? "building_clickbtn_upgrade" : "163219"));  // "Learn"
    // The button follows IsUnlocked, not the rows built above. A new kind of condition has to go
    // into both, or the rows and the button will disagree.
    mConfirmButton->SetInteractable(needs.IsUnlocked());
}

// ---- picking three ----

namespace {

// What they make.
class PlayerAgentSpecialSkillConfirmAlert : public UIAlertBody {
public:
    static void Open(const PlayerAgentSkillModels& skills, const AgentSpecSkill& made, Callback<> onConfirm) {
        const auto body = OpenAlert<PlayerAgentSpecialSkillConfirmAlert>();
        // OnBind makes SLOT_NUM_SPEC_SKILL cells, and each one reads the entry at its own index,
        // so skills must hold at least that many. OnClickConfirm checks this before it opens the
        // alert.
        for (size_t i = 0; i < body->mSkills.size(); ++i) body->mSkills[i]->SetData(skills[i]);
        body->mSpecialSkillIcon->SetSprite(SpriteCollectionManager::GetSprite(made.Icon()));
        body->mSpecialSkillName->SetText(made.Name());
        body->mOnConfirm = std::move(onConfirm);
    }

private:
    void OnBind(Binder& node) override {
        node("Content/Skills/mNodeSelectSkill{0}", mSkills, PlayerAgentEffectProvider::SLOT_NUM_SPEC_SKILL);
        node("Content/mSprSpecialSkill", mSpecialSkillIcon)("Content/mLblSpecialSkill", mSpecialSkillName);
        // The callback leads to Choose, which closes the picking window below; then the alert
        // closes itself.
        node("Content/mBtnConfirm", [this] {
            mOnConfirm();
            CloseAlert();
        });
    }

    RefList<PlayerAgentSkillCell> mSkills;
    Ref<AdvancedImage> mSpecialSkillIcon;
    Ref<StyledText> mSpecialSkillName;
    Callback<> mOnConfirm;
};

}  // namespace

void PlayerAgentSpecialSkillActivationView::Open(const PlayerAgentSkillModels& skills,
                                                 Callback<PlayerAgentSkillModels> onConfirm) {
    const auto view = UIManager::CreateActionBarView<PlayerAgentSpecialSkillActivationView>(ViewLayer::ActionBarView,
                                                                                            /*isFullScreen=*/true);
    view->mOnChosen = std::move(onConfirm);
    // The page learns the number of places here, but OnClickConfirm still counts the picks, since
    // the button can be pressed before all places are filled.
    view->mSkillListPage->SetOperationMode(PlayerAgentSkillListPage::OperationMode::Select,
                                           PlayerAgentEffectProvider::SLOT_NUM_SPEC_SKILL);
    view->mSkillListPage->SetSkillList(skills);
}

void PlayerAgentSpecialSkillActivationView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("agent_special_skill_title"));
}

// "Three learned skills can make a special one. Only some of them go..."
void PlayerAgentSpecialSkillActivationView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString(163216)); }

void PlayerAgentSpecialSkillActivationView::OnBind(Binder& node) {
    node("mScrollContent", mSkillListPage);
    node("Bottom/mBtnConfirm", &PlayerAgentSpecialSkillActivationView::OnClickConfirm);
}

// Gathers the picks in one pass into two lists: chosen holds the models for the alert and the
// callback, formula holds just the ids for the lookup.
void PlayerAgentSpecialSkillActivationView::OnClickConfirm() {
    PlayerAgentSkillModels chosen;
    PlayerAgentHandler::SkillIds formula;
    for (const Ref<PlayerAgentSkillCell>& cell : mSkillListPage->SelectedSkills()) {
        chosen.push_back(cell->Model());
        formula.push_back(cell->Model().AgentNormalSkill->Id);
    }
    // "Pick three skills."
    if (std::ssize(chosen) < PlayerAgentEffectProvider::SLOT_NUM_SPEC_SKILL) return ToastOf(163215);
    // Sorting makes the lookup independent of the order of picking. Ids picked as 12, 5, 9 are
    // looked up as 5, 9, 12, while chosen keeps its order.
    std::ranges::sort(formula);  // as the table lists them
    const Ptr<AgentSpecSkill> made = PlayerAgents().AgentHandler.GetAgentSpecSkill(formula);
    // Three that make nothing may fill the places, too: the special skill in use stays.
    if (!made) return Choose(chosen);
    // The lambda copies chosen, because this function has long returned when the player confirms.
    // The special skill is only read while the alert opens, so a reference is enough for it.
    PlayerAgentSpecialSkillConfirmAlert::Open(chosen, *made, {this, [this, chosen] { Choose(chosen); }});
}

// Both ways end here, with a special skill or without. The caller gets the models first, then the
// window closes.
void PlayerAgentSpecialSkillActivationView::Choose(const PlayerAgentSkillModels& skills) {
    mOnChosen(skills);
    Close();
}

// ---- lists ----

namespace {

class PlayerAgentSkillDesCell : public UIItem {
public:
    // ShowRows gets no fill function for these rows, so this is the method that fills them.
    void Binding(const PlayerAgentSkillModel& model) {
        mSkillCell->SetData(model);
        mSkillName->SetText(model.AgentNormalSkill->Name());
        mDescription->SetText(model.AgentNormalSkill->DescWithColor());
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeIcon", mSkillCell)("Texts/mLabelAgentName", mSkillName)("Texts/mLabelDes", mDescription);
    }

    Ref<PlayerAgentSkillCell> mSkillCell;
    Ref<StyledText> mSkillName, mDescription;
};

class PlayerAgentSpecialSkillDesCell : public UIItem {
public:
    // The list sets this before it calls Binding; the button then passes the skill that was bound
    // last.
    Callback<Ref<AgentSpecSkill>> OnActiveClicked;
    void Binding(const Ref<AgentSpecSkill>& skill) {
        mSkill = skill;
        mName->SetText(skill->Name());
        mSpecialDescription->SetText(skill->Desc());
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(skill->Icon()));
        // The skill in use has a disabled button that says so; the others can be pressed.
        const auto showUse = [this](bool isUsing) {
            mActivateButton->SetButtonText(Lang::GetString(isUsing ? "airplane_in_use" : "airplane_active"));
            mActivateButton->SetInteractable(!isUsing);
        };
        // The button follows IsUsing instead of reading it once, so when another skill is put to
        // use, both rows change without the list being rebuilt. WhileBound ties the subscription
        // to this binding, so that a row given another skill no longer listens to the former one.
        skill->IsUsing.Subscribe({this, showUse}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mIcon)("Texts/mLblName", mName)("Texts/mNodeDes", mSpecialDescription);
        node("mBtnActive", mActivateButton, [this] { OnActiveClicked(mSkill); });
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName, mSpecialDescription;
    Ref<StyledButton> mActivateButton;
    Ref<AgentSpecSkill> mSkill;
};

}  // namespace

void PlayerAgentSkillDesView::Open(const PlayerAgentSkillModels& skills) {
    const auto view = UIManager::CreateActionBarView<PlayerAgentSkillDesView>(ViewLayer::ActionBarView,
                                                                              /*isFullScreen=*/true);
    view->ShowRows<PlayerAgentSkillDesCell>(view->mSkillRows, skills);
}

void PlayerAgentSkillDesView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("agent_skill_title"));
}

void PlayerAgentSkillDesView::OnBind(Binder& node) { node("mLayerContent", mSkillRows); }
void PlayerAgentSpecialSkillDesView::OnBind(Binder& node) { node("Content/ScrollLayout", mSkillRows); }

void PlayerAgentSpecialSkillDesView::Open(const RefList<AgentSpecSkill>& skills,
                                          Callback<Ref<AgentSpecSkill>> onActive) {
    const auto body = OpenAlert<PlayerAgentSpecialSkillDesView>();
    // onActive is captured by value, so filling a row doesn't depend on Open's parameter still
    // being alive. The alert stays open after a press, and the buttons change through IsUsing.
    body->ShowRows<PlayerAgentSpecialSkillDesCell>(
        body->mSkillRows, skills, [onActive](PlayerAgentSpecialSkillDesCell& row, const Ref<AgentSpecSkill>& skill) {
            row.OnActiveClicked = onActive;
            row.Binding(skill);
        });
}

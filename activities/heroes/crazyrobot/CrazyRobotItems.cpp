/*
 * Fills the rows, cards and alerts that the robots' windows are made of. For a list of effects,
 * ShowAll makes one cell for each row; the row's model writes its own texts, and the cell appends
 * the item with the cross and the question mark. The cards of weapons and skills and the text
 * alert show only what their setters are given, while the alert about alliance bonuses fetches its
 * own data from the activity. The setters write to nodes that OnBind has filled in, so a part must
 * be bound before it gets its data.
 */
#include "activities/heroes/crazyrobot/CrazyRobotItems.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/GameEffectSpec.h"
#include "heroes/skills/SkillCards.h"
#include "settings/LorddetailsConfigSpec.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace CrazyRobot {

namespace {

// Null if the lord's page has no line for this effect; both callers test for that.
Ptr<const LorddetailsConfigLine> ExplanationOf(GameEffect effect) {
    return LorddetailsConfigSpec::GetLorddetail(static_cast<int32_t>(effect));
}

class CrazyRobotBuffCellExtraItem : public UIItem {
public:
    void SetExtraItem(const CrazyRobotBuffModel& row, bool hasHelpColumn) {
        const auto explanation = ExplanationOf(row.Id);
        mInactiveMark->SetActive(!row.Active);
        // Present in all rows or in none, as ShowAll decides for the whole column. A row without
        // an explanation keeps the question mark but has it disabled.
        mHelp->SetActive(hasHelpColumn);
        mHelp->SetEnabled(explanation != nullptr);
        // A cell without an explanation clears the key, and the click handler then does nothing.
        mDetail = explanation ? std::string(explanation->Detail) : "";
    }

private:
    void OnBind(Binder& node) override {
        node("no", mInactiveMark)("help", mHelp, [this] {
            if (!mDetail.empty()) GameHelpSpec::ShowHelpTips(Lang::GetString(mDetail));
        });
    }

    Ref<Node> mInactiveMark;
    Ref<AdvancedImage> mHelp;
    std::string mDetail;  // a text's key
};

class CrazyRobotBuffInfoCell : public UIItem {
public:
    void Binding(const AllianceBuff& buff) {
        mName->SetText(GameEffects().GetGameEffectName(buff.Effect));
        // His own bonuses are listed without a limit, which leaves it at 0 and drops the bracket.
        // A value of 5 with a limit of 20 reads like "+5% (at most 20%)".
        const std::string limit =
            buff.Limit > 0 ? Format(" ({0}{1}%)", Lang::GetString(115450), buff.Limit) : std::string();  // "at most "
        mValue->SetText(Format("+{0}%", buff.Value) + limit);
    }

private:
    void OnBind(Binder& node) override { node("mLblName", mName)("mLblValue", mValue); }

    Ref<StyledText> mName, mValue;
};

}  // namespace

// ---- an effect ----

std::string CrazyRobotBuffModel::GetDetailsStr() const { return GameEffects().GetGameEffectName(Id); }
std::string CrazyRobotBuffModel::GetIconStr() const { return GameEffects().GetGameEffectIcon(Id); }

std::string CrazyRobotBuffModel::GetFirValue() const {
    // An effect that he lacks shows what the next step would bring, in red and without a plus;
    // Value is ignored.
    if (!Active) return "<color=#FF0000FF>" + GameEffectSpec::EffectValueFormat(Id, nextValue) + "</color>";
    const std::string value = GameEffectSpec::EffectValueFormat(Id, Value);
    const bool isWord = Id == GameEffect::ArmyCrystal_CANNOT_PLUNDER;  // its value is "Active", and no number
    return isWord ? value : "+" + value;
}

std::string CrazyRobotBuffModel::GetSecValue() const {
    // Empty for an inactive effect, because GetFirValue already shows nextValue there, and empty
    // when no next value is left. An active effect with 10 now and 12 next puts 10 in the first
    // column and 12 in this one.
    return Active && nextValue > 0 ? GameEffectSpec::EffectValueFormat(Id, nextValue) : "";
}

void CrazyRobotBuffCell::ShowAll(UIContainer& owner, Ptr<Node> column, const RefList<CrazyRobotBuffModel>& rows) {
    // Needs a look at all rows before the first cell is made, since one explained effect gives
    // every row the question mark.
    const bool hasHelp = std::ranges::any_of(
        rows, [](const Ref<CrazyRobotBuffModel>& row) { return ExplanationOf(row->Id) != nullptr; });
    // Drops the cells of an earlier call, so the same column can be filled again.
    owner.RemoveSubitemsFromNode(column);
    for (size_t i = 0; i < rows.size(); ++i) {
        const Ref<CrazyRobotBuffCell> cell = owner.AddSubitemToNode<CrazyRobotBuffCell>(column);
        // GetAppendItemList reads this flag, so it is set before the cell gets its row.
        cell->mHasHelpColumn = hasHelp;
        cell->ResetCell(rows[i], static_cast<int>(i));
    }
}

std::vector<Ref<UIItem>> CrazyRobotBuffCell::GetAppendItemList(Ptr<Node> parent) {
    const auto item = AddSubitemToNode<CrazyRobotBuffCellExtraItem>(parent);
    // Relies on the rows being of the type that ShowAll passes in.
    item->SetExtraItem(*Cast<CrazyRobotBuffModel>(mRow), mHasHelpColumn);
    return {item};
}

// ---- an effect of a weapon ----

void GameEffectCard::OnBind(Binder& node) {
    // Looks up mOnClick at the time of the click, because SetData stores it only after the
    // binding.
    node("", [this] { mOnClick(); });
    node("RaritySkill", mOtherEffectFrame)("RarityRTS", mBattleEffectFrame)("m_sprSkill", mIcon)("m_sprLock", mLock);
    node("ValueBg", mValuePart)("ValueBg/mLblSkillValue", mEffectValue);
}

// Also undoes SetLocked: the icon gets its colour back, the lock goes and the value returns. For a
// locked card, call SetLocked afterwards.
void GameEffectCard::SetData(const CrazyRobotWeaponEffectModel& effect, Callback<> onClick) {
    mOnClick = std::move(onClick);
    // An effect that the table lacks leaves the icon and the value empty, but the card still gets
    // its frame and its click.
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect.I));
    mIcon->SetHotImageId(row ? std::string(row->Icon) : "");
    ImageExtension::SetGrayForUI(mIcon, false);
    mEffectValue->SetText(row ? row->GetStringValue(effect.V) : "");
    const bool isForBattles = CrazyRobotWeaponModel::IsRTSEffect(effect.I);
    mBattleEffectFrame->SetActive(isForBattles);
    mOtherEffectFrame->SetActive(!isForBattles);
    mLock->SetActive(false);
    mValuePart->SetActive(true);
}

// Keeps the icon, in grey, and hides the value that SetData has written.
void GameEffectCard::SetLocked() {
    mLock->SetActive(true);
    ImageExtension::SetGrayForUI(mIcon, true);
    mValuePart->SetActive(false);
}

// ---- a skill ----

void CrazyRobotRTSSkillCell::OnBind(Binder& node) {
    node("mNodeIcon", mCardPlace)("Texts/mLblName", mName)("Texts/mLblDesc", mDescription);
}

void CrazyRobotRTSSkillCell::SetData(int32_t skillId, int32_t index, bool active) {
    // The skill belongs to no hero, hence the 0. It learns its place and whether it is active
    // before the card receives it.
    const Ref<RTSSkill> skill = Make<RTSSkill>(/*heroSpecId=*/0, skillId);
    skill->SetCrazyRobotData(index, active);
    // Without this, each further call would add another card to the same place.
    RemoveSubitemsFromNode(mCardPlace);
    const auto card = AddSubitemToNode<HeroSkillCardWithName>(mCardPlace);
    card->SetContext(skill);
    card->Presenter->SetClickListener([](Ptr<ItemPresenter>) {});  // the texts beside it say all
    mName->SetText(skill->Name());
    mDescription->SetText(skill->Desc());
}

// ---- alerts ----

void InfoDialog::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("mLblConent", mContent)("Bottom/mBtn", mCloseButton, [this] { CloseAlert(); });
}

void InfoDialog::SetData(const std::string& title, const std::string& content, const std::string& button) {
    mTitle->SetText(title);
    mContent->SetText(content);
    mCloseButton->SetButtonText(button);
}

void CrazyRobotBuffInfoView::OnBind(Binder& node) {
    node("mLayerNoneTip", mEmptyHint)("mStackPanel1", mOwnBuffs)("mStackPanel2", mAllianceBuffs);
}

void CrazyRobotBuffInfoView::OnInitializeComponent() {
    const Ref<CrazyRobotOperation> event = GetActivity<CrazyRobotOperation>();
    std::vector<AllianceBuff> ownBuffs;
    // Only effects above 0 get a row, in this order: an attack of 3, a defence of 0 and health of
    // 2 make two rows.
    for (GameEffect effect : {GameEffect::ALLIANCE_ADD_ATK, GameEffect::ALLIANCE_ADD_DEF, GameEffect::ALLIANCE_ADD_HP})
        if (const float value = event->DataProvider->GetEffectDisplayValue(effect); value > 0)
            ownBuffs.push_back({effect, value});
    // The hint speaks only of his own robots; the alliance's list may still have rows while it is
    // shown.
    mEmptyHint->SetActive(ownBuffs.empty());
    mOwnBuffs->SetActive(!ownBuffs.empty());
    ShowItems<CrazyRobotBuffInfoCell>(mOwnBuffs, ownBuffs);
    const auto showAllianceBuffs = [this](const std::vector<AllianceBuff>& buffs) {
        ShowItems<CrazyRobotBuffInfoCell>(mAllianceBuffs, buffs);
    };
    // The alliance's totals come with the server's reply, so their rows are filled in later than
    // his own.
    event->SendGetAllianceBuff({this, showAllianceBuffs});
}

}  // namespace CrazyRobot

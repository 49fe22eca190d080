/*
 * Shows a barracks' other strengthening steps as a list, lets the player raise one in an alert and
 * shows a table of its levels. A row of the list opens the alert, whose ShowView draws the step
 * and rebuilds the conditions that its button then checks. A successful raise calls ShowView
 * again, while the rows of the list redraw themselves through the controller's DatasObservable.
 */
#include "city/troops/strength/StrengthTechViews.h"

#include "app/specs/ResourceSpec.h"
#include "city/items/GoodsConditions.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/operations/PanelSources.h"
#include "city/operations/details/BuildMoreInfoView.h"
#include "city/resources/ResourceModel.h"
#include "config/types/BuildingType.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SmallCells.h"
#include "ui/effects/ImageExtension.h"

namespace {

// An empty value gets no unit, so a step without a next value doesn't show a lone percent sign.
std::string WithUnit(const SoldierStrengthModel& model, std::string_view value) {
    return std::string(value) + (model.Config.Show == 1 && !value.empty() ? "%" : "");
}

const char* FrameOf(Relationshiptype_Enum relation) {
    switch (relation) {
        case Relationshiptype_Enum::Defense: return "SoldierSkill_Def_0";
        case Relationshiptype_Enum::Attack: return "SoldierSkill_Att_0";
        default: return "SoldierSkill_0";
    }
}

// The titles of the columns, then the levels. Empty lines are left out.
std::vector<BuildMoreInfoDetailItem::Row> LevelRowsOf(const Information& table) {
    std::vector<BuildMoreInfoDetailItem::Row> rows(1);
    for (std::string_view key : table.Title) rows[0].Texts.push_back(Lang::GetString(key));
    for (int32_t index = 0; index < table.CountLine(); ++index) {
        // The reference is valid only until the next emplace_back, which may move the rows, so it
        // is taken anew for each line.
        std::vector<std::string>& texts = rows.emplace_back(BuildMoreInfoDetailItem::Row{.Index = index}).Texts;
        // A cell of (500, 12) gives text 500 with 12 filled in, and (500, -1) gives that text
        // alone.
        for (IntVec2 cell : table.Lines[index])  // a text's key, and the number in it; -1: none
            texts.push_back(cell.v2 == -1 ? Lang::GetString(cell.v1) : Lang::GetString(cell.v1, cell.v2));
    }
    // A table without titles loses its first row here too.
    std::erase_if(rows, [](const BuildMoreInfoDetailItem::Row& row) { return row.Texts.empty(); });
    // Equal shares, one for each text, so this has to wait until the rows are complete.
    for (BuildMoreInfoDetailItem::Row& row : rows) row.Shares.assign(row.Texts.size(), 1);
    return rows;
}

// Shows another step's required level as a condition row. The tick or cross comes from the
// condition, which is fixed when it is made, so the row doesn't follow later raises.
class UpgradeConditionSoldierStrengthItemAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    explicit UpgradeConditionSoldierStrengthItemAdapter(const Ref<UpgradeConditionSoldierStrength>& condition)
        : DefaultUpgradeConditionItemAdapter(condition), mCondition(condition) {}

    std::string GetIcon() override { return HasPlainIcon() ? std::string(mCondition->Model->Config.Icon) : ""; }
    void AddIconItem(UIContainer& row, Ptr<Node> place) override {
        const auto card = row.AddSubitemToNode<SoldierStrengthenTechCard>(place);
        card->ShowView(*mCondition->Model);
        card->SetSize(place->Size());
    }
    std::string GetNameLabelText() override { return mCondition->Text(); }
    bool GetYesSpriteVisible() override { return mCondition->IsConditionOk; }
    bool GetNoSpriteVisible() override { return !mCondition->IsConditionOk; }
    bool GetOperationVisible() override { return false; }

private:
    // Steps of these three kinds give a bare icon. For the rest GetIcon is empty, and AddIconItem
    // can supply the framed card.
    bool HasPlainIcon() const {
        using enum Relationshiptype_Enum;
        const Relationshiptype_Enum relation = mCondition->Model->Relation();
        return relation == Normal || relation == Attack || relation == Reform;
    }

    const Ref<UpgradeConditionSoldierStrength> mCondition;
};

class SoldierStrengthenTechCellItem : public UIItem {
public:
    void Binding(const Ref<SoldierStrengthModel>& model) {
        mModel = model;
        // Keeps the row current when the alert raises a step. mModel is set first because Refresh
        // reads it.
        TroopStrength().DatasObservable.Subscribe({this, &SoldierStrengthenTechCellItem::Refresh}).AddTo(WhileBound());
        Refresh();
    }

private:
    void OnBind(Binder& node) override {
        node("Card", mCard)("Texts/mLblScienceName", mName)("Texts/mLblScienceDesc", mDescription);
        node("Texts/mLblCurValue", mCurrent)("Texts/mLblNextValue", mNext);
        node("mBtnResearch", mResearchButton, [this] { OpenAlert<SoldierStrengthenSkillView>()->ShowView(mModel); });
    }

    void Refresh() {
        auto first = [this](const std::string& values) {  // of its effects
            // Values of 5|3 give 5. A lone 5 is kept whole, since find then returns npos and
            // substr runs to the end. The unit is added after the cut, so it isn't lost with the
            // second value.
            return WithUnit(*mModel, values.substr(0, values.find('|')));
        };
        mCard->ShowView(*mModel);
        mName->SetText(Format("{0} Lv {1}/{2}", mModel->Name(), mModel->scienceLv, mModel->scienceMaxLv));
        mDescription->SetText(Lang::GetString(mModel->Config.Description));
        mCurrent->SetText(Lang::GetString(Lang::NowBefore) + " " + first(mModel->para2));
        // "Highest level", "Next:"
        mNext->SetText(Lang::GetString(mModel->IsMax() ? 121987 : 115804) + " " + first(mModel->nextPara2));
        mResearchButton->SetButtonText(Lang::GetString(mModel->IsMax() ? "feedback_finish" : "121994"));  // "Research"
    }

    Ref<SoldierStrengthenTechCard> mCard;
    Ref<StyledText> mName, mDescription, mCurrent, mNext;
    Ref<StyledButton> mResearchButton;
    Ref<SoldierStrengthModel> mModel;
};

}  // namespace

void ShowArmyCrystalItems() {
    // "Get more{0}"
    UIManager::CreateActionBarView<UseToolViewCommon>()->ShowView(EnumResItemType::ResItem_ArmyCrystal,
                                                                  Lang::GetString(104427, ""));
}

UpgradeConditionSoldierStrength::UpgradeConditionSoldierStrength(const Ref<SoldierStrengthModel>& model, int32_t level)
    : IUpgradeCondition(EnumConditionType::SoldierStrength), Model(model), ConditionLevel(level) {
    // Worked out once from the level at this moment, so after a raise new conditions have to be
    // made. Reaching the level exactly is enough.
    IsConditionOk = IsCanUp = model->scienceLv >= level;
}

std::string UpgradeConditionSoldierStrength::Text() const {
    return Lang::GetString("soldier_equip_condition", Model->Name(), ConditionLevel);
}

void SoldierStrengthenTechCard::OnBind(Binder& node) { node("mSprBGSoldierSkill", mFrame)("mSprScienceIcon", mIcon); }

void SoldierStrengthenTechCard::ShowView(const SoldierStrengthModel& model) {
    mIcon->SetHotImageId(std::string(model.Config.Icon));
    mFrame->SetHotImageId(FrameOf(model.Relation()));
    for (const Ref<UIHotImage>& part : {mFrame, mIcon})
        ImageExtension::SetGrayForUI(part->GetNode(), model.scienceLv == 0);
}

// ---- the list ----

void SoldierStrengthSkillListView::Open(EnumBuildingType barracks) {
    UIManager::CreateActionBarView<SoldierStrengthSkillListView>()->ShowView(barracks);
}

void SoldierStrengthSkillListView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("hero_info_view_strenthen"));
}

void SoldierStrengthSkillListView::OnBind(Binder& node) { node("mLayerList", mRows); }

void SoldierStrengthSkillListView::ShowView(EnumBuildingType barracks) {
    using enum Relationshiptype_Enum;
    RowList rows;
    // Items2 are the steps for neither, and come first, without a title. "Attack", "Defence"
    for (const auto& [relation, title] : {std::pair(Items2, ""), {Attack, "108607"}, {Defense, "reslevel_name_4"}}) {
        // title points to a string literal, so the callback can keep the bare pointer however late
        // the row is drawn.
        if (*title) rows.Add<CommonSubTitle>([title](CommonSubTitle& row) { row.SetSubTitle(Lang::GetString(title)); });
        for (const Ref<SoldierStrengthModel>& model : TroopStrength().ModelsOf(barracks, relation))
            rows.Add<SoldierStrengthenTechCellItem>(model);
    }
    ShowRows(mRows, rows);
}

// ---- raising one ----

void SoldierStrengthenSkillView::OnBind(Binder& node) {
    node("Frame/Title/txt_Title", mTitle);
    node("Frame/info_node/Icon/Card", mCard);
    node("Frame/info_node/Icon/mProgressBar", mProgressBar)("Frame/info_node/Icon/mProgressBar/Text", mProgressText);
    node("Frame/info_node/Labels/m_desLabel", mDescriptionText);
    node("Frame/info_node/Labels/m_curLabel", mCurrentText);
    node("Frame/info_node/Labels/m_nextLabel", mNextText);
    node("Frame/mLblTitleText", mConditionsTitle);
    node("Frame/mLayerList", mRows);
    node("Frame/Bottom/mDetailBtn", [this] { SoldierStrengthenSkillMoreInfoView::Open(*mModel); });
    node("Frame/Bottom/mStrength", mStrengthenButton, &SoldierStrengthenSkillView::OnStrengthClick);
}

// Serves both for opening and for redrawing after a raise. The parameter is a reference of its
// own, as the redraw passes mModel itself, which is assigned here.
void SoldierStrengthenSkillView::ShowView(Ref<SoldierStrengthModel> model) {
    mModel = model;
    mTitle->SetText(model->Name());
    mConditionsTitle->SetText(
        Lang::GetString(model->IsMax() ? "121987" : "soldier_strengthen_needs"));  // "Highest level"
    ShowLevel();
    ShowConditions();
    mStrengthenButton->SetSpriteName(ResourceSpec::GetResourceIconByType(EnumWorldResourceType::ArmyCrystal));
    mStrengthenButton->SetNumberText(std::to_string(model->CrystalCost()));
    mStrengthenButton->SetNumberTextColorOverride(WarnIf(!TroopStrength().IsResEnough(*model)));
    // Has to follow ShowConditions, which fills mConditions. With no conditions all_of is true, so
    // such a step is ready until its highest level. Missing crystals and items don't count here;
    // the number's colour and the item's own row deal with them.
    const bool isReady =
        !model->IsMax() && std::ranges::all_of(mConditions, [](const auto& each) { return each->IsConditionOk; });
    ImageExtension::SetGrayForUI(mStrengthenButton->StyleButton(), !isReady);  // a press says what is missing
}

void SoldierStrengthenSkillView::ShowLevel() {
    mCard->ShowView(*mModel);
    mProgressText->SetText(Format("{0} / {1}", mModel->scienceLv, mModel->scienceMaxLv));
    // A highest level of 0 would divide by zero, hence the 1. Level 3 of 10 gives 0.3.
    mProgressBar->SetValue(float(mModel->scienceLv) / float(std::max(mModel->scienceMaxLv, 1)));
    mDescriptionText->SetText(Lang::GetString(mModel->Config.Description));
    mCurrentText->SetText(Lang::GetString(Lang::Now, "") + WithUnit(*mModel, mModel->para2));
    mNextText->SetText(Lang::GetString(121996, "") + WithUnit(*mModel, mModel->nextPara2));  // "Next level: {0}"
    mNextText->SetActive(!mModel->IsMax());
}

// Runs again after each raise, so the old conditions are dropped first. At the highest level no
// rows are made and mConditions stays empty.
void SoldierStrengthenSkillView::ShowConditions() {
    mConditions.clear();
    RefList<IUpgradeConditionItemAdapter> rows;
    for (int32_t code : mModel->IsMax() ? std::vector<int32_t>() : ParseNumbers(mModel->scienceCondition)) {
        // The last two digits are the level and the rest is the step's id: 100105 asks for level 5
        // of step 100100. A required level can thus be at most 99.
        const int32_t level = code % 100, step = code - level;
        const Ptr<SoldierStrengthModel> needed = TroopStrength().GetSoldierStrengthModel(std::to_string(step));
        // An id that the controller doesn't know gets no row and doesn't hold up the raise.
        if (!needed) continue;
        mConditions.push_back(Make<UpgradeConditionSoldierStrength>(needed, level));
        // The row shares its condition with mConditions, so what it shows and what the button
        // checks agree.
        rows.push_back(Make<UpgradeConditionSoldierStrengthItemAdapter>(mConditions.back()));
    }
    // The item gets a row but no entry in mConditions, so OnStrengthClick has to count it
    // separately.
    if (!mModel->IsMax() && mModel->itemCount > 0 && Bag().EnsureGetItemById(mModel->itemNeed))
        rows.push_back(Make<UpgradeConditionGoodsItemAdapter>(
            Make<UpgradeConditionGoodsItem>(mModel->itemNeed, mModel->ItemCost())));
    ShowRows<CommonUpgradeCellItem>(mRows, rows);
}

// The first check that fails ends the press: highest level, crystals, item, then the other steps.
// The order is sent only when all have passed.
void SoldierStrengthenSkillView::OnStrengthClick() {
    if (mModel->IsMax()) return ToastOf("herolevel_max");
    if (!TroopStrength().IsResEnough(*mModel)) {
        CloseAlert();
        return ShowArmyCrystalItems();
    }
    // Null means that no item is needed or none was found, which skips the count and sends an
    // empty uuid.
    const Ptr<ItemInfo> item = mModel->itemCount > 0 ? Bag().EnsureGetItemById(mModel->itemNeed) : nullptr;
    if (item && item->Count.Value() < mModel->ItemCost())
        return UIManager::CreateToast(Tuning().Switch.ItemSwitch.GiftPackJumpSwitch
                                          ? Lang::GetString(163716)  // "You lack items. Packs hold more of them."
                                          : Lang::GetString(Lang::TooFewOfThese, item->Name()));
    for (const Ref<UpgradeConditionSoldierStrength>& condition : mConditions)
        if (!condition->IsConditionOk) return UIManager::CreateToast(condition->Text());
    // On success the alert stays open and shows the new level, ready for another raise; after a
    // failure it closes.
    TroopStrength().DoStrength(mModel, item ? Bag().GetItemUUID(mModel->itemNeed) : "",
                               {this, [this] { ShowView(mModel); }}, {this, [this] { CloseAlert(); }});
}

// ---- its levels ----

void SoldierStrengthenSkillMoreInfoView::OnBind(Binder& node) {
    node("Frame/Title/txt_Title", mTitle)("Frame/mDetailModelName", mDetailModelName)("Frame/Info_Part", mLevels);
}

void SoldierStrengthenSkillMoreInfoView::ShowView(const SoldierStrengthModel& model) {
    mTitle->SetText(model.Name());
    mDetailModelName->SetText(model.Name() + " " + Lang::GetString(Lang::Details));
    // Both tables have the same form, so the switch decides only which one LevelRowsOf reads.
    const Information& table = Tuning().Switch.ClientSwitches.UpgradeinfoTitleNew ? model.Config.Upgradeinfotitlenew
                                                                                  : model.Config.Upgradeinfotitle;
    ShowRows<BuildMoreInfoDetailItem>(mLevels, LevelRowsOf(table));
}

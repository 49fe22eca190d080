/*
 * Shows a barracks' troops with their strengthening steps, effects and price, and sends the order
 * to raise a step or reform the troops. ShowView first asks the controller for the levels; the
 * reply sets mClass, and RefreshView then picks the models of that class and ends in Select.
 * Select redraws the steps, title, effects and button, and also runs when the page resumes. The
 * button leads through OnStrengthen to the controller's DoStrength, and StrengthSucceed redraws
 * from the models. mClass has to be set before mReformModel, and that before Select, since each is
 * read to get the next.
 */
#include "city/troops/strength/SoldierStrengthView.h"

#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "city/items/ItemModel.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/TroopClass.h"
#include "city/troops/strength/SoldierStrengthController.h"
#include "city/troops/strength/StrengthTechViews.h"
#include "effects/GameEffectGeneralProvider.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/cells/SmallCells.h"
#include "ui/effects/ImageExtension.h"

namespace {

class SoldierStrengthEffectModel : public InfoDetailsInfo,
                                   public IDetailsIcon,
                                   public IDetailsTwoValue,
                                   public IDetailsGrayValue,
                                   public IDetailsDefaultTextureBG {
public:
    // A row marked Effectshowcheck belongs to the reform: before it, the row is grey with a lock,
    // afterwards it looks like the others.
    SoldierStrengthEffectModel(bool isReformed, const Strengtheffects_Line& row, float current, float next)
        : mRow(row), mIsLocked(row.Effectshowcheck && !isReformed), mCurrent(current), mNext(next) {}

    std::string GetDetailsStr() const override { return Lang::GetString(mRow.Effectname); }
    std::string GetIconStr() const override { return mIsLocked ? "icon_lock" : ""; }
    std::string GetFirValue() const override { return Signed(mCurrent); }
    std::string GetSecValue() const override {  // empty if there is none, or a weaker one
        // The values are fractions, compared without their sign. With 0.05 now, a next value of
        // 0.08 is shown and 0.03 is not; an equal 0.05 still is.
        return mNext == 0 || std::abs(mNext) < std::abs(mCurrent) ? "" : Signed(mNext);
    }
    bool GetGrayValue() const override { return mIsLocked; }

private:
    std::string Signed(float value) const { return Format("{0}{1:P1}", mRow.Negative ? "-" : "+", value); }

    const Strengtheffects_Line& mRow;
    const bool mIsLocked;
    const float mCurrent, mNext;
};

// Shown after a reform. ShowView writes into the parts that OnBind fills, so the alert has to be
// bound before it is called.
class SoldierStrengthReformAniView : public UIAlertBody {
public:
    void ShowView(const std::string& icon, const std::string& text) {
        mPicture->SetHotImageId(icon);
        mDescription->SetText(text);
    }

private:
    void OnBind(Binder& node) override { node("Frame/mSprIcon", mPicture)("Frame/mLblDesc", mDescription); }

    Ref<UIHotImage> mPicture;
    Ref<StyledText> mDescription;
};

class SoldierStrengthNodeItem : public UIItem {
public:
    Callback<> OnSelectCallBack;

    // The reform is a single step and can't be selected.
    void RefreshView(const SoldierStrengthModel& model, bool isSelected) {
        const bool isReform = model.Relation() == Relationshiptype_Enum::Reform;
        mLevel->SetText(Lang::GetString("activity_build_class", model.scienceLv));
        mName->SetText(model.Name());
        mIcon->SetHotImageId(std::string(model.Config.Icon));
        mBackground->SetActive(!isReform);
        mSelectedMark->SetActive(isSelected && !isReform);
    }

private:
    void OnBind(Binder& node) override {
        // OnSelectCallBack is read at the press, so Select can set it after binding and replace it
        // on each redraw. RefreshView hides this node for the reform, which takes away the press
        // as well.
        node("bgSprite", mBackground, [this] { OnSelectCallBack(); });
        node("m_selectSpr", mSelectedMark)("mIcon", mIcon)("Texts/mLevel", mLevel)("Texts/mName", mName);
    }

    Ref<Node> mBackground, mSelectedMark;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLevel, mName;
};

}  // namespace

void SoldierStrengthView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("hero_info_view_strenthen"));
}

// "Crystals strengthen all troops of a class for good. Raise all..."
void SoldierStrengthView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString("spary_again1")); }

void SoldierStrengthView::OnBind(Binder& node) {
    node("topBgNode", mTop)("bottomNode", mBottom)("busyIndicator", mBusy);
    node("topBgNode/topTabNode", mTabs);
    node("topBgNode/Stage/Troops/mSoldierPortait", mPortrait);
    node("topBgNode/Stage/Troops/mNodeArmyCrystal/mCrystal", mCrystal);
    node("topBgNode/Stage/soldierNodes", mSteps);
    // mClass is read at the press, not at binding, so the list that opens belongs to the tab
    // chosen last. The details button below does the same with mSelectedModel.
    node("topBgNode/mSkillEntranceIcon", [this] { SoldierStrengthSkillListView::Open(mClass->Barracks); });
    node("bottomNode/mLevelTitle", mLevelTitle);
    node("bottomNode/mLblBuffEffect", mDiscountText);
    node("bottomNode/effectTableNode", mEffects);
    node("bottomNode/Btns/mDetailBtn", [this] { SoldierStrengthenSkillMoreInfoView::Open(*mSelectedModel); });
    node("bottomNode/Btns/mSendStrengthBtn", mStrengthenButton, &SoldierStrengthView::OnStrengthen);
}

void SoldierStrengthView::OnInitializeComponent() {
    // The stock can change before a step is selected, which is why ShowPrice returns early while
    // mSelectedModel is null.
    Resources()
        .GetResPropertyByType(EnumWorldResourceType::ArmyCrystal)
        .Subscribe({this, &SoldierStrengthView::ShowPrice})
        .AddTo(Disposables());
}

void SoldierStrengthView::ShowView(EnumBuildingType barracks) {
    auto onData = [this, barracks] {
        mBusy->SetActive(false);
        // Has to come before RefreshView, which looks up the models by mClass->Barracks.
        mClass = TroopClass::Of(ArmySpec::ArmyTypeByBuildingType(barracks));
        RefreshView();
    };
    TroopStrength().SendSoldierStrengthData({this, onData});
}

void SoldierStrengthView::OnResume() {
    UIActionBarBaseView::OnResume();
    // The skill list opened from this page can raise other steps, so effects and price are drawn
    // again on return. Before the first reply there is no selected model and nothing to draw.
    if (mSelectedModel) Select(mSelectedModel);
}

// ---- showing ----

bool SoldierStrengthView::HasReformed() const { return mReformModel->scienceLv >= 1; }

// Looks only at the selected step, so the reform can be offered while another step lags behind.
// With the switch on, steps at 10/10, 7/10 and 10/10 and the first selected, it is true; ShowPrice
// then greys the button and CheckReform stops the press.
bool SoldierStrengthView::IsReformNext() const {
    return mSelectedModel->IsMax() && TroopStrength().SoldierStrengthenReformSwitch && !HasReformed();
}

void SoldierStrengthView::RefreshView() {
    const RefList<SoldierStrengthModel> reforms =
        TroopStrength().ModelsOf(mClass->Barracks, Relationshiptype_Enum::Reform);
    mNormalModels = TroopStrength().ModelsOf(mClass->Barracks, Relationshiptype_Enum::Normal);
    // A class needs at least one step of both kinds: below, reforms[0] and mNormalModels[0] are
    // read without a further check.
    if (reforms.empty() || mNormalModels.empty()) return Close();
    mReformModel = reforms[0];
    mTop->SetActive(true);
    mBottom->SetActive(true);
    ShowTabs();
    ShowDiscount();
    ShowPortrait();
    Select(HasReformed() ? mReformModel : mNormalModels[0]);
}

void SoldierStrengthView::ShowTabs() {
    const auto show = [this](ImageTabGroupCell& tab, const TroopClass& kind, int index) {
        tab.Binding({"B_BQ_A2s", "B_BQ_A1s", ArmySpec::GetTroopIcon(kind.Type, /*isOff=*/false),
                     ArmySpec::GetTroopIcon(kind.Type, /*isOff=*/true)},
                    index);
        // Compares addresses, so Of and All have to hand out the same TroopClass objects. The
        // callback below keeps a reference to kind, which has to outlive the tab.
        if (&kind == mClass)
            tab.PresentAsSelected();
        else
            tab.PresentAsUnselected();
        tab.OnSelect = {this, [this, &kind] { ChooseClass(kind); }};
    };
    ShowItems<ImageTabGroupCell>(mTabs, TroopClass::All(), show);
}

// Sends no request: RefreshView takes the new class's steps from the models that the controller
// already holds.
void SoldierStrengthView::ChooseClass(const TroopClass& kind) {
    mClass = &kind;
    RefreshView();
}

void SoldierStrengthView::ShowDiscount() {
    constexpr GameEffect discount = GameEffect::REDUCE_SPRAY_UPGRADE_ARMY_HEIGHTEN;
    const float saved = Panels::Effects().SumAllGameEffect(discount).FloatValue();
    mDiscountText->SetActive(saved > 0);
    if (saved > 0) mDiscountText->SetText(GameEffects().GetGameEffectNameWithValue(discount, saved));
}

// Shows the best unlocked troops, or the first ones if none is unlocked.
void SoldierStrengthView::ShowPortrait() {
    Ptr<ArmyModel> best;
    for (const auto& [id, model] : OwnTroops().ArmyData()) {
        if (model->BelongsToBuild != mClass->Barracks || model->ArmsConfig->IsChristmasArmy()) continue;
        if (!best || (model->Level > best->Level && !model->IsLock())) best = model;
    }
    if (best) mPortrait->SetHotImageId(best->getIcon());
}

// Takes its own reference, because callers pass mSelectedModel itself or the one held by a row's
// callback, and this redraw overwrites both. The assignment comes first, since the rows' marks,
// the title, the effects and the price read mSelectedModel.
void SoldierStrengthView::Select(Ref<SoldierStrengthModel> model) {
    mSelectedModel = std::move(model);
    ShowItems<SoldierStrengthNodeItem>(mSteps,
                                       HasReformed() ? RefList<SoldierStrengthModel>{mReformModel} : mNormalModels,
                                       [this](SoldierStrengthNodeItem& node, const Ref<SoldierStrengthModel>& each) {
                                           node.RefreshView(*each, each == mSelectedModel);
                                           node.OnSelectCallBack = {this, [this, each] { Select(each); }};
                                       });
    mLevelTitle->SetText(LevelTitle());
    ShowEffects();
    ShowPrice();
}

// At the highest level this gives the level alone; with a building too low, what is required of
// it; otherwise the raise ahead, such as 4 and 5 for a step at level 4.
std::string SoldierStrengthView::LevelTitle() const {
    const int32_t level = mSelectedModel->scienceLv;
    if (mSelectedModel->IsMax())
        return Lang::GetString("activity_build_class", level) +
               (TroopStrength().SoldierStrengthenReformSwitch ? " " + Lang::GetString(102183) : "");  // "(highest)"
    const std::string unmet = mSelectedModel->UnmetBuildingText();
    return unmet.empty() ? Lang::GetString("soldier_strengthen_lv_title", level, level + 1) : unmet;
}

void SoldierStrengthView::ShowEffects() {
    // The reform's rows appear once a single normal step reaches the show level: with a show level
    // of 5, steps at 2, 5 and 0 are enough. With the default of 0 they are there from the start.
    const bool showsReform =
        HasReformed() || std::ranges::any_of(mNormalModels, [](const Ref<SoldierStrengthModel>& each) {
            return each->scienceLv >= TroopStrength().SoldierStrengthenReformShowLv;
        });
    RefList<InfoDetailsInfo> rows;
    for (const Strengtheffects_Line* row :
         Strengtheffects::GetLineGroupData_Buildtype(static_cast<int32_t>(mClass->Barracks))) {
        if (row->Effectshowcheck && !showsReform) continue;
        const StrengthEffectValue value = TroopStrength().GetEffectValueByKey(row->Effectkey);
        // The next value counts only if the effect's value came from the selected step. The other
        // rows get 0, which GetSecValue turns into an empty text.
        const float next = value.modelId == mSelectedModel->Config.Id ? value.nextValue : 0;
        rows.push_back(Make<SoldierStrengthEffectModel>(HasReformed(), *row, value.currentValue, next));
    }
    ShowRows<InfoDetailCell>(mEffects, rows);
    mEffects->ResetScroll();
}

void SoldierStrengthView::ShowPrice() {
    if (!mSelectedModel) return;
    mCrystal->SetText(NumberText(Panels::Stock(EnumWorldResourceType::ArmyCrystal), "N0"));
    mStrengthenButton->SetActive(!mSelectedModel->IsMax() || IsReformNext());
    // A press on a grey one says what is missing.
    const bool lacksLevels = IsReformNext() && !std::ranges::all_of(mNormalModels, &SoldierStrengthModel::IsMax);
    // Grey stands for missing levels or buildings. Too few crystals or items only colour the
    // number, in the two methods below.
    ImageExtension::SetGrayForUI(mStrengthenButton->StyleButton(),
                                 lacksLevels || !mSelectedModel->UnmetBuildingText().empty());
    if (IsReformNext())
        ShowReformPrice();
    else
        ShowCrystalPrice();
}

void SoldierStrengthView::ShowReformPrice() {
    const int32_t needed = mReformModel->itemCount;
    // A reform that needs no item leaves this null, and then icon and number are empty and nothing
    // is coloured as a warning.
    const Ptr<ItemInfo> item = needed > 0 ? Bag().EnsureGetItemById(mReformModel->itemNeed) : nullptr;
    mStrengthenButton->SetButtonLabelString(Lang::GetString(160768));  // "Reform"
    mStrengthenButton->SetSpriteName(item ? item->Icon() : "");
    mStrengthenButton->SetNumberText(item ? Format("{0}/{1}", needed, item->Count.Value()) : "");
    mStrengthenButton->SetNumberTextColorOverride(WarnIf(item && item->Count.Value() < needed));
}

void SoldierStrengthView::ShowCrystalPrice() {
    constexpr auto crystal = EnumWorldResourceType::ArmyCrystal;
    const std::string held = ResourcePresentSpec::GetFormattedResourceString(double(Panels::Stock(crystal)));
    mStrengthenButton->SetButtonLabelString(Lang::GetString("hero_info_view_strenthen"));
    mStrengthenButton->SetSpriteName(ResourceSpec::GetResourceIconByType(crystal));
    mStrengthenButton->SetNumberText(Format("{0}/{1}", held, mSelectedModel->CrystalCost()));
    mStrengthenButton->SetNumberTextColorOverride(WarnIf(!TroopStrength().IsResEnough(*mSelectedModel)));
}

// ---- strengthening ----

// If he can't reform, tells him why.
bool SoldierStrengthView::CheckReform() const {
    if (!std::ranges::all_of(mNormalModels, &SoldierStrengthModel::IsMax)) {
        ToastOf("spary_again3");  // "Raise Firepower, Armour and Endurance to their..."
        return false;
    }
    const int32_t itemId = mReformModel->itemNeed;
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    // Exactly the needed count is enough: with 5 needed, 5 held pass and 4 lead to the offer of
    // packs. Without such an item there is nothing to count.
    if (!item || item->Count.Value() >= mReformModel->itemCount) return true;
    const std::string name = item->Name();
    PackOffers::AskToGet(name, PackOffers::Those(EnumIAPItemType::TriggerIapType10, std::vector{itemId}, name));
    return false;
}

void SoldierStrengthView::OnStrengthen() {
    // Decided once, before the request: after a successful reform IsReformNext would answer false,
    // so the result is handed on to StrengthSucceed.
    const bool isReform = IsReformNext();
    // For a reform the highest level is the condition, for a plain raise it is the end, so the
    // same state is required in one case and refused in the other.
    if (isReform ? !CheckReform() : mSelectedModel->IsMax()) return;
    if (const std::string unmet = mSelectedModel->UnmetBuildingText(); !unmet.empty())
        return UIManager::CreateToast(unmet);
    if (!TroopStrength().IsResEnough(*mSelectedModel)) return ShowArmyCrystalItems();
    // The selected step is a normal one even when reforming, so the target is switched here. The
    // callback holds it, as the player may select another step before the reply.
    const Ref<SoldierStrengthModel> target = isReform ? mReformModel : mSelectedModel;
    // After a refusal the page closes: opened again, it asks for the levels anew.
    TroopStrength().DoStrength(target, isReform ? Bag().GetItemUUID(target->itemNeed) : "",
                               {this, [this, target, isReform] { StrengthSucceed(target, isReform); }},
                               {this, [this] { Close(); }});
}

void SoldierStrengthView::StrengthSucceed(const Ref<SoldierStrengthModel>& model, bool wasReform) {
    const std::string icon(model->Config.Icon);
    if (wasReform && model == mReformModel) {  // else he has chosen another class meanwhile
        // "Your {0} are reformed: {1}!"
        const std::string text =
            Lang::GetString("spary_again23", ArmySpec::GetTroopName(mClass->Type), Lang::GetString(mClass->ReformKey));
        UIManager::CreateToast(text);
        OpenAlert<SoldierStrengthReformAniView>()->ShowView(icon, text);
    } else if (model->Relation() != Relationshiptype_Enum::Reform) {
        // The toast names the new level, so the model has to be updated before the success
        // callback runs.
        UIManager::CreateToast(Lang::GetString("airforce_tech_finish_desc", model->Name(), model->scienceLv), icon);
    }
    // A reform or a step's last level can change the list or what the button offers, so the page
    // starts over. After any other raise the player's selection stays, even if it is no longer the
    // step just raised.
    if (wasReform || model->IsMax())
        RefreshView();
    else
        Select(mSelectedModel);
}

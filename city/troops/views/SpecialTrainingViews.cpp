/*
 * Lets him spend items to train troops. The list page shows the trainings and the troops that can
 * take one; a tap on troops opens the second page through ShowView. There Choose sets mTraining
 * and mRecipe, and ShowFree, ShowPrice and OnTrain work from these, so it has to come before them.
 * The slider reports to ShowPrice, which keeps the count in mChosenCount for OnTrain.
 */
#include "city/troops/views/SpecialTrainingViews.h"

#include "app/specs/GameHelpSpec.h"
#include "city/items/ItemModel.h"
#include "city/operations/PanelSources.h"
#include "city/troops/views/SoldierCell.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "ui/cells/SoldierInfoNode.h"
#include "ui/style/Amounts.h"

namespace {

using SkillCell = SoldierSpecialTrainingSkillItem;

EnumIAPResType PacksForTraining(int32_t skillId) {
    // Ids not listed here, 830101 among them, get the packs of SoldierSpecialTrainItem1.
    switch (skillId) {
        case 830102: return EnumIAPResType::SoldierSpecialTrainItem2;
        case 830103: return EnumIAPResType::SoldierSpecialTrainItem3;
        case 830104: return EnumIAPResType::SoldierSpecialTrainItem4;
        default: return EnumIAPResType::SoldierSpecialTrainItem1;
    }
}

}  // namespace

void SpecialTrainingPage::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(161471));  // "Drills"
}

// "A drill gives soldiers a lasting skill. It takes manuals for each..."
void SpecialTrainingPage::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString(161472)); }

// ---- the list ----

void SoldierSpecialTrainingListView::OnBind(Binder& node) {
    node("Skills", mSkills);
    node("m_listNode/Viewport/Content/armysNode", mTroopColumn);
    node("mLblTip2", mEmptyHint);
}

void SoldierSpecialTrainingListView::OnInitializeComponent() {
    OwnTroops()
        .SoldierSpecialTrainDataObservable.Subscribe({this, &SoldierSpecialTrainingListView::Refresh})
        .AddTo(Disposables());
}

void SoldierSpecialTrainingListView::OnResume() {
    SpecialTrainingPage::OnResume();
    Refresh();  // he may have bought items
}

void SoldierSpecialTrainingListView::Refresh() {
    ShowItems<SkillCell>(mSkills, SpecialTrainSkillItemModel::All(/*showNumber=*/true),
                         [](SkillCell& cell, const SpecialTrainSkillItemModel& skill) {
                             cell.Binding(skill, /*isSelected=*/false);
                             // Captures the pointer to the row, not `skill`: the list of models is
                             // gone after this call.
                             cell.OnClickCell = [row = skill.Config] { SkillCell::ShowTip(row); };
                         });
    const auto rows = TroopLevelNode::ByClass(OwnTroops().GetSpecialTrainClassified());
    TroopLevelNode::ShowRowsOf(*this, mTroopColumn, rows, EnumTroopNodeDisplayType::SpecialTrain,
                               [](const Ref<ArmyModel>& model) {
                                   UIManager::CreateActionBarView<SoldierSpecialTrainingView>()->ShowView(model);
                               });
    // No rows means that no class has troops to train.
    mEmptyHint->SetActive(rows.empty());
}

// ---- one kind of troops ----

void SoldierSpecialTrainingView::OnBind(Binder& node) {
    node("mLayerBG/m_soldierIconNode", mSoldierIcon);
    node("mLayerBG/soldierInfoNode", mSoldierInfo);
    node("mLblTip", mDescription);
    node("Skills", mSkills);
    node("Count/mLblTrainMax", mFreeCount);
    node("m_sliderNode", mSlider);
    node("Bottom/mBtnTrain", mTrainButton, &SoldierSpecialTrainingView::OnTrain);
}

// Selects the last listed training that these troops can get and for which he has items. If he has none: the first.
void SoldierSpecialTrainingView::ShowView(const Ref<ArmyModel>& model) {
    mKind = model;
    mSoldierInfo->RefreshModel(model);
    mSoldierIcon->SetHotImageId(model->getIcon());
    mSlider->SetValueChangeListener({this, &SoldierSpecialTrainingView::ShowPrice});
    mTrainButton->ActiveNumberTextRichText(true);
    Ptr<const Special_Train_SkillConfigLine> chosen;
    for (const SpecialTrainSkillItemModel& skill : SpecialTrainSkillItemModel::All(/*showNumber=*/false)) {
        const bool suits = ArmyController::GetTrainSkillGoodCount(model->Id, skill.Config->Goods).Count > 0;
        // The first match is taken even without items, later ones only with them. If A, B and C
        // suit and he has items for A and B, B wins. As All() runs backwards, that is the earliest
        // such row in the table.
        if (suits && (!chosen || Bag().GetItemCount(skill.Config->Goods) > 0)) chosen = skill.Config;
    }
    // Choose needs a row, so troops that no training suits close the page first.
    if (!chosen) return Close();
    Choose(chosen);
    // Choose has already shown the present count; from here on changes are followed.
    model->Free.ObserveChange().Subscribe({this, &SoldierSpecialTrainingView::ShowFree}).AddTo(Disposables());
}

void SoldierSpecialTrainingView::OnResume() {
    SpecialTrainingPage::OnResume();
    // mTraining is null until ShowView has chosen one, and ShowPrice reads it.
    if (mTraining) ShowPrice(mChosenCount);  // he may have bought items
}

int64_t SoldierSpecialTrainingView::ItemsHeld() const { return Bag().GetItemCount(mTraining->Goods); }

void SoldierSpecialTrainingView::Choose(Ptr<const Special_Train_SkillConfigLine> skill) {
    mTraining = skill;
    mRecipe = ArmyController::GetTrainSkillGoodCount(mKind->Id, skill->Goods);
    // Builds the icons anew to move the mark. Unsuited trainings are listed too: choosing one
    // shows a text and allows no troops.
    ShowItems<SkillCell>(mSkills, SpecialTrainSkillItemModel::All(/*showNumber=*/false),
                         [this](SkillCell& cell, const SpecialTrainSkillItemModel& each) {
                             cell.Binding(each, each.Config == mTraining);
                             cell.OnClickCell = {this, [this, row = each.Config] { Choose(row); }};
                         });
    const bool suits = mRecipe.Count > 0;
    mDescription->SetText(
        Lang::Labelled(Lang::GetString(skill->Name),
                       suits ? Lang::GetString(skill->Desc) : Lang::GetString("special_train_unsuited")));
    mTrainButton->SetIconItemId(skill->Goods);
    ShowFree(mKind->Free.Value());
    // Suggests as many as the items pay for: 250 items at 20 each give 12. A Count of 0 must not
    // reach the division.
    mSlider->SetValue(suits ? ItemsHeld() / mRecipe.Count : 0);
    // Called directly, since the recipe may have changed while the slider's value did not.
    ShowPrice(mSlider->Value());
}

// Troops may come home or leave while he chooses: what he has chosen stays, as far as they are there.
void SoldierSpecialTrainingView::ShowFree(int32_t free) {
    const int32_t maxCount = mRecipe.Count > 0 ? free : 0;
    mFreeCount->SetText(Format("{0:N0}", free));
    mTrainButton->SetInteractable(maxCount > 0);
    // With 40 troops the range is 1 to 40, with none or an unsuited training 0 to 0.
    mSlider->SetSliderRange(std::min(maxCount, 1), maxCount);
    mSlider->SetValue(mSlider->Value());
}

void SoldierSpecialTrainingView::ShowPrice(int32_t count) {
    mChosenCount = count;
    mTrainButton->SetNumberText(HeldOfNeeded(ItemsHeld(), int64_t{count} * mRecipe.Count));
}

void SoldierSpecialTrainingView::OnTrain() {
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(mTraining->Goods);
    if (mChosenCount == 0 || !item) return;
    // 12 troops at 20 items need 240; with 239 he is offered packs and nothing is sent.
    if (ItemsHeld() < int64_t{mChosenCount} * mRecipe.Count) {
        PackOffers::Ask(item->Name(), PackOffers::Those(PacksForTraining(mTraining->Id)),
                        Lang::GetString(Lang::GoThere));
        return;
    }
    auto onTrained = [this] {
        // Items and troops have been spent, so the range, the suggestion and the price are worked
        // out again.
        Choose(mTraining);
        ToastOf(161528);  // "The drill is done."
    };
    OwnTroops().SendArmySpecialTrainCommand(mKind->Id, mRecipe.TrainArmyId, mChosenCount,
                                            Bag().GetItemUUID(mTraining->Goods), mTraining->Goods, {this, onTrained});
}

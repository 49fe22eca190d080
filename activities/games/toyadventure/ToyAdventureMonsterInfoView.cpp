/*
 * Fills the window of one map cell and carries out what the player chooses there: scouting,
 * attacking or giving it up. SetModel takes the cell, writes its fixed facts, then lets ShowState
 * and ShowActions pick the lines and buttons that suit its state at that moment. Scouting and
 * giving up send a command through the activity and close the window at once, without waiting for
 * an answer. Attacking sends nothing from here but opens the screen of the soldiers. A refused
 * click shows a toast and leaves the window open.
 */
#include "activities/games/toyadventure/ToyAdventureMonsterInfoView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/games/toyadventure/ToyAdventureMonsterView.h"
#include "activities/games/toyadventure/ToyAdventureSoliderViews.h"
#include "activities/games/toyadventure/ToyAdventureStageViews.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace ToyAdventure {

ToyAdventureMonsterInfoView::ToyAdventureMonsterInfoView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureMonsterInfoView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Top/ItemContent", mItem)("HpSlider", mHealthBar)("HpSlider/Text", mHealthText);
    node("Top/Texts/ResSpeed", mCellSpeed)("Top/Texts/OwnerName", mOwnerName)("Top/Texts/SoliderNum", mSoldierCount);
    node("Top/Texts/SoliderType", mSoldierType)("Top/Texts/Time", mTime);
    node("Bottom/FreeBtn", mFreeScoutButton, &ToyAdventureMonsterInfoView::OnClickScout);
    node("Bottom/ScoutBtn", mScoutButton, &ToyAdventureMonsterInfoView::OnClickScout);
    node("Bottom/AttackBtn", mAttackButton, &ToyAdventureMonsterInfoView::OnClickAttack);
    node("Bottom/GiveUpBtn", mGiveUpButton, &ToyAdventureMonsterInfoView::OnClickGiveUp);
}

// Sets the visibility of each optional line and button both ways, so nothing of a cell shown
// before remains when another is set.
void ToyAdventureMonsterInfoView::SetModel(const Ref<ToyAdventureMonsterModel>& model) {
    mModel = model;
    mConfig = Toy_Adventure_MapConfig::GetDataById(model->Id);
    // Without a row the texts and buttons are left untouched.
    if (!mConfig) return;
    mTitle->SetText(CellTitle(*mConfig));
    mItem->InitMode(*mConfig, *model);
    mCellSpeed->SetText(Lang::Labelled(Lang::GetString("toyadventure28"),  // "Energy"
                                       Lang::GetString("toyadventure_speed", mConfig->Produce_Minutes)));
    // Stays hidden until the cell has been scouted, since the type is None until then.
    mSoldierType->SetActive(model->SoliderType != EnumToyAdventureSoliderType::None);
    mSoldierType->SetText(
        Lang::Labelled(Lang::GetString("toyadventure27"), SoliderTypeName(model->SoliderType)));  // "Guarded by"
    mSoldierCount->SetActive(model->SoliderNum > 0);
    mSoldierCount->SetText(
        Lang::Labelled(Lang::GetString("toyadventure45"), std::to_string(model->SoliderNum)));  // "Defenders"
    ShowState();
    ShowActions();
}

namespace {

// The text above the countdown; null for a state without an end.
const char* NameOfPhase(EnumToyAdventureMonsterCellState state) {
    using enum EnumToyAdventureMonsterCellState;
    switch (state) {
        case Attacking: return "toyadventure29";        // "Recovers in"
        case UnderOccupation: return "toyadventure30";  // "Occupied in"
        case GivingUp: return "toyadventure31";         // "Free again in"
        default: return nullptr;
    }
}

}  // namespace

void ToyAdventureMonsterInfoView::ShowState() {
    using enum EnumToyAdventureMonsterCellState;
    const EnumToyAdventureMonsterCellState state = mModel->GetState();
    // Health matters only while a monster stands there, whether it can be attacked afresh or is
    // recovering.
    mHealthBar->SetActive(state == Unlock || state == Attacking);
    // The bar takes a share of 1 while Blood is a percent: 75 fills it to 0.75, and the text
    // beside it says 75%.
    mHealthBar->SetValue(mModel->Blood / 100.0);
    mHealthText->SetText(Format("{0}%", mModel->Blood));
    mOwnerName->SetActive(state == Occupied);
    mOwnerName->SetText(Lang::Labelled(Lang::GetString(110082), AsTyped(mModel->Name)));  // "Held by"

    const char* phase = NameOfPhase(state);
    mTime->SetActive(phase);
    // Without a phase PhaseEnd is 0, so no countdown must be started.
    if (!phase) return;
    // The "{0}" stays in the text as the place where the remaining time is written.
    mTime->Pattern = Lang::Labelled(Lang::GetString(phase), "{0}");
    mTime->Write = &TimeHelper::GetTimeStringBySeconds;
    // The state changes when the time is up, which would make the lines and buttons shown here
    // stale; the window closes instead of redrawing itself.
    mTime->Until(mModel->PhaseEnd(), {this, [this] { CloseAlert(); }});
}

void ToyAdventureMonsterInfoView::ShowActions() {
    using enum EnumToyAdventureMonsterCellState;
    const ToyAdventureDataProvider& data = mActivity->DataProvider;
    const EnumToyAdventureMonsterCellState state = mModel->GetState();
    // Within reach and held by nobody. Held includes cells of allies and those still being
    // occupied.
    const bool isInRange = mActivity->MonsterDataProvider.IsSelfRange(mModel->Id) && !mModel->IsHeld();
    // A recovering cell can't be scouted, nor one whose guards are already known. An attack asks
    // for neither, so its button can stand alone or beside a scouting button.
    const bool canScout = isInRange && state != Attacking && mModel->SoliderType == EnumToyAdventureSoliderType::None;
    // With 2 free scoutings left the free button shows; with 0 the paid one takes its place and
    // shows the price in energy.
    mFreeScoutButton->SetActive(canScout && data.FreeScoutNum >= 1);
    mFreeScoutButton->SetButtonText(Lang::GetString("toyadventure_free_scout", data.FreeScoutNum));
    mScoutButton->SetActive(canScout && data.FreeScoutNum < 1);
    mScoutButton->SetIconSprite(SpriteCollectionManager::GetSprite("toy_adventure_res"));
    mScoutButton->SetNumberText(std::to_string(data.ScoutEnergy));
    mAttackButton->SetActive(isInRange);
    mGiveUpButton->SetActive(mModel->IsHeld());
    // The button is visible on every held cell but works only on his own, and only once it is
    // fully occupied and not already being given up.
    mGiveUpButton->SetInteractable(state == Occupied && mModel->Owner == EnumToyAdventureMonsterCellOwner::Self);
}

void ToyAdventureMonsterInfoView::OnClickScout() {
    const ToyAdventureDataProvider& data = mActivity->DataProvider;
    // Energy counts only when no free scouting is left. With none left, 40 energy and a price of
    // 50, the click is refused; with one left, the same 40 don't matter.
    if (data.FreeScoutNum < 1 && data.CurEnergy.Value() < data.ScoutEnergy)
        return ToastOf("adventure_energy_not_enough");
    mActivity->SendAdventureScoutCmd(mModel->Id);
    CloseAlert();
}

void ToyAdventureMonsterInfoView::OnClickAttack() {
    const int32_t quality = mActivity->DataProvider.Quality;  // below 0: the last stage is done
    // "This cell opens with the stage "{0}". Your tasks lead there."
    if (quality >= 0 && quality < mConfig->Quality) return ToastOf("toyadventure77", GetQualityName(mConfig->Quality));
    // The id is copied first, because closing may release this view and the model with it.
    const int32_t cell = mModel->Id;
    CloseAlert();
    ToyAdventureSoliderView::Open(EnumToyAdventureSoliderViewType::Attack, cell);
}

void ToyAdventureMonsterInfoView::OnClickGiveUp() {
    // "You can't give up your last cell."
    if (mActivity->MonsterDataProvider.IsMinCellLimit()) return ToastOf("toyadventure104");
    mActivity->SendAdventureAbandonCmd(mModel->Id);
    CloseAlert();
}

}  // namespace ToyAdventure

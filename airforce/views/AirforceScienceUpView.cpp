/*
 * Shows one research with its effect now and at the next level, and either the conditions for
 * raising it or the reason there are none. SetData follows a model's RefreshModel, and UpdateUI
 * fills in the texts before choosing which widgets to show. The research button sends one of two
 * commands, and their shared callback redraws the alert and tells the tree's cells to do the same.
 * The view of another player's research reuses this drawing and hides the parts for upgrading, and
 * a separate alert shows the points of a training.
 */
#include "airforce/views/AirforceScienceUpView.h"

#include "airforce/views/AirforceTechView.h"
#include "airforce/views/PlaneViewParts.h"
#include "city/buildings/conditions/UpgradeConditionBuilding.h"
#include "city/research/ScienceConditions.h"
#include "city/resources/ResourceConditions.h"
#include "engine/anim/Tween.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "player/bigbook/BigBookDataProvider.h"

void AirforceScienceUpView::Open(const Ref<AfScienceModel>& science, bool isTrial) {
    const auto body = OpenAlert<AirforceScienceUpView>();
    // Set before SetData, because UpdateUI reads it to decide whether the upgrade is offered.
    body->mIsTrial = isTrial;
    body->SetData(science);
}

void AirforceScienceUpView::SetData(const Ref<AfScienceModel>& science) {
    // Keeps the research on show if there is none to switch to, for example when a tapped
    // condition's id finds no model.
    if (!science) return;
    ClearDisposable();
    mPlaneScience = science;
    science->RefreshModel.Subscribe({this, [this] { UpdateUI(); }}).AddTo(Disposables());
}

bool AirforceScienceUpView::IsOfTheBook() const {
    return BigBookDataProvider::IsBigBookResType(mPlaneScience->Config->Plane_Id);
}

void AirforceScienceUpView::UpdateUI() {
    using W = EnumWidget;
    UpdateScienceInfo();
    // Everything is hidden first, and each case below turns on just its own widgets. Ownership and
    // trial come before the level, so a trial plane's research at its highest level still shows
    // the node for a disabled one. Research of the book needs no plane.
    SetWidgetActive(W::CenterNode | W::AllCenterPanel | W::BtnNode | W::AllBtn, false);
    const bool isHis = IsOfTheBook() || PlaneViews::Air().AirplaneCtl().IsMyAirplane(mPlaneScience->Config->Plane_Id);
    if (!isHis || mIsTrial) return SetWidgetActive(W::CenterNode | W::NodeUnEnable, true);
    if (mPlaneScience->Level >= NumberOrZero(mPlaneScience->MaxLv))
        return SetWidgetActive(W::BtnNode | W::MaxLeveLabel, true);
    SetWidgetActive(W::CenterNode | W::NodeList | W::BtnNode | W::ResearchBtn | W::BtnNodeBG, true);
    UpdateConditionList();
}

void AirforceScienceUpView::UpdateScienceInfo() {
    const AfScienceModel& science = *mPlaneScience;
    const auto line = [&](int32_t textId, const std::string& para) {
        // Live servers may send several values, as "5|10": the first one is shown. Ours sends one.
        const int32_t value = NumberOrZero(para.substr(0, para.find('|')));
        // Works in percent and drops the fraction: a value of 5 with a SpecialEffectValue of 50
        // gives 7.5, shown as 7. Without a positive bonus the value is shown as it is.
        const int64_t raised = Truncate64(value * (1 + science.SpecialEffectValue / 100.f));
        return Lang::GetString(
            textId, std::to_string(science.SpecialEffectValue > 0 ? raised : value) + PlaneViews::UnitOf(science));
    };
    const bool isAtMax = science.Level >= NumberOrZero(science.MaxLv);
    mTitleText->SetText(Lang::GetString(science.Config->Name));
    mIcon->SetHotImageId(std::string(science.Config->Icon));
    mIconTipsText->SetText(science.MaxLv.empty() ? "" : Format("{0}/{1}", science.Level, science.MaxLv));
    mDescriptionText->SetText(Lang::GetString(science.Config->Description));
    mCurrentDescriptionText->SetText(line(121995, science.Para2));                  // "Now: {0}"
    mNextDescriptionText->SetText(isAtMax ? "" : line(121996, science.NextPara2));  // "Next level: {0}"
    SetGrayForUI(EnumGraphic::mIcon, false);
}

void AirforceScienceUpView::UpdateConditionList() {
    AfScienceDataProvider& research = PlaneViews::AirResearch();
    RefList<IUpgradeConditionItemAdapter> rows;
    bool canUp = true;
    for (const Ref<IUpgradeCondition>& condition : research.GetScienceUpConditionList(*mPlaneScience)) {
        // One unmet condition is enough to block the research, even one of a kind that gets no row
        // below. With no conditions at all it stays allowed.
        canUp &= condition->IsCanUp;
        if (const auto points = Cast<UpgradeConditionRes>(condition)) {
            rows.push_back(Make<UpgradeConditionResItemAdapter>(points));
        } else if (const auto building = Cast<UpgradeConditionBuilding>(condition)) {
            rows.push_back(
                Make<UpgradeConditionBuildingItemAdapter>(building, EnumBuildingUpgradeConditionSource::Science));
        } else if (const auto earlier = Cast<ScienceUpgradeCondition>(condition)) {
            const auto row = Make<UpgradeConditionScienceAdapter>(earlier);
            // A tap moves this same alert on to the earlier research instead of opening another;
            // SetData drops the subscription to the present one.
            row->ClickCallback = {this, [this, &research](int32_t id) { SetData(research.GetAfScienceModelById(id)); }};
            rows.push_back(row);
        }
    }
    ShowConditions(rows);
    SetGrayForUI(EnumGraphic::mIcon, !canUp);
    SetBtnInteractable(EnumButton::ResearchBtn, canUp);
}

void AirforceScienceUpView::OnClickResearchBtn() {
    AirforceCommandControl& commands = PlaneViews::Air().CommandControl;
    const std::string id = std::to_string(mPlaneScience->ItemId);
    // The tree is refreshed even if he has closed this alert meanwhile.
    const Callback<> onDone = [update = Callback<>(this, [this] { UpdateUI(); })] {
        update();
        MessageBroker::Publish(AirforceTechCellRefreshMsg());
    };
    if (IsOfTheBook())
        commands.SendBigBookSkillUpgradeCommand(id, onDone);
    else
        commands.SendAirforceScienceUpgradeCommand(id, onDone);
}

void AirforceScienceUpView::OnClickMoreInfoBtn() {
    PlaneViews::Air().UIController.OpenAfScienceMoreInfoView(mPlaneScience);
}

void OtherAirforceScienceInfoView::Open(const Ref<AfScienceModel>& science) {
    OpenAlert<OtherAirforceScienceInfoView>()->SetData(science);
}

void OtherAirforceScienceInfoView::UpdateUI() {
    // The base fills in the texts but may also turn on the condition and button nodes and gray the
    // icon, so both are undone afterwards. Calling it last would bring them back.
    AirforceScienceUpView::UpdateUI();
    SetWidgetActive(EnumWidget::CenterNode | EnumWidget::BtnNode, false);
    SetGrayForUI(EnumGraphic::mIcon, false);
}

// ---- training ----

void AirforceTechTrainAni::Open(int32_t critical, int64_t points) {
    OpenAlert<AirforceTechTrainAni>()->SetData(critical, points);
}

void AirforceTechTrainAni::OnBind(Binder& node) {
    node("SpecialEffectsNode", mEffect);
    node("SpecialEffectsNode/mLblPoint", mPoints)("SpecialEffectsNode/mLblCritical", mLuckyHit);
}

void AirforceTechTrainAni::SetData(int32_t critical, int64_t points) {
    mPoints->SetText(Format("{0:N0}", points));
    // A critical of 1 is an ordinary training and shows no label. A higher one also keeps the
    // alert open for 3 seconds instead of 2.
    mLuckyHit->SetActive(critical > 1);
    mLuckyHit->SetText(Lang::GetString(1649889, critical));  // "Lucky hit x{0}!"
    mEffect->SetLocalScale({0.2f, 0.2f, 1});
    Tween::Scale(mEffect, Vector3::One, 0.4)->SetEase(Ease::OutBack);
    Timer::After(critical > 1 ? 3 : 2, {this, &AirforceTechTrainAni::CloseAlert}).AddTo(Disposables());
}
